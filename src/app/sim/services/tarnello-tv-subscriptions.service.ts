import { Service, inject } from '@angular/core';
import { Observable, defer, tap } from 'rxjs';
import { getRoleIndex } from '../../core/account/role-index';
import { sortByOrder } from '../../core/common/readers';
import { CallNumberService } from '../../core/middleware/call-number.service';
import { TokenService } from '../../core/session/token.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { RelatedPartyRole } from '../../core/tables/related-party';
import { SettingKey } from '../../core/tables/setting-key';
import { TarnelloTvSubscription, TarnelloTvSubscriptionState } from '../tables/tarnello-tv';
import { TarnelloTvService } from './tarnello-tv.service';

const { TRIAL, ACTIVE, SUSPENDED, DEACTIVATED } = TarnelloTvSubscriptionState;
const stateOrder: readonly string[] = [TRIAL, ACTIVE, SUSPENDED];

/** Whether TV is offered to the active number, and what it has of it. */
@Service()
export class TarnelloTvSubscriptionsService {
  private readonly api = inject(TarnelloTvService);
  private readonly callNumber = inject(CallNumberService);
  private readonly catalog = inject(CatalogService);
  private readonly tokens = inject(TokenService);

  /** Of every state, as they were answered. */
  allSubscriptions: readonly TarnelloTvSubscription[] = [];
  /** Those that have not ended: trials first, suspended ones last. */
  activeTarnelloTvSubscriptions: readonly TarnelloTvSubscription[] = [];

  get isTarnelloTvAvailable(): boolean {
    return this.catalog.isFeatureAvailable(SettingKey.TARNELLO_TV_ENABLED) && this.isAllowedForUserRole;
  }

  /** Who only uses a number of a company orders nothing for it. */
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
      this.keep([]);
      return this.api
        .getTarnelloTvSubscriptions()
        .pipe(tap((subscriptions) => this.callNumber.of() === number && this.keep(subscriptions ?? [])));
    });
  }

  private keep(subscriptions: readonly TarnelloTvSubscription[]): void {
    this.allSubscriptions = subscriptions;
    this.activeTarnelloTvSubscriptions = sortByOrder(
      subscriptions.filter(({ state }) => state !== DEACTIVATED),
      ({ state }) => stateOrder.indexOf(state),
    );
  }
}
