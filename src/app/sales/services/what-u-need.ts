import { StepListItem, WhatUNeedAction, WhatUNeedBlockType } from '../../shell/step-list/step-list-item';

/** Classes of links in the texts of the page; the app knows where they lead. */
export const TermsLinkTarget = { TERMS: 'terms', DIIA: 'diia-external' } as const;

export interface WhatUNeedBlock {
  /** A translation key; empty for a block that belongs to the one before. */
  readonly title: string;
  readonly type: WhatUNeedBlockType;
  readonly actionType?: WhatUNeedAction;
  readonly items: readonly StepListItem[];
}

/** A page that tells what a connection takes. */
export interface WhatUNeedConfig {
  readonly pageTitle: string;
  readonly blocks: readonly WhatUNeedBlock[];
  /** What "Next" agrees to. */
  readonly stickyContent?: { readonly description: string; readonly targetClass: string };
}
