import { Component, inject } from '@angular/core';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { SplashService } from '../../../core/account/splash.service';
import { PageComponent } from '../../../shell/page/page.component';

/** Frame of the sign-in area: the brand stays while its pages change. */
@Component({
  selector: 'app-auth',
  imports: [IonRouterOutlet, PageComponent],
  template: `
    <app-page specialBackground="solid" [isScrollable]="false">
      <ion-router-outlet page />
    </app-page>
  `,
})
export class AuthComponent {
  constructor() {
    inject(SplashService).setSplashAnimationState(false);
  }
}
