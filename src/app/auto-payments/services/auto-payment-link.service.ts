import { Service, inject } from '@angular/core';
import { catchError, firstValueFrom, map, of, switchMap, timeout } from 'rxjs';
import { MarketingCategoryService } from '../../core/account/marketing-category.service';
import { ErrorToasterService } from '../../core/middleware/error-toaster.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { WordingService } from '../../core/settings/wording.service';
import { LinkKey } from '../../core/tables/link-key';
import { AutoPaymentPresentationService } from '../../payments/services/auto-payment-presentation.service';

/** Milliseconds. After that nobody expects the page of the link any more. */
const PATIENCE = 10_000;

/** Follows links and pushes to the automatic top-ups, which not every number may have. */
@Service()
export class AutoPaymentLinkService {
  private readonly autoPayment = inject(AutoPaymentPresentationService);
  private readonly catalog = inject(CatalogService);
  private readonly categories = inject(MarketingCategoryService);
  private readonly errors = inject(ErrorToasterService);
  private readonly wording = inject(WordingService);

  async follow(): Promise<void> {
    const textOf = (key: LinkKey) => this.wording.getWording(key).link;
    if (!(await this.isKnown())) this.errors.show(textOf(LinkKey.MW_SERVER_ERROR));
    else if (this.autoPayment.isAutoPaymentAvailable) this.autoPayment.redirectToAutoPayment();
    else this.autoPayment.initToaster(textOf(LinkKey.NOT_AVAILABLE_SERVICE_FROM_PUSH));
  }

  /** Waits for the settings and the category of the number, as the link may have started the app. */
  private isKnown(): Promise<boolean> {
    const known$ = this.catalog.whenLoaded().pipe(
      switchMap((isLoaded) => (isLoaded ? this.categories.getCategory() : of(null))),
      timeout({ first: PATIENCE }),
      catchError(() => of(null)),
      map((category) => !!category),
    );
    return firstValueFrom(known$);
  }
}
