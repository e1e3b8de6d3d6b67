import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { Subject, of, throwError } from 'rxjs';
import { AnsweredOffersService } from '../../bonuses/services/answered-offers.service';
import { DuaService } from '../../bonuses/services/dua.service';
import { OffersService } from '../../bonuses/services/offers.service';
import { RefillService } from '../../core/account/refill.service';
import { SharedService } from '../../core/bus/shared.service';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { RedirectionService } from '../../device/links/redirection.service';
import { ToasterService } from '../../kit/toaster/toaster.service';
import { OpenPaymentsService } from '../../payments/services/open-payments.service';
import { ExpensesOfferComponent } from '../components/expenses-offer/expenses-offer.component';
import { ExpensesOfferService } from './expenses-offer.service';

const offer = (offerPriority: number, characteristic: object = {}) => ({
  promotion: {
    campaignId: `campaign-${offerPriority}`,
    characteristic: { ...characteristic, offerPriority },
  },
});

describe('ExpensesOfferService', () => {
  const done: string[] = [];
  const payments = new Subject<boolean>();
  const topUps = new Subject<void>();
  const lateEnds = new Subject<{ state: string }>();
  const removed = new Subject<{ campaignId: string }>();
  let offers: (ReturnType<typeof offer> | null)[];
  let service: ExpensesOfferService;
  let isRefused: boolean;
  /** When the last payment began. */
  let paidAt: number;

  beforeEach(() => {
    done.length = 0;
    isRefused = false;
    paidAt = Date.now();
    const note = (what: string) => () => void done.push(what);
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: AnalyticsService, useValue: { logEvent: () => undefined } },
        {
          provide: AnsweredOffersService,
          useValue: { takeAway: (campaign: string) => of(void done.push(`forget ${campaign}`)) },
        },
        { provide: DuaService, useValue: { getOffers: () => of({ promotionQualificationItem: offers }) } },
        {
          provide: OffersService,
          useValue: {
            logEvent: () => undefined,
            logOfferExistenceEvent: () => undefined,
            removed$: removed,
            accept: ({ button }: { button: string }) => of(void done.push(`accept ${button}`)),
            sendDuaResponse: (button: string) => {
              if (isRefused) return throwError(() => ({ status: 500 }));
              done.push(`answer ${button}`);
              return of({});
            },
          },
        },
        {
          provide: OpenPaymentsService,
          useFactory: () => ({
            find: () => ({ startedAt: paidAt }),
            hear: () => lateEnds,
            get lastPaid() {
              return { startedAt: paidAt };
            },
          }),
        },
        { provide: RedirectionService, useValue: { checkRedirectUrl: note('follow') } },
        {
          provide: RefillService,
          useValue: {
            setTopUpState: ({ cost }: { cost: number }) => done.push(`top up ${cost}`),
            getTopUpState: () => topUps,
          },
        },
        { provide: SharedService, useValue: { getPaymentStatus: () => payments } },
        {
          provide: ToasterService,
          useValue: { init: ({ content }: { content: string }) => done.push(`say ${content}`) },
        },
      ],
    });
    service = TestBed.inject(ExpensesOfferService);
  });

  // ends the wait for money, which would go on in the next test
  afterEach(() => topUps.next());

  const load = (...list: typeof offers) => {
    offers = list;
    service.getOffer().subscribe();
  };

  it('shows the best offer, and skips what it cannot show', () => {
    load(offer(10), null, offer(2), offer(NaN));
    expect(service.offer()?.campaignId).toBe('campaign-2');
    load(null);
    expect(service.offer()).toBeNull();
  });

  it('is shown to nobody who opens the tab again, maybe with another number', () => {
    load(offer(1));
    TestBed.createComponent(ExpensesOfferComponent).destroy();
    expect(service.offer()).toBeNull();
  });

  const yes = ['accept offerOkBtn'];
  it.each([
    ['a plain yes', { agreeText: 'thanks' }, [...yes, 'say thanks'], true],
    ['money first', { amount: '150', agreeText: 'thanks' }, ['top up 150'], false],
    ['a link to elsewhere', { transferLink: 'https://else.example/a' }, yes, true],
  ])('%s', (_, characteristic, expected, isOver) => {
    load(offer(1, characteristic));
    service.handleSubmit().subscribe();
    expect(done).toEqual(expected);
    expect(service.offer() === null).toBe(isOver);
  });

  it('agrees once when the money has come', () => {
    load(offer(1, { amount: 150, agreeText: 'thanks' }));
    service.handlePaymentStatus().subscribe();
    for (const isPaid of [false, true, true]) payments.next(isPaid);
    expect(done).toEqual([...yes, 'say thanks']);
  });

  it.each([
    ['has come', 'accepted', [...yes, 'say thanks']],
    ['was refused', 'refused', []],
  ])('agrees only to what is paid: the money %s after the top-up was closed', (_what, state, expected) => {
    load(offer(1, { amount: 150, agreeText: 'thanks' }));
    service.handlePaymentStatus().subscribe();
    payments.next(false);
    expect(done).toEqual([]);
    lateEnds.next({ state });
    expect(done).toEqual(expected);
  });

  it('agrees to nothing by the money of an earlier payment, whether the top-up was closed before it came or not', () => {
    load(offer(1, { amount: 150 }));
    service.handleSubmit().subscribe();
    service.handlePaymentStatus().subscribe();
    paidAt -= 1000;
    payments.next(true);
    payments.next(false);
    lateEnds.next({ state: 'accepted' });
    expect(done).toEqual(['top up 150']);
  });

  it('agrees to nothing by a top-up for something else', () => {
    load(offer(1, { amount: 150 }));
    service.handlePaymentStatus().subscribe();
    payments.next(false);
    topUps.next();
    payments.next(true);
    lateEnds.next({ state: 'accepted' });
    expect(done).toEqual([]);
  });

  it('is over when a yes of which nobody knew has turned out to be accepted', () => {
    load(offer(1));
    removed.next({ campaignId: 'campaign-2' });
    expect(service.offer()).not.toBeNull();
    removed.next({ campaignId: 'campaign-1' });
    expect(service.offer()).toBeNull();
  });

  it('keeps an offer whose answer did not arrive', () => {
    load(offer(1, { cancelText: 'pity' }));
    isRefused = true;
    const failed = vi.fn();
    service.handleCancel().subscribe({ error: failed });
    expect(failed).toHaveBeenCalledOnce();
    expect([service.offer()?.campaignId, ...done]).toEqual(['campaign-1']);
  });
});
