/*
 * Turns TV tariffs, and what subscribers do with them, into analytics events. Except for openings
 * by link, the events pass through `logEvent`, with parameters put together by a few private
 * helpers, so a tariff is described in the same way across events. A change in `named` or `priced`
 * therefore reaches many events at once. Nothing is returned, so callers cannot tell whether an
 * event was taken.
 */
import { Service, inject } from '@angular/core';
import {
  TarnelloTvPlan,
  TarnelloTvPlans,
  TarnelloTvSubscriptionState,
  TarnelloTvTariff,
} from '../../addons/tables/tarnello-tv';
import { AddonItem } from '../../core/tables/addon-item';
import { AnalyticsService, EventParams } from '../../device/analytics/analytics.service';
import { EntityDetailsType } from '../../device/analytics/tables/common-event';
import { TvEvent, TvEventValue } from '../../device/analytics/tables/sim-event';

/**
 * Pairs of name and id, with the id as text, which is why the lookups below convert a tariff's id
 * first.
 */
const tariffs = Object.entries<string>(TarnelloTvTariff);

/** Tells the analytics what is done with TV tariffs. */
@Service()
export class TarnelloTvLoggingService {
  private readonly analytics = inject(AnalyticsService);

  logEvent(name: string, params: EventParams = {}): void {
    this.analytics.logEvent(name, { ...params });
  }

  logOpeningByLink({ name: title }: AddonItem, code: string): void {
    this.analytics.logEntityDetailsEvent({ title, code, type: EntityDetailsType.ADDONS });
  }

  logTariffAction(
    tariff: TarnelloTvPlan,
    action: TvEventValue,
    event = TvEvent.TARNELLO_TV_CARD_ACTION,
  ): void {
    // The position in the tariff table, counted from 0. An id that is not in the table is reported
    // as '-1'.
    const order = tariffs.findIndex(([, id]) => id === String(tariff.id));
    this.logEvent(event, { ...this.trial(tariff), ...this.priced(tariff), action, order: String(order) });
  }

  logNoMoney(tariff: TarnelloTvPlan): void {
    this.logEvent(TvEvent.TARNELLO_TV_NO_MONEY, this.priced(tariff));
  }

  logNoMoneyAction(tariff: TarnelloTvPlan, action: TvEventValue): void {
    this.logEvent(TvEvent.TARNELLO_TV_NO_MONEY_ACTION, { action, ...this.priced(tariff) });
  }

  logOnAcceptNotifyCard(tariff: TarnelloTvPlan): void {
    this.logEvent(TvEvent.TARNELLO_TV_LIST_NO_MONEY, this.priced(tariff));
  }

  logOperationStatus(id: number, flow: string, status: string): void {
    this.logEvent(TvEvent.TARNELLO_TV_OPERATION_STATUS, { ...this.named(id), flow, status });
  }

  logError(id: number, flow: string, errorCode = ''): void {
    // An empty code leaves the parameter out instead of sending an empty text.
    const reason = errorCode ? { error_code: errorCode } : {};
    this.logEvent(TvEvent.TARNELLO_TV_ERROR, { ...this.named(id), flow, ...reason });
  }

  logActivationDeactivationModal(event: TvEvent, tariff: TarnelloTvPlan, flow: string, action = ''): void {
    const answer = action ? { action } : {};
    this.logEvent(event, { flow, ...this.trial(tariff), ...this.priced(tariff), ...answer });
  }

  /** Reports each tariff of the number. With several tariffs, their cards are reported as well. */
  logSubscriptionEvent({ activeItems }: TarnelloTvPlans): void {
    // One tariff gives one event, two give four: a subscription and a card for each. No tariffs
    // give none.
    for (const tariff of activeItems) {
      // Here `index` carries the state of the tariff, whereas in `trial` it carries the length of
      // the trial.
      this.logEvent(TvEvent.TARNELLO_TV_SUBSCRIPTION, { index: tariff.state, ...this.named(tariff.id) });
      if (activeItems.length < 2) continue;
      const isSuspended = tariff.state === TarnelloTvSubscriptionState.SUSPENDED;
      this.logListCard(tariff, isSuspended ? TvEventValue.NO_MONEY : TvEventValue.QUANTITY);
    }
  }

  logListCardNoMoney(tariff: TarnelloTvPlan): void {
    this.logListCard(tariff, TvEventValue.NO_MONEY);
  }

  private logListCard(tariff: TarnelloTvPlan, type: TvEventValue): void {
    // The card event goes without the tariff's code, so only two of the values are taken over.
    const { title, count } = this.priced(tariff);
    this.logEvent(TvEvent.TARNELLO_TV_LIST_CARD, { title, count, type });
  }

  private named(id: number): EventParams {
    // For an id outside the table the title is undefined, but the code is still sent.
    return { title: tariffs.find(([, tariff]) => tariff === String(id))?.[0], code: id };
  }

  private priced({ id, price }: TarnelloTvPlan): EventParams {
    return { ...this.named(id), count: price.value };
  }

  /**
   * A trial with a duration of 7 gives index '7'. A tariff without a trial, or a trial without a
   * duration, gives '0'.
   */
  private trial({ isTrial, trialDuration }: TarnelloTvPlan): EventParams {
    return {
      tariff_type: isTrial ? TvEventValue.TRIAL : TvEventValue.DEFAULT,
      index: String((isTrial && trialDuration) || 0),
    };
  }
}
