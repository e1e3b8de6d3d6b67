/*
 * Runs `WalletConsentService` against stubbed payment calls and checks which consent it remembers
 * between `pay` and a later `find` or `recall`. Storage is an empty in-memory map for each test,
 * so what `recall` sees is just what `pay` has left there. The stubs return `answer$` and
 * `status$` through closures, which lets a test set them after the service has been created. Time
 * moves by hand, because the age of a payment decides whether the payer may be asked again.
 */
import { TestBed } from '@angular/core/testing';
import { Observable, Subject, of, throwError } from 'rxjs';
import { MINUTE_MS } from '../../core/common/times';
import { OrderWordsService } from '../../core/orders/order-words.service';
import { TokenService } from '../../core/session/token.service';
import { WordingService } from '../../core/settings/wording.service';
import { provideMemoryStorage } from '../../core/storage/testing/memory-storage';
import { PaymentService } from '../../payments/services/payment.service';
import { ProviderPageService } from '../../payments/services/provider-page.service';
import { AutoPaymentApiService } from './auto-payment-api.service';
import { WalletConsentService } from './wallet-consent.service';

describe('WalletConsentService', () => {
  const fail = (status: number) => throwError(() => ({ status }));
  const askAgain = vi.fn();
  // The service holds this very object and reads `owner` anew on each use, so changing the field
  // acts as a change of subscriber.
  let tokens: { owner: string };
  let answer$: Observable<unknown>;
  let status$: Observable<unknown>;
  let consents: WalletConsentService;

  beforeEach(() => {
    // Only `Date` is faked; advancing the timers still moves it, and that is what ages a stored
    // payment.
    vi.useFakeTimers({ toFake: ['Date'] });
    // The mock outlives a single test, so its call count and the `of(true)` set at the end of a
    // test have to go.
    askAgain.mockReset().mockReturnValue(of(false));
    tokens = { owner: '671112233' };
    TestBed.configureTestingModule({
      providers: [
        provideMemoryStorage(new Map()),
        { provide: AutoPaymentApiService, useValue: { createAutoPaymentGPayApplePay: () => answer$ } },
        { provide: OrderWordsService, useValue: { askAgain } },
        { provide: PaymentService, useValue: { readPayment: () => status$ } },
        { provide: ProviderPageService, useValue: {} },
        { provide: TokenService, useValue: tokens },
        { provide: WordingService, useValue: { find: () => undefined } },
      ],
    });
    consents = TestBed.inject(WalletConsentService);
  });
  afterEach(() => vi.useRealTimers());

  it.each([
    ['the same subscriber', '671112233', 'wallet-1'],
    ['whoever signs in next', '', null],
  ])('keeps the consent that was paid for, but not for others: %s', (_who, owner, known) => {
    // A subject holds the answer back, so that the owner can change between request and answer.
    // For another owner both later writes are skipped: the stored payment has no wallet id, and
    // `find` gives null.
    const answer = new Subject<unknown>();
    answer$ = answer;
    consents.pay('token', 'wallet', '671112233').subscribe();
    tokens.owner = owner;
    answer.next({ correlatorId: 'p1', paymentMethod: { id: 'wallet-1' } });
    expect(consents.find()).toBe(known);
  });

  // An answer without a wallet id makes `pay` fail, but the payment `p1` stays stored for `recall`
  // to look up.
  const named = of({ correlatorId: 'p1' });
  it.each<
    [
      what: string,
      answer$: Observable<unknown>,
      status$: Observable<unknown>,
      minutes: number,
      recalled: unknown,
    ]
  >([
    ['its answer was lost', fail(-1), of(null), 0, 'asked'],
    ['it was refused', fail(402), of(null), 0, ''],
    ['the bank does not know it yet', named, fail(404), 0, 'failed'],
    ['the bank does not know it now', named, fail(404), 3, 'asked'],
    ['the bank has not named the wallet', named, of({ status: 'success' }), 60, 'asked'],
    [
      'the bank has taken hours',
      named,
      of({ status: 'success', paymentMethod: { id: 'wallet-1' } }),
      180,
      'wallet-1',
    ],
  ])('pays no second hryvnia without a question: %s', (_what, answer, status, minutes, recalled) => {
    // Must come before `pay` and `recall`, as the stubs read both variables when they are called.
    [answer$, status$] = [answer, status];
    consents.pay('token', 'wallet', '671112233').subscribe({ error: () => undefined });
    vi.advanceTimersByTime(minutes * MINUTE_MS);
    // The stubbed streams answer synchronously, so `known` is set before it is returned.
    const recall = () => {
      let known: unknown;
      consents.recall().subscribe({ next: (id) => (known = id), error: () => (known = 'failed') });
      return known;
    };
    // The first question is answered with no, which gives null. That leaves the payment stored, so
    // the second `recall` asks again, and a yes gives the empty id that lets the hryvnia be paid.
    expect(recall()).toBe(recalled === 'asked' ? null : recalled);
    expect(askAgain).toHaveBeenCalledTimes(recalled === 'asked' ? 1 : 0);
    askAgain.mockReturnValue(of(true));
    if (recalled === 'asked') expect(recall()).toBe('');
  });
});
