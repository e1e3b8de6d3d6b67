import { NgModule } from '@angular/core';
import { OnDemandModule } from '../core/common/module-injector.service';
import { ChatComponent } from './components/chat/chat.component';

/** The support chat, drawn within the bottom panel of the home page. */
@NgModule({})
export class ChatModule implements OnDemandModule {
  resolveComponent(): typeof ChatComponent {
    return ChatComponent;
  }
}
