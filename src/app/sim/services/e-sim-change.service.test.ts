/*
 * Drives one visit to the eSIM page with fake timers and a stubbed flow, and checks which screen
 * it reaches. The stub hands out subjects, so each test decides when the phone, a reservation or
 * the completion answers, and in which order. The cases are about timing: late answers,
 * overlapping waits and a failure that arrives after the order is done.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { NEVER, Observable, Subject, of } from 'rxjs';
import { MINUTE_MS } from '../../core/common/times';
import { ErrorToasterService } from '../../core/middleware/error-toaster.service';
import { SessionService } from '../../core/session/session.service';
import { CatalogConstants } from '../../core/settings/catalog-constants';
import { WordingService } from '../../core/settings/wording.service';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { EsimAnswer } from '../../device/plugins/esim';
import { ESimOrderStatus, OperationResultKind } from '../tables/e-sim';
import { ESimChangeService } from './e-sim-change.service';
import { ESimStatusService } from './e-sim-status.service';
import { PresentationViewESimService } from './presentation-view-e-sim.service';

const { OPERATION_CONFIRM, OPERATION_ERROR_ACTIVATE_ESIM, OPERATION_SUCCESS } = OperationResultKind;

describe('ESimChangeService', () => {
  const completed: ESimOrderStatus = { completeOrderId: 'I1', status: 'completed', lpaLink: 'LPA:1' };
  let phone: Subject<EsimAnswer>;
  // Read through an arrow function in the stub, so a test can still replace it after the setup,
  // but before it opens an order in progress.
  let lastWord: Observable<void>;
  // One subject for each call of `reserveESim`, in the order of the calls, so overlapping
  // reservations can end separately.
  let reservations: Subject<void>[];
  let change: ESimChangeService;

  beforeEach(() => {
    // Set before the service exists, so that its timers run on the fake clock.
    vi.useFakeTimers();
    phone = new Subject();
    lastWord = NEVER;
    reservations = [];
    const flow = {
      // The number 1 becomes the text '1', which passes the filter that holds back an order
      // without a code id.
      generateOtp: () => of({ id: 1 }),
      reserveESim: () => {
        const reservation = new Subject<void>();
        reservations.push(reservation);
        return reservation;
      },
      reserveId: 'O1',
      installESim: () => phone,
      completeWhenDue: () => lastWord,
      getProductID: () => of(completed),
      setStatistic: () => of(true),
    };
    TestBed.configureTestingModule({
      providers: [
        ESimChangeService,
        { provide: AnalyticsService, useValue: { logEvent: vi.fn() } },
        { provide: CatalogConstants, useValue: { eSimRefreshTime: signal(2 * MINUTE_MS) } },
        { provide: ErrorToasterService, useValue: {} },
        { provide: ESimStatusService, useValue: { getStatusOptions: () => ({}) } },
        { provide: PresentationViewESimService, useValue: flow },
        { provide: SessionService, useValue: { getSession: () => '671112233' } },
        { provide: WordingService, useValue: { getTranslation: (key: string) => key } },
      ],
    });
    change = TestBed.inject(ESimChangeService);
  });
  afterEach(() => vi.useRealTimers());

  // The limit of 120,000 ms runs from the tap on install, so the minute before it does not count.
  // An answer without `success` does not stop the clock: at 119,999 ms the screen still waits, one
  // millisecond later it shows the error.
  it('gives a phone that says nothing two minutes, and believes it later all the same', () => {
    change.open(completed);
    vi.advanceTimersByTime(MINUTE_MS);
    change.install();
    phone.next({ eSim: true });
    vi.advanceTimersByTime(2 * MINUTE_MS - 1);
    expect(change.kind()).toBe(OperationResultKind.OPERATION_PENDING_ACTIVATE_E_SIM);
    vi.advanceTimersByTime(1);
    expect(change.kind()).toBe(OPERATION_ERROR_ACTIVATE_ESIM);
    // The limit changes only the screen and leaves the subscription to the phone open, so this
    // late success replaces the error.
    phone.next({ eSim: true, success: true });
    expect(change.kind()).toBe(OPERATION_SUCCESS);
  });

  it('tells at once who tries to install it in a browser', () => {
    change.open(completed);
    change.install();
    // The clock has not moved, so the error comes from the answer itself and not from the limit.
    phone.next({ eSim: true, error: 'web' });
    expect([change.kind(), change.screen()?.title]).toEqual([
      OPERATION_ERROR_ACTIVATE_ESIM,
      'e-sim.phone-needed',
    ]);
  });

  it('stays busy with the next wait when the time after the one before is over', () => {
    // Without a code the id stays empty and is filtered out, so `reserveESim` would not be called
    // and `reservations` would stay empty.
    change.requestCode().subscribe();
    change.reserve('0000', '').subscribe();
    change.reserve('1234', '').subscribe();
    // Ends the first wait, which would release the buttons 300 ms later. By then the second wait
    // is the latest one, so the first must leave `isBusy` alone.
    reservations[0].error({ message: 'wrong' });
    vi.advanceTimersByTime(1000);
    expect(change.isBusy()).toBe(true);
    reservations[1].next();
    // The release hangs on the end of the stream, so a value alone would keep the page busy.
    reservations[1].complete();
    vi.advanceTimersByTime(1000);
    expect(change.isBusy()).toBe(false);
  });

  it('keeps an order that is done, although the last word for it counts as unheard', () => {
    const word = new Subject<void>();
    lastWord = word;
    // An order in progress starts its completion on opening, which subscribes to `word`.
    change.open({ ...completed, status: 'inProgress', lpaLink: '' });
    // The stub now reports the order as completed, so the screen moves on to the confirmation
    // while `word` is still open.
    change.update();
    // The failure counts only while the pending screen is shown, so here neither the screen nor
    // the activation code may change.
    word.error({ message: 'complete error' });
    expect([change.kind(), change.activationCode]).toEqual([OPERATION_CONFIRM, 'LPA:1']);
  });
});
