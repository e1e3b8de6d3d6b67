import { InjectionToken } from '@angular/core';
import { Observable } from 'rxjs';
import { StepListItem, WhatUNeedAction, WhatUNeedBlockType } from '../step-list/step-list-item';

/** Classes of links in the texts of the page; the app knows where they lead. */
export const TermsLinkTarget = {
  TERMS: 'terms',
  TERMS_OF_CONTRACT: 'terms-of-contract',
  DIIA: 'diia-external',
} as const;

export interface WhatUNeedBlock {
  /** A translation key; empty for a block that belongs to the one before. */
  readonly title: string;
  readonly type: WhatUNeedBlockType;
  readonly actionType?: WhatUNeedAction;
  readonly items: readonly StepListItem[];
}

export interface WhatUNeedConfig {
  readonly pageTitle: string;
  readonly blocks: readonly WhatUNeedBlock[];
  /** The sentence above "Next" that says what a tap on it agrees to. */
  readonly stickyContent?: { readonly description: string; readonly targetClass: string };
}

/** The connection that a page tells about: what it takes, and where its taps lead. */
export interface WhatUNeedView {
  /** Read each time anew, as something may have been chosen on another page meanwhile. */
  readonly config: WhatUNeedConfig;
  readonly isCloseShow: boolean;
  open(action: WhatUNeedAction | undefined): void;
  /** Follows a link in a text, by its class. */
  follow(target: string): void;
  /** Called when one of the terms was opened. */
  expand?(title: string): void;
  /** Begins the connection, if that is possible. */
  next(): Observable<unknown>;
}

export const WHAT_U_NEED = new InjectionToken<WhatUNeedView>('WHAT_U_NEED');
