import { TestBed } from '@angular/core/testing';
import { Observable, delay, of } from 'rxjs';
import { SharedService } from '../bus/shared.service';
import { SessionService } from '../session/session.service';
import { TokenService } from '../session/token.service';
import { ApiErrorKey } from '../tables/api-error-key';
import { HttpMethod } from '../tables/http';
import { ErrorHandlerService } from './error-handler.service';
import { isExplained } from './explained-failures';
import { MwRequest } from './mw-request';
import { IS_KEPT_OUT } from './owner-calls.service';
import { LINKED, OWNER, setUpRoad, signIn } from './testing/road';

const HOME = '/primary/main/home';
const END = '/primary/end-session';
const OTHER = '673333333';

describe('ErrorHandlerService', () => {
  let road: ReturnType<typeof setUpRoad>;
  let errors: ErrorHandlerService;
  let happened: unknown[];
  let isKeptOut: Observable<boolean>;

  beforeEach(() => {
    vi.useFakeTimers();
    road = setUpRoad();
    isKeptOut = of(false);
    TestBed.overrideProvider(IS_KEPT_OUT, { useValue: () => isKeptOut });
    errors = TestBed.inject(ErrorHandlerService);
    TestBed.inject(SharedService).links$.next({
      [ApiErrorKey.OTP_VALIDATION]: { name: '', link: 'Неправильний код' },
    });

    happened = [];
    const note = (kind: string) => (what: unknown) => void happened.push([kind, what]);
    errors.logout$.subscribe(note('logout'));
    errors.setParentSession$.subscribe(note('owner'));
    errors.changeSessionModal$.subscribe(note('withdrawn'));
    errors.error$.subscribe(note('drawer'));
    road.toaster.init.mockImplementation(({ content }) => note('toaster')(content));
    road.navigation.navigateForward.mockImplementation(note('forward'));
  });
  afterEach(() => vi.useRealTimers());

  const key = (error: string) => JSON.stringify({ error });

  type Case = [
    title: string,
    view: typeof OWNER | typeof LINKED | null,
    failure: [status: number, body?: string, request?: Partial<MwRequest>],
    expected: unknown[],
  ];

  it.each<Case>([
    ['401 ends the session', OWNER, [401], [['logout', { page: END }]]],
    [
      '401 while another number is shown leads back to the owner',
      LINKED,
      [401],
      [
        ['withdrawn', LINKED],
        ['owner', true],
        ['forward', HOME],
      ],
    ],
    [
      "401 of the owner's own call ends the session from any number",
      LINKED,
      [401, '', { isParentRequest: true }],
      [['logout', { page: END }]],
    ],
    ['401 of a number in the background is the matter of that call', OWNER, [401, '', { phone: OTHER }], []],
    [
      'a known key is explained',
      OWNER,
      [400, key('error.otp.validation')],
      [['toaster', 'Неправильний код']],
    ],
    [
      'a key without a wording has a text of our own',
      OWNER,
      [403, '{"errorKey":"error.otp.find"}'],
      [['toaster', 'links.error.otp.find.link']],
    ],
    ['an unknown key says nothing', OWNER, [400, key('error.unknown')], []],
    ['a text is no key', OWNER, [400, 'Bad Request'], []],
    [
      'denied access is explained and leads back to the owner',
      LINKED,
      [403, key('error.accessDenied')],
      [
        ['toaster', 'links.error.accessDenied.link'],
        ['owner', true],
        ['forward', HOME],
      ],
    ],
    [
      'a barred number gets the warning drawer instead of a toaster',
      LINKED,
      [400, key(ApiErrorKey.UAA_HAS_BARRING)],
      [
        ['drawer', ApiErrorKey.UAA_HAS_BARRING],
        ['owner', true],
        ['forward', HOME],
      ],
    ],
    [
      "the owner's refused token ends the session",
      OWNER,
      [400, key('invalid_grant')],
      [['logout', { page: END }]],
    ],
    ["another number's refused token only fails that call", LINKED, [400, key('invalid_grant')], []],
    ['404 is for the screen to show', OWNER, [404, key('error.otp.validation')], []],
    ['no answer at all, too', OWNER, [-1], []],
    [
      'a grace barring of the owner leads to sign-in and is explained there',
      OWNER,
      [1000, 'Поповніть рахунок'],
      [['logout', { page: '/primary/auth/sign-in', reason: 'Поповніть рахунок' }]],
    ],
    [
      'a grace barring of another number is explained at once',
      LINKED,
      [1000, 'Поповніть рахунок'],
      [
        ['toaster', 'Поповніть рахунок'],
        ['forward', HOME],
        ['owner', true],
      ],
    ],
    ['before sign-in 401 changes nothing', null, [401], []],
    [
      'before sign-in a known key is explained',
      null,
      [400, key('error.otp.validation')],
      [['toaster', 'Неправильний код']],
    ],
    [
      'before sign-in a barring is explained, there is no drawer yet',
      null,
      [400, key(ApiErrorKey.UAA_HAS_BARRING)],
      [['toaster', `links.${ApiErrorKey.UAA_HAS_BARRING}.link`]],
    ],
  ])('%s', (_, view, [status, body, request], expected) => {
    if (view) {
      signIn(road.server);
      TestBed.inject(SessionService).setSession({ id: view, role: 'MA' });
    }
    errors.handleError(status, body, HttpMethod.GET, request);
    vi.advanceTimersByTime(2000);
    expect(happened).toEqual(expected);
  });

  it.each([OWNER, LINKED])('keeps everything when technical works refuse %s', (view) => {
    signIn(road.server);
    TestBed.inject(SessionService).setSession({ id: view, role: 'MA' });
    isKeptOut = of(true);
    const failure = { status: 401 };
    errors.handle(failure);
    expect(happened).toEqual([]);
    expect(isExplained(failure)).toBe(true);
    expect(TestBed.inject(TokenService).isParentTokenExist).toBe(true);
  });

  it.each([
    ['was replaced', 3600, 'former'],
    ['has run out, and could not be renewed at once', 0, 'owner'],
  ])('ends no session by the refusal of a token that %s', (_, life, token) => {
    signIn(road.server, life);
    errors.handle({ status: 401 }, HttpMethod.GET, { token });
    expect(happened).toEqual([]);
  });

  it('ends no session of somebody who has signed in while the gate was asked', () => {
    signIn(road.server);
    isKeptOut = of(false).pipe(delay(3000));
    errors.handleError(401);
    vi.advanceTimersByTime(1500);
    signIn(road.server, 3600, OTHER);
    vi.advanceTimersByTime(1500);
    expect(happened).toEqual([]);
  });

  it('forgets exactly the refused token', () => {
    signIn(road.server);
    const tokens = TestBed.inject(TokenService);
    tokens.setToken(road.server.newToken(LINKED), LINKED);
    errors.handleError(400, key('invalid_grant'), HttpMethod.POST, { phone: LINKED });
    expect(tokens.getToken(LINKED, false)).toEqual({});
    expect(tokens.isParentTokenExist).toBe(true);
  });

  it('answers a burst of failures once and the next one a second after its end', () => {
    const times = [0, 900, 1800, 2900];
    for (const [index, time] of times.entries()) {
      vi.advanceTimersByTime(time - (times[index - 1] ?? 0));
      errors.handleError(400, key('error.otp.find'));
    }
    expect(happened).toHaveLength(2);
  });

  it.each([
    ['the first of a burst', [], true],
    ['another one that is silenced by a failure before it', [key('error.unknown')], false],
    ['another one that is silenced by another reason', [key('error.otp.validation')], false],
    ['the same reason again', [key('error.otp.find')], true],
  ])('knows whether the subscriber was told: %s', (_, before, isTold) => {
    for (const error of before) errors.handle({ status: 400, error });
    const failure = { status: 400, error: key('error.otp.find') };
    errors.handle(failure);
    expect(isExplained(failure)).toBe(isTold);
  });

  it('lets offers fail without a word', () => {
    signIn(road.server);
    const url = 'https://middleware/promotionQualification?profile=DUA&x=1';
    errors.handleError(400, key('error.otp.find'), HttpMethod.GET, { url });
    expect(happened).toEqual([]);
    // a refused offer does not keep the next failure from being told
    errors.handleError(400, key('error.otp.validation'));
    expect(happened).toEqual([['toaster', 'Неправильний код']]);
  });
});
