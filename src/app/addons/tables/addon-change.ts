import { OperationServiceGroup } from '../../core/tables/addon';
import { AddonItem } from '../../core/tables/addon-item';
import { ServiceOrderField } from '../../core/tables/service-order';

/** The change of one add-on, as it is ordered. */
export interface ChangeServiceParams {
  readonly serviceCode: string;
  readonly state: ServiceOrderField.ADD | ServiceOrderField.REMOVE;
  /** The code of the add-on in the catalogue, if it is ordered by another one. */
  readonly initialCode?: string;
}

/** What to do with an add-on. Without a flag it is switched on or off, whichever is allowed. */
export interface AddonChange {
  readonly addon: AddonItem;
  readonly isReactivation?: boolean;
  readonly isUltraActivation?: boolean;
}

/** What the page of an add-on knows beside the add-on itself. */
export interface ServiceAdditions {
  /** Set for add-ons that open a flow of their own. */
  readonly specificService?: OperationServiceGroup;
  readonly isSubmitButton: boolean;
  /** Translation key. */
  readonly submitButtonText: string;
  /** The change would switch the add-on off. */
  readonly isDeactivation: boolean;
  /** May hold markup; empty for none. */
  readonly notification: string;
  readonly isPatriotic: boolean;
}
