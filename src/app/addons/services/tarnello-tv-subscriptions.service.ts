import { Service, inject } from '@angular/core';
import { Observable, Subject, defer, map, tap } from 'rxjs';
import { getRoleIndex } from '../../core/account/role-index';
import { CachedRowWriterService, EXPIRED } from '../../core/common/cached-row-writer.service';
import { FreshnessService } from '../../core/common/freshness.service';
import { sortByOrder } from '../../core/common/readers';
import { CallNumberService } from '../../core/middleware/call-number.service';
import { TokenService } from '../../core/session/token.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { MwProfile } from '../../core/tables/mw-profile';
import { RelatedPartyRole } from '../../core/tables/related-party';
import { SettingKey } from '../../core/tables/setting-key';
import {
  TarnelloTvActionResult,
  TarnelloTvSubscription,
  TarnelloTvSubscriptionState,
} from '../tables/tarnello-tv';
import { AcceptedTvChangesService } from './accepted-tv-changes.service';
import { TarnelloTvService } from './tarnello-tv.service';

const { TRIAL, ACTIVE, SUSPENDED, DEACTIVATED } = TarnelloTvSubscriptionState;
const stateOrder: readonly string[] = [TRIAL, ACTIVE, SUSPENDED];

/** Whether TV is offered to the active number, and what it has of it. */
@Service()
export class TarnelloTvSubscriptionsService {
  private readonly accepted = inject(AcceptedTvChangesService);
  private readonly api = inject(TarnelloTvService);
  private readonly callNumber = inject(CallNumberService);
  private readonly catalog = inject(CatalogService);
  private readonly freshness = inject(FreshnessService);
  private readonly rows = inject(CachedRowWriterService);
  private readonly tokens = inject(TokenService);

  /** Emits when the subscriptions have changed, whichever part of the app has found it out. */
  readonly changes$ = new Subject<void>();

  /** The number that the subscriptions are for. */
  private number: string | null = null;

  /** All subscriptions, in any state. */
  allSubscriptions: readonly TarnelloTvSubscription[] = [];
  /** The subscriptions that have not ended: trials first, suspended ones last. */
  activeTarnelloTvSubscriptions: readonly TarnelloTvSubscription[] = [];

  get isTarnelloTvAvailable(): boolean {
    return this.catalog.isFeatureAvailable(SettingKey.TARNELLO_TV_ENABLED) && this.isAllowedForUserRole;
  }

  /** Whether the number may order TV. Plain users of a company's numbers may not. */
  get isAllowedForUserRole(): boolean {
    const role = this.tokens.getToken(this.callNumber.of()).data?.role;
    return getRoleIndex(role) < getRoleIndex(RelatedPartyRole.USER);
  }

  get isTarnelloTvActive(): boolean {
    return (
      this.isTarnelloTvAvailable &&
      this.activeTarnelloTvSubscriptions.some(({ state }) => stateOrder.includes(state))
    );
  }

  getTarnelloTvSubscriptions(): Observable<readonly TarnelloTvSubscription[] | null> {
    return defer(() => {
      const number = this.callNumber.of();
      // the known subscriptions of this number stay until the answer, as its page may be reading them
      if (number !== this.number) this.hold([]);
      this.number = number;
      const forget = () => this.callNumber.of() === number && this.hold([]);
      return this.api.getTarnelloTvSubscriptions().pipe(
        map((subscriptions) => subscriptions && this.accepted.applyTo(subscriptions, number)),
        tap({
          next: (subscriptions) => {
            if (!subscriptions) forget();
            else if (this.callNumber.of() === number) this.keep(subscriptions);
          },
          error: forget,
        }),
      );
    });
  }

  /** Asks the operator. If that fails, the known subscriptions stay. */
  refresh(): Observable<unknown> {
    return this.keepOnFailure((row) => {
      this.rows.distrust(row);
      return this.getTarnelloTvSubscriptions();
    });
  }

  /** Like `refresh`, but asks only if the stored answer is not fresh. Fails without an answer. */
  renew(): Observable<unknown> {
    return this.keepOnFailure((row) =>
      this.rows
        .askIfOld(row, () => this.getTarnelloTvSubscriptions())
        .pipe(
          tap((subscriptions) => {
            if (!subscriptions) throw new Error('The subscriptions are not known');
          }),
        ),
    );
  }

  /** Takes over an answer that was loaded to follow an order. */
  learn(number: string, subscriptions: readonly TarnelloTvSubscription[]): void {
    if (this.callNumber.of() === number) this.keep(this.accepted.applyTo(subscriptions, number));
  }

  /** Stores a change that the operator has accepted. */
  note(number: string | null, tariff: string, result: TarnelloTvActionResult): Observable<unknown> {
    const change = (subscriptions: readonly TarnelloTvSubscription[]) =>
      withChange(subscriptions, tariff, result);
    // the replaced tariff may not have ended, and would be paid for, too: the next look asks the operator
    const isReplacement =
      result.state !== DEACTIVATED &&
      this.activeTarnelloTvSubscriptions.some(({ moShortNumber }) => String(moShortNumber) !== tariff);
    this.accepted.add(number, tariff, result);
    if (this.callNumber.of() === number) this.keep(change(this.allSubscriptions));
    return this.rows.change(rowOf(number), change, isReplacement ? EXPIRED : this.freshness.minutes());
  }

  findSubscription(tariff: number): TarnelloTvSubscription | undefined {
    return this.allSubscriptions.find(({ moShortNumber }) => String(moShortNumber) === String(tariff));
  }

  private keepOnFailure<T>(load: (row: string) => Observable<T>): Observable<T> {
    return defer(() => {
      const known = this.allSubscriptions;
      const number = this.callNumber.of();
      return load(rowOf(number)).pipe(
        tap({ error: () => this.callNumber.of() === number && this.hold(known) }),
      );
    });
  }

  private keep(subscriptions: readonly TarnelloTvSubscription[]): void {
    const isNews = JSON.stringify(subscriptions) !== JSON.stringify(this.allSubscriptions);
    this.hold(subscriptions);
    if (isNews) this.changes$.next();
  }

  private hold(subscriptions: readonly TarnelloTvSubscription[]): void {
    this.allSubscriptions = subscriptions;
    this.activeTarnelloTvSubscriptions = sortByOrder(
      subscriptions.filter(({ state }) => state !== DEACTIVATED),
      ({ state }) => stateOrder.indexOf(state),
    );
  }
}

/** The subscriptions with the change. A new tariff ends the others. */
function withChange(
  subscriptions: readonly TarnelloTvSubscription[],
  tariff: string,
  { id = '', state = ACTIVE, end }: TarnelloTvActionResult,
): TarnelloTvSubscription[] {
  const isOf = ({ moShortNumber }: TarnelloTvSubscription) => String(moShortNumber) === tariff;
  const changed = subscriptions.map((entry) => {
    if (isOf(entry)) return { ...entry, state, end };
    return state === DEACTIVATED ? entry : { ...entry, state: DEACTIVATED };
  });
  return subscriptions.some(isOf) ? changed : [...changed, { id, state, moShortNumber: tariff, end }];
}

function rowOf(number: string | null): string {
  return `${number ?? ''}.${MwProfile.TARNELLO_TV_SUBSCRIPTIONS}`;
}
