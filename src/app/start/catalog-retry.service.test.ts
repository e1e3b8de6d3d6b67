import { TestBed } from '@angular/core/testing';
import { NavigationEnd, Router } from '@angular/router';
import { BehaviorSubject, Subject, defer, of, throwError } from 'rxjs';
import { TransporterService } from '../core/middleware/transporter.service';
import { TokenService } from '../core/session/token.service';
import { AdmissionService } from '../core/settings/admission.service';
import { CatalogService } from '../core/settings/catalog.service';
import { StorageService } from '../core/storage/storage.service';
import { NetworkService } from '../device/network.service';
import { CatalogRetryService } from './catalog-retry.service';

describe('CatalogRetryService', () => {
  const events = new Subject<unknown>();
  const tokens = { isParentTokenExist: false };
  const isNetworkConnected$ = new BehaviorSubject(true);
  const checkAgain = vi.fn();
  let isDown: boolean;
  let asked: string[];

  beforeEach(() => {
    vi.useFakeTimers();
    [isDown, asked] = [true, []];
    const answer = { settings: [{ key: 'a', value: 'b' }], links: [{ key: 'a', name: 'b', link: 'c' }] };
    const ask = (_: string, { headers }: { headers: { profile: string } }) =>
      defer(() => {
        asked.push(headers.profile);
        return isDown ? throwError(() => ({ status: 500 })) : of(answer);
      });
    TestBed.configureTestingModule({
      providers: [
        { provide: AdmissionService, useValue: { checkAgain } },
        { provide: NetworkService, useValue: { isNetworkConnected$ } },
        { provide: Router, useValue: { events } },
        { provide: StorageService, useValue: { set: () => undefined } },
        { provide: TokenService, useValue: tokens },
        { provide: TransporterService, useValue: { of: ask, peek: () => of(null) } },
      ],
    });
    TestBed.inject(CatalogRetryService).start();
    TestBed.inject(CatalogService).getAll().subscribe();
    asked = [];
  });

  afterEach(() => vi.useRealTimers());

  it('asks less and less often for what has not come, until it has', () => {
    vi.advanceTimersByTime(5000);
    vi.advanceTimersByTime(10_000);
    expect(asked).toHaveLength(4);
    vi.advanceTimersByTime(19_000);
    expect(asked).toHaveLength(4);
    isDown = false;
    vi.advanceTimersByTime(1000);
    expect([asked.length, checkAgain.mock.calls.length]).toEqual([6, 1]);
    vi.advanceTimersByTime(3_600_000);
    expect(asked).toHaveLength(6);
  });

  it('asks at once when somebody signs in, and not without a connection', () => {
    events.next(new NavigationEnd(1, '', ''));
    expect(asked).toHaveLength(0);
    tokens.isParentTokenExist = true;
    events.next(new NavigationEnd(2, '', ''));
    expect(asked).toHaveLength(2);
    isNetworkConnected$.next(false);
    vi.advanceTimersByTime(3_600_000);
    expect(asked).toHaveLength(2);
    isNetworkConnected$.next(true);
    expect(asked).toHaveLength(4);
  });
});
