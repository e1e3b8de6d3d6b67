/*
 * Opens the confirmation drawer through the real drawer service, taps its buttons and checks what
 * the caller is answered, what is on the screen, what is logged and when the phone vibrates.
 * Session, vibration and analytics are replaced by stubs. Time is faked, so that the three seconds
 * of the spinner can be stepped through; the tests that open by `QuestionDrawerService` go back to
 * real time, as their drawer does not appear at once. `answers` collects the outcome of every
 * drawer in a test, with undefined for one that closed without an answer.
 */
import { TestBed } from '@angular/core/testing';
import { TranslateService, provideTranslateService } from '@ngx-translate/core';
import {
  EMPTY,
  NEVER,
  Observable,
  Subject,
  defer,
  map,
  of,
  switchMap,
  take,
  takeUntil,
  tap,
  throwError,
  timer,
} from 'rxjs';
import { QuestionDrawerService } from '../../core/common/question-drawer.service';
import { SessionService } from '../../core/session/session.service';
import { ConfirmationStep } from '../../core/tables/confirmation-step';
import { ConfirmationKind } from '../../core/tables/modal-role';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { ConfirmSubject } from '../../device/analytics/tables/confirm-event';
import { VibrationService } from '../../device/vibration.service';
import { DrawerService } from '../../kit/drawer/drawer.service';
import { ConfirmationComponent } from './confirmation.component';

const product = { id: 'TV', name: 'Television' };
/**
 * `isStepper` lets a yes slide on to the second step, provided that `carryOut` is given too.
 * Events take their product from this first step.
 */
const question: ConfirmationStep = {
  icon: 'info_hi_light',
  title: 'Order?',
  primaryBtn: 'buttons.ok',
  secondaryBtn: 'buttons.cancel',
  isStepper: true,
  product,
};
const success: ConfirmationStep = { title: 'Ordered', secondaryBtn: 'buttons.ok', isProcessing: true };

/**
 * Other kinds have no subject here, so nothing is logged for them.
 */
const subjects = new Map<ConfirmationKind, ConfirmSubject>([
  [ConfirmationKind.ADD_ONS, ConfirmSubject.ADDON],
  [ConfirmationKind.BONUS, ConfirmSubject.BONUS],
]);

