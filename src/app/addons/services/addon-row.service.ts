import { Service, inject } from '@angular/core';
import { Observable, catchError, map, of } from 'rxjs';
import { CachedRowWriterService } from '../../core/common/cached-row-writer.service';
import { CallNumberService } from '../../core/middleware/call-number.service';
import { MwProfile } from '../../core/tables/mw-profile';
import { AnsweredAddon, QualificationAnswer } from '../tables/qualification';

/** The stored add-on catalogue of a number. */
@Service()
export class AddonRowService {
  private readonly callNumber = inject(CallNumberService);
  private readonly rows = inject(CachedRowWriterService);

  /**
   * Stores the changed catalogue, for that many minutes or else as long as before. Null if none is stored.
   */
  change(
    change: (answer: QualificationAnswer) => QualificationAnswer,
    minutes?: number,
    number = this.callNumber.of(),
  ): Observable<QualificationAnswer | null> {
    return this.rows.change(rowOf(number), change, minutes);
  }

  /** Stores one changed add-on of the catalogue. */
  changeAddon(
    code: string,
    change: (addon: AnsweredAddon) => AnsweredAddon,
    minutes?: number,
    number?: string | null,
  ): Observable<QualificationAnswer | null> {
    return this.change(
      (answer) => ({
        ...answer,
        productOfferingQualificationItem: answer.productOfferingQualificationItem?.map((item) =>
          item.product.id === code ? { ...item, product: change(item.product) } : item,
        ),
      }),
      minutes,
      number,
    );
  }

  /** Deletes the catalogue, so that the next page asks the middleware. */
  delete(number = this.callNumber.of()): Observable<void> {
    return this.rows.delete(rowOf(number)).pipe(
      catchError(() => of(false)),
      map(() => undefined),
    );
  }
}

function rowOf(number: string | null): string {
  return `${number ?? ''}.${MwProfile.SERVICES}`;
}
