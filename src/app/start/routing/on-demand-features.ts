/*
 * Maps feature keys to functions that import the code when called and resolve to a class, not to
 * an instance.
 */
import { OnDemandFeatures } from '../../core/common/module-injector.service';

/** The features that open within other pages. */
export const onDemandFeatures: OnDemandFeatures = {
  addAccount: () => import('../../auth/add-account.module').then((file) => file.AddAccountModule),
  assistant: () => import('../../assistant/nubo-dashboard.module').then((file) => file.NuboDashboardModule),
  chat: () => import('../../chat/chat.module').then((file) => file.ChatModule),
  // This entry and simSerialStepper resolve to a component, the others to a module, so users of
  // the map must handle both.
  rateApp: () =>
    import('../../assistant/components/nubo-drawer/nubo-drawer.component').then(
      (file) => file.NuboDrawerComponent,
    ),
  simSerialStepper: () =>
    import('../../sim/components/sim-serial-stepper/sim-serial-stepper.component').then(
      (file) => file.SimSerialStepperComponent,
    ),
};
