/*
 * Holds which confirmation page the wizard is on and turns it into finished texts. `setPage`
 * chooses the page, and each subscriber of `observeOnPageParams` gets it with the amount, currency
 * and number filled in. These values are read at the moment of emission, so the shared data has to
 * be set before the page is.
 */
import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { BehaviorSubject, Observable, filter, map } from 'rxjs';
import { writeAmount } from '../../core/common/numbers';
import { fillHtml } from '../../core/common/placeholders';
import { WordingService } from '../../core/settings/wording.service';
import { FormatPhonePipe } from '../../kit/pipes/format-phone.pipe';
import { AutoPaymentDataService } from '../../payments/services/auto-payment-data.service';
import { AutoPaymentModalType } from '../../payments/tables/auto-payment';
import {
  AutoPaymentConfirmationPage,
  AutoPaymentConfirmationPages,
  ShownConfirmationPage,
} from '../tables/auto-payment-pages';

/** The texts of the confirmation pages of the wizard. */
@Service()
export class AutoPaymentConfirmationService {
  private readonly data = inject(AutoPaymentDataService);
  private readonly formatPhone = inject(FormatPhonePipe);
  private readonly translate = inject(TranslateService);
  private readonly wording = inject(WordingService);

  /**
   * Null until the first `setPage`. Later subscribers get the last page at once.
   */
  private readonly page$ = new BehaviorSubject<AutoPaymentModalType | null>(null);

  /**
   * The plain definition of the page, without the filled texts.
   */
  get params(): AutoPaymentConfirmationPage | undefined {
    return this.page$.value ? AutoPaymentConfirmationPages[this.page$.value] : undefined;
  }

  setPage(page: AutoPaymentModalType): void {
    this.page$.next(page);
  }

  observeOnPageParams(): Observable<ShownConfirmationPage> {
    return this.page$.pipe(
      filter((page) => page !== null),
      map((page) => this.fill(AutoPaymentConfirmationPages[page])),
    );
  }

  private fill(page: AutoPaymentConfirmationPage): ShownConfirmationPage {
    // One wording entry supplies both texts: `name` the title and `link` the description.
    const { name, link } = this.wording.getWording(page.link);
    const values = {
      cost: writeAmount(this.data.topUpAmount ?? 0),
      currency: this.translate.instant('currency'),
      number: this.formatPhone.inText(this.data.receiver),
    };
    return {
      ...page,
      title: fillHtml(name, values),
      description: fillHtml(link, values),
      costs: page.page === AutoPaymentModalType.ACTIVATE ? this.data.topUpReceiver : [],
    };
  }
}
