import { RelatedPartyEntry } from '../../core/account/related-party';
import type { AddonItem } from '../../core/tables/addon-item';
import { CounterZoneGroup } from '../../core/tables/counters';
import { EOkIssue } from '../../core/tables/e-ok';
import type { RtmOffer } from '../../core/tables/offers';
import type { PpmInfo } from '../../diagnostics/tables/ppm';
import type { Story } from '../../stories/tables/story';
import type { DynamicCardOptions } from '../tables/dynamic-card';

/** What the dashboard shows of the active number. Null is still loading. */
export interface HomeBlocks extends NextSteps {
  /** In the order that the subscriber has chosen. */
  readonly countersByZone: readonly CounterZoneGroup[] | null;
  readonly mainBalance: number | null;
  /** The operator sent allowances but no balance, and no earlier balance is known. */
  readonly hasNoMoney: boolean;
  /** When the main balance was last known, in milliseconds. Null while it is up to date. */
  readonly balanceAt: number | null;
  readonly additionalBalance: number | null;
  /** Until when the additional money can be spent. */
  readonly amaEndTime: string;
  /** A limit of the internet speed that holds now. */
  readonly slowInternet: EOkIssue | null;
  /** The numbers of the account, for the panel below; null when they cannot be known. */
  readonly phones: readonly RelatedPartyEntry[] | null;
}

/** What the subscriber may want to do next. It comes after the figures. */
export interface NextSteps {
  /** The two small cards beside the balance. */
  readonly dynamicCards: readonly DynamicCardOptions[] | null;
  /** The plan cannot be loaded, and without it there is nothing to suggest. */
  readonly hasNoPlan: boolean;
  /** Takes part in the bonus programme; undefined when that is not known. */
  readonly isBonusProgram: boolean | undefined;
  /** The credit of a postpaid number. */
  readonly limitBalance: number | null;
  readonly isLimitBalance: boolean;
  /** The monthly package. */
  readonly ppmInfo: PpmInfo | null;
  /** When a postpaid number pays next; markup. */
  readonly popEndDateInfo: string;
  readonly bestOffer: RtmOffer | null;
  readonly quickAccessRtm: RtmOffer | null;
  /** The stories; empty if they cannot be loaded. */
  readonly stories: readonly Story[] | null;
  /** The add-ons that the number can have. */
  readonly products: readonly AddonItem[];
  /** Everything that decides about the shortcuts has been loaded, or has taken too long. */
  readonly isQuickAccessReady: boolean;
}

/** What the dashboard forgets when another number is shown: all but the list of numbers. */
export const LOADING_FIGURES: Omit<HomeBlocks, 'phones'> = {
  countersByZone: null,
  mainBalance: null,
  hasNoMoney: false,
  balanceAt: null,
  additionalBalance: null,
  amaEndTime: '',
  slowInternet: null,
  dynamicCards: null,
  hasNoPlan: false,
  isBonusProgram: undefined,
  limitBalance: null,
  isLimitBalance: false,
  ppmInfo: null,
  popEndDateInfo: '',
  bestOffer: null,
  quickAccessRtm: null,
  stories: null,
  products: [],
  isQuickAccessReady: false,
};

export const LOADING_BLOCKS: HomeBlocks = { ...LOADING_FIGURES, phones: [{ id: '' }, { id: '' }] };
