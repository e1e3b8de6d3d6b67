/*
 * Checks which parts of a finished order reach the database. An order with both a number and
 * personal data is added, and the list passed to the faked `insert` is read back.
 */
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { CatalogConstants } from '../../../core/settings/catalog-constants';
import { DbService } from '../../../core/storage/db.service';
import { provideMemoryStorage } from '../../../core/storage/testing/memory-storage';
import { orderEntries, orderValues } from '../order/order-values';
import { CompletedOrdersService } from './completed-orders.service';

describe('CompletedOrdersService', () => {
  it('keeps a number that was bought, and nothing of its buyer', () => {
    // Both parameters are declared so that the recorded calls are typed with two arguments; the
    // second is the list of orders.
    const insert = vi.fn((_row: string, _orders: unknown) => of(null));
    TestBed.configureTestingModule({
      providers: [
        provideMemoryStorage(new Map()),
        { provide: CatalogConstants, useValue: { newSaleNumberCaching: () => 'TRUE' } },
        { provide: DbService, useValue: { find: () => of(null), insert } },
      ],
    });
    const number = { ACCOUNT_NUMBER: '300001', PHONE_NUMBER: '380501112233' };
    const person = { CARD_ID_DOCUMENT_NUMBER: '000123456', qrUrl: 'LPA:1$secret', OTP_VALUE: '1234' };
    const order = { id: 'order', characteristic: orderEntries({ ...number, ...person }) };
    TestBed.inject(CompletedOrdersService).add(order).subscribe();
    // `find` yields null, so the stored list starts empty and the added order is its only entry.
    const [kept] = insert.mock.calls[0][1] as (typeof order)[];
    expect(orderValues(kept)).toEqual(number);
  });
});
