/*
 * Drives `AdmissionService` on a fake clock, with stubs for the settings catalog, the phone's
 * data, the network and the router, while `OwnerCallsService` and `SplashService` are real. The
 * helper `admit` configures the stubs, starts the admission and collects its answers; beside them
 * it notes when calls for the subscriber were first allowed. Each case then moves the clock and
 * compares three results: the answers, that moment and the page navigated to. The stubs are
 * registered inside `admit`, so a case has to call it before it injects anything.
 */
import { TestBed } from '@angular/core/testing';
import { NavigationEnd, Router } from '@angular/router';
import { NavController } from '@ionic/angular/common';
import { BehaviorSubject, NEVER, Observable, Subject, defer, delay, of, tap } from 'rxjs';
import { LanguageService } from '../../device/appearance/language.service';
import { NetworkService } from '../../device/network.service';
import { SplashService } from '../account/splash.service';
import { DeviceDataService } from '../middleware/device-data.service';
import { OwnerCallsService } from '../middleware/owner-calls.service';
import { TokenService } from '../session/token.service';
import { Routes } from '../tables/routes';
import { AdmissionService } from './admission.service';
import { CatalogService, Settings } from './catalog.service';

/**
 * The two records differ in `TeckhScreenMW` alone, so a refusal in these cases comes from that
 * setting and not from the version.
 */
const open: Settings = { actual_version: '4.4.8.0', TeckhScreenMW: 'false' };
const works: Settings = { actual_version: '4.4.8.0', TeckhScreenMW: 'true' };

interface Start {
  stored?: { isRecent: boolean; settings: Settings };
  url?: string;
  isOnline?: boolean;
  device?: Observable<unknown>;
  isOwner?: boolean;
}

