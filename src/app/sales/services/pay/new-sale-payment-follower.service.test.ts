/*
 * Runs the real follower against a storage map and a scripted order server, and checks when the
 * buyer hears that a paid number has come to nothing. The modal service is mocked: away from the
 * sale the toaster reports the loss, on its pages the modal does. Each test sets the payment and
 * the order on the server, calls `follow` and lets an hour of fake time pass, then looks at
 * messages, requests or storage. A second `startApp` keeps the storage map and the server, but
 * creates the services anew.
 */
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular/common';
import { provideTranslateService } from '@ngx-translate/core';
import { of } from 'rxjs';
import { HOUR_MS } from '../../../core/common/times';
import { refuse } from '../../../core/middleware/testing/fake-transporter';
import { DbService } from '../../../core/storage/db.service';
import { provideMemoryStorage } from '../../../core/storage/testing/memory-storage';
import { ProductOrder } from '../../../core/tables/product-order';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { LocalNotificationService } from '../../../device/notifications/local-notification.service';
import { NumberPurchaseService } from '../begin/number-purchase.service';
import { NewSaleModalService } from '../order/new-sale-modal.service';
import { SALE_KEYS } from '../order/new-sale-store.service';
import { OrderServer } from '../testing/order-server';
import { NewSalePaymentFollowerService } from './new-sale-payment-follower.service';

const HOME = '/primary/main/home';
const SALE = '/primary/connections/new-sale?state=return';
const prepaid = {
  PHONE_NUMBER: '380501112233',
  'MYTL-NEW-SALE-RATE-PLAN': 'SPACE250',
  'MYTL-NEW-SALE-PAYMENT-SCHEMA': 'PRP',
};
const foreign = 'error.order.retrieve.mytl.new.sale.available.only.for.creator';

