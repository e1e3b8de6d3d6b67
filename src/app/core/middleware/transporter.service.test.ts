/*
 * Runs the real `TransporterService` against the fake server and checks when it answers from the
 * cache, repeats a call, replaces a token or sends nothing. Most cases set up the road, sign the
 * owner in, ask, and compare the count in the answer with the number of calls the server has seen.
 * Time is faked, so rows and tokens age only when a case or `outcome` moves the clock.
 */
import { TestBed } from '@angular/core/testing';
import { firstValueFrom, from } from 'rxjs';
import { LanguageService } from '../../device/appearance/language.service';
import { CachedRowWriterService } from '../common/cached-row-writer.service';
import { getCacheToNextDayTime } from '../common/kyiv-time';
import { DAY_MS, MINUTE_MS } from '../common/times';
import { SessionService } from '../session/session.service';
import { TokenService } from '../session/token.service';
import { Database, DatabaseError } from '../storage/database';
import { StorageService } from '../storage/storage.service';
import { memoryDatabase } from '../storage/testing/memory-database';
import { HttpMethod } from '../tables/http';
import { ErrorHandlerService } from './error-handler.service';
import { MwCacheOptions, MwRequest } from './mw-request';
import { noneIfEmpty } from './none-if-empty';
import { OwnerCallsService } from './owner-calls.service';
import { LINKED, OWNER, outcome, refuse, setUpRoad, signIn } from './testing/road';
import { TransporterService } from './transporter.service';

