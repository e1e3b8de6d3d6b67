import { Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { catchError, distinctUntilChanged, filter, map, of, startWith, switchMap } from 'rxjs';
import { CountersService } from '../../core/account/counters.service';
import { RefillService } from '../../core/account/refill.service';
import { readPrice } from '../../core/common/readers';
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
      (topUp)="openTopUp()"
    />
  `,
})
export class PageBalanceComponent {
  private readonly analytics = inject(AnalyticsService);
  private readonly counters = inject(CountersService);
  private readonly refill = inject(RefillService);
  private readonly session = inject(SessionService);

  private readonly selected = toSignal(this.session.getSelectedAccount(), { initialValue: null });
  /** The number itself is known at once, what the account calls it may never be. */
  protected readonly account = computed<SessionAccount>(
    () => this.selected() ?? { id: this.session.getSession() ?? '' },
  );
  protected readonly userName = computed(() => {
    const { relDescr, text } = this.selected() ?? {};
    return typeof relDescr === 'string' && relDescr ? relDescr : (text ?? '');
  });
  protected readonly balance = toSignal(
    this.session.getSelectedAccount().pipe(
      // the number is known at once, its name only when the cache has opened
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

  /** Nothing at first, so that no number shows the money of the one before; later also what other screens load. */
  private loadBalance() {
    return this.counters.getAllowances().pipe(
      filter((allowances) => allowances !== null),
      switchMap(({ mainBalance }) => {
        const isKnown = readPrice(mainBalance?.remainingValue.amount) !== undefined;
        return isKnown ? this.counters.balance$ : of(undefined);
      }),
      catchError(() => of(undefined)),
      startWith(undefined),
    );
  }
}
