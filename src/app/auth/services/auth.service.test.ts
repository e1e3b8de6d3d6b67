/*
 * Checks how the owner's session begins and ends, with the real services running against a fake
 * server and fake phone plugins. Before each test the timers are faked, the plugins replaced and
 * the services taken from one injector, so the session, tokens and storage that a test reads are
 * those the services have changed. A test sets the server's answer, runs a call through outcome,
 * then compares the recorded calls and what is left on the phone. The groups cover the login code,
 * the logout with its wipe, and the end of the other sessions.
 */
import { TestBed } from '@angular/core/testing';
import { NEVER } from 'rxjs';
import { SpinnerService } from '../../core/bus/spinner.service';
import { MINUTE_MS } from '../../core/common/times';
import { HttpCall } from '../../core/middleware/http.service';
import { OWNER, outcome, refuse, setUpRoad, signIn } from '../../core/middleware/testing/road';
import { SessionService } from '../../core/session/session.service';
import { TokenService } from '../../core/session/token.service';
import { DbService } from '../../core/storage/db.service';
import { StorageService } from '../../core/storage/storage.service';
import { Routes } from '../../core/tables/routes';
import { SettingKey } from '../../core/tables/setting-key';
import { StorageKey } from '../../core/tables/storage-key';
import { NewStartService } from '../../device/new-start.service';
import { LOCAL_NOTIFICATIONS } from '../../device/plugins/local-notifications';
import { PREFERENCES } from '../../device/plugins/preferences';
import { WIDGETS } from '../../device/plugins/widgets';
import { AuthService } from './auth.service';
import { LocalDataService } from './local-data.service';
import { SessionEndService } from './session-end.service';

const OTHER = '675555555';
const SIGN_IN = Routes.auth.pages.signIn.url;

/** The last part of each address, or the operation that a statistic reports. */
function told({ url, json }: HttpCall): string {
  // JSON.stringify gives undefined for a call without a body, and exec gives null without a match;
  // both fall back, so the address decides. An address that ends in "/revoke/?a=1" is told as
  // "revoke".
  const [, operation] = /"operationId":"([^"]*)"/.exec(JSON.stringify(json) ?? '') ?? [];
  return operation ?? url.split('?')[0].replace(/\/$/, '').split('/').at(-1) ?? '';
}

