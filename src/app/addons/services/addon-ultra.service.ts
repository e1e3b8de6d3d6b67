/*
 * Deals with add-ons that carry an `ultra` part. It builds the parameters for ordering such an
 * add-on again, and after payment it rewrites the description in the stored catalogue through the
 * row service.
 */
import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Observable } from 'rxjs';
import { AddonItem } from '../../core/tables/addon-item';
import { ServiceOrderField } from '../../core/tables/service-order';
import { ChangeServiceParams } from '../tables/addon-change';
import { QualificationAnswer } from '../tables/qualification';
import { AddonRowService } from './addon-row.service';

const MINUTES = 2;

/** Add-ons that were suspended, mostly for want of money. */
@Service()
export class AddonUltraService {
  private readonly row = inject(AddonRowService);
  private readonly translate = inject(TranslateService);

  getChangeServiceParams({ id, ultra }: AddonItem): ChangeServiceParams {
    // The order carries the special code if there is one, while `initialCode` keeps the id under
    // which the add-on is listed, so that the change can be shown there.
    return { serviceCode: ultra?.code ?? id, state: ServiceOrderField.ADD, initialCode: id };
  }

  /** Marks a suspended add-on that was paid for: it will come back by itself. */
  updateDB(code: string): Observable<QualificationAnswer | null> {
    const description: string = this.translate.instant('addons.ultra-description');
    return this.row.changeAddon(
      code,
      (addon) => {
        // Without a description there is no suspension to reword, so the add-on stays untouched.
        if (!addon.ultra?.description) return addon;
        const { priority, dateFrom, name } = addon.ultra;
        // Only these four fields survive; anything else in `ultra` is dropped.
        return { ...addon, ultra: { priority, dateFrom, name, description } };
      },
      MINUTES,
    );
  }
}
