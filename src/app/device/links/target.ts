import { ProductsTabData, RedirectUrlData } from '../../core/bus/messages';
import { PushActionCode } from '../notifications/tables/push-action-code';

/** What the home screen is asked to do. */
export interface PushAction {
  readonly type: PushActionCode;
  /** The linked number that it is about. */
  readonly number?: string;
}

/** What only a feature can open; `FEATURE_TARGETS` knows the way there. */
export type FeatureTarget = 'auto-payment' | 'buy-number' | 'diia-return' | 'migration-top-up';

/** Something that happens beside opening a page. */
export type Step =
  | { readonly do: 'home-action'; readonly action: PushAction }
  | { readonly do: 'assistant'; readonly redirect?: RedirectUrlData }
  | { readonly do: 'story'; readonly id: string }
  | { readonly do: 'offer'; readonly id: string }
  | { readonly do: 'top-up'; readonly amount?: string; readonly number?: string }
  | { readonly do: 'plan-changed' }
  | { readonly do: 'store' }
  | { readonly do: 'feature'; readonly name: FeatureTarget; readonly value: string };

/** Where a link, a push or a notification leads. */
export interface Target {
  readonly url?: string;
  /** Opens the target on top of the current page. Other links put the home page under it. */
  readonly keepsPage?: true;
  readonly queryParams?: Readonly<Record<string, string>>;
  /** What the page shall open or show, such as one add-on of its list. */
  readonly redirect?: RedirectUrlData;
  /** The tab with which the products page begins. */
  readonly tab?: ProductsTabData;
  readonly steps?: readonly Step[];
  /** Milliseconds between opening the page and the steps. Without it the steps come first. */
  readonly delay?: number;
}