describe('AdmissionService', () => {
  const navigateRoot = vi.fn();
  const navigation = new Subject<unknown>();
  let isNetworkConnected$: BehaviorSubject<boolean>;
  /** When something could first be sent for the subscriber, in milliseconds after the start. */
  let sent: number | undefined;
  /** How old the settings may be that were asked for last. */
  let freshness: number | undefined;

  function admit(
    answer: Observable<Settings>,
    {
      stored,
      url = '/secondary/old-version',
      isOnline = true,
      device = of(null),
      isOwner = false,
    }: Start = {},
  ): unknown[] {
    // Stands for the catalog's current settings. The service judges by `settings()` and not by the
    // value emitted, so both `get` and `restore` have to change this variable before their value
    // reaches it.
    let settings = open;
    const catalog = {
      get: ({ isLinks, expired }: { isLinks: boolean; expired?: number }) => {
        // The links never arrive, and leaving here keeps their request from overwriting
        // `freshness`.
        if (isLinks) return NEVER;
        freshness = expired;
        return answer.pipe(tap((now) => (settings = now)));
      },
      // Without a stored record it emits null and leaves the settings as they are, which the
      // service takes as allowed.
      restore: () => of(stored ?? null).pipe(tap(() => (settings = stored?.settings ?? settings))),
      settings: () => settings,
    };
    isNetworkConnected$ = new BehaviorSubject(isOnline);
    TestBed.configureTestingModule({
      providers: [
        { provide: CatalogService, useValue: catalog },
        { provide: DeviceDataService, useValue: { whenKnown: () => device } },
        { provide: LanguageService, useValue: { setDefaultLanguage: () => of({ value: 'ua' }) } },
        { provide: NavController, useValue: { navigateRoot } },
        { provide: NetworkService, useValue: { isNetworkConnected$, whenKnown: () => of(isOnline) } },
        { provide: Router, useValue: { url, events: navigation } },
        { provide: TokenService, useValue: { isParentTokenExist: isOwner } },
      ],
    });
    // The fake timers replace `Date` too, so the difference taken below is exact to the
    // millisecond.
    const start = Date.now();
    const answers: unknown[] = [];
    TestBed.inject(AdmissionService)
      .admit()
      .subscribe((isAdmitted) => answers.push(isAdmitted));
    // Subscribed after `admit()`, which has put the calls on hold by then if the network is known
    // at once, as it is here.
    TestBed.inject(OwnerCallsService)
      .whenAllowed()
      .subscribe((isAllowed) => (sent = isAllowed ? Date.now() - start : undefined));
    return answers;
  }

  beforeEach(() => {
    vi.useFakeTimers();
    navigateRoot.mockClear();
    sent = undefined;
  });
  afterEach(() => vi.useRealTimers());

  it('goes on with what an earlier run stored when the network does not answer', () => {
    const answers = admit(NEVER, { stored: { isRecent: true, settings: open } });
    // The patience is 3000 ms and starts at once, as the phone's data is known: nothing at 2900,
    // the stored answer by 3100.
    vi.advanceTimersByTime(2900);
    expect(answers).toEqual([]);
    vi.advanceTimersByTime(200);
    expect(answers).toEqual([true]);
    expect(sent).toBe(3000);
  });

  it('keeps nobody out by a gate that is no longer recent, until the server repeats it', () => {
    // At 3000 ms the stored works are not recent and count as allowed. The server's answer at 8000
    // ms comes late, and late answers are still followed: 3100 + 5000 passes that moment.
    const answers = admit(of(works).pipe(delay(8000)), { stored: { isRecent: false, settings: works } });
    vi.advanceTimersByTime(3100);
    expect(answers).toEqual([true]);
    expect(navigateRoot).not.toHaveBeenCalled();
    vi.advanceTimersByTime(5000);
    expect(navigateRoot).toHaveBeenCalledExactlyOnceWith(Routes.techError.url);
  });

  it('obeys a recent gate', () => {
    const answers = admit(NEVER, { stored: { isRecent: true, settings: works } });
    vi.advanceTimersByTime(3100);
    expect(answers).toEqual([false]);
    expect(navigateRoot).toHaveBeenCalledExactlyOnceWith(Routes.techError.url);
    expect(sent).toBeUndefined();
  });

  it('opens the very first start too when nobody answers', () => {
    const answers = admit(NEVER);
    // With nothing stored, the end of the patience gives null from the storage, and null lets the
    // subscriber in.
    vi.advanceTimersByTime(10_100);
    expect(answers).toEqual([true]);
  });

  it.each([
    [open, 400, undefined],
    [works, undefined, Routes.techError.url],
  ])('draws the first page beside the settings, and sends nothing before them', (settings, time, page) => {
    const answers = admit(of(settings).pipe(delay(400)), { url: '/' });
    // No time has passed yet: without an owner's token, the address `/` gives true at once, while
    // the calls stay on hold until the settings come at 400 ms.
    expect(answers).toEqual([true]);
    vi.advanceTimersByTime(5000);
    expect(sent).toBe(time);
    expect(navigateRoot.mock.lastCall?.[0]).toBe(page);
  });

  it.each([
    ['lets the settings come before the first page of an owner', 150, 150],
    ['draws that page when they take longer', 400, 200],
  ])('%s', (_, answerTime, drawn) => {
    // An owner's first page waits for whichever is first, the settings or the head start of 200
    // ms: settings at 150 win, settings at 400 lose. One millisecond earlier there must be no
    // answer.
    const answers = admit(of(open).pipe(delay(answerTime)), { url: '/', isOwner: true });
    vi.advanceTimersByTime(drawn - 1);
    expect(answers).toEqual([]);
    vi.advanceTimersByTime(1);
    expect(answers).toEqual([true]);
  });

  it('shows the first page as soon as it is there, whatever the settings do', () => {
    const shown: boolean[] = [];
    admit(NEVER, { url: '/' });
    TestBed.inject(SplashService)
      .getSplashAnimationState()
      .subscribe((isSplash) => shown.push(!isSplash));
    // No timer is moved, so it is the end of the navigation that takes the splash away, not the
    // delay that follows an answer.
    navigation.next(new NavigationEnd(1, '/primary/main/plans', '/primary/main/plans'));
    expect(shown).toEqual([false, true]);
  });

  it('lets nobody in because the phone has not told its data yet', () => {
    // The patience starts when the data is known, at 4000 ms, and would end at 7000; the works
    // arrive at 4500 and decide. Counted from the start, it would have run out at 3000 with
    // nothing stored, which allows the calls.
    const device = of(null).pipe(delay(4000));
    admit(of(works).pipe(delay(4500)), { url: '/', device });
    vi.advanceTimersByTime(10_000);
    expect(sent).toBeUndefined();
  });

  it.each([
    ['yesterday', false, [true]],
    ['a moment ago', true, [false]],
  ])('offline obeys works that were stored %s: %s', (_when, isRecent, expected) => {
    const stored = { isRecent, settings: works };
    // The answers are there without moving the clock, as offline the storage is asked directly;
    // the server's record is never requested.
    expect(admit(of(works), { stored, isOnline: false })).toEqual(expected);
  });

  it('asks anew whether works are why the owner is refused, and once they have begun, whether they are over', () => {
    let now = open;
    // `defer` reads `now` at each request, so changing the variable changes what the server says
    // next.
    admit(defer(() => of(now)));
    const gate = TestBed.inject(AdmissionService);
    const answers: boolean[] = [];
    const ask = () => gate.isKeptOut().subscribe((isKeptOut) => answers.push(isKeptOut));
    expect(freshness).toBeUndefined();
    ask();
    now = works;
    ask();
    expect(answers).toEqual([false, true]);
    expect(freshness).toBe(0);
    expect(navigateRoot).toHaveBeenCalledExactlyOnceWith(Routes.techError.url);
    // This entry does not ask for a new answer itself; the works judged before are what sets
    // `expired` to 0, so that a cached record cannot keep the app closed.
    gate.admit().subscribe();
    expect(freshness).toBe(0);
  });

  it('asks the server as soon as it can be reached', () => {
    // Offline with nothing stored lets the subscriber in, but the calls remain on hold, as just an
    // answer reached through `askServer` releases them.
    expect(admit(of(works).pipe(delay(400)), { isOnline: false })).toEqual([true]);
    vi.advanceTimersByTime(60_000);
    // The waiting subscription asks the server now; its works arrive 400 ms later, and 500 covers
    // that.
    isNetworkConnected$.next(true);
    vi.advanceTimersByTime(500);
    expect(navigateRoot).toHaveBeenCalledExactlyOnceWith(Routes.techError.url);
    expect(sent).toBeUndefined();
  });
});
