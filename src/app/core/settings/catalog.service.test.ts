/*
 * Checks how remote settings and wordings are loaded, restored, stored and read, with fakes for
 * the transporter and the storage and the real services around them. A test puts answers into
 * `answers` or `stored$`, usually calls `load`, and then looks at the returned pair, the signals,
 * the constants or the `stored` map. The fakes look these variables up at call time, so a test may
 * swap answers between two loads. Most answers arrive synchronously, which is why few tests have
 * to wait.
 */
import { TestBed } from '@angular/core/testing';
import { TranslateService, provideTranslateService } from '@ngx-translate/core';
import { EMPTY, Observable, Subject, of, throwError } from 'rxjs';
import { SharedService } from '../bus/shared.service';
import { TransporterService } from '../middleware/transporter.service';
import { StorageService } from '../storage/storage.service';
import { LinkKey } from '../tables/link-key';
import { CatalogConstants } from './catalog-constants';
import { CatalogService, DEFAULT_SETTINGS } from './catalog.service';
import { WordingService } from './wording.service';

describe('remote settings and wordings', () => {
  let catalog: CatalogService;
  // Keyed by the profile that the service sends in its request header, so that settings and
  // wordings can be answered separately.
  let answers: Record<string, Observable<unknown>>;
  let stored: Map<string, unknown>;
  let stored$: Observable<unknown>;

  const settings = (values: Record<string, string>) => {
    const list = Object.entries(values).map(([key, value]) => ({ key, value }));
    answers['MYTL-SETTINGS'] = of({ settings: list });
  };
  const wordings = (...links: { key: string; name: string; link: string }[]) => {
    answers['MYTL-LINKS'] = of({ links });
  };
  // Gives the pair only if both answers arrive synchronously; with a pending one it returns
  // undefined, which shows that `getAll` is still waiting.
  const load = () => {
    let loaded: unknown;
    catalog.getAll().subscribe((pair) => (loaded = pair));
    return loaded;
  };

  beforeEach(() => {
    // A null answer counts as a failed load, so a test that sets only one of the two leaves the
    // other failing.
    answers = { 'MYTL-SETTINGS': of(null), 'MYTL-LINKS': of(null) };
    stored = new Map();
    stored$ = of(null);
    const transporter = {
      // Ignores which request is meant: settings and wordings get the same stored entry, and
      // `restore` takes the matching list from it.
      peek: () => stored$,
      of: (_method: string, request: { headers: { profile: string } }) => answers[request.headers.profile],
    };
    const storage = { set: (key: string, value: unknown) => stored.set(key, value) };
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: TransporterService, useValue: transporter },
        { provide: StorageService, useValue: storage },
      ],
    });
    catalog = TestBed.inject(CatalogService);
  });

  // The last case passes the check for an answer, but neither a text nor a plain object has `map`,
  // so the error arises while the list is taken over and is caught as a failed load. `EMPTY` needs
  // its own case because `forkJoin` would otherwise complete without a pair.
  it.each([
    ['fail', throwError(() => ({ status: 500 }))],
    ['bring nothing', of(null)],
    ['end without an answer', EMPTY],
    ['bring something else', of({ settings: 'soon', links: {} })],
  ])('answers with what is there when both loads %s', (_how, answer) => {
    answers = { 'MYTL-SETTINGS': answer, 'MYTL-LINKS': answer };
    expect(load()).toEqual([DEFAULT_SETTINGS, {}]);
  });

  it('tells once whether the settings have come', () => {
    vi.useFakeTimers();
    const early = vi.fn();
    const late = vi.fn();
    catalog.whenLoaded().subscribe(late);
    vi.advanceTimersByTime(4000);
    catalog.whenLoaded().subscribe(early);
    // The clock now stands at 5500 ms. The first wait began at 0 and gave up at 5000; the second
    // began at 4000, would last until 9000 and so still sees the settings come.
    vi.advanceTimersByTime(1500);
    settings({ deepLinkabc: 'plans' });
    load();
    // Lets the remaining timers run out, to show that neither subscriber is told a second time.
    vi.runAllTimers();
    expect(late.mock.calls).toEqual([[false]]);
    expect(early.mock.calls).toEqual([[true]]);
    vi.useRealTimers();
  });

  // An empty list still counts as come. No clock is moved here, so the false after a failure stems
  // from the failure count and not from the time limit.
  it.each([
    ['have come', of({ links: [] }), true],
    ['have failed', throwError(() => ({ status: 500 })), false],
  ])('keeps nobody waiting for wordings that %s', (_what, answer, isThere) => {
    const told = vi.fn();
    catalog.whenLinksLoaded().subscribe(told);
    expect(told).not.toHaveBeenCalled();
    answers['MYTL-LINKS'] = answer;
    load();
    expect(told.mock.calls).toEqual([[isThere]]);
  });

  // Both setting keys end up as `eSim_Auto`, and the later item wins. The built-in settings are
  // gone from the result too, as a load replaces the record instead of merging into it.
  it('replaces what it held, blanks in keys becoming underscores', () => {
    settings({ 'eSim Auto': 'true', eSim_Auto: 'false' });
    wordings({ key: 'a b', name: 'Title', link: 'Text' });
    expect(load()).toEqual([{ eSim_Auto: 'false' }, { a_b: { name: 'Title', link: 'Text' } }]);
  });

  // "0" is a non-empty text and is stored, while the empty `xDevMode` is skipped. The second load
  // lacks `Refresh_global`, whose stored 5 stays, but the missing time-out is overwritten with
  // null.
  it('keeps in storage what is read before a load, and forgets only the time-out', () => {
    settings({ Refresh_global: '5', TTLMain: '0', xDevMode: '', timeOutRedesign: '30' });
    load();
    settings({ TTLMain: '20' });
    load();
    expect(Object.fromEntries(stored)).toEqual({ Refresh_global: '5', TTLMain: '20', timeOutRedesign: null });
  });

  it('publishes new wordings, an empty list too, and stores the one for time-outs', () => {
    const published: number[] = [];
    TestBed.inject(SharedService).links$.subscribe((links) => published.push(Object.keys(links).length));
    wordings({ key: LinkKey.TIMEOUT_MESSAGE, name: 'Slow network', link: '' });
    load();
    wordings();
    load();
    // The first 0 arrives on subscribing, before any load; the other two numbers belong to the two
    // loads.
    expect(published).toEqual([0, 1, 0]);
    // The later empty list does not remove the stored message, since it is written only when its
    // wording is there.
    expect(stored.get('TimeoutMessage')).toBe('Slow network');
  });

  it.each([
    ['recent ones with the gate', 5, { TeckhScreenMW: 'true', feature: 'true' }],
    ['old ones without it', -5, { feature: 'true' }],
    ['those of a clock that ran ahead without it, too', 600, { feature: 'true' }],
  ])('takes what an earlier run has stored: %s', (_, minutes, expected) => {
    const values = { TeckhScreenMW: 'true', feature: 'true' };
    const list = Object.entries(values).map(([key, value]) => ({ key, value }));
    // `ttl` is a point in time, not a duration. Settings count as recent if it lies ahead by at
    // most 15 minutes: 5 passes, -5 has expired, and 600 is further ahead than a stored answer can
    // be.
    stored$ = of({ data: { settings: list }, ttl: Date.now() + minutes * 60_000 });
    const restored = vi.fn();
    catalog.restore().subscribe(restored);
    expect(restored).toHaveBeenCalledWith({ isRecent: minutes === 5 });
    expect(catalog.settings()).toEqual(expected);
  });

  // A `ttl` of 0 has long expired, but this setting does not decide on admission, so it is still
  // used. The first failed load restores both lists; the second finds them in place and changes
  // nothing.
  it('goes on with what an earlier run has stored when the load fails', () => {
    const links = [{ key: 'a', name: 'Title', link: 'Text' }];
    stored$ = of({ data: { settings: [{ key: 'feature', value: 'true' }], links }, ttl: 0 });
    const failure = throwError(() => ({ status: 500 }));
    answers = { 'MYTL-SETTINGS': failure, 'MYTL-LINKS': failure };
    expect(load()).toEqual([{ feature: 'true' }, { a: { name: 'Title', link: 'Text' } }]);
  });

  it('loads both at once and waits for the slower one', () => {
    const slow = new Subject();
    answers['MYTL-SETTINGS'] = slow;
    wordings({ key: 'a', name: '', link: '' });
    // The subject never emits, so no pair comes. The wordings are in their signal all the same, as
    // each load takes over its own answer without waiting for the other.
    expect(load()).toBeUndefined();
    expect(Object.keys(catalog.links())).toEqual(['a']);
  });

  it.each([
    ['true', true],
    ['TRUE', false],
    [' true', false],
    ['', false],
  ])('a feature whose setting is %j is on: %s', (value, isOn) => {
    settings({ feature: value });
    load();
    expect(catalog.isFeatureAvailable('feature')).toBe(isOn);
    expect(catalog.isFeatureAvailable('other')).toBe(false);
  });

  // No load runs here, so these are the fallbacks: 5 seconds read as 5000 ms, a translation key
  // for a title, and undefined where a wording has no fallback.
  it('gives screens usable values before anything is loaded', () => {
    const constants = TestBed.inject(CatalogConstants);
    expect(constants.loginAttempts()).toBe(5);
    expect(constants.helloTVoiceActivationTime()).toBe(5000);
    expect(constants.operators()).toContain(';');
    expect(constants.isShowDrawerWithNewCode()).toBe(false);
    expect(constants.techErrorScreenTitle()).toBe('tech-error.title');
    expect(constants.newCustomerLoginScreenCardContinueText().link).toBe('sign-in.new-sale.continue.action');
    expect(constants.loginBlockMessage()).toBeUndefined();
  });

  // One text feeds two settings with different rules: after "3", unusable values leave the
  // attempts at 3, while the refresh time returns to its default of 120 seconds.
  it('keeps the last good value where a later load brings none', () => {
    const constants = TestBed.inject(CatalogConstants);
    const seen = ['7', '3', '', 'many', '0'].map((value) => {
      settings({ LoginToOTP: value, eSimRefreshTime: value });
      load();
      // Reading within the loop is essential, because a linked signal remembers only values that
      // it computed on a read.
      return [constants.loginAttempts(), constants.eSimRefreshTime()];
    });
    expect(seen).toEqual([
      [7, 7000],
      [3, 3000],
      [3, 120_000],
      [3, 120_000],
      [3, 120_000],
    ]);
    wordings({ key: LinkKey.TECH_SCREEN, name: '', link: 'Back at noon' });
    load();
    expect([constants.techErrorScreenTitle(), constants.techErrorScreenDescription()]).toEqual([
      'tech-error.title',
      'Back at noon',
    ]);
  });

  describe('WordingService', () => {
    const local = { name: 'Wrong code', link: 'Try again' };
    let wording: WordingService;

    // Runs after the outer `beforeEach`, which has to configure the injector before anything is
    // injected here.
    beforeEach(() => {
      const translate = TestBed.inject(TranslateService);
      // The dots in the first key belong to the key itself and are no path through nested objects,
      // so the lookup must find it as one piece.
      const links = {
        'error.otp.check': local,
        'Spending to e-mail': local,
        empty: { name: '', link: 'Text' },
        titled: { name: 'Title' },
      };
      translate.setTranslation('en', { links });
      translate.use('en');
      wording = TestBed.inject(WordingService);
    });

    // The remote entry wins as a whole: its empty name is not filled from the app's own text.
    // Passing true skips the remote entry.
    it('prefers the remote wording, even an empty one, unless told otherwise', () => {
      wordings({ key: 'error.otp.check', name: '', link: 'Remote' }, { key: 'Spending to e-mail', ...local });
      load();
      expect(wording.getWording('error.otp.check')).toEqual({ name: '', link: 'Remote' });
      expect(wording.getWording('error.otp.check', true)).toEqual(local);
    });

    // Nothing is loaded, so only the app's own texts can answer. A missing half becomes an empty
    // text, and an unknown key gives two empty texts instead of undefined.
    it.each([
      ['error.otp.check', local],
      ['Spending to e-mail', local],
      ['empty', { name: '', link: 'Text' }],
      ['titled', { name: 'Title', link: '' }],
      ['unknown', { name: '', link: '' }],
    ])('finds the own text of %j', (key, texts) => expect(wording.getWording(key)).toEqual(texts));
  });
});