describe('the session of the owner', () => {
  let road: ReturnType<typeof setUpRoad>;
  let auth: AuthService;
  let end: SessionEndService;
  let session: SessionService;
  let storage: StorageService;
  let tokens: TokenService;
  // Stands in for the start of a new run, so a test can see which page the next run would begin
  // with.
  const begin = vi.fn(async () => undefined);
  /** The reminders that are planned on the phone. */
  let waiting: { readonly id: number }[];

  // Cancelling really takes the ids out of the list, so the tests check which reminders are left
  // and not which calls were made.
  const phone = {
    getPending: async () => ({ notifications: waiting }),
    cancel: async ({ notifications }: { notifications: typeof waiting }) => {
      waiting = waiting.filter(({ id }) => !notifications.some((cancelled) => cancelled.id === id));
    },
  };

  beforeEach(() => {
    // Puts the 2 s rest between codes and the 3 s limit of the wipe on the test's own clock.
    vi.useFakeTimers();
    waiting = [];
    // The mock is created once for the whole group, so the calls of the previous test have to be
    // cleared.
    begin.mockClear();
    road = setUpRoad();
    // These plugin calls finish at once, so a wipe is held up only where a test makes it so.
    const quiet = async () => undefined;
    TestBed.configureTestingModule({
      providers: [
        { provide: PREFERENCES, useValue: { clear: quiet, remove: quiet, set: quiet } },
        { provide: WIDGETS, useValue: { onUpdateWidget: quiet } },
        { provide: LOCAL_NOTIFICATIONS, useValue: phone },
        { provide: NewStartService, useValue: { begin } },
      ],
    });
    auth = TestBed.inject(AuthService);
    end = TestBed.inject(SessionEndService);
    session = TestBed.inject(SessionService);
    storage = TestBed.inject(StorageService);
    tokens = TestBed.inject(TokenService);
  });
  afterEach(() => {
    vi.useRealTimers();
    vi.restoreAllMocks();
  });

  describe('login code', () => {
    // The id is the number of calls so far, so an id of 2 proves that a second request reached the
    // server.
    beforeEach(() => (road.server.answer = () => ({ id: road.server.calls.length })));

    it('is sent once for two quick taps; the first number that gets one is the owner', async () => {
      expect(await outcome(auth.login(OWNER), 100)).toEqual({ id: 1 });
      // Still within the 2000 ms rest: no request is sent, the answer is null and the spinner that
      // login has just switched on is taken away again.
      expect(await outcome(auth.login(OWNER), 100)).toBeNull();
      expect(TestBed.inject(SpinnerService).spinner$.value).toBe(false);

      await vi.advanceTimersByTimeAsync(2000);
      expect(await outcome(auth.getOTP(OTHER))).toEqual({ id: 2 });
      expect(road.server.calls.map(({ json }) => json)).toMatchObject([
        { receiver: `380${OWNER}`, receiverTypeKey: 'PHONE-NUMBER', typeKey: 'MYTL-LOGIN-ANDROID' },
        { receiver: `380${OTHER}` },
      ]);
      // The second code went to the other number, but the session was taken already and stays with
      // the first. Only the record of the code is replaced.
      expect([session.getParentSession(), session.getSession(), tokens.otp]).toEqual([
        OWNER,
        OWNER,
        { id: 2 },
      ]);
    });

    it.each([
      ['has no id', () => ({}), {}],
      ['is refused', () => refuse(500), { status: 500 }],
    ])('leaves nobody signed in nor covered when the answer %s', async (_how, answer, expected) => {
      road.server.answer = answer;
      // A record without an id comes through as an ordinary answer, a refusal as a failure. Both
      // have to take the spinner away and store neither number nor record.
      expect(await outcome(auth.login(OWNER))).toMatchObject(expected);
      expect([session.getParentSession(), tokens.otp]).toEqual([null, null]);
      expect(TestBed.inject(SpinnerService).spinner$.value).toBe(false);
    });
  });

  describe('logout', () => {
    const row = (key: string) => outcome(TestBed.inject(DbService).find(key));

    beforeEach(async () => {
      vi.spyOn(console, 'log').mockReturnValue();
      signIn(road.server);
      storage.set(StorageKey.LANGUAGE, 'en');
      const db = TestBed.inject(DbService);
      // The wipe has to treat these two rows differently: the picture stays, the balance goes.
      await outcome(db.insert(`${OWNER}.380${OWNER}.AVATAR`, 'picture', 15));
      await outcome(db.insert(`${OWNER}.COUNTERS`, 'balance'));
    });

    it.each([
      ['reached', () => ({})],
      ['failing', () => refuse(500)],
      ['refusing', () => refuse(401)],
    ])('ends on the sign-in page with a clean phone, the server %s', async (_how, answer) => {
      road.server.answer = answer;
      await outcome(end.logout(), 30_000);

      // Only the first call is compared here; the order of the statistic and the revocation is
      // checked further down.
      expect(road.server.calls.map(told).slice(0, 1)).toEqual(['Вылогин']);
      expect(begin).toHaveBeenCalledExactlyOnceWith(SIGN_IN);
      expect([session.getParentSession(), tokens.isParentTokenExist]).toEqual([null, false]);
      expect(storage.get(StorageKey.LANGUAGE)).toBe('en');
      // The mark is set when the wipe begins and removed once the cache is empty, so null means
      // that the wipe was completed.
      expect(storage.get(StorageKey.UNFINISHED_WIPE)).toBeNull();
      expect(await row(`${OWNER}.COUNTERS`)).toBeNull();
      expect(await row(`${OWNER}.380${OWNER}.AVATAR`)).toMatchObject({ data: 'picture' });
    });

    it('waits 3 s at most for a server that hangs', async () => {
      // NEVER neither answers nor fails, so only a time limit can let the logout go on. The
      // replaced send is also where the calls are read from below.
      const send = vi.spyOn(road.server, 'send').mockReturnValue(NEVER);
      const finished = vi.fn();
      end.logout().subscribe(finished);
      await vi.advanceTimersByTimeAsync(3100);
      expect(finished).toHaveBeenCalled();
      expect(send.mock.calls.slice(0, 2).map(([call]) => told(call))).toEqual(['Вылогин', 'revoke']);
    });

    it('leaves the settings by which the next subscriber’s calls are repeated', async () => {
      await outcome(end.logout());
      // The wipe clears the storage and then has the catalog store its settings again, so the
      // value must be back by now.
      expect(storage.get(SettingKey.DB_TTL_MAIN)).toBe(15);
    });

    it('leaves to the next run what the phone’s own stores have not done in 3 s', async () => {
      vi.spyOn(console, 'warn').mockReturnValue();
      waiting = [{ id: 2028 }];
      // Only the first request for the reminders hangs. The wipe then gives up after 3 s with its
      // mark still set, while the later request gets the real list.
      const getPending = vi.spyOn(phone, 'getPending').mockReturnValueOnce(new Promise(() => undefined));
      await outcome(end.logout('/why', 'Поповніть рахунок'));
      expect(getPending).toHaveBeenCalledOnce();
      expect(begin).toHaveBeenCalledExactlyOnceWith('/why');
      expect(storage.get(StorageKey.END_OF_SESSION_REASON)).toBe('Поповніть рахунок');

      // Plays the part of the next run. The owner's token is gone by now, so the phone's stores
      // count as nobody's and the reminders are cancelled as well.
      await TestBed.inject(LocalDataService).finishWipe();
      expect(waiting).toEqual([]);
      expect(storage.get(StorageKey.UNFINISHED_WIPE)).toBeNull();
    });

    it('takes back the reminders, and lets them be planned anew for who signs in next', async () => {
      // All three have to go, although the storage has a record of only two. The 0 makes sure that
      // a falsy id is not passed over.
      const [birthday, longAbsence, addon] = [0, 2028, 30_099_124];
      waiting = [birthday, longAbsence, addon].map((id) => ({ id }));
      storage.set(StorageKey.LONG_ABSENCE_REMINDER, {
        createdAt: Date.now(),
        notificationIds: [longAbsence],
      });
      storage.set(StorageKey.SERVICE_NOTIFICATION, [{ id: 'FILMS', templateId: addon, isRead: false }]);
      await outcome(end.logout());
      expect(waiting).toEqual([]);
      expect(storage.get(StorageKey.LONG_ABSENCE_REMINDER)).toBeNull();
      expect(storage.get(StorageKey.SERVICE_NOTIFICATION)).toBeNull();
    });

    it('revokes the token although its statistic fails', async () => {
      road.server.answer = (call) => (told(call) === 'revoke' ? {} : refuse(500));
      await outcome(end.logout());
      expect(road.server.calls.map(told)).toEqual(['Вылогин', 'revoke']);
      // Both calls carry the owner's token, so they have to be sent before the wipe removes it.
      expect(road.server.bearers).toEqual(['owner', 'owner']);
    });

    it('keeps the lifetime of a picture, so that a new one is seen', async () => {
      await outcome(end.logout());
      const picture = await row(`${OWNER}.380${OWNER}.AVATAR`);
      const { expireTime } = picture as { expireTime: string };
      // The clock has moved on since the row was stored for 15 minutes, so its end must lie less
      // than 15 minutes ahead. A wipe that prolonged it would fail here.
      expect(Date.parse(expireTime)).toBeLessThan(Date.now() + 15 * MINUTE_MS);
    });

    it('tells the server nothing when the session is over already', async () => {
      tokens.removeToken(OWNER);
      await outcome(end.logout());
      expect(road.server.calls).toEqual([]);
      expect(session.getParentSession()).toBeNull();
    });
  });

  describe('end of all other sessions', () => {
    beforeEach(() => signIn(road.server));

    it('revokes the other tokens, unties the owner and renews what the widgets use', async () => {
      await outcome(end.handleKillAll());
      expect(road.server.calls.map(told)).toEqual(['others', 'self', 'Завершение сессий']);
      expect(road.server.calls[1].json).toEqual([{ op: 'remove', path: '/parentRelatedParty' }]);
      expect(tokens.getWidgetToken()?.access_token).toBeDefined();
    });

    it.each(['others', 'self'])('fails when "%s" fails, whatever the statistic says', async (failing) => {
      // All other calls succeed, the statistic included, so the 500 can come only from the chosen
      // one and has to reach the caller.
      road.server.answer = (call) => (told(call) === failing ? refuse(500) : {});
      expect(await outcome(end.handleKillAll())).toMatchObject({ status: 500 });
    });
  });
});
