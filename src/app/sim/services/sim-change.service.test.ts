/*
 * Drives the real `SimChangeService`, together with its texts and the order ledger, over a fake
 * transporter and checks what a subscriber gets. The fakes read the shared variables `number`,
 * `settings`, `failure` and `customers` when they are called, so a test changes the conditions by
 * assigning them. `outcome` reduces a step to one string, which is 'done' for success and
 * otherwise mostly the icon and the text shown. `beforeEach` resets the variables, the mocks and
 * the clock before each test.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { Observable, of } from 'rxjs';
import { CachedRowWriterService } from '../../core/common/cached-row-writer.service';
import { MINUTE_MS } from '../../core/common/times';
import { CallNumberService } from '../../core/middleware/call-number.service';
import { MwFailure } from '../../core/middleware/mw-request';
import { FakeTransporter } from '../../core/middleware/testing/fake-transporter';
import { OrderLedgerService } from '../../core/orders/order-ledger.service';
import { SessionService } from '../../core/session/session.service';
import { CatalogService, Settings } from '../../core/settings/catalog.service';
import { provideMemoryStorage } from '../../core/storage/testing/memory-storage';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { ToasterService } from '../../kit/toaster/toaster.service';
import { SimChangeError, SimChangeErrorView, isSimChangeError } from '../tables/sim-change';
import { SimChangeService } from './sim-change.service';

/**
 * The session gives this number as the one that signed in, in every test.
 */
const OWNER = '671111111';
/**
 * Another number than the one that signed in, so its SIM can be exchanged only by the code sent by
 * e-mail.
 */
const OFFICE = '501111111';
const request = { serialNumber: '893800123456789012', otpID: '5', otpValue: '12345678' };
/**
 * Only wordings with a placeholder are spelled out. For other keys the fake catalog gives the key
 * itself as the text, so an expected string names the wording that was chosen.
 */
const texts: Record<string, string> = {
  simChangeErrorOtp: '{{count}} left',
  simChangeErrorOtpMax: 'wait {{count}} min',
  simChangeErrorOtpLimit: 'in {{count}} min',
  simChangeOTP: 'sent to {{email}}',
};
const wrongCode = { error: 'error.order.otp.check.failure' };

