import { TestBed } from '@angular/core/testing';
import { forkJoin } from 'rxjs';
import { SessionService } from '../session/session.service';
import { TokenService } from '../session/token.service';
import { StorageService } from '../storage/storage.service';
import { ErrorHandlerService } from './error-handler.service';
import { HttpCall } from './http.service';
import { MwAuthService } from './mw-auth.service';
import { LINKED, OWNER, outcome, refuse, setUpRoad, signIn } from './testing/road';

const OTHER = '673333333';

/** Grant, login kind and form of a token request. */
function asked({ url, headers, form }: HttpCall) {
  return [/grant_type=(\w+)/.exec(url)?.[1], headers['Profile'], form];
}

describe('MwAuthService', () => {
  let road: ReturnType<typeof setUpRoad>;
  let auth: MwAuthService;
  let tokens: TokenService;

  beforeEach(() => {
    vi.useFakeTimers();
    road = setUpRoad();
    auth = TestBed.inject(MwAuthService);
    tokens = TestBed.inject(TokenService);
  });
  afterEach(() => vi.useRealTimers());

  it('lets simultaneous callers share one anonymous token and keeps using it', async () => {
    const both = await outcome(forkJoin([auth.post(), auth.post()]));
    vi.advanceTimersByTime(100 * 3600_000);
    const third = await outcome(auth.post());
    expect(both).toEqual([third, third]);
    expect(road.server.tokenCalls.map(asked)).toEqual([['client_credentials', 'ZUZUDUDURI', {}]]);
  });

  it('uses a token that is still good', async () => {
    signIn(road.server);
    expect(await outcome(auth.post())).toMatchObject({ access_token: 'owner', token_type: 'Bearer' });
    expect(road.server.tokenCalls).toEqual([]);
  });

  it('renews a token whose end was reckoned by a clock that ran ahead', async () => {
    vi.setSystemTime(Date.now() + 24 * 3600_000);
    signIn(road.server);
    vi.setSystemTime(Date.now() - 24 * 3600_000);
    await outcome(auth.post());
    expect(asked(road.server.tokenCalls[0])).toEqual([
      'refresh_token',
      'ZUZUDUDURI',
      { refresh_token: expect.any(String) },
    ]);
  });

  it("renews the owner's token once for everybody, then opens each number with it", async () => {
    signIn(road.server, 0);
    road.server.token = ({ form = {}, headers }) =>
      road.server.newToken(form['username'] ?? `${headers['Profile']} ${OWNER}`);
    const numbers = [OWNER, LINKED, OTHER, OWNER];
    const results = await outcome(forkJoin(numbers.map((number) => auth.post({}, number))));

    expect(results).toMatchObject(numbers.map((number) => ({ user_key: expect.stringContaining(number) })));
    const fresh = tokens.parentToken.access_token;
    expect(road.server.tokenCalls.map(asked)).toEqual([
      ['refresh_token', 'ZUZUDUDURI', { refresh_token: `refresh ${OWNER}` }],
      ['password', 'ZUZUDUDURI-WIDGET', { username: `380${OWNER}`, password: fresh }],
      ['password', 'ZUZUDUDURI-RELATED-PARTY', { username: `380${LINKED}`, password: fresh }],
      ['password', 'ZUZUDUDURI-RELATED-PARTY', { username: `380${OTHER}`, password: fresh }],
    ]);
  });

  it('loads a screen although the widgets get no token', async () => {
    signIn(road.server, 0);
    vi.spyOn(console, 'warn').mockImplementation(() => {});
    road.server.token = ({ headers }) =>
      headers['Profile'].endsWith('WIDGET') ? refuse(500) : road.server.newToken(OWNER);
    expect(await outcome(auth.post())).toMatchObject({ user_key: OWNER });
  });

  it('ends the session when the owner may no longer renew his token', async () => {
    signIn(road.server);
    vi.advanceTimersByTime(101 * 3600_000);
    expect(await outcome(auth.post())).toBeNull();
    expect(await outcome(TestBed.inject(ErrorHandlerService).logout$)).toEqual({
      page: '/primary/end-session',
    });
    expect(road.server.tokenCalls).toEqual([]);
  });

  it.each([0, 300])(
    'takes the token that another tab renews at the same time, and ends no session: heard %s ms later',
    async (delay) => {
      signIn(road.server, 0);
      const ended = vi.fn();
      TestBed.inject(ErrorHandlerService).logout$.subscribe(ended);
      road.server.token = () => {
        const renewed = { ...road.server.newToken(OWNER), access_token: 'renewed' };
        setTimeout(() => tokens.setToken(renewed, OWNER), delay);
        return refuse(400, 'invalid_grant');
      };
      expect(await outcome(auth.post())).toMatchObject({ access_token: 'renewed' });
      expect(ended).not.toHaveBeenCalled();
    },
  );

  it.each([
    ['comes after nobody waits for it any more', 16_000, { access_token: 'late' }, 0],
    ['never comes', 600_000, { status: -1 }, 1],
  ])(
    'renews by a token that is good for one use, also when the answer %s',
    async (_, latency, expected, ends) => {
      signIn(road.server, 0);
      const ended = vi.fn();
      TestBed.inject(ErrorHandlerService).logout$.subscribe(ended);
      road.server.tokenLatency = latency;
      road.server.token = (call) =>
        call === road.server.tokenCalls[0]
          ? { ...road.server.newToken(OWNER), access_token: 'late' }
          : refuse(400, 'invalid_grant');
      expect(await outcome(auth.post(), 15_200)).toMatchObject({ status: -1 });
      // the server may have taken it, and refuses the next try
      road.server.tokenLatency = 20;
      expect(await outcome(auth.post(), 16_000)).toMatchObject(expected);
      expect(ended).not.toHaveBeenCalled();
      await vi.advanceTimersByTimeAsync(60_000);
      expect(ended).toHaveBeenCalledTimes(ends);
    },
  );

  it('ends no session by the refusal of a token that was asked for before it began', async () => {
    const ended = vi.fn();
    TestBed.inject(ErrorHandlerService).logout$.subscribe(ended);
    road.server.token = () => refuse(401);
    const running = outcome(auth.post());
    signIn(road.server);
    expect(await running).toMatchObject({ status: 401 });
    expect(ended).not.toHaveBeenCalled();
  });

  it('rests after a refusal, for that number alone', async () => {
    signIn(road.server);
    road.server.token = ({ form = {} }) =>
      form['username'].endsWith(LINKED) ? refuse(500) : road.server.newToken(form['username']);
    expect(await outcome(auth.post({}, LINKED), 50)).toMatchObject({ status: 500 });
    expect(await outcome(auth.post({}, LINKED), 50)).toBeNull();
    expect(await outcome(auth.post({}, OTHER), 100)).toMatchObject({ user_key: `380${OTHER}` });
    expect(await outcome(auth.post({}, LINKED))).toMatchObject({ status: 500 });
  });

  it('forgets a token that arrives after the end of its session', async () => {
    signIn(road.server);
    const running = outcome(auth.post({}, LINKED));
    tokens.removeToken(OWNER);
    expect(await running).toBeNull();
    expect(tokens.getToken(LINKED)).toEqual({});
  });

  it('keeps nothing of the former account after a quick change', async () => {
    signIn(road.server);
    const running = [outcome(auth.post({}, LINKED)), outcome(auth.getWidgetTokenRequest())];
    void TestBed.inject(StorageService).clearStorage();
    signIn(road.server, 3600, OTHER);
    expect(await Promise.all(running)).toEqual([null, null]);
    expect([tokens.getToken(LINKED, false), tokens.getWidgetToken()]).toEqual([{}, null]);
  });

  describe('sign-in', () => {
    beforeEach(() => {
      const session = TestBed.inject(SessionService);
      session.setParentSession(OWNER);
      session.setSession({ id: OWNER });
      tokens.otp = { id: 17 };
    });

    it.each([
      ['SMS code', ['1234'], ['password', 'ZUZUDUDURI-LOGIN-OTP', { username: '17', password: '1234' }]],
      [
        'PUK',
        ['', '12345678'],
        ['password', 'ZUZUDUDURI-LOGIN-PUK', { username: `380${OWNER}`, password: '12345678' }],
      ],
    ])('by %s asks the server, whatever is stored', async (_, secrets, request) => {
      road.server.token = () => road.server.newToken(OWNER);
      await outcome(auth.post());
      expect(tokens.otp).toEqual({ id: 17 });
      await outcome(auth.post(null, OWNER, ...secrets));
      await outcome(auth.post(null, OWNER, ...secrets));
      expect(road.server.tokenCalls.slice(1).map(asked)).toEqual([request, expect.anything()]);
      expect(tokens.isParentTokenExist).toBe(true);
      expect(tokens.otp).toBeNull();
    });

    it.each([
      [400, 'error.otp.validation'],
      [400, 'invalid_grant'],
      [401, undefined],
    ])('stays where it is after a wrong code (%s %s)', async (status, key) => {
      road.server.token = () => refuse(status, key);
      expect(await outcome(auth.post(null, OWNER, '0000'))).toMatchObject({ status: 400 });
      expect(road.toaster.init).toHaveBeenCalledExactlyOnceWith(
        expect.objectContaining({ content: 'links.error.otp.validation.link' }),
      );
      expect(tokens.otp).toEqual({ id: 17 });
      expect(TestBed.inject(SessionService).getParentSession()).toBe(OWNER);
      expect(road.navigation.navigateRoot).not.toHaveBeenCalled();
    });
  });
});
