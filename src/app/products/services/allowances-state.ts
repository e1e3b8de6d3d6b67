import { Service, computed, inject, linkedSignal, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { Observable, catchError, combineLatest, filter, of, startWith, switchMap, tap } from 'rxjs';
import { CountersService } from '../../core/account/counters.service';
import { ProductsTabData } from '../../core/bus/messages';
import { SharedService } from '../../core/bus/shared.service';
import { injectOnView } from '../../core/common/on-view';
import { injectRetries } from '../../core/common/retries';
import { SessionService } from '../../core/session/session.service';
import { Allowances, CounterZone } from '../../core/tables/counters';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { CountersEvent } from '../../device/analytics/tables/home-event';

const ALLOWANCES_TAB = 'products.tabs.allowances';

export interface ZoneBubble {
  readonly name: string;
  readonly zone: string;
  isActive: boolean;
}

/** The data of the allowances tab, while it is open. It shows one zone at a time. */
@Service({ autoProvided: false })
export class AllowancesState {
  private readonly analytics = inject(AnalyticsService);
  private readonly counters = inject(CountersService);
  private readonly route = inject(ActivatedRoute);
  private readonly session = inject(SessionService);
  private readonly shared = inject(SharedService);
  private readonly translate = inject(TranslateService);

  /** The allowances; null while they load. */
  readonly allowances = signal<Allowances | null>(null);
  readonly isFailed = signal(false);
  /** What another page, a push or a link has asked the tab to show. */
  readonly request = signal<ProductsTabData | null>(null);

  private readonly zones = computed(() => [
    ...new Set(this.allowances()?.counters.map(({ zone = CounterZone.HOME }) => zone)),
  ]);
  private readonly chosenZone = linkedSignal(() => this.request()?.zone);
  readonly selectedZone = computed(() => this.chosenZone() || this.zones()[0]);
  readonly bubbles = computed<readonly ZoneBubble[]>(() =>
    this.zones().map((zone) => ({
      zone,
      name: this.translate.instant(`allowances.counters.zones.${zone}`),
      isActive: zone === this.selectedZone(),
    })),
  );

  constructor() {
    const retries = injectRetries();
    const isOnView = injectOnView();
    const requests = this.shared.getProductsTabData().pipe(
      filter((request) => request?.tab === ALLOWANCES_TAB),
      tap((request) => {
        this.request.set(request);
        // forgotten, or the next visit would not start with the first zone; else it is for a later visit
        if (isOnView()) this.shared.setProductsTabData(null);
      }),
      startWith(null),
    );
    // shows figures that were loaded elsewhere, such as after a top-up, an order or a new plan
    this.counters.loaded$
      .pipe(
        filter(({ number }) => number === this.session.getSession()),
        takeUntilDestroyed(),
      )
      .subscribe(({ allowances }) => this.allowances.set(allowances));
    combineLatest([requests, retries.pipe(startWith(true))])
      .pipe(
        switchMap(() => this.load()),
        takeUntilDestroyed(),
      )
      .subscribe();
  }

  select(zone: string): void {
    this.chosenZone.set(zone);
    this.analytics.logEvent(CountersEvent.COUNTERS + zone);
  }

  private load(): Observable<unknown> {
    this.isFailed.set(false);
    return this.counters.getAllowances().pipe(
      catchError(() => of(null)),
      tap((allowances) => {
        if (allowances) this.allowances.set(allowances);
        // a failed reload leaves the old figures on screen, without an error
        this.isFailed.set(!this.allowances());
        const linked = this.route.snapshot.queryParamMap.get('data');
        const asked = this.request()?.zone || linked;
        if (linked && linked === asked && this.zones().includes(linked)) this.select(linked);
      }),
    );
  }
}
