import { Service, inject } from '@angular/core';
import { Observable, catchError, defer, map, of, switchMap } from 'rxjs';
import { CatalogConstants } from '../../../core/settings/catalog-constants';
import { DbEntry } from '../../../core/storage/db-entry';
import { DbService } from '../../../core/storage/db.service';
import { StorageService } from '../../../core/storage/storage.service';
import { OrderCharacteristic, OrderType, ProductOrder } from '../../../core/tables/product-order';
import { deviceId } from '../order/device-id';
import { orderEntries, orderValues } from '../order/order-values';

/**
 * Minutes for which a finished order is shown: two days, or only a moment if the operator wants none to be
 * kept.
 */
const MINUTES = { KEPT: 2880, NOT_KEPT: 2 } as const;

/** Numbers that were bought into a personal account, until the operator lists them there. */
@Service()
export class CompletedOrdersService {
  private readonly constants = inject(CatalogConstants);
  private readonly db = inject(DbService);
  private readonly storage = inject(StorageService);

  get(): Observable<readonly ProductOrder[]> {
    return defer(() => this.db.find<ProductOrder[]>(this.row)).pipe(
      switchMap((entry) => {
        if (!entry || isFresh(entry)) return of(entry?.data ?? []);
        return this.db.delete(this.row).pipe(map(() => []));
      }),
      catchError(() => of([])),
    );
  }

  /**
   * Stores only the number, as the order also holds the buyer's passport and the eSIM's code. Never fails.
   */
  add(order: ProductOrder): Observable<unknown> {
    const { ACCOUNT_NUMBER, ICCID, PHONE_NUMBER } = OrderCharacteristic;
    const values = orderValues(order);
    const characteristic = orderEntries({
      [ACCOUNT_NUMBER]: values[ACCOUNT_NUMBER],
      [ICCID]: values[ICCID],
      [PHONE_NUMBER]: values[PHONE_NUMBER],
    });
    const minutes = this.constants.newSaleNumberCaching() === 'TRUE' ? MINUTES.KEPT : MINUTES.NOT_KEPT;
    return this.get().pipe(
      switchMap((orders) => this.db.insert(this.row, [...orders, { characteristic }], minutes)),
      catchError(() => of(null)),
    );
  }

  private get row(): string {
    return `${deviceId(this.storage)}.${OrderType.NEW_SALE}.list`;
  }
}

function isFresh({ expireTime }: DbEntry): boolean {
  return Date.parse(expireTime) > Date.now();
}
