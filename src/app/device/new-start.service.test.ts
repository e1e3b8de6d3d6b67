/*
 * Runs `NewStartService` with a fake network, router and browser location, and checks whether the
 * app is replaced at once, reloaded later or left alone. `begin` builds the service for a phone or
 * a browser and waits for its first decision. The mocks and subjects are shared by all cases, so
 * the hooks reset them, and fake timers step through the ten seconds between two tries.
 */
import { TestBed } from '@angular/core/testing';
import { NavigationEnd, Router } from '@angular/router';
import { NavController } from '@ionic/angular/common';
import { BehaviorSubject, Subject } from 'rxjs';
import { NetworkService } from './network.service';
import { NewStartService } from './new-start.service';
import { BRIDGE } from './plugins/bridge';
import { WINDOW } from './plugins/window';

const PAGE = '/primary/auth/sign-in';

describe('NewStartService', () => {
  const location = { replace: vi.fn(), reload: vi.fn() };
  const navigateRoot = vi.fn();
  const isNetworkConnected$ = new BehaviorSubject(true);
  const events = new Subject<unknown>();
  const load = vi.fn<typeof fetch>();

  const begin = async (isPhone: boolean) => {
    TestBed.configureTestingModule({
      providers: [
        { provide: BRIDGE, useValue: { isPhone } },
        { provide: NavController, useValue: { navigateRoot } },
        { provide: Router, useValue: { events } },
        {
          provide: NetworkService,
          useValue: {
            isNetworkConnected$,
            get isNetworkConnected() {
              return isNetworkConnected$.value;
            },
          },
        },
        { provide: WINDOW, useValue: { location } },
      ],
    });
    await TestBed.inject(NewStartService).begin(PAGE);
  };

  beforeEach(() => {
    vi.useFakeTimers();
    // `clearAllMocks` forgets calls but keeps answers, so the good answer is set again here after
    // a case that made `fetch` fail.
    vi.stubGlobal('fetch', load.mockResolvedValue(new Response()));
    isNetworkConnected$.next(true);
  });
  afterEach(() => {
    vi.useRealTimers();
    vi.unstubAllGlobals();
    vi.clearAllMocks();
  });

  it.each([
    ['a browser that can load the app', false, true],
    ['a phone, which has the app with it', true, false],
  ])('leaves the old run at once: %s', async (_who, isPhone, isOnline) => {
    // The phone is offline and still leaves at once, because `isPossible` answers for phones
    // before it looks at the network.
    isNetworkConnected$.next(isOnline);
    await begin(isPhone);
    expect(location.replace).toHaveBeenCalledExactlyOnceWith(PAGE);
    expect(navigateRoot).not.toHaveBeenCalled();
  });

  it('shows the page meanwhile without a connection, and starts anew when there is one', async () => {
    isNetworkConnected$.next(false);
    await begin(false);
    expect(navigateRoot).toHaveBeenCalledExactlyOnceWith(PAGE);
    // Six tries fall into this minute, and each ends at the offline check without a `fetch`.
    await vi.advanceTimersByTimeAsync(60_000);
    expect(location.reload).not.toHaveBeenCalled();
    isNetworkConnected$.next(true);
    // No time has to pass: the change itself starts a try, and this only lets the promise of
    // `fetch` settle.
    await vi.advanceTimersByTimeAsync(0);
    expect(location.reload).toHaveBeenCalledOnce();
  });

  it('takes nobody the number that is being typed, but starts anew before its code is', async () => {
    isNetworkConnected$.next(false);
    await begin(false);
    const field = document.body.appendChild(document.createElement('input'));
    field.value = '67';
    isNetworkConnected$.next(true);
    await vi.advanceTimersByTimeAsync(60_000);
    // Fields are looked at once, when the connection is back. Removing this one therefore starts
    // nothing; the end of a navigation does.
    field.remove();
    expect(location.reload).not.toHaveBeenCalled();
    events.next(new NavigationEnd(2, '/primary/auth/otp', '/primary/auth/otp'));
    expect(location.reload).toHaveBeenCalledOnce();
  });

  it('does not take a network that brings nothing for a connection', async () => {
    load.mockRejectedValue(new TypeError());
    await begin(false);
    await vi.advanceTimersByTimeAsync(0);
    expect([location.replace.mock.calls, location.reload.mock.calls]).toEqual([[], []]);
    load.mockResolvedValue(new Response());
    // The network reports no change here, so only the ten-second interval in `whenPossible` can
    // bring the next try.
    await vi.advanceTimersByTimeAsync(10_000);
    expect(location.reload).toHaveBeenCalledOnce();
  });
});
