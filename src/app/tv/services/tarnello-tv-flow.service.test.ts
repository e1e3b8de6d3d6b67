/*
 * Runs the real flow service against a stubbed router, balance, drawers and orders, to check what
 * gets ordered once a top-up has been paid for. The balance stays at 10.5, so a tariff that costs
 * more leads to the top-up offer, which the stub accepts. The flow then waits for a payment
 * status, and the tests feed it through the real `SharedService`. The order stub collects tariff
 * ids in `ordered`, and the variables shared by the stubs are set anew before each test.
 */
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { EMPTY, of } from 'rxjs';
import { TarnelloTvSubscriptionsService } from '../../addons/services/tarnello-tv-subscriptions.service';
import { TarnelloTvPlan } from '../../addons/tables/tarnello-tv';
import { BalanceService } from '../../core/account/balance.service';
import { RefillService } from '../../core/account/refill.service';
import { SharedService } from '../../core/bus/shared.service';
import { CallNumberService } from '../../core/middleware/call-number.service';
import { TarnelloTvFlowService } from './tarnello-tv-flow.service';
import { TarnelloTvLoggingService } from './tarnello-tv-logging.service';
import { TarnelloTvModalService } from './tarnello-tv-modal.service';
import { TarnelloTvOrderService } from './tarnello-tv-order.service';

describe('TarnelloTvFlowService', () => {
  // The flow goes on only while the router's url starts with that of the TV page, so this one has
  // to match it.
  const url = '/primary/main/addons/tarnello-tv';
  // With 10.5 on the balance, 88.5 is missing for this tariff and 238.5 for the next one, so both
  // need a top-up.
  const start = { id: 30042, price: { value: '99' } } as TarnelloTvPlan;
  const max = { id: 30096, price: { value: '249' } } as TarnelloTvPlan;
  let router: Pick<Router, 'events'> & { url: string };
  let ordered: number[];
  let active: { moShortNumber: string }[];
  // Created once for all the tests, so its calls have to be cleared before each one.
  const ask = vi.fn(() => of({ event: 'ok' }));

  beforeEach(() => {
    vi.useFakeTimers();
    // The tests change `url` on this same object, so the flow sees that the page was left.
    router = { url, events: EMPTY };
    ordered = [];
    active = [];
    ask.mockClear();
    const setTarnelloTvAction = (_action: string, { id }: TarnelloTvPlan) => {
      ordered.push(id);
      return of(true);
    };
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: Router, useValue: router },
        { provide: BalanceService, useValue: { getBalanceInfo: () => of(10.5) } },
        { provide: CallNumberService, useValue: { of: () => '671112233' } },
        {
          provide: TarnelloTvLoggingService,
          useValue: {
            logActivationDeactivationModal: vi.fn(),
            logNoMoney: vi.fn(),
            logNoMoneyAction: vi.fn(),
          },
        },
        { provide: TarnelloTvOrderService, useValue: { setTarnelloTvAction } },
        {
          provide: TarnelloTvModalService,
          useValue: {
            askForTopUp: () => of({ event: 'submit' }),
            // The flow takes the second step as the message of success, so there have to be two.
            getActivationSteps: () => [{}, {}],
            openConfirmationModal: ask,
          },
        },
        {
          provide: TarnelloTvSubscriptionsService,
          useValue: {
            findSubscription: () => undefined,
            // A getter, because a test replaces the array after the providers are set up; a plain
            // value would stay the empty list.
            get activeTarnelloTvSubscriptions() {
              return active;
            },
          },
        },
      ],
    });
  });
  afterEach(() => vi.useRealTimers());

  it.each<{ case: string; meanwhile?: () => void; isPaid?: boolean; orders: number[] }>([
    { case: 'is paid', orders: [start.id] },
    { case: 'is not paid', isPaid: false, orders: [] },
    {
      case: 'was given up for another one',
      // A further top-up state ends the wait for the first payment.
      meanwhile: () => TestBed.inject(RefillService).setTopUpState(),
      orders: [],
    },
    {
      case: 'is paid after its page was left',
      meanwhile: () => (router.url = '/primary/main/home'),
      orders: [],
    },
    {
      case: 'was given up for another tariff',
      // The first flow gave up its busy mark when it opened the top-up, so this one may start, and
      // its start ends the first one's wait.
      meanwhile: () => TestBed.inject(TarnelloTvFlowService).getBalanceInfo(max).subscribe(),
      orders: [max.id],
    },
  ])(
    'orders what was topped up for, and nothing else, when the top-up $case',
    ({ meanwhile, isPaid = true, orders }) => {
      const shared = TestBed.inject(SharedService);
      TestBed.inject(TarnelloTvFlowService).getBalanceInfo(start).subscribe();
      // The top-up opens in a `setTimeout`, so the timers have to run before anything can
      // interfere with it.
      vi.runAllTimers();
      meanwhile?.();
      vi.runAllTimers();
      shared.setPaymentStatus(isPaid);
      // a later payment is for something else
      shared.setPaymentStatus(true);
      expect(ordered).toEqual(orders);
    },
  );

  it('asks after the top-up before another tariff ends', () => {
    // An active tariff with another id makes this a replacement, which the payment alone does not
    // agree to.
    active = [{ moShortNumber: String(max.id) }];
    TestBed.inject(TarnelloTvFlowService).getBalanceInfo(start).subscribe();
    vi.runAllTimers();
    TestBed.inject(SharedService).setPaymentStatus(true);
    // The stubbed drawer does not call `carryOut`, so one question and no order is the expected
    // result.
    expect([ordered, ask.mock.calls.length]).toEqual([[], 1]);
  });
});
