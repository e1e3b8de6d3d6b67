/*
 * Builds the surroundings in which tests run the real middleware services: a fake server, network,
 * navigation, toaster and database take the places at the edges. `setUpRoad` must come first, as
 * it configures the `TestBed` from which `signIn` then injects. Calls end in `Server.send`, which
 * records them and answers through handlers that a test may replace. `outcome` reads the result
 * and needs fake timers, as it moves the clock itself.
 */
import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular/common';
import { TranslateService } from '@ngx-translate/core';
import { Observable, defer, map, of, throwError, timeout, timer } from 'rxjs';
import { NetworkService } from '../../../device/network.service';
import { ToasterService } from '../../../kit/toaster/toaster.service';
import { MwToken } from '../../session/mw-token';
import { SessionService } from '../../session/session.service';
import { TokenService } from '../../session/token.service';
import { Database, OPEN_DATABASE } from '../../storage/database';
import { memoryDatabase } from '../../storage/testing/memory-database';
import { HttpErrorKind } from '../../tables/http';
import { ApiLoggerService } from '../api-logger.service';
import { HttpAnswer, HttpCall, HttpService } from '../http.service';
import { MwFailure } from '../mw-request';

export const OWNER = '671111111';
export const LINKED = '672222222';
/**
 * Milliseconds until an ordinary answer. It is above zero so that a test can change something
 * while a call is under way.
 */
const LATENCY = 20;
/** Milliseconds that the phone waits for an answer. */
const PATIENCE = 15_000;

/** Throws what a call fails with. */
export function refuse(status: number, key?: string): never {
  // Without a key `error` stays undefined; with the key `x` it is the text `{"error":"x"}`.
  const failure: MwFailure = { status, error: key && JSON.stringify({ error: key }) };
  throw failure;
}

/** Plays the middleware: gives a token to everybody who asks and echoes a number with every answer. */
class Server {
  readonly tokenCalls: HttpCall[] = [];
  readonly calls: HttpCall[] = [];
  readonly patience = PATIENCE;
  /** Milliseconds until tokens are answered. */
  tokenLatency = LATENCY;

  /**
   * A form without a username gets a token for `anonymous`.
   */
  token: (call: HttpCall) => MwToken = ({ form = {} }) => this.newToken(form['username'] ?? '');
  /**
   * The call is recorded before it is answered, so the first answer is `{ count: 1 }`. An
   * unchanged count later shows that the answer came from the cache.
   */
  answer: (call: HttpCall) => unknown = () => ({ count: this.calls.length });

  /** The bearer tokens that came with the calls. */
  get bearers(): string[] {
    return this.calls.map(({ headers }) => headers['Authorization'].replace('Bearer ', ''));
  }

  /**
   * `life` is in seconds. The number in the token's name is that of the token calls so far, so a
   * renewed token can be told from the one before it.
   */
  newToken(owner: string, life = 3600): MwToken {
    return {
      access_token: `${owner || 'anonymous'} #${this.tokenCalls.length}`,
      refresh_token: `refresh ${owner}`,
      token_type: 'bearer',
      expires_in: life,
      refresh_token_expires_in: 100 * 3600,
      user_key: owner,
    };
  }

  send(call: HttpCall): Observable<HttpAnswer> {
    // The call is recorded on subscription, not when `send` is called. A handler that throws makes
    // the stream fail, as it runs inside `map`.
    return defer(() => {
      const isToken = call.url.includes('/uaa/oauth/token');
      (isToken ? this.tokenCalls : this.calls).push(call);
      const tooLate: MwFailure = { status: -1, name: HttpErrorKind.TIMEOUT };
      return timer(isToken ? this.tokenLatency : LATENCY).pipe(
        map(() => JSON.stringify(isToken ? this.token(call) : this.answer(call))),
        map((data) => ({ status: 200, headers: {}, data, url: call.url })),
        timeout({ first: call.patience ?? this.patience, with: () => throwError(() => tooLate) }),
      );
    });
  }
}

/** The whole road over a server, a network and a database that a test rules. */
export function setUpRoad(openDatabase: () => Promise<Database> = async () => memoryDatabase()) {
  // A test that wants to keep what an earlier run stored must copy it before this and put it back
  // afterwards.
  localStorage.clear();
  const server = new Server();
  // `isOnline` is read at each question, so a test can cut the connection at any moment.
  const network = { isOnline: true, whenKnown: () => of(network.isOnline) };
  const navigation = { navigateRoot: vi.fn(), navigateForward: vi.fn() };
  const toaster = { init: vi.fn() };
  TestBed.configureTestingModule({
    providers: [
      { provide: HttpService, useValue: server },
      { provide: NetworkService, useValue: network },
      { provide: NavController, useValue: navigation },
      { provide: ToasterService, useValue: toaster },
      { provide: TranslateService, useValue: { use: vi.fn(), instant: (key: string) => key } },
      {
        provide: ApiLoggerService,
        useValue: { saveRequestLog() {}, saveResponseLog() {}, renderApiLog() {} },
      },
      { provide: OPEN_DATABASE, useValue: openDatabase },
    ],
  });
  return { server, network, navigation, toaster };
}

/** Signs the owner in, whose token lives for so many seconds. */
export function signIn(server: Server, life = 3600, owner = OWNER): void {
  const session = TestBed.inject(SessionService);
  session.setParentSession(owner);
  session.setSession({ id: owner });
  // The token is stored without a token call and is named `owner`, so tests can tell it from those
  // that the server gives.
  TestBed.inject(TokenService).setToken({ ...server.newToken(owner, life), access_token: 'owner' }, owner);
}

/** What a stream answered with first: its value, or its failure. */
export async function outcome<T>(stream: Observable<T>, time = 5000): Promise<unknown> {
  // Subscribes before the clock moves, so the call has begun when the caller gets the promise. A
  // stream that stays silent for `time` milliseconds gives undefined.
  const settled = vi.fn();
  stream.subscribe({ next: settled, error: settled });
  await vi.advanceTimersByTimeAsync(time);
  return settled.mock.calls[0]?.[0];
}
