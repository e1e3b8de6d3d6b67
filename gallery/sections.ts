/*
 * Pairs the address of each gallery page with a function that imports the page's component on
 * demand. No page module is fetched until its `load` is called, so reading `sections` costs no
 * page code, and a bundler can put each page in a chunk of its own. The pair fits the `path` and
 * `loadComponent` of an Angular route. An entry follows one pattern: the path 'list-items' goes
 * with the file list-items.page and the class ListItemsPage. The compiler checks the file and the
 * class, but the path is a plain string that nothing here compares with them.
 */
import { Type } from '@angular/core';

/**
 * Both members are readonly, and so is the array, so code that receives the list can read it but
 * not reorder or extend it. The type does not stop two entries from having the same path; a new
 * entry needs one that is not taken yet.
 */
export interface GallerySection {
  /** Address and name of the page, such as "buttons". */
  readonly path: string;
  /**
   * Each call runs the import again, but the module system evaluates a module once and then hands
   * out the same class. The promise is rejected if the module cannot be fetched, and the caller
   * has to deal with that, as no entry catches it.
   */
  readonly load: () => Promise<Type<unknown>>;
}

/** Every page of the gallery; a page shows one family of pieces in all its variants. */
export const sections: readonly GallerySection[] = [
  { path: 'tokens', load: () => import('./pages/tokens.page').then((file) => file.TokensPage) },
  { path: 'workbench', load: () => import('./pages/workbench.page').then((file) => file.WorkbenchPage) },
  { path: 'buttons', load: () => import('./pages/buttons.page').then((file) => file.ButtonsPage) },
  { path: 'icons', load: () => import('./pages/icons.page').then((file) => file.IconsPage) },
  { path: 'animations', load: () => import('./pages/animations.page').then((file) => file.AnimationsPage) },
  { path: 'images', load: () => import('./pages/images.page').then((file) => file.ImagesPage) },
  { path: 'motion', load: () => import('./pages/motion.page').then((file) => file.MotionPage) },
  { path: 'inputs', load: () => import('./pages/inputs.page').then((file) => file.InputsPage) },
  { path: 'drawers', load: () => import('./pages/drawers.page').then((file) => file.DrawersPage) },
  { path: 'toasters', load: () => import('./pages/toasters.page').then((file) => file.ToastersPage) },
  { path: 'list-items', load: () => import('./pages/list-items.page').then((file) => file.ListItemsPage) },
  { path: 'long-list', load: () => import('./pages/long-list.page').then((file) => file.LongListPage) },
  { path: 'controls', load: () => import('./pages/controls.page').then((file) => file.ControlsPage) },
  {
    path: 'wheel-picker',
    load: () => import('./pages/wheel-picker.page').then((file) => file.WheelPickerPage),
  },
  { path: 'nubo', load: () => import('./pages/nubo.page').then((file) => file.NuboPage) },
  { path: 'voice', load: () => import('./pages/voice.page').then((file) => file.VoicePage) },
  { path: 'tabs', load: () => import('./pages/tabs.page').then((file) => file.TabsPage) },
  { path: 'layout', load: () => import('./pages/layout.page').then((file) => file.LayoutPage) },
  {
    path: 'confirmation',
    load: () => import('./pages/confirmation.page').then((file) => file.ConfirmationPage),
  },
  { path: 'side-nubo', load: () => import('./pages/side-nubo.page').then((file) => file.SideNuboPage) },
  { path: 'plans', load: () => import('./pages/plans.page').then((file) => file.PlansPage) },
  {
    path: 'addon-details',
    load: () => import('./pages/addon-details.page').then((file) => file.AddonDetailsPage),
  },
  { path: 'history', load: () => import('./pages/history.page').then((file) => file.HistoryPage) },
  { path: 'cards', load: () => import('./pages/cards.page').then((file) => file.CardsPage) },
  {
    path: 'page-frame',
    load: () => import('./pages/page-frame.page').then((file) => file.PageFramePage),
  },
  { path: 'toolbars', load: () => import('./pages/toolbars.page').then((file) => file.ToolbarsPage) },
  { path: 'skeletons', load: () => import('./pages/skeletons.page').then((file) => file.SkeletonsPage) },
  { path: 'phone', load: () => import('./pages/phone.page').then((file) => file.PhonePage) },
  { path: 'questions', load: () => import('./pages/questions.page').then((file) => file.QuestionsPage) },
  { path: 'code-entry', load: () => import('./pages/code-entry.page').then((file) => file.CodeEntryPage) },
  { path: 'steps', load: () => import('./pages/steps.page').then((file) => file.StepsPage) },
  { path: 'camera', load: () => import('./pages/camera.page').then((file) => file.CameraPage) },
  {
    path: 'explanations',
    load: () => import('./pages/explanations.page').then((file) => file.ExplanationsPage),
  },
  {
    path: 'number-pickers',
    load: () => import('./pages/number-pickers.page').then((file) => file.NumberPickersPage),
  },
];