describe('TransporterService', () => {
  // Must come before the road is set up, so that latencies, timeouts and the dates of rows all
  // follow the same fake clock.
  beforeEach(() => vi.useFakeTimers());
  afterEach(() => vi.useRealTimers());

  // A failure is returned like a value and not thrown, so cases compare it with `toMatchObject`.
  // Each use moves the clock by five seconds, which is little against the minutes for which rows
  // last.
  function get(cache?: MwCacheOptions, request: Partial<MwRequest> = {}) {
    const call = { url: 'https://middleware/balance', headers: { profile: 'BALANCE' }, ...request };
    return outcome(TestBed.inject(TransporterService).of(HttpMethod.GET, call, cache));
  }

  describe('answers from the cache', () => {
    // The row is fresh for 2 minutes and may stand in for a failed call for 30.
    const cache = { key: 'BALANCE', expired: 2, ttl: 30 };
    let road: ReturnType<typeof setUpRoad>;

    // Each case below starts with one call made and the row `{ count: 1 }` stored. The token lives
    // a day, so moving the clock by minutes does not make it run out.
    beforeEach(async () => {
      road = setUpRoad();
      signIn(road.server, 24 * 3600);
      await get(cache);
    });

    it('while the row is fresh, without a request', async () => {
      expect(await get(cache)).toEqual({ count: 1 });
      // The one call is that of `beforeEach`.
      expect(road.server.calls).toHaveLength(1);
    });

    it('until a time of day, in whichever second of its minute it is asked for', async () => {
      // The minutes are counted anew for each question. Twenty seconds later the new count may be
      // one minute lower, while the row has lost only 20 seconds. It then has more time left than
      // the new count allows, and only the spare minute in `isFresh` keeps it from looking like a
      // row of a fast clock.
      const untilMorning = () => ({ key: 'EVENTS', expired: getCacheToNextDayTime() });
      vi.setSystemTime(new Date('2026-05-04T10:00:50'));
      const first = await get(untilMorning());
      vi.setSystemTime(new Date('2026-05-04T10:01:10'));
      expect(await get(untilMorning())).toEqual(first);
    });

    it('not when the row is stale and the phone online', async () => {
      vi.advanceTimersByTime(3 * MINUTE_MS);
      expect(await get(cache)).toEqual({ count: 2 });
      // The second question finds the row that the first has just renewed, so the count stays at
      // 2.
      expect(await get(cache)).toEqual({ count: 2 });
    });

    it('not when a clock that ran ahead has written the row', async () => {
      // Seen from a day earlier, the row has about a day and 2 minutes left. More than 2 + 1
      // minutes cannot come from a right clock, so the row is not fresh.
      vi.setSystemTime(Date.now() - DAY_MS);
      // A token asked for after the jump is the owner's, whatever its form holds.
      road.server.token = () => road.server.newToken(OWNER);
      expect(await get(cache)).toEqual({ count: 2 });
    });

    it('not when it is asked for anew', async () => {
      // With 0 minutes no row counts as fresh, but the answer is still stored.
      expect(await get({ ...cache, expired: 0 })).toEqual({ count: 2 });
    });

    it('not when an order may have changed it, which alone a later question settles', async () => {
      const rows = TestBed.inject(CachedRowWriterService);
      // This question is under way before the distrust, so its answer, count 2, cannot settle the
      // doubt. The next one fetches count 3 and does, which lets the one after it use the row.
      const early = get({ ...cache, expired: 0 });
      // The name must match what `rowOf` builds: the number, a dot and the key.
      rows.distrust(`${OWNER}.BALANCE`);
      await early;
      expect(await get(cache)).toEqual({ count: 3 });
      expect(await get(cache)).toEqual({ count: 3 });
      rows.distrust(`${OWNER}.BALANCE`);
      // Offline, even a distrusted row is delivered, as nothing newer can be had.
      road.network.isOnline = false;
      expect(await get(cache)).toEqual({ count: 3 });
    });

    it('but not to whoever wants the word of the operator himself', async () => {
      const rows = TestBed.inject(CachedRowWriterService);
      // `get` does not reject, so a null below is the verdict of `askOperator` and not a caught
      // error.
      const ask = () => firstValueFrom(rows.askOperator(`${OWNER}.BALANCE`, () => from(get(cache))));
      expect(await ask()).toEqual({ count: 2 });
      // The row may still stand in for the failed call, but it is not the operator's word, so the
      // result is null.
      road.server.answer = () => refuse(500);
      expect(await ask()).toBeNull();
      road.network.isOnline = false;
      expect(await ask()).toBeNull();
    });

    it('to whoever is about to order only while the row is fresh: an old one says nothing', async () => {
      const rows = TestBed.inject(CachedRowWriterService);
      const ask = () => firstValueFrom(rows.askIfOld(`${OWNER}.BALANCE`, () => from(get(cache))));
      expect(await ask()).toEqual({ count: 1 });
      vi.advanceTimersByTime(3 * MINUTE_MS);
      expect(await ask()).toEqual({ count: 2 });
      // The distrust makes even the row of a moment ago old. With the server failing too, there is
      // nothing to rely on.
      rows.distrust(`${OWNER}.BALANCE`);
      road.server.answer = () => refuse(500);
      expect(await ask()).toBeNull();
    });

    it('not when the row speaks the other language', async () => {
      // The row keeps the language in which it was written, and `isFresh` compares it with the
      // current one.
      TestBed.inject(LanguageService).setLanguage('en');
      expect(await get(cache)).toEqual({ count: 2 });
    });

    it('offline, however old the row is and without asking for a token', async () => {
      // 48 hours are past the freshness, the 30 minutes of standing in and the life of the token.
      // Offline the row is looked up before a token is needed, so none is asked for.
      vi.advanceTimersByTime(48 * 60 * MINUTE_MS);
      road.network.isOnline = false;
      expect(await get(cache)).toEqual({ count: 1 });
      expect(road.server.tokenCalls).toEqual([]);
    });

    it('after an answer without a body, which tells nothing and is asked for again', async () => {
      vi.advanceTimersByTime(3 * MINUTE_MS);
      // Undefined gives no body at all, null gives the text `null`. Both must leave the stored row
      // in place, or the second round would find nothing.
      for (const nothing of [undefined, null]) {
        road.server.answer = () => nothing;
        expect(await get(cache)).toEqual({ count: 1 });
      }
      road.server.answer = () => ({ count: 'new' });
      expect(await get(cache)).toEqual({ count: 'new' });
    });

    it('of what many have none of: without a body there is none, unless some is stored', async () => {
      vi.advanceTimersByTime(3 * MINUTE_MS);
      const call = { url: 'https://middleware/codes', headers: {} };
      // Asks without `expired`, so a failed call is not repeated. `noneIfEmpty` replaces only the
      // lack of a body.
      const ask = (key: string) => {
        const answer$ = TestBed.inject(TransporterService).of<unknown>(HttpMethod.GET, call, { key });
        return outcome(answer$.pipe(noneIfEmpty('none')));
      };
      road.server.answer = () => undefined;
      // `CODES` has no row, so the empty answer becomes `none`. `BALANCE` has one from
      // `beforeEach`, which goes first although it is stale.
      expect([await ask('CODES'), await ask('BALANCE')]).toEqual(['none', { count: 1 }]);
      // A real failure must not pass for having none.
      road.server.answer = () => refuse(500);
      expect(await ask('CODES')).toMatchObject({ status: 500 });
    });

    it('after a failure, while the row may stand in', async () => {
      road.server.answer = () => refuse(500);
      // After 10 minutes the row is stale but within its 30, so it stands in. After 40 the failure
      // itself comes through; standing in has not prolonged the row.
      vi.advanceTimersByTime(10 * MINUTE_MS);
      expect(await get(cache)).toEqual({ count: 1 });
      vi.advanceTimersByTime(30 * MINUTE_MS);
      expect(await get(cache)).toMatchObject({ status: 500 });
    });
  });

  it('takes no old row for new because the app was closed before the new one was written', async () => {
    // One database serves several runs, as a file on the phone would.
    const file = memoryDatabase();
    /** A new run of the app, with what the last one has stored; answers how often it has asked the operator. */
    const run = async (openDatabase: () => Promise<Database>) => {
      // `setUpRoad` empties `localStorage`, so its content is copied first and put back before the
      // services are used.
      const stored = { ...localStorage };
      TestBed.resetTestingModule();
      const { server } = setUpRoad(openDatabase);
      Object.assign(localStorage, stored);
      signIn(server);
      await get({ key: 'BALANCE', expired: 2 });
      return server.calls.length;
    };
    expect(await run(async () => file)).toBe(1);
    TestBed.inject(CachedRowWriterService).distrust(`${OWNER}.BALANCE`);
    // This database never opens, so the new answer cannot be written. The third run must therefore
    // ask again instead of taking the distrusted row from the file. It stores its answer, and the
    // fourth run asks nothing.
    expect(await run(() => new Promise(() => {}))).toBe(1);
    expect(await run(async () => file)).toBe(1);
    expect(await run(async () => file)).toBe(0);
  });

  // An empty answer counts as a failure only for a GET that has a cache key and no `canBeEmpty`.
  // Each case breaks one of these conditions.
  it.each<[string, HttpMethod, MwCacheOptions?]>([
    ['where there may be nothing to tell', HttpMethod.GET, { key: 'OFFERS', canBeEmpty: true }],
    ['to what is not kept', HttpMethod.GET],
    ['to what was ordered', HttpMethod.POST, { key: 'ORDER' }],
  ])('takes an answer without a body as one %s', async (_, method, cache) => {
    const { server } = setUpRoad();
    signIn(server);
    server.answer = () => undefined;
    const call = { url: 'https://middleware/balance', headers: {} };
    expect(await outcome(TestBed.inject(TransporterService).of(method, call, cache))).toEqual({});
  });

  // The last column counts the calls the server sees: 2 means the first and one repetition. A
  // time-to-live is what allows the repetition, and pictures are left out even with one.
  it.each([
    ['with a time-to-live', { key: 'BALANCE', ttl: 30 }, 2],
    ['with the stored time-to-live', { key: 'BALANCE', expired: 2 }, 2],
    ['but no picture', { key: 'AVATAR.1', ttl: 30 }, 1],
    ['but nothing that is not cached', undefined, 1],
  ])('repeats a failed call once %s', async (_, cache, times) => {
    const { server } = setUpRoad();
    signIn(server);
    // Needed by the case that names no `ttl` of its own: it falls back to this stored value, as it
    // is a GET with `expired`.
    TestBed.inject(StorageService).set('TTLMain', '30');
    server.answer = () => refuse(502);
    expect(await get(cache)).toMatchObject({ status: 502 });
    expect(server.calls).toHaveLength(times);
  });

  it('repeats half a second later and delivers what then comes', async () => {
    const { server } = setUpRoad();
    signIn(server);
    // The count already includes the call being answered, so only the first is refused.
    server.answer = () => (server.calls.length === 1 ? refuse(502) : { done: true });
    const answered = vi.fn();
    const call = { url: 'https://middleware/balance', headers: {} };
    TestBed.inject(TransporterService)
      .of(HttpMethod.GET, call, { key: 'BALANCE', ttl: 30 })
      .subscribe(answered);
    // The first call fails after 20 ms and the next goes out 500 ms later, at 520. At 500 there is
    // still one call; by 600 the second has been answered, at 540. `outcome` would not do here, as
    // it moves the clock by five seconds at once.
    await vi.advanceTimersByTimeAsync(500);
    expect(server.calls).toHaveLength(1);
    await vi.advanceTimersByTimeAsync(100);
    expect(answered).toHaveBeenCalledExactlyOnceWith({ done: true });
  });

  it('delivers an answer that a full phone cannot store', async () => {
    const database = memoryDatabase();
    const { server } = setUpRoad(async () => ({
      ...database,
      // Only statements that write rows fail; the others reach the real memory database, so the
      // cache opens and can be searched as usual.
      run: (statement, values) =>
        /^(INSERT|UPDATE)/.test(statement)
          ? Promise.reject(new DatabaseError('database or disk is full', 13))
          : database.run(statement, values),
    }));
    signIn(server);
    expect(await get({ key: 'BALANCE', expired: 2 })).toEqual({ count: 1 });
  });

  it('does not wait for a database that hangs', async () => {
    // The promise never settles, so the answer has to arrive without the database, within the five
    // seconds that `get` allows.
    const { server } = setUpRoad(() => new Promise(() => {}));
    signIn(server);
    expect(await get({ key: 'BALANCE', expired: 2 })).toEqual({ count: 1 });
  });

  describe('before sign-in', () => {
    it('sends only what may be sent then', async () => {
      const { server } = setUpRoad();
      expect(await get()).toMatchObject({ status: 400 });
      // The refusal is made on the phone: the call itself never reaches the server. `isForceMode`
      // lifts the check for calls that are needed before sign-in.
      expect(server.calls).toEqual([]);
      expect(await get(undefined, { isForceMode: true })).toEqual({ count: 1 });
      expect(server.bearers).toEqual(['anonymous #1']);
    });

    it('replaces a refused token and keeps what a running sign-in has stored', async () => {
      const { server } = setUpRoad();
      const tokens = TestBed.inject(TokenService);
      // Replacing the anonymous token must leave this untouched, or a sign-in that waits for its
      // code would lose its place.
      tokens.otp = { id: 'code record' };
      // Refuses only the first token. The call is sent again with the second, whose name ends in
      // `#2`.
      server.answer = ({ headers }) => (headers['Authorization'].endsWith('#1') ? refuse(401) : 'welcome');
      expect(await get(undefined, { isForceMode: true })).toBe('welcome');
      // The base address lets `URL` parse a relative address too. Both grants are
      // `client_credentials`, so the second token is a new one and not a renewal.
      expect(
        server.tokenCalls.map(({ url }) => new URL(url, 'https://x').searchParams.get('grant_type')),
      ).toEqual(['client_credentials', 'client_credentials']);
      expect(tokens.otp).toEqual({ id: 'code record' });
    });

    it('survives a lost connection with everything stored', async () => {
      const { server } = setUpRoad();
      const storage = TestBed.inject(StorageService);
      storage.set('newSalePaymentTransactionId', 'paid');
      server.answer = () => refuse(-1);
      // The result does not matter here, only what is left in the storage.
      await get(undefined, { isForceMode: true });
      expect(storage.get('newSalePaymentTransactionId')).toBe('paid');
    });
  });

  it('renews a token that ran out while the call was under way, and keeps the session', async () => {
    const { server, navigation } = setUpRoad();
    // The token lives 10 ms and an answer takes 20, so it has run out by the time the refusal
    // arrives. That is what permits a second try with a new token.
    signIn(server, 0.01);
    server.answer = ({ headers }) => (headers['Authorization'] === 'Bearer owner' ? refuse(401) : 'welcome');
    server.token = () => server.newToken(OWNER);
    expect(await get()).toBe('welcome');
    expect(navigation.navigateRoot).not.toHaveBeenCalled();
  });

  it('ends no session by the refusal of what was asked before it began', async () => {
    const { server } = setUpRoad();
    const ended = vi.fn();
    TestBed.inject(ErrorHandlerService).logout$.subscribe(ended);
    // Sets the session but no token of the owner, so the first call goes out with another token
    // than `owner`.
    TestBed.inject(SessionService).setParentSession(OWNER);
    TestBed.inject(SessionService).setSession({ id: OWNER });
    server.answer = ({ headers }) => {
      if (headers['Authorization'] === 'Bearer owner') return 'welcome';
      // The sign-in finishes while the call is under way, so the 401 concerns a token that is no
      // longer in use. The call is repeated with the owner's and nobody is signed out.
      signIn(server);
      return refuse(401);
    };
    expect(await get()).toBe('welcome');
    expect(ended).not.toHaveBeenCalled();
  });

  it('acts for another number with its token and its row', async () => {
    const { server } = setUpRoad();
    signIn(server);
    const cache = { key: 'BALANCE', expired: 2 };
    await get(cache);
    // The number is part of the row's name, so the owner's fresh row under the same key is not
    // used. The spaces and the plus sign are gone from the number for which the token is asked.
    expect(await get(cache, { phone: '+380 67 222 22 22' })).toEqual({ count: 2 });
    expect(server.bearers).toEqual(['owner', '380672222222 #1']);
  });

  it('leaves the owner alone when a number is refused after the switch back from it', async () => {
    const { server, navigation } = setUpRoad();
    signIn(server);
    const session = TestBed.inject(SessionService);
    session.setSession({ id: LINKED });
    server.answer = () => refuse(401);
    // The call takes its number when `get` subscribes, before the switch on the next line. The 401
    // then belongs to the linked number, and the owner's token must survive it.
    const running = get();
    session.setSession({ id: OWNER });
    expect(await running).toMatchObject({ status: 401 });
    expect(TestBed.inject(TokenService).isParentTokenExist).toBe(true);
    expect(navigation.navigateRoot).not.toHaveBeenCalled();
  });

  it('sends no order by itself when the works that held it back are over', async () => {
    const { server } = setUpRoad();
    signIn(server);
    const calls = TestBed.inject(OwnerCallsService);
    const order = { url: 'https://middleware/order', headers: {} };
    // Only calls of a signed-in owner are held back, so `signIn` has to come first.
    calls.hold();
    const ordered = outcome(TestBed.inject(TransporterService).of(HttpMethod.POST, order));
    // Refusing ends the waiting order with null, as it has no row to fall back on. The later
    // release finds nothing to send, and the five seconds give a late call time to show itself.
    calls.refuse();
    expect(await ordered).toBeNull();
    calls.release();
    await vi.advanceTimersByTimeAsync(5000);
    expect(server.calls).toEqual([]);
  });

  it('waits for a row that an open cache takes long to find', async () => {
    const database = memoryDatabase();
    // Read at each lookup, so the first `get` runs without delay and the second meets a slow
    // cache.
    let time = 0;
    const { server } = setUpRoad(async () => ({
      ...database,
      run: async (statement, values) => {
        const rows = await database.run(statement, values);
        if (statement.startsWith('SELECT')) await new Promise((resolve) => setTimeout(resolve, time));
        return rows;
      },
    }));
    signIn(server);
    const cache = { key: 'BALANCE', expired: 2 };
    await get(cache);
    // A second is longer than the 500 ms allowed for opening but within the 3000 ms for the
    // lookup. The row is found, and the count stays at 1.
    time = 1000;
    expect(await get(cache)).toEqual({ count: 1 });
  });

  it('asks once while the cache is still opening', async () => {
    // As this database never opens, the second answer can only come from what is held in memory.
    // Another key has no such entry and leads to a second call.
    const { server } = setUpRoad(() => new Promise(() => undefined));
    signIn(server);
    const cache = { key: 'BALANCE', expired: 2 };
    await get(cache);
    expect(await get(cache)).toEqual({ count: 1 });
    expect(await get({ ...cache, key: 'BONUS' })).toEqual({ count: 2 });
  });

  it('sends the values of a PUT as its body', async () => {
    const { server } = setUpRoad();
    signIn(server);
    // `params` and `body` differ to show which one is sent: for a PUT it is `params`, as JSON, and
    // none of them go into the address.
    const request = { url: 'https://middleware/x', headers: {}, params: { a: 1 }, body: { b: 2 } };
    await outcome(TestBed.inject(TransporterService).of(HttpMethod.PUT, request));
    expect(server.calls[0]).toMatchObject({ json: { a: 1 } });
    expect(server.calls[0].params).toBeUndefined();
  });

  it('keeps no answer for somebody who has signed out meanwhile', async () => {
    const { server } = setUpRoad();
    signIn(server);
    const cache = { key: 'BALANCE', expired: 2 };
    const running = get(cache);
    // Not awaited, as the storage must be cleared while the call is still under way. The answer
    // then finds another parent session than the one it was sent for and is not stored. After the
    // new sign-in the row's name is the same, so count 2 proves that nothing was left under it.
    void TestBed.inject(StorageService).clearStorage();
    await running;
    signIn(server);
    expect(await get(cache)).toEqual({ count: 2 });
  });
});