describe('who looks after a new number that is paid late', () => {
  const tellLoss = vi.fn();
  /** The message about a lost order on the pages of the sale. */
  const explainLoss = vi.fn(() => of({ event: 'ok' }));
  let server: OrderServer;
  let stored: Map<string, unknown>;
  let url: string;

  // A delay of 0 makes the first look come at once. While nothing is paid, counts 0 to 5 look
  // every 20 seconds, and from count 6 on only every sixth does, so every two minutes. An hour
  // therefore holds many looks at either pace.
  const follow = () => TestBed.inject(NewSalePaymentFollowerService).follow(0);
  /** Starts the app again, with all that was stored on the phone. */
  const startApp = () => {
    TestBed.resetTestingModule();
    TestBed.configureTestingModule({
      providers: [
        provideMemoryStorage(stored),
        provideTranslateService(),
        server.provider,
        { provide: AnalyticsService, useValue: { logEvent: vi.fn() } },
        {
          provide: DbService,
          useValue: { find: () => of(null), insert: () => of(null), delete: () => of(true) },
        },
        {
          provide: LocalNotificationService,
          useValue: {
            getNotificationById: () => of(undefined),
            cancelScheduledNotification: () => of(null),
            generateLocalNotification: () => of(null),
          },
        },
        { provide: NavController, useValue: { navigateRoot: vi.fn() } },
        {
          provide: NewSaleModalService,
          useValue: { handleFailedToaster: tellLoss, handleFailedModal: explainLoss },
        },
        {
          provide: Router,
          useValue: {
            // A getter, as the tests change `url` after the app has started; a plain value would
            // stay at the home page.
            get url() {
              return url;
            },
          },
        },
      ],
    });
  };

  beforeEach(() => {
    // Comes before `Date.now()` is read below, so that the start of the payment and the follower's
    // timer share the clock that the tests move.
    vi.useFakeTimers();
    // Both message mocks are shared by all tests, so their counts have to start from zero.
    vi.clearAllMocks();
    url = HOME;
    server = new OrderServer();
    server.hold(prepaid);
    server.payments['p1'] = { status: 'pending' };
    // The payment is stored in separate entries for id and start, not as a list, so the payment
    // memory has to build its one payment from them.
    stored = new Map<string, unknown>([
      ['newSaleOrderId', 'order'],
      ['newSaleExternalId', server.order.externalId],
      ['newSalePaymentCorrelatorId', 'p1'],
      ['newSalePaymentStart', { hasPage: true, startedAt: Date.now() }],
    ]);
    startApp();
  });
  afterEach(() => vi.useRealTimers());

  // `told` holds the calls of the toaster, then of the modal. In the first row the order is
  // rejected and the money taken, away from the sale, which gives [1, 0]; the same on the sale
  // page gives [0, 1]. With a failed payment no money was taken, so a rejected order gives [0, 0].
  it.each<[what: string, status: string, end: ProductOrder['state'], page: string, told: number[]]>([
    ['money was paid for nothing', 'success', 'rejected', HOME, [1, 0]],
    ['the operator could not make it', 'success', 'failed', HOME, [1, 0]],
    ['the purchase is on view', 'success', 'rejected', SALE, [0, 1]],
    ['nothing was paid', 'failure', 'rejected', HOME, [0, 0]],
    ['the number works', 'success', 'completed', HOME, [0, 0]],
  ])('tells once what has come to nothing: %s', async (_what, status, end, page, told) => {
    url = page;
    follow();
    await vi.advanceTimersByTimeAsync(HOUR_MS);
    expect(tellLoss).not.toHaveBeenCalled();
    server.hold({}, end);
    server.payments['p1'] = { status, transactionId: 't1' };
    await vi.advanceTimersByTimeAsync(HOUR_MS);
    // Counted once the follower has seen the end, to compare with the count after two more calls
    // of `follow`.
    const looks = server.asked.length;
    // the buyer opens the app after some time, and again a day later, when the order was deleted
    follow();
    await vi.advanceTimersByTimeAsync(HOUR_MS);
    startApp();
    server.before = () => refuse(400, { error: 'error.product.order.not.found' });
    follow();
    await vi.advanceTimersByTimeAsync(HOUR_MS);
    expect([tellLoss.mock.calls.length, explainLoss.mock.calls.length]).toEqual(told);
    // The payment succeeds only when the order has already ended, and an ended order must not be
    // handed over.
    expect(server.asked).not.toContain('submit');
    // Both later calls have to stop before their first request. The second one can know only from
    // the storage that the sale is over.
    expect(server.asked).toHaveLength(looks);
  });

  it.each([
    [HOME, [1, 0]],
    [SALE, [0, 1]],
  ])('tells of a paid order that the operator has cleared away: %s', async (page, told) => {
    url = page;
    server.payments['p1'] = { status: 'success', transactionId: 't1' };
    // Questions about the payment are still answered, so the follower can learn that money was
    // taken although the order is gone. The hand-over was never completed, so the missing order
    // counts as a loss.
    server.before = (what) => {
      if (!what.startsWith('payment')) refuse(400, { error: 'error.product.order.not.found' });
    };
    follow();
    await vi.advanceTimersByTimeAsync(HOUR_MS);
    expect([tellLoss.mock.calls.length, explainLoss.mock.calls.length]).toEqual(told);
  });

  it('calls no number lost that was handed over, and cleared away while the app was closed', async () => {
    server.payments['p1'] = { status: 'success', transactionId: 't1' };
    follow();
    await vi.advanceTimersByTimeAsync(HOUR_MS);
    // The hand-over marks the payment as complete. That mark has to outlast the restart, as it
    // alone tells this missing order from the lost one in the test above.
    expect(server.order.state).toBe('inProgress');
    startApp();
    server.before = () => refuse(400, { error: 'error.product.order.not.found' });
    follow();
    await vi.advanceTimersByTimeAsync(HOUR_MS);
    expect(tellLoss).not.toHaveBeenCalled();
    expect(stored.get('newSaleExternalId')).toBeUndefined();
  });

  it('hears that a number was ordered, and that it could not be made after all', async () => {
    server.payments['p1'] = { status: 'success', transactionId: 't1' };
    follow();
    await vi.advanceTimersByTimeAsync(HOUR_MS);
    expect([server.order.state, tellLoss.mock.calls.length]).toEqual(['inProgress', 0]);
    // A paid order that is not completed yet keeps the follower looking every two minutes, so it
    // still notices this change.
    server.hold({}, 'failed');
    await vi.advanceTimersByTimeAsync(HOUR_MS);
    expect(tellLoss).toHaveBeenCalledOnce();
  });

  it.each([
    ['goes on with what a stranger’s visit has set aside', true],
    ['leaves alone what is set aside for somebody else', false],
  ])('%s', async (_what, isBuyer) => {
    const purchase = TestBed.inject(NumberPurchaseService);
    // Moves the sale out of its usual entries, so `follow` first has to ask the server for the
    // order that was set aside.
    purchase.setAside(SALE_KEYS);
    // the sale was set aside during the visit of a guest, and now its buyer is back
    stored.set(
      'newSalesOfOthers',
      (stored.get('newSalesOfOthers') as object[]).map((sale) => ({ ...sale, strangers: ['671112233'] })),
    );
    server.payments['p1'] = { status: 'success', transactionId: 't1' };
    // If this first question is refused, the follower ends before its timer starts, and the sale
    // stays aside.
    server.before = () => {
      if (!isBuyer) refuse(400, { error: foreign });
    };
    follow();
    await vi.advanceTimersByTimeAsync(HOUR_MS);
    // For the buyer there is exactly one hand-over, although the follower goes on looking during
    // the rest of the hour.
    expect(server.asked.filter((what) => what === 'submit')).toHaveLength(isBuyer ? 1 : 0);
    expect(!!stored.get('newSaleExternalId')).toBe(isBuyer);
  });
});
