import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { ActivationErrorHandler } from '../../addons/services/activation-error-handler';
import { StatisticService } from '../../core/account/statistic.service';
import { CallNumberService } from '../../core/middleware/call-number.service';
import { TarnelloTvPlan, TarnelloTvSubscriptionState } from '../tables/tarnello-tv';
import { TarnelloTvLoggingService } from './tarnello-tv-logging.service';
import { TarnelloTvModalService } from './tarnello-tv-modal.service';
import { TarnelloTvOrderService } from './tarnello-tv-order.service';
import { TarnelloTvSubscriptionsService } from './tarnello-tv-subscriptions.service';
import { TarnelloTvService } from './tarnello-tv.service';

describe('TarnelloTvOrderService', () => {
  const number = '671112233';

  it.each<{
    case: string;
    /** As the card has it. */
    card?: TarnelloTvSubscriptionState;
    /** As the operator has it before and after the order. */
    before?: TarnelloTvSubscriptionState;
    after?: TarnelloTvSubscriptionState;
    answer?: TarnelloTvSubscriptionState;
    isDone: boolean;
    orders: number;
  }>([
    { case: 'the answer does not say that it is on', after: 'ACTIVE', isDone: true, orders: 1 },
    { case: 'nobody knows yet', isDone: false, orders: 1 },
    {
      case: 'it came back by itself with the money',
      card: 'SUSPENDED',
      before: 'ACTIVE',
      isDone: true,
      orders: 0,
    },
    {
      case: 'it still waits, with money by now',
      card: 'SUSPENDED',
      before: 'SUSPENDED',
      answer: 'ACTIVE',
      isDone: true,
      orders: 1,
    },
  ])('orders a tariff once at most: $case', ({ card, before, after, answer, isDone, orders }) => {
    let state = before;
    let sent = 0;
    const setTarnelloTvActions = () => {
      sent += 1;
      state = after;
      return of({ state: answer });
    };
    const subscriptions = {
      distrust: vi.fn(),
      findSubscription: () => state && { state },
      note: () => of(null),
      refresh: () => of([]),
    };
    const logging = { logActivationDeactivationModal: vi.fn(), logOperationStatus: vi.fn() };
    const modals = { explainSilence: vi.fn() };
    TestBed.configureTestingModule({
      providers: [
        { provide: ActivationErrorHandler, useValue: {} },
        { provide: CallNumberService, useValue: { of: () => number } },
        { provide: StatisticService, useValue: { set: () => of(true) } },
        { provide: TarnelloTvLoggingService, useValue: logging },
        { provide: TarnelloTvModalService, useValue: modals },
        { provide: TarnelloTvService, useValue: { setTarnelloTvActions } },
        { provide: TarnelloTvSubscriptionsService, useValue: subscriptions },
      ],
    });
    const outcome = vi.fn();
    const tariff = { id: 30042, state: card } as TarnelloTvPlan;
    TestBed.inject(TarnelloTvOrderService).setTarnelloTvAction('ACTIVATE', tariff, number).subscribe(outcome);
    expect(outcome).toHaveBeenCalledExactlyOnceWith(isDone);
    expect(sent).toBe(orders);
    expect(modals.explainSilence).toHaveBeenCalledTimes(isDone ? 0 : 1);
  });
});