describe('SimChangeService', () => {
  const transporter = new FakeTransporter();
  const toaster = { init: vi.fn() };
  let number: string;
  let settings: Settings;
  let failure: MwFailure | null;
  let customers: unknown;
  let sim: SimChangeService;

  const fail = (status: number, error?: object | string) => {
    // An object travels as JSON text, while a string, such as an HTML page, is passed on as it is.
    failure = { status, error: typeof error === 'object' ? JSON.stringify(error) : error };
  };
  /** What the subscriber sees of it. */
  const outcome = (step: Observable<unknown>) => {
    // This stays when the step neither emits nor fails before `subscribe` returns, so `outcome`
    // suits only steps that answer at once.
    let seen = 'nothing';
    step.subscribe({
      next: () => (seen = 'done'),
      error: (error: unknown) => (seen = isSimChangeError(error) ? describeError(error) : 'unexplained'),
    });
    return seen;
  };
  // An error without `params` has shown its text as a toast already, so the text is taken from the
  // last call of the toaster.
  const describeError = (error: SimChangeError) =>
    'params' in error
      ? `${error.params.icon}: ${error.params.description}`
      : toaster.init.mock.lastCall![0].content;

  beforeEach(() => {
    // This holds `Date.now` still as well, from which the life of a code is reckoned; only
    // `advanceTimersByTime` moves it.
    vi.useFakeTimers();
    vi.clearAllMocks();
    number = OWNER;
    settings = {};
    failure = null;
    customers = [{ characteristic: [{ name: 'email', value: 'a@b.ua' }] }];
    transporter.calls.length = 0;
    transporter.answer = ({ request: { headers } }) => {
      // The question for the e-mail address is recognised by its header, and is answered even
      // while `failure` is set.
      if (headers['profile'] === 'SELF-CARE-EMAIL') return customers;
      if (failure) throw failure;
      return { id: 5 };
    };
    TestBed.configureTestingModule({
      providers: [
        transporter.provider,
        provideMemoryStorage(new Map()),
        { provide: AnalyticsService, useValue: { logEvent: vi.fn() } },
        { provide: CachedRowWriterService, useValue: { distrust: () => undefined } },
        { provide: CallNumberService, useValue: { of: () => number } },
        {
          provide: CatalogService,
          useValue: {
            // A function rather than a value, so that settings assigned later within a test are
            // seen.
            settings: () => settings,
            links: signal(
              new Proxy({}, { get: (_, key: string) => ({ name: '', link: texts[key] ?? key }) }),
            ),
          },
        },
        { provide: SessionService, useValue: { getParentSession: () => OWNER } },
        { provide: ToasterService, useValue: toaster },
        { provide: TranslateService, useValue: { instant: (key: string) => key } },
      ],
    });
    sim = TestBed.inject(SimChangeService);
  });
  afterEach(() => vi.useRealTimers());

  // The reason may come as `error` or as `errorKey`. The row with 'constructor' makes sure that a
  // name which plain objects inherit is not mistaken for a listed reason.
  it.each([
    { status: 403, body: { error: 'error.accessDenied' }, seen: 'simChangeErrorNotParent' },
    {
      status: 400,
      body: { errorKey: 'error.order.find.sim.card.request.failure' },
      seen: 'simChangeErrorNotFound',
    },
    {
      status: 400,
      body: { errorKey: 'error.order.create.replace.sim.card.not.allowed.msisdn' },
      seen: 'simChangeErrorOther',
    },
    { status: 400, body: undefined, seen: 'simChangeErrorOther' },
    { status: 400, body: { errorKey: 'constructor' }, seen: 'simChangeErrorOther' },
    // whether the card was exchanged nobody knows
    { status: -1, body: undefined, seen: 'orders.not-known.text' },
    { status: 502, body: '<html>Bad gateway</html>', seen: 'orders.not-known.text' },
  ])(
    'shows a warning, never a success, for an order that fails with $status $body',
    ({ status, body, seen }) => {
      fail(status, body);
      expect(outcome(sim.getChangeSimType(request))).toBe(`warning_hi_light: ${seen}`);
    },
  );

  it('leads whoever would rather not order once more back to the code, without an empty warning', () => {
    // The ledger's answer is replaced, so no request decides the end of this order.
    vi.spyOn(TestBed.inject(OrderLedgerService), 'place').mockReturnValue(of({ state: 'withdrawn' }));
    let error: unknown;
    sim.getChangeSimType(request).subscribe({ error: (thrown: unknown) => (error = thrown) });
    // Comparing the whole error also shows that it carries no `params` from which a modal could be
    // built.
    expect(error).toEqual({ type: SimChangeErrorView.WITHDRAWN });
  });

  it('counts the wrong codes down, and anew with the next code', () => {
    const enterWrong = () => {
      fail(400, wrongCode);
      return outcome(sim.getChangeSimType(request));
    };
    expect(outcome(sim.getOtp())).toBe('done');
    // No setting is given, so the default of 3 attempts holds: 3 - 1 = 2, 3 - 2 = 1, then 0, which
    // brings the block with its default of 60 minutes.
    expect([enterWrong(), enterWrong(), enterWrong()]).toEqual([
      '2 left',
      '1 left',
      'warning_hi_light: wait 60 min',
    ]);
    // Otherwise the request for the next code would fail with the wrong-code error too.
    failure = null;
    expect(outcome(sim.getOtp())).toBe('done');
    expect(enterWrong()).toBe('2 left');
  });

  it('tells an expired code from a wrong one, and never by the age of an earlier code', () => {
    // Each code lives 5 minutes. The second is sent at minute 4 and ends at minute 9, so at minute
    // 8 only the first one, which ended at minute 5, would count as expired.
    settings = { TimeSMS_Live_SimChange: '5' };
    sim.getOtp().subscribe();
    vi.advanceTimersByTime(4 * MINUTE_MS);
    sim.getOtp().subscribe();
    vi.advanceTimersByTime(4 * MINUTE_MS);
    fail(400, wrongCode);
    expect(outcome(sim.getChangeSimType(request))).toBe('2 left');
    // Now it is minute 9 exactly. The end itself already counts as expired, because the check is
    // `>=`.
    vi.advanceTimersByTime(60_000);
    expect(outcome(sim.getChangeSimType(request))).toBe('warning_hi_light: simChangeTimeOTPExpired');
  });

  // 600 seconds are 10 minutes; 30 seconds are half a minute, which is rounded up to 1.
  it.each([
    { params: { mandatoryDiff: 600, generationDiff: 0 }, minutes: 10 },
    { params: { mandatoryDiff: 30, generationDiff: 0 }, minutes: 1 },
  ])('says when the next code can be had: $minutes min', ({ params, minutes }) => {
    // The body must not name a reason: with one, the failure would be looked up as a refusal
    // instead of being read as a wait.
    fail(403, { params });
    expect(outcome(sim.getOtp())).toBe(`warning_hi_light: in ${minutes} min`);
  });

  // The rows stand for the three sources of the description: the usual text, the one for a request
  // that never left, and the wording for the reason given.
  it.each([
    { status: 500, body: undefined, seen: 'sim-change.no-code' },
    { status: -1, isUnsent: true, seen: 'disconnected' },
    { status: 400, body: { error: 'error.busy' }, seen: 'error.busy' },
  ])('lets the same serial be sent again when no code came, and says why: $seen', (given) => {
    // The rows differ in shape, so the defaults supply what a row leaves out.
    const { status, body, isUnsent } = { body: undefined, isUnsent: false, ...given };
    fail(status, body);
    if (isUnsent) Object.assign(failure!, { isUnsent });
    let error: unknown;
    sim.getOtp().subscribe({ error: (thrown: unknown) => (error = thrown) });
    expect(error).toMatchObject({ isRepeatable: true, params: { description: given.seen } });
  });

  it('exchanges the card of another number only over the e-mail, and never the own one in its place', () => {
    number = OFFICE;
    const refused = 'warning_hi_light: simChangeErrorNotParent';
    // `refuseOtherNumbers` stops both steps before a request is made, hence the empty list of
    // calls.
    expect([outcome(sim.getOtp()), outcome(sim.getChangeSimType(request))]).toEqual([refused, refused]);
    expect(transporter.calls).toEqual([]);

    // Finding an address ties the exchange to `OFFICE`, which opens the business way for the same
    // request that was refused above.
    sim.getSelfCareEmail().subscribe();
    expect(outcome(sim.getChangeSimType(request))).toBe('done');
    expect(transporter.last.request.body).toMatchObject({ relatedParty: [{ id: `380${OFFICE}` }] });

    // the address that was found for the contract's number must not be used for the owner's
    number = OWNER;
    // The remembered number no longer equals the one in use, so the order goes the ordinary way
    // for the owner.
    expect(outcome(sim.getChangeSimType(request))).toBe('done');
    expect(JSON.stringify(transporter.last.request.body)).toContain(`380${OWNER}`);
  });

  // Only the value 'none' and an empty answer give false. A customer without characteristics
  // counts as having an address.
  it.each([
    { customers: [{ characteristic: [{ name: 'email', value: 'none' }] }], hasEmail: false },
    { customers: null, hasEmail: false },
    { customers: [{}], hasEmail: true },
  ])('reads an address out of $customers: $hasEmail', ({ customers: answer, hasEmail }) => {
    customers = answer;
    const told = vi.fn();
    sim.getSelfCareEmail().subscribe(told);
    expect(told).toHaveBeenCalledExactlyOnceWith(hasEmail);
    expect(sim.isPASimChangeFlow).toBe(hasEmail);
  });
});
