import { Service, inject } from '@angular/core';
import { FreshnessService } from '../../core/common/freshness.service';
import { MINUTE_MS } from '../../core/common/times';
import { StorageService } from '../../core/storage/storage.service';
import { StorageKey } from '../../core/tables/storage-key';
import {
  TarnelloTvActionResult,
  TarnelloTvSubscription,
  TarnelloTvSubscriptionState,
} from '../tables/tarnello-tv';

const { ACTIVE, DEACTIVATED, SUSPENDED } = TarnelloTvSubscriptionState;

interface AcceptedChange {
  readonly accepted: TarnelloTvSubscription;
  /** Milliseconds since 1970. */
  readonly at: number;
}

/** The operator's list lags behind his own yes: for a while the yes counts more, also after a restart. */
@Service()
export class AcceptedTvChangesService {
  private readonly freshness = inject(FreshnessService);
  private readonly storage = inject(StorageService);

  add(
    number: string | null,
    moShortNumber: string,
    { id = '', state = ACTIVE, end }: TarnelloTvActionResult,
  ): void {
    // a new tariff replaces the one before
    const isReplaced = (other: TarnelloTvSubscription) =>
      other.moShortNumber === moShortNumber || (other.state !== DEACTIVATED && state !== DEACTIVATED);
    const others = this.find(number).filter(({ accepted }) => !isReplaced(accepted));
    const change: AcceptedChange = { accepted: { id, state, moShortNumber, end }, at: Date.now() };
    this.storage.set(keyOf(number), [...others, change]);
  }

  /**
   * The subscriptions with the accepted changes. Other tariffs stay as listed, as both might have to be paid
   * for.
   */
  applyTo(
    subscriptions: readonly TarnelloTvSubscription[],
    number: string | null,
  ): readonly TarnelloTvSubscription[] {
    return this.find(number).reduce((list, { accepted }) => {
      const isOf = ({ moShortNumber }: TarnelloTvSubscription) =>
        String(moShortNumber) === accepted.moShortNumber;
      const listed = list.find(isOf)?.state ?? DEACTIVATED;
      const isBack = listed === SUSPENDED && accepted.state === ACTIVE;
      const isSame = (listed === DEACTIVATED) === (accepted.state === DEACTIVATED);
      if (isSame && !isBack) return list;
      return [...list.filter((entry) => !isOf(entry)), accepted];
    }, subscriptions);
  }

  private find(number: string | null): readonly AcceptedChange[] {
    // twice, as an answer from before the change may be in the cache for a while, too
    const life = 2 * this.freshness.minutes() * MINUTE_MS;
    const changes = this.storage.get<readonly AcceptedChange[]>(keyOf(number)) ?? [];
    return changes.filter(({ at }) => Math.abs(Date.now() - at) < life);
  }
}

function keyOf(number: string | null): string {
  return `${number}.${StorageKey.TV_CHANGES}`;
}
