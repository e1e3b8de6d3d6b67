import { Service, inject } from '@angular/core';
import { Observable, defer, map } from 'rxjs';
import { CachedRowWriterService } from '../../core/common/cached-row-writer.service';
import { CallNumberService } from '../../core/middleware/call-number.service';
import { AddonItem } from '../../core/tables/addon-item';
import { rowOf } from '../../core/tables/cached-rows';
import { MwProfile } from '../../core/tables/mw-profile';
import { AddOnsService } from './add-ons.service';
import { endOf } from './addon-orders';
import { AddonsApiService } from './addons-api.service';
import { AddonsMapperService } from './addons-mapper.service';

/** Looks once more at an add-on that is about to be ordered: its page may have been open for hours. */
@Service()
export class AddonRenewalService {
  private readonly addons = inject(AddonsApiService);
  private readonly api = inject(AddOnsService);
  private readonly callNumber = inject(CallNumberService);
  private readonly mapper = inject(AddonsMapperService);
  private readonly rows = inject(CachedRowWriterService);

  /**
   * The add-on, changed if its price or state are no longer those shown; null if it cannot be ordered any
   * more. Fails if the operator has to be asked and does not answer.
   */
  renew(shown: AddonItem): Observable<AddonItem | null> {
    return defer(() => {
      const number = this.callNumber.of() ?? '';
      return this.rows.askIfOld(rowOf(number, MwProfile.SERVICES), () => this.api.getServices(number));
    }).pipe(
      map((answer) => {
        if (!answer) throw new Error('The add-ons are not known');
        const renewed = toRenewed(shown, this.mapper.find(answer, shown.id));
        // the page below the question shows the old state, too
        if (renewed !== shown) this.addons.changed$.next();
        return renewed;
      }),
    );
  }
}

/**
 * Compares with the add-on in the operator's catalogue. While an order is under way there, the shown one
 * counts.
 */
export function toRenewed(shown: AddonItem, now: AddonItem | undefined): AddonItem | null {
  if (!now) return null;
  const isSame = endOf(now) === endOf(shown) && pricesOf(now) === pricesOf(shown);
  if (now.process || isSame) return shown;
  const { isAllowedToActivate, isAllowedToDeactivate } = shown.productCharacteristics;
  const { productCharacteristics } = now;
  const isSwitchedOn = endOf(now) !== undefined && endOf(now) !== endOf(shown);
  const isForSale = productCharacteristics.isAllowedToActivate || !!productCharacteristics.mirrorService;
  if (isSwitchedOn && !isForSale) return null;
  // the question was to switch it on, so that must still be what a yes does
  return {
    ...now,
    productCharacteristics: { ...productCharacteristics, isAllowedToActivate, isAllowedToDeactivate },
  };
}

function pricesOf({ productPrice }: AddonItem): string {
  return JSON.stringify(productPrice);
}
