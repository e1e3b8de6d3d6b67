/*
 * Hands a drawer the component class of the story player; the module itself declares nothing and
 * keeps no state.
 */
import { NgModule } from '@angular/core';
import { DrawerModule } from '../kit/drawer/module-drawer-injector.service';
import { StoryWindowComponent } from './pages/story-window/story-window.component';

/** The story player, shown over any page. */
@NgModule({})
export class StoryWindowModule implements DrawerModule {
  getComponent(): typeof StoryWindowComponent {
    return StoryWindowComponent;
  }
}
