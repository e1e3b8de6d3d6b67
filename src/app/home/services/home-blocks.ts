import { RelatedPartyEntry } from '../../core/account/related-party';
import { CounterZoneGroup } from '../../core/tables/counters';
import { EOkIssue } from '../../core/tables/e-ok';

/** What the dashboard shows of the active number. Null is still loading. */
export interface HomeBlocks {
  /** In the order that the subscriber has chosen. */
  readonly countersByZone: readonly CounterZoneGroup[] | null;
  readonly mainBalance: number | null;
  readonly additionalBalance: number | null;
  /** Until when the additional money can be spent. */
  readonly amaEndTime: string;
  /** A limit of the internet speed that holds now. */
  readonly slowInternet: EOkIssue | null;
  /** The numbers of the account, for the panel below; null when they cannot be known. */
  readonly phones: readonly RelatedPartyEntry[] | null;
}

/** What the dashboard forgets when another number is shown: all but the list of numbers. */
export const LOADING_FIGURES: Omit<HomeBlocks, 'phones'> = {
  countersByZone: null,
  mainBalance: null,
  additionalBalance: null,
  amaEndTime: '',
  slowInternet: null,
};

export const LOADING_BLOCKS: HomeBlocks = { ...LOADING_FIGURES, phones: [{ id: '' }, { id: '' }] };
