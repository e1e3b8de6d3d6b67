import { Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Observable, catchError, distinctUntilChanged, filter, map, startWith, switchMap, take } from 'rxjs';
import { CountersService } from '../../core/account/counters.service';
import { RefillService } from '../../core/account/refill.service';
import { readPrice } from '../../core/common/readers';
import { ContentTechScreenService } from '../../core/middleware/content-tech-screen.service';
import { SessionAccount } from '../../core/session/session-account';
import { SessionService } from '../../core/session/session.service';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { ProductsTabEvent } from '../../device/analytics/tables/products-event';
import { ProductHeaderComponent } from '../product-header/product-header.component';

/** Fills the balance header of a page with the money of the active number. */
@Component({
  selector: 'app-page-balance',
  imports: [ProductHeaderComponent],
  template: `
    <app-product-header
      [account]="account()"
      [balance]="balance()"
      [userName]="userName()"
      [isTopUpOpening]="refill.isOpening()"
      (topUp)="openTopUp()"
    />
  `,
})
export class PageBalanceComponent {
  private readonly analytics = inject(AnalyticsService);
  private readonly counters = inject(CountersService);
  private readonly session = inject(SessionService);
  protected readonly refill = inject(RefillService);
  /** Taps on "Refresh" anywhere on the page load the balance again. */
  private readonly retries = inject(ContentTechScreenService).getHandleRefresh().pipe(filter(Boolean));

  private readonly selected = toSignal(this.session.getSelectedAccount(), { initialValue: null });
  /** The number is known at once; its name comes later, or never. */
  protected readonly account = computed<SessionAccount>(
    () => this.selected() ?? { id: this.session.getSession() ?? '' },
  );
  protected readonly userName = computed(() => {
    const { relDescr, text } = this.selected() ?? {};
    return typeof relDescr === 'string' && relDescr ? relDescr : (text ?? '');
  });
  protected readonly balance = toSignal(
    this.session.getSelectedAccount().pipe(
      // the balance need not wait for the number's name, which comes only when the cache has opened
      startWith(null),
      map(() => this.session.getSession()),
      distinctUntilChanged(),
      switchMap(() => this.loadBalance()),
    ),
  );

  protected openTopUp(): void {
    this.analytics.logEvent(ProductsTabEvent.TOP_UP_FROM_HEADER);
    this.refill.setTopUpState();
  }

  /** Begins with the balance that the page before has shown, and follows what other screens load later. */
  private loadBalance(): Observable<number | null | undefined> {
    const { knownBalance } = this.counters;
    const untilRetried$ = this.retries.pipe(
      take(1),
      switchMap(() => this.loadBalance()),
      startWith(knownBalance ?? null),
    );
    return this.counters.getAllowances().pipe(
      switchMap((allowances) => {
        const isKnown = readPrice(allowances?.mainBalance?.remainingValue.amount) !== undefined;
        return isKnown ? this.counters.balance$ : untilRetried$;
      }),
      catchError(() => untilRetried$),
      startWith<number | null | undefined>(knownBalance),
    );
  }
}
