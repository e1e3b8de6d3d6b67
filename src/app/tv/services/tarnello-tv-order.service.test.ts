/*
 * Checks that a TV tariff is not ordered twice, and that the result tells what became of it. The
 * order service and the follower are real, while the operator is a stub whose answers and
 * subscription lists each test sets. `start` wires them up and returns the service with the
 * `explain` mock. The tests then compare the result, the orders that reached the stub and the
 * number of explanations.
 */
import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom, of, throwError } from 'rxjs';
import { TarnelloTvSubscriptionsService } from '../../addons/services/tarnello-tv-subscriptions.service';
import { TarnelloTvService } from '../../addons/services/tarnello-tv.service';
import { TarnelloTvPlan, TarnelloTvSubscriptionState } from '../../addons/tables/tarnello-tv';
import { StatisticService } from '../../core/account/statistic.service';
import { CachedRowWriterService } from '../../core/common/cached-row-writer.service';
import { CallNumberService } from '../../core/middleware/call-number.service';
import { ORDER_FOLLOWERS } from '../../core/orders/order-follower';
import { OrderWordsService } from '../../core/orders/order-words.service';
import { SessionService } from '../../core/session/session.service';
import { WordingService } from '../../core/settings/wording.service';
import { provideMemoryStorage } from '../../core/storage/testing/memory-storage';
import { OrderKind } from '../../core/tables/orders';
import { TarnelloTvFollowerService } from './tarnello-tv-follower.service';
import { TarnelloTvLoggingService } from './tarnello-tv-logging.service';
import { TarnelloTvOrderService } from './tarnello-tv-order.service';

describe('TarnelloTvOrderService', () => {
  // The stubs for the call number and the session give this number too, so the orders concern the
  // number in use.
  const number = '671112233';

  // Each call brings a new, empty storage, so no order is left over from another test. Providers
  // have to be set before anything is injected, so a test calls this once.
  function start(api: Partial<TarnelloTvService>) {
    // The real follower calls `learn` and `refresh`, and it subscribes to the result of `refresh`,
    // so that has to be an observable.
    const subscriptions = { learn: () => undefined, note: () => of(null), refresh: () => of([]) };
    const logging = { logActivationDeactivationModal: vi.fn(), logOperationStatus: vi.fn() };
    const explain = vi.fn(() => of(undefined));
    TestBed.configureTestingModule({
      providers: [
        provideMemoryStorage(new Map()),
        { provide: CachedRowWriterService, useValue: { distrust: () => undefined } },
        { provide: CallNumberService, useValue: { of: () => number } },
        {
          provide: ORDER_FOLLOWERS,
          useValue: { [OrderKind.TV]: () => Promise.resolve(TarnelloTvFollowerService) },
        },
        { provide: OrderWordsService, useValue: { explain } },
        { provide: SessionService, useValue: { getParentSession: () => number } },
        { provide: StatisticService, useValue: { set: () => of(true) } },
        { provide: TarnelloTvLoggingService, useValue: logging },
        { provide: TarnelloTvService, useValue: api },
        { provide: TarnelloTvSubscriptionsService, useValue: subscriptions },
        { provide: TranslateService, useValue: { instant: (key: string) => key } },
        { provide: WordingService, useValue: { find: () => undefined } },
      ],
    });
    return { orders: TestBed.inject(TarnelloTvOrderService), explain };
  }

  it.each<{
    case: string;
    /** The state of the tariff on its card. */
    card?: TarnelloTvSubscriptionState;
    /** The state of the tariff at the operator's, before and after the order. */
    before?: TarnelloTvSubscriptionState;
    after?: TarnelloTvSubscriptionState;
    /**
     * What the order call itself answers, as opposed to what the subscriptions show afterwards.
     */
    answer?: TarnelloTvSubscriptionState;
    isDone: boolean;
    /**
     * How many orders may reach the operator: 0 where the tariff turns out to be on already.
     */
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
  ])('orders a tariff once at most: $case', async ({ card, before, after, answer, isDone, orders }) => {
    // Stands for the operator's side: it starts as `before` and becomes `after` once an order is
    // sent.
    let state = before;
    let sent = 0;
    const setTarnelloTvActions = () => {
      sent += 1;
      // In the last case `after` is not set, so the list is empty after the order and the success
      // has to come from the answer 'ACTIVE'. In the first case it is the reverse: the answer is
      // silent and the list shows ACTIVE.
      state = after;
      return of({ state: answer });
    };
    // No state gives an empty list, which the follower reads as switched off. That is how 'nobody
    // knows yet' ends in false.
    const askSubscriptions = () => of(state ? [{ id: '1', moShortNumber: '30042', state }] : []);
    const { orders: service, explain } = start({ askSubscriptions, setTarnelloTvActions });
    // The card may be out of date: it says SUSPENDED in the third case, while the operator has
    // ACTIVE already.
    const tariff = { id: 30042, state: card, price: {} } as TarnelloTvPlan;
    const order$ = service.setTarnelloTvAction('ACTIVATE', tariff, number);
    expect(await firstValueFrom(order$)).toBe(isDone);
    expect(sent).toBe(orders);
    // A change that is not confirmed has to be explained once, and a successful one not at all.
    expect(explain).toHaveBeenCalledTimes(isDone ? 0 : 1);
  });

  it('does not order a tariff again because another one was switched off meanwhile', async () => {
    const sent: string[] = [];
    const setTarnelloTvActions: TarnelloTvService['setTarnelloTvActions'] = (action) => {
      sent.push(action);
      // The activation fails without saying whether it took effect, while the deactivation is
      // confirmed by its answer.
      return action === 'ACTIVATE' ? throwError(() => ({ status: -1 })) : of({ state: 'DEACTIVATED' });
    };
    // The list stays empty, so it does not confirm the activation of tariff 2 at any point.
    const { orders } = start({ askSubscriptions: () => of([]), setTarnelloTvActions });
    const order = (action: 'ACTIVATE' | 'DEACTIVATE', id: number) =>
      firstValueFrom(orders.setTarnelloTvAction(action, { id, price: {} } as TarnelloTvPlan, number));
    // The failure must not reject this promise, or the test would stop here.
    await order('ACTIVATE', 2);
    expect(await order('DEACTIVATE', 1)).toBe(true);
    await order('ACTIVATE', 2);
    // The second activation of tariff 2 is missing from the list: the first one is still open, and
    // the finished order for tariff 1 must not make the service forget it.
    expect(sent).toEqual(['ACTIVATE', 'DEACTIVATE']);
  });
});
