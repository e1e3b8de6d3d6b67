import { ServiceState } from '../../core/tables/addon';
import {
  AddonInclusion,
  AddonSuspension,
  AddonWarning,
  AnsweredAddonPrice,
} from '../../core/tables/addon-item';
import { ServiceActionState } from '../../core/tables/service-order';

interface NamedValue<T = unknown> {
  readonly name: string;
  readonly value: T;
}

interface AnsweredCategory {
  readonly id?: string;
  readonly name?: string;
  readonly priority?: number | string;
  /** The addresses for the light and the dark theme, with a comma between them. */
  readonly imageUrl?: string;
}

/** An add-on as it is answered and cached. */
export interface AnsweredAddon {
  readonly id: string;
  readonly name: string;
  readonly description?: string;
  readonly href?: string;
  readonly hrefText?: string;
  readonly exclusions?: readonly { readonly name: string }[];
  readonly inclusions?: readonly AddonInclusion[];
  readonly parent?: AnsweredCategory;
  readonly productPrice?: readonly AnsweredAddonPrice[];
  readonly productCharacteristics?: readonly NamedValue[];
  readonly ultra?: AddonSuspension | null;
  readonly channel?: readonly { readonly characteristics?: readonly NamedValue<string>[] }[];
  /** What was ordered for the add-on. Only the app writes this, and it lasts as long as the cached answer. */
  readonly process?: ServiceActionState;
  readonly warning?: AddonWarning;
}

export interface QualificationItem {
  readonly '@type'?: string;
  readonly qualificationItemResult: ServiceState;
  readonly parent?: AnsweredCategory;
  readonly product: AnsweredAddon;
}

/** The add-on catalogue of a number, as it is answered and cached. */
export interface QualificationAnswer {
  readonly characteristic?: readonly NamedValue[];
  readonly relatedParty?: readonly unknown[];
  readonly productOfferingQualificationItem?: readonly QualificationItem[];
}
