import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, Router } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { Subject, firstValueFrom, of } from 'rxjs';
import { CountersService } from '../../core/account/counters.service';
import { SharedService } from '../../core/bus/shared.service';
import { SessionService } from '../../core/session/session.service';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { AllowancesState } from './allowances-state';

const tab = 'products.tabs.allowances';
const pageAt = (path: string) => ({
  routeConfig: null,
  firstChild: null,
  url: [{ path }],
  queryParamMap: new Map(),
  get pathFromRoot() {
    return [this];
  },
});

describe('AllowancesState', () => {
  const products = pageAt('products');
  const routerState = { snapshot: { root: products } };
  const counters = [{ zone: 'home' }, { zone: 'abroad' }, { zone: 'roaming' }];
  const loaded$ = new Subject<{ number: string; allowances: unknown }>();
  let shared: SharedService;

  const open = () => TestBed.runInInjectionContext(() => new AllowancesState());
  const waiting = () => firstValueFrom(shared.getProductsTabData());

  beforeEach(() => {
    routerState.snapshot.root = products;
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: ActivatedRoute, useValue: { snapshot: products } },
        { provide: AnalyticsService, useValue: { logEvent: vi.fn() } },
        { provide: CountersService, useValue: { getAllowances: () => of({ counters }), loaded$ } },
        { provide: SessionService, useValue: { getSession: () => '671111111' } },
        { provide: Router, useValue: { routerState } },
      ],
    });
    shared = TestBed.inject(SharedService);
  });

  it('shows the zone that is asked for, also while it is open, and only once', async () => {
    shared.setProductsTabData({ tab, zone: 'abroad' });
    const state = open();
    expect(state.selectedZone()).toBe('abroad');
    shared.setProductsTabData({ tab, zone: 'roaming' });
    expect(state.selectedZone()).toBe('roaming');
    expect(await waiting()).toBeNull();
    expect(open().selectedZone()).toBe('home');
  });

  it('leaves what is asked for under another page to the next visit', async () => {
    open();
    routerState.snapshot.root = pageAt('plans');
    const request = { tab, zone: 'abroad' };
    shared.setProductsTabData(request);
    expect(await waiting()).toBe(request);
  });

  it('draws what a new plan has brought while it is open, but nothing of another number', () => {
    const state = open();
    const zones = () => state.bubbles().map(({ zone }) => zone);
    loaded$.next({ number: '671111111', allowances: { counters: [{ zone: 'new' }] } });
    loaded$.next({ number: '672222222', allowances: { counters: [{ zone: 'foreign' }] } });
    expect(zones()).toEqual(['new']);
  });
});
