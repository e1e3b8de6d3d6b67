import { Service, computed, inject, signal } from '@angular/core';
import { catchError, of } from 'rxjs';
import { sameNumber } from '../../core/common/phone-number';
import { SessionService } from '../../core/session/session.service';
import { StaffMarketingCategory } from '../../core/tables/customer';
import { OrderCharacteristic, OrderState, ProductOrder } from '../../core/tables/product-order';
import { RkBadgeType } from '../../kit/button/rk-badge-type';
import { NumberPurchaseService } from '../../sales/services/begin/number-purchase.service';
import { CompletedOrdersService } from '../../sales/services/finish/completed-orders.service';
import { NewSaleApiService } from '../../sales/services/order/new-sale-api.service';
import { orderValues } from '../../sales/services/order/order-values';
import { AccountNumber } from './account-numbers.service';

/** How far an order for a new number has come; the text is a translation key. */
interface OrderBadge {
  readonly type: RkBadgeType;
  readonly text: string;
}

const underWay = 'new-sale.pa.badges.inProgress';
const badges: Partial<Record<OrderState, OrderBadge>> = {
  [OrderState.ACKNOWLEDGED]: { type: RkBadgeType.SECONDARY, text: 'new-sale.pa.badges.acknowledged' },
  [OrderState.PENDING]: { type: RkBadgeType.NEUTRAL, text: underWay },
  [OrderState.IN_PROGRESS]: { type: RkBadgeType.NEUTRAL, text: underWay },
  [OrderState.FAILED]: { type: RkBadgeType.PRIMARY, text: 'new-sale.pa.badges.failed' },
  [OrderState.COMPLETED]: { type: RkBadgeType.POSITIVE, text: underWay },
};
const SELLING_CATEGORIES: readonly (string | null)[] = [
  StaffMarketingCategory.PRIVATE,
  StaffMarketingCategory.TEST,
];

/** The new numbers of one account: the one that is being bought, and those that the operator does not list yet. */
@Service({ autoProvided: false })
export class AccountSalesService {
  private readonly completed = inject(CompletedOrdersService);
  private readonly orders = inject(NewSaleApiService);
  private readonly purchase = inject(NumberPurchaseService);
  private readonly session = inject(SessionService);

  private readonly order = signal<ProductOrder | null>(null);
  private readonly bought = signal<readonly AccountNumber[]>([]);

  /** Whether the owner may buy numbers for the account. */
  readonly isSelling = SELLING_CATEGORIES.includes(this.session.getSessionMarketingCategoryKey());
  readonly isUnderWay = signal(this.purchase.isUnderWay);
  /** The number that is being bought, once it has a SIM. */
  readonly running = computed(() => {
    const { ICCID, PHONE_NUMBER } = OrderCharacteristic;
    const values = orderValues(this.order());
    const { state } = this.order() ?? {};
    return values[ICCID]
      ? { iccId: values[ICCID], msisdn: values[PHONE_NUMBER] ?? '', badge: state && badges[state] }
      : null;
  });

  /** Only reads the order: if it has failed, the page on which the sale goes on deals with that. */
  open(account: string): void {
    this.isUnderWay.set(this.purchase.isUnderWay);
    const order$ = this.purchase.isUnderWay ? this.orders.getOrder() : of(null);
    order$.pipe(catchError(() => of(null))).subscribe((order) => this.order.set(order));
    if (!this.isSelling) return;
    this.completed
      .get()
      .subscribe((orders) => this.bought.set(orders.flatMap((order) => toRows(order, account))));
  }

  /** Puts the new numbers at the end. One that the operator lists already shows only there. */
  addTo(numbers: readonly AccountNumber[] | null): readonly AccountNumber[] | null {
    const bought = this.bought();
    const isListed = ({ msisdn }: AccountNumber) =>
      !bought.some((number) => sameNumber(number.msisdn, msisdn));
    return numbers && bought.length ? [...numbers.filter(isListed), ...bought] : numbers;
  }

  isNew(number: AccountNumber): boolean {
    return this.bought().includes(number);
  }
}

function toRows(order: ProductOrder, account: string): AccountNumber[] {
  const { ACCOUNT_NUMBER, ICCID, PHONE_NUMBER } = OrderCharacteristic;
  const values = orderValues(order);
  const msisdn = values[PHONE_NUMBER];
  if (!msisdn || values[ACCOUNT_NUMBER] !== account) return [];
  return [{ id: `new ${msisdn}`, msisdn, iccId: values[ICCID], roleLIC: '', offset: 0 }];
}
