/*
 * Opens the provider's card form inside the drawer and turns the token it gives into a saved card.
 * A token goes through save(), which registers the card, opens its confirmation page and then
 * returns to the page before. That page finds the new card by the token left in the data service.
 * A card that cannot be saved is explained, and after a pause the form opens again, so the
 * subscriber leaves this page only with a card or by going back. The spinner belongs to the drawer
 * and is switched from here.
 */
import { Component, DestroyRef, afterNextRender, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Observable, catchError, of, switchMap, tap, timer } from 'rxjs';
import { StatisticService } from '../../../core/account/statistic.service';
import { Environment } from '../../../core/common/environment';
import { readFailure } from '../../../core/common/failure-reader';
import { isExplained } from '../../../core/middleware/explained-failures';
import { WordingService } from '../../../core/settings/wording.service';
import { ChannelId } from '../../../core/tables/http';
import { LinkKey } from '../../../core/tables/link-key';
import { MwProfile } from '../../../core/tables/mw-profile';
import { StatisticOperation } from '../../../core/tables/statistic-operation';
import { TopUpInitializer } from '../../../core/tables/top-up-initializer';
import { TopUpEvent } from '../../../device/analytics/tables/payments-event';
import { AutoPaymentDataService } from '../../../payments/services/auto-payment-data.service';
import { AutoPaymentPresentationService } from '../../../payments/services/auto-payment-presentation.service';
import { PaymentService } from '../../../payments/services/payment.service';
import { ProviderPageService } from '../../../payments/services/provider-page.service';
import { AutoPaymentErrorKey } from '../../../payments/tables/auto-payment';
import { ContentTechErrorComponent } from '../../../shell/content-tech-error/content-tech-error.component';
import { AutoPaymentAnalyticsService } from '../../services/auto-payment-analytics.service';
import { AutoPaymentDrawerService } from '../../services/auto-payment-drawer.service';
import { CardTokenRecord } from '../../services/card-widget';
import { CardWidgetService } from '../../services/card-widget.service';

/** Milliseconds that the provider's form needs to close, before a new one can open. */
const BEFORE_NEXT_FORM = 1000;

/** A new card, entered in the payment provider's own form and confirmed on its page. */
@Component({
  selector: 'app-auto-payment-new-payment-card',
  imports: [ContentTechErrorComponent],
  providers: [CardWidgetService],
  template: `
    @if (isFailed()) {
      <app-content-tech-error [requestName]="profile" (techErrorChange)="open()" />
    }
    <div [id]="containerId"></div>
  `,
})
export class AutoPaymentNewPaymentCardComponent {
  private readonly analytics = inject(AutoPaymentAnalyticsService);
  private readonly data = inject(AutoPaymentDataService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly drawer = inject(AutoPaymentDrawerService);
  private readonly payments = inject(PaymentService);
  private readonly presentation = inject(AutoPaymentPresentationService);
  private readonly provider = inject(ProviderPageService);
  private readonly statistic = inject(StatisticService);
  private readonly widget = inject(CardWidgetService);
  private readonly wording = inject(WordingService);

  /**
   * The template gives this id to the element and initWidget looks for it, so both have to use
   * this field.
   */
  protected readonly containerId = 'auto-payment-new-payment-card';
  protected readonly profile = MwProfile.AUTO_PAYMENT;
  /**
   * The error block appears above the container and does not replace it, so a second attempt finds
   * its element.
   */
  protected readonly isFailed = signal(false);

  constructor() {
    this.drawer.setSpinnerVisibility(true);
    // Subscribed before a form is open, so no token is missed, and once for all the forms that
    // follow. Failures have to be caught inside save(): one that came through to here would end
    // the stream, and the next card would go unheard.
    this.widget
      .observeOnToken()
      .pipe(
        switchMap((record) => this.save(record)),
        takeUntilDestroyed(),
      )
      .subscribe();
    // the provider draws the form into an element of this page, which has to be there
    afterNextRender(() => this.open());
  }

  /**
   * Serves the first form, the retry from the error block and the form after a failed card, so it
   * puts back both the error and the spinner.
   */
  protected open(): void {
    this.isFailed.set(false);
    this.drawer.setSpinnerVisibility(true);
    const params = { initializer: TopUpInitializer.AUTO_PAYMENT };
    this.analytics.logEvent({ key: TopUpEvent.OPEN_PARTNER_FRAME, params });
    // This runs outside the injection context, where takeUntilDestroyed cannot find the DestroyRef
    // by itself.
    this.widget
      .initWidget(this.containerId)
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe({
        next: () => this.drawer.setSpinnerVisibility(false),
        error: () => {
          this.isFailed.set(true);
          this.drawer.setSpinnerVisibility(false);
        },
      });
  }

  /**
   * The spinner is not hidden here: after a failure open() does it once the new form is drawn, and
   * after a success this page is left.
   */
  private save({ card_mask: mask, token, expires_at: expiresAt }: CardTokenRecord): Observable<unknown> {
    this.drawer.setSpinnerVisibility(true);
    return this.payments.createCard(mask, token, expiresAt).pipe(
      switchMap((card) => {
        // Kept before the confirmation page opens, as the card exists from now on, even if that
        // page fails or is broken off.
        this.data.newPaymentCardToken = card.token;
        const page = card.attachment?.[0]?.content ?? '';
        // whether the bank has agreed shows in the list of saved cards
        return this.provider.openProviderPage(page).pipe(catchError(() => of(undefined)));
      }),
      tap(() => {
        this.report('Success');
        this.drawer.navigateBack();
      }),
      catchError((failure: unknown) => {
        // The pause is part of the stream, so if this page is left in the meantime no form opens.
        // The old form is closed first, as both use the same container.
        this.explain(failure);
        this.widget.close();
        return timer(BEFORE_NEXT_FORM).pipe(tap(() => this.open()));
      }),
    );
  }

  private explain(failure: unknown): void {
    // The code of the failure may stand in its key or in its text, so both are searched as one
    // string.
    const { errorKey, text, status } = readFailure(failure);
    const isKnown = `${errorKey} ${text}`.includes(AutoPaymentErrorKey.CARD_CONFIRMED);
    const key = isKnown ? LinkKey.PAYMENT_METHOD_ALREADY_CONFIRMED : LinkKey.AUTO_PAYMENT_CARD_NOT_SAVED;
    const { name, link } = this.wording.getWording(key);
    // A failure that the subscriber has already been told about gets no second message, but is
    // still reported.
    if (!isExplained(failure)) this.presentation.initToaster(`${name} ${link}`);
    // The first that is not empty counts: with neither key nor text, a status of -1 is reported as
    // "-1".
    this.report(errorKey || text || String(status));
  }

  /**
   * Carries the outcome and the number that is topped up, but nothing of the card. It has a
   * subscription of its own, so saving a card does not wait for it.
   */
  private report(status: string): void {
    const record = {
      operationId: StatisticOperation.AUTO_PAYMENT_SAVED_CARD,
      imei: Environment.version,
      pageId: ChannelId.CHANNEL_ID,
      serviceCode: 'add_payment_method',
      status,
      uuid: this.data.receiver,
    };
    this.statistic.set([record]).subscribe();
  }
}
