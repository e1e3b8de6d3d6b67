import { OnDemandFeatures } from '../common/module-injector.service';

/** The features that open within other pages. */
export const onDemandFeatures: OnDemandFeatures = {
  addAccount: () => import('../../auth/add-account.module').then((file) => file.AddAccountModule),
  assistant: () => import('../../stories/nubo-dashboard.module').then((file) => file.NuboDashboardModule),
  chat: () => import('../../chat/chat.module').then((file) => file.ChatModule),
  rateApp: () =>
    import('../../stories/components/nubo-drawer/nubo-drawer.component').then(
      (file) => file.NuboDrawerComponent,
    ),
  simSerialStepper: () =>
    import('../../sim/components/sim-serial-stepper/sim-serial-stepper.component').then(
      (file) => file.SimSerialStepperComponent,
    ),
};
