import { DrawerModuleLoaders } from '../../kit/drawer/module-drawer-injector.service';

/** The features that open in drawers over any page. */
export const drawerModules: DrawerModuleLoaders = {
  refill: () => import('../../payments/refill.module').then((file) => file.RefillModule),
  storyWindow: () => import('../../stories/story-window.module').then((file) => file.StoryWindowModule),
};
