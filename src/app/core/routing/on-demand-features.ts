import { OnDemandFeatures } from '../common/module-injector.service';

/** The features that open within other pages. */
export const onDemandFeatures: OnDemandFeatures = {
  addAccount: () => import('../../auth/add-account.module').then((file) => file.AddAccountModule),
  simSerialStepper: () =>
    import('../../sim/components/sim-serial-stepper/sim-serial-stepper.component').then(
      (file) => file.SimSerialStepperComponent,
    ),
};