describe('ConfirmationComponent', () => {
  const vibrate = vi.fn();
  const logEvent = vi.fn();
  let answers: unknown[];

  const open = (type?: ConfirmationKind, steps = [question, success], inputs = {}) => {
    TestBed.inject(DrawerService)
      .init(ConfirmationComponent, { bindings: { confirmationProperties: steps, type, ...inputs } })
      .subscribe((answer) => answers.push(answer));
    TestBed.tick();
  };
  // Each step has a card of its own, so the question's buttons can still be reached after it has
  // slid away.
  const button = (step: number, name: 'submit' | 'decline') => {
    const cards = document.querySelectorAll('rk-drawer app-action-card');
    return cards[step].querySelector<HTMLElement>(`#${name}-button button`);
  };
  const pass = (time: number) => {
    vi.advanceTimersByTime(time);
    TestBed.tick();
  };
  const shownText = () => document.querySelector('rk-drawer')?.textContent ?? 'closed';

  beforeEach(() => {
    vi.useFakeTimers();
    vi.clearAllMocks();
    answers = [];
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: SessionService, useValue: { isPOP: false } },
        { provide: VibrationService, useValue: { vibrate } },
        {
          provide: AnalyticsService,
          useValue: { logEvent, getEventName: (kind: ConfirmationKind) => subjects.get(kind) },
        },
      ],
    });
  });
  afterEach(() => {
    // Drawers may lie on top of each other, so they are closed until none is left. This relies on
    // `dismiss` taking the element out at once; otherwise the loop would not end.
    while (document.querySelector('rk-drawer')) TestBed.inject(DrawerService).dismiss();
    vi.useRealTimers();
  });

  it('sends one order for two taps, and takes no refusal of the question that slides away', () => {
    // An order that never answers keeps the drawer on its result step. The second tap and the
    // refusal then belong to a step that is no longer selected and are dropped.
    const carryOut = vi.fn(() => NEVER);
    open(ConfirmationKind.ADD_ONS, undefined, { carryOut });
    const [ok, cancel] = [button(0, 'submit')!, button(0, 'decline')!];
    ok.click();
    ok.click();
    cancel.click();
    expect(carryOut).toHaveBeenCalledTimes(1);
    expect(answers).toEqual([]);
  });

  // Without `carryOut` a yes closes the drawer at once, although the question is a stepper. The
  // ten seconds show that no result follows later.
  it('shows no success where nothing was ordered', () => {
    open();
    button(0, 'submit')!.click();
    pass(10_000);
    expect(answers).toEqual([{ event: 'submit' }]);
    expect(shownText()).toBe('closed');
  });

  // The success needs both the answer and 3000 ms of spinner. An answer after 1000 ms leaves 2000
  // to wait, so 1999 are still too few; one after 8000 ms shows at once.
  it.each([
    ['early', 1000, 2000],
    ['late', 8000, 0],
  ])('shows the success of an order that is accepted %s', (_when, answerTime, rest) => {
    open(ConfirmationKind.ADD_ONS, undefined, { carryOut: () => timer(answerTime).pipe(map(() => true)) });
    button(0, 'submit')!.click();
    pass(answerTime);
    if (rest) {
      pass(rest - 1);
      expect(shownText()).not.toContain('Ordered');
    }
    pass(1);
    expect(shownText()).toContain('Ordered');
    // The second vibration is due 3000 ms after the answer, at 4000 or 11000 ms, which the test
    // does not reach.
    expect(vibrate).toHaveBeenCalledTimes(1);
    button(1, 'decline')!.click();
    expect(answers).toEqual([{ event: 'ok' }]);
  });

  // Each row ends as a refusal: an error, even one thrown while the order is built, is caught as
  // false, and an order that completes without a value counts as false.
  it.each<[string, () => Observable<boolean>]>([
    ['was refused', () => of(false)],
    ['has failed', () => throwError(() => ({ status: 500 }))],
    ['was never sent', () => EMPTY],
    [
      'could not be built',
      () => {
        throw new TypeError();
      },
    ],
  ])('never shows the success of an order that %s, and leaves other drawers alone', (_what, order) => {
    // Holds the failure back until another drawer is open, as the failed one must then close
    // itself and not the topmost.
    const start = new Subject<void>();
    open(ConfirmationKind.ADD_ONS, undefined, { carryOut: () => start.pipe(take(1), switchMap(order)) });
    button(0, 'submit')!.click();
    pass(60_000);
    expect(shownText()).not.toContain('Ordered');
    open(undefined, [{ title: 'Not enough money' }]);
    start.next();
    TestBed.tick();
    // One entry only: the failed drawer closed without an answer and the newer one is still open.
    expect(answers).toEqual([undefined]);
    expect(shownText()).toContain('Not enough money');
  });

  it('carries an order to its end when its drawer is closed, and closes no other drawer then', () => {
    const done = vi.fn();
    const carryOut = () =>
      timer(1000).pipe(
        tap(done),
        map(() => true),
      );
    // With `autoDismiss` a success closes the drawer by itself, which must not hit the next one.
    open(undefined, [question, { ...success, autoDismiss: true }], { carryOut });
    button(0, 'submit')!.click();
    TestBed.inject(DrawerService).dismiss();
    open(undefined, [{ title: 'Next' }]);
    pass(10_000);
    expect(done).toHaveBeenCalledTimes(1);
    expect(shownText()).toContain('Next');
    expect(vibrate).not.toHaveBeenCalled();
  });

  it('orders what was said yes to, also when the drawer is closed before the order can leave', async () => {
    vi.useRealTimers();
    const looked$ = new Subject<null>();
    const order = vi.fn(() => of(true));
    TestBed.inject(QuestionDrawerService)
      .ask({
        confirmationProperties: [question, success],
        findChange: () => looked$,
        carryOut: (closed$ = EMPTY) => defer(order).pipe(takeUntil(closed$)),
      })
      .subscribe((answer) => answers.push(answer));
    // The question opens a moment after `ask`, so the test has to wait for it before it taps.
    await vi.waitFor(() => expect(document.querySelectorAll('rk-drawer')).toHaveLength(1));
    button(0, 'submit')!.click();
    TestBed.inject(DrawerService).dismiss();
    expect(order).not.toHaveBeenCalled();
    // The drawer is closed by now, yet the order still leaves. The component passes on its closing
    // only after a microtask; told at once, `takeUntil` would end the order before it began.
    looked$.next(null);
    expect(order).toHaveBeenCalledTimes(1);
    expect(answers).toEqual([undefined]);
  });

  // The word after the dot decides: "buttons.go-to-settings" has an unknown one and "Later" has
  // none, so both cancel. Only an "ok" without the warning picture is logged.
  it.each([
    ['buttons.ok', 'info_hi_light', 'ok', 1],
    ['buttons.ok', 'warning_hi_light', 'ok', 0],
    ['buttons.top-up', '', 'top-up', 0],
    ['buttons.delete', '', 'delete', 0],
    ['buttons.go-to-settings', '', 'cancel', 0],
    ['Later', '', 'cancel', 0],
  ])('answers "%s" beside the picture "%s" with %s', (secondaryBtn, icon, event, logged) => {
    open(ConfirmationKind.ADD_ONS, [{ secondaryBtn, icon }]);
    button(0, 'decline')!.click();
    expect(answers).toEqual([{ event }]);
    expect(logEvent).toHaveBeenCalledTimes(logged);
  });

  it.each([
    [
      ConfirmationKind.ADD_ONS,
      true,
      'R_modal_addons_deactivation_confirm',
      { addons_name: 'Television', code: 'TV' },
    ],
    [ConfirmationKind.BONUS, false, 'R_modal_bonuses_exchange_confirm', {}],
  ])('tells the analytics of a confirmation of kind %d', (kind, isDeactivation, name, params) => {
    // The event is logged when an order starts, so `carryOut` is needed here even though it never
    // answers.
    open(kind, undefined, { isDeactivation, carryOut: () => NEVER });
    button(0, 'submit')!.click();
    expect(logEvent).toHaveBeenCalledExactlyOnceWith(name, params);
  });

  it('shows what a product is called as text', () => {
    const translate = TestBed.inject(TranslateService);
    translate.setTranslation('en', { about: 'About <b>{{name}}</b>' });
    translate.use('en');
    open(undefined, [{ description: 'about', product: { title: '<i>TV</i>' } }]);
    // Markup of the translation becomes an element, that of the name does not: parsed, it would
    // read just "TV".
    expect(document.querySelector('rk-drawer .description b')?.textContent).toBe('<i>TV</i>');
  });

  it('closes without an answer when there is nothing left to ask', () => {
    const outdated$ = new Subject<void>();
    open(undefined, undefined, { outdated$ });
    outdated$.next();
    expect(answers).toEqual([undefined]);
    expect(shownText()).toBe('closed');
  });

  it('opens once for two taps on the button that asks', async () => {
    vi.useRealTimers();
    const questions = TestBed.inject(QuestionDrawerService);
    const ask = () =>
      questions.ask({ confirmationProperties: [question] }).subscribe((answer) => answers.push(answer));
    ask();
    ask();
    await vi.waitFor(() => expect(document.querySelectorAll('rk-drawer')).toHaveLength(1));
    // One of the two requests ends at once without an answer; the other gets the drawer and its
    // "cancel".
    expect(answers).toEqual([undefined]);
    button(0, 'decline')!.click();
    expect(answers).toEqual([undefined, { event: 'cancel' }]);
  });
});
