import { AddonCategory, AddonItem } from './addon-item';

/** The add-ons of one number: those it has and those it may have. */
export interface AddonServices {
  readonly roaming: {
    readonly isRoamingMode: boolean;
    /** Switches roaming on; nothing when that is done or not possible. */
    readonly activationService?: AddonItem;
  };
  readonly relatedParty?: unknown;
  /** Active and not suspended. */
  readonly myServices: readonly AddonItem[];
  readonly productOffering: readonly AddonItem[];
  /** Categories of the add-ons that may be ordered. */
  readonly categories: readonly AddonCategory[];
  /** Suspended add-ons, the most urgent first. */
  readonly ultra: readonly AddonItem[];
  readonly recommended: readonly AddonItem[];
  /** Active add-ons, also suspended ones, that bring an allowance of their own. */
  readonly counterServices: readonly AddonItem[];
  /** The add-on that brings the monthly package back; for prepaid numbers without it. */
  readonly reconnection?: AddonItem;
}
