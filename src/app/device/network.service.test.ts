/*
 * Checks how `NetworkService` learns the connection state and reports changes to it. `create`
 * gives it a fake plugin whose first answer each test chooses, and catches the listener in
 * `report`, through which a test plays later changes. The last test goes without the plugin and
 * uses browser events instead.
 */
import { TestBed } from '@angular/core/testing';
import { NetworkService } from './network.service';
import { BRIDGE } from './plugins/bridge';
import { NETWORK } from './plugins/network';
import { NetworkStatus } from './tables/network';

describe('NetworkService', () => {
  // Assigned when the service registers its listener, so it can be called only after `create`.
  let report: (status: { connected: boolean }) => void;

  function create(getStatus: () => Promise<{ connected: boolean; connectionType: string }>): NetworkService {
    const network = {
      getStatus,
      addListener: (_event: string, listener: typeof report) => {
        report = listener;
        return Promise.resolve();
      },
    };
    TestBed.configureTestingModule({
      providers: [
        { provide: NETWORK, useValue: network },
        { provide: BRIDGE, useValue: { platform: 'android', isPhone: true } },
      ],
    });
    return TestBed.inject(NetworkService);
  }

  afterEach(() => vi.useRealTimers());

  it('knows of a start in flight mode before the first request', async () => {
    const service = create(() => Promise.resolve({ connected: false, connectionType: 'none' }));
    const known = vi.fn();
    service.whenKnown().subscribe(known);
    // The answer arrives through a promise on the real clock, hence the polling.
    await vi.waitFor(() => expect(known).toHaveBeenCalledExactlyOnceWith(false));
  });

  it('lets the first request go when the phone never answers', () => {
    // Set before `create`, so that the time limit of the service runs on the fake clock.
    vi.useFakeTimers();
    // This promise never settles. After 500 ms the service has to assume a connection, or requests
    // would wait for ever.
    const service = create(() => new Promise(() => {}));
    const known = vi.fn();
    service.whenKnown().subscribe(known);
    vi.advanceTimersByTime(500);
    expect(known).toHaveBeenCalledExactlyOnceWith(true);
  });

  it('reports changes only, beginning with the first loss', () => {
    // With the first answer refused, the states come from `report` alone.
    const service = create(() => Promise.reject(new Error('refused')));
    const states: NetworkStatus[] = [];
    service.getDisconnectionState().subscribe((state) => states.push(state));
    // The first `true` is no change and the second `false` repeats the one before, so four reports
    // give two states.
    for (const connected of [true, false, false, true]) report({ connected });
    expect(states).toEqual([NetworkStatus.DISCONNECTED, NetworkStatus.CONNECTED]);
  });
  it('hears of changes from a browser without any plugin', () => {
    // A null plugin leaves the `offline` and `online` events of the window as the source.
    TestBed.configureTestingModule({ providers: [{ provide: NETWORK, useValue: null }] });
    const service = TestBed.inject(NetworkService);
    const states: NetworkStatus[] = [];
    service.getDisconnectionState().subscribe((state) => states.push(state));
    for (const event of ['offline', 'online']) window.dispatchEvent(new Event(event));
    expect(states).toEqual([NetworkStatus.DISCONNECTED, NetworkStatus.CONNECTED]);
  });
});
