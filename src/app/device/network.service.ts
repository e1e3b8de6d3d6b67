import { Service, inject } from '@angular/core';
import {
  BehaviorSubject,
  Observable,
  catchError,
  defer,
  distinctUntilChanged,
  from,
  map,
  of,
  shareReplay,
  skipWhile,
  timeout,
} from 'rxjs';
import { BRIDGE } from './plugins/bridge';
import { NETWORK } from './plugins/network';
import { WINDOW } from './plugins/window';
import { ConnectionType, NetworkStatus } from './tables/network';

/** The first request waits for the plugin's answer, which takes milliseconds, but never longer than this. */
const ANSWER_LIMIT = 500;

/** Whether and how the phone is online. */
@Service()
export class NetworkService {
  private readonly network = inject(NETWORK);
  private readonly window = inject(WINDOW);
  private readonly isPhone = inject(BRIDGE).isPhone;

  /** Whether the phone is online, now and after every change. */
  readonly isNetworkConnected$ = new BehaviorSubject(this.window.navigator.onLine);

  private readonly known$ = defer(() => (this.isPhone ? this.askPlugin() : of(null))).pipe(shareReplay(1));

  constructor() {
    if (this.isPhone) {
      this.network
        .addListener('networkStatusChange', ({ connected }) => this.isNetworkConnected$.next(connected))
        .catch((error: unknown) => console.warn('Network changes are not reported', error));
    } else {
      // browsers tell it by themselves: loading the plugin would only delay the first page
      for (const event of ['online', 'offline']) {
        this.window.addEventListener(event, () => this.isNetworkConnected$.next(event === 'online'));
      }
    }
  }

  get isNetworkConnected(): boolean {
    return this.isNetworkConnected$.value;
  }

  /** Answers as soon as the phone has told whether it is online. The first request waits for this. */
  whenKnown(): Observable<boolean> {
    return this.known$.pipe(map(() => this.isNetworkConnected));
  }

  /** Every change of the state, beginning with the first loss of the connection. */
  getDisconnectionState(): Observable<NetworkStatus> {
    return this.isNetworkConnected$.pipe(
      map((connected) => (connected ? NetworkStatus.CONNECTED : NetworkStatus.DISCONNECTED)),
      skipWhile((status) => status === NetworkStatus.CONNECTED),
      distinctUntilChanged(),
    );
  }

  getNetworkType(): Observable<ConnectionType> {
    return defer(() => this.network.getStatus()).pipe(
      map(({ connectionType }) => connectionType),
      catchError(() => of(ConnectionType.UNKNOWN)),
    );
  }

  private askPlugin(): Observable<unknown> {
    return from(this.network.getStatus()).pipe(
      timeout(ANSWER_LIMIT),
      map(({ connected }) => this.isNetworkConnected$.next(connected)),
      catchError(() => of(null)),
    );
  }
}
