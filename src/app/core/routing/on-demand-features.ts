import { OnDemandFeatures } from '../common/module-injector.service';

/** The features that open within other pages. */
export const onDemandFeatures: OnDemandFeatures = {
  addAccount: () => import('../../auth/add-account.module').then((file) => file.AddAccountModule),
};
