/*
 * Settles whether an open TV order took effect, by asking for the subscriptions of its number and
 * comparing the tariff's state with the states its action aims at. `toItem` and `findOut` share
 * one text format, so they have to change together. Each list that arrives is also handed to the
 * subscriptions service before the verdict is drawn from it.
 */
import { Service, inject } from '@angular/core';
import { Observable, map, of, tap } from 'rxjs';
import { TarnelloTvSubscriptionsService } from '../../addons/services/tarnello-tv-subscriptions.service';
import { TarnelloTvService } from '../../addons/services/tarnello-tv.service';
import { TarnelloTvAction, TarnelloTvSubscriptionState } from '../../addons/tables/tarnello-tv';
import { sameNumber } from '../../core/common/phone-number';
import { MINUTE_MS } from '../../core/common/times';
import { CallNumberService } from '../../core/middleware/call-number.service';
import { OrderFollower } from '../../core/orders/order-follower';
import { MONEY_ROWS } from '../../core/tables/cached-rows';
import { MwProfile } from '../../core/tables/mw-profile';
import { OpenOrder } from '../../core/tables/orders';

const { ACTIVE, TRIAL, DEACTIVATED } = TarnelloTvSubscriptionState;
/**
 * A trial counts as switched on too. A suspended tariff fits neither action.
 */
export const wantedStates: Readonly<Record<TarnelloTvAction, readonly unknown[]>> = {
  ACTIVATE: [ACTIVE, TRIAL],
  DEACTIVATE: [DEACTIVATED],
};

/** Action and tariff of an order, in one text. */
export const toItem = (action: TarnelloTvAction, tariff: number): string => `${action}/${tariff}`;

/** Finds out by the subscriptions of the number whether a change of its TV was carried out. */
@Service()
export class TarnelloTvFollowerService implements OrderFollower {
  private readonly api = inject(TarnelloTvService);
  private readonly callNumber = inject(CallNumberService);
  private readonly subscriptions = inject(TarnelloTvSubscriptionsService);

  readonly patience = 3 * MINUTE_MS;
  readonly rows = [MwProfile.TARNELLO_TV_SUBSCRIPTIONS, ...MONEY_ROWS];

  findOut({ number, details }: OpenOrder): Observable<boolean | null> {
    // 'ACTIVATE/30042' gives the action and tariff 30042. An order without an item, or with
    // another action, ends in null, which means undecided.
    const [action, tariff] = details?.item?.split('/') ?? [];
    return action === TarnelloTvAction.ACTIVATE || action === TarnelloTvAction.DEACTIVATE
      ? this.isDone(action, Number(tariff), number)
      : of(null);
  }

  /** Whether the operator has the tariff as it is wanted. */
  isDone(action: TarnelloTvAction, tariff: number, number: string): Observable<boolean> {
    return this.api.askSubscriptions(number).pipe(
      tap((subscriptions) => this.subscriptions.learn(number, subscriptions)),
      map((subscriptions) => {
        // Compared as texts, so an id matches whether it comes as a number or a string.
        const subscription = subscriptions.find(
          ({ moShortNumber }) => String(moShortNumber) === String(tariff),
        );
        // A tariff that is not in the list counts as switched off: that fulfils DEACTIVATE and
        // fails ACTIVATE.
        return wantedStates[action].includes(subscription?.state ?? DEACTIVATED);
      }),
    );
  }

  refresh({ number }: OpenOrder): void {
    // The shared subscriptions are reloaded only if the order was for the current number. A failed
    // reload is ignored here.
    if (sameNumber(number, this.callNumber.of()))
      this.subscriptions.refresh().subscribe({ error: () => undefined });
  }
}
