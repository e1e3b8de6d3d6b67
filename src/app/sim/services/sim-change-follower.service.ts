/*
 * Settles an open SIM order by comparing the card the number has now with the one that was
 * ordered.
 */
import { Service, inject } from '@angular/core';
import { Observable, map } from 'rxjs';
import { MarketingCategoryService } from '../../core/account/marketing-category.service';
import { MINUTE_MS } from '../../core/common/times';
import { OrderFollower } from '../../core/orders/order-follower';
import { MwProfile } from '../../core/tables/mw-profile';
import { OpenOrder } from '../../core/tables/orders';

/** Finds out by the card that the number has by now whether it was exchanged. */
@Service()
export class SimChangeFollowerService implements OrderFollower {
  private readonly products = inject(MarketingCategoryService);

  readonly patience = 5 * MINUTE_MS;
  readonly rows = [MwProfile.MARKETING_CATEGORY];

  findOut({ number, details }: OpenOrder): Observable<boolean | null> {
    // A missing `iccid` or `item` gives null, not false, so lacking data is kept apart from a
    // different card. `includes` accepts an ordered serial that is only a part of the full
    // `iccid`.
    return this.products
      .ask(number)
      .pipe(
        map((product) => (product?.iccid && details?.item ? product.iccid.includes(details.item) : null)),
      );
  }
}
