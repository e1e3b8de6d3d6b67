/*
 * Shows one offer and turns a tap on agree, decline or a link into a call of the answer,
 * redirection or browser service. The offer arrives through getDataRTMDetails and stays in the rtm
 * signal, from which the texts and the order state are computed. Both answers run through
 * carryOut, which holds isWaiting from start to end and closes the page when the stream emits
 * true. The leave hook reads reacted, isWaiting and isOrdered to tell an answered offer from one
 * that was merely left.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavController } from '@ionic/angular/common';
import { EMPTY, Observable, catchError, filter, finalize, map, of, switchMap, takeUntil, tap } from 'rxjs';
import { Environment } from '../../../core/common/environment';
import { injectLeft, injectOnView } from '../../../core/common/on-view';
import { ErrorToasterService } from '../../../core/middleware/error-toaster.service';
import { OpenOrdersService } from '../../../core/orders/open-orders.service';
import { WordingService } from '../../../core/settings/wording.service';
import { ToolbarType } from '../../../core/tables/appearance';
import { LinkKey } from '../../../core/tables/link-key';
import { RtmOffer } from '../../../core/tables/offers';
import { OrderKind } from '../../../core/tables/orders';
import { Routes } from '../../../core/tables/routes';
import { OfferEvent } from '../../../device/analytics/tables/bonuses-event';
import { BrowserService } from '../../../device/browser.service';
import { RedirectionService } from '../../../device/links/redirection.service';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { RedirectionLinkEvent, RkRedirectionDirective } from '../../../kit/layout/rk-redirection.directive';
import { RkStickyWrapperComponent } from '../../../kit/layout/rk-sticky-wrapper.component';
import { PageComponent } from '../../../shell/page/page.component';
import { ToolbarComponent } from '../../../shell/toolbar/toolbar.component';
import { BannerPosition, RkBannerComponent } from '../../components/banner/rk-banner.component';
import { OfferAnswerService } from '../../services/offer-answer.service';
import { offerText } from '../../services/offer-content';
import { OffersService } from '../../services/offers.service';

/** One personal offer in full, to agree to or to decline. */
@Component({
  selector: 'app-offers-details',
  imports: [
    PageComponent,
    RkBannerComponent,
    RkButtonComponent,
    RkRedirectionDirective,
    RkStickyWrapperComponent,
    ToolbarComponent,
  ],
  templateUrl: './offers-details.component.html',
  styleUrl: './offers-details.component.scss',
})
export class OffersDetailsComponent {
  private readonly answers = inject(OfferAnswerService);
  private readonly browser = inject(BrowserService);
  private readonly errors = inject(ErrorToasterService);
  private readonly isOnView = injectOnView();
  private readonly left$ = injectLeft();
  private readonly navigation = inject(NavController);
  private readonly offers = inject(OffersService);
  private readonly openOrders = inject(OpenOrdersService);
  private readonly redirection = inject(RedirectionService);
  private readonly wording = inject(WordingService);

  protected readonly domain = Environment.tarnelloDomain;
  protected readonly picturePosition = BannerPosition.LEFT_BOTTOM;
  protected readonly toolbarType = ToolbarType.ACTIONS;
  protected readonly rtm = signal<RtmOffer | null>(null);
  protected readonly isWaiting = signal(false);
  /** The offer was accepted, maybe before a restart, and the answer has not come. */
  protected readonly isOrdered = computed(() => {
    const { campaignId, responseConfig } = this.rtm()?.promotion ?? {};
    return !!this.openOrders.find(OrderKind.OFFER, responseConfig?.number ?? null, campaignId);
  });
  /** The operator has received the subscriber's yes or no. */
  protected readonly reacted = signal(false);
  /**
   * Texts are empty strings until an offer is there. An empty header gives way to the name of the
   * promotion, which is why the title uses || and not ??.
   */
  protected readonly texts = computed(() => {
    const promotion = this.rtm()?.promotion;
    const text = (element: string) => (promotion ? offerText(promotion, element) : '');
    return {
      picture: text('offerLink'),
      title: text('offerHeader') || promotion?.name,
      body: text('offerDetail'),
      agree: text('offerAgreeButton'),
      decline: text('offerCancelButton'),
    };
  });

  constructor() {
    this.offers
      .getDataRTMDetails()
      .pipe(
        filter((offer) => offer !== null),
        takeUntilDestroyed(),
      )
      .subscribe((offer) => {
        this.rtm.set(offer);
        // The same page can be given another offer. A leftover true would make onAgree skip the
        // yes and ionViewWillLeave stay silent for it.
        this.reacted.set(false);
        this.answers.log(OfferEvent.DETAILS, offer);
      });
    // an earlier yes was accepted after all, so there is nothing left to answer
    this.offers.removed$
      .pipe(
        filter(({ campaignId }) => campaignId === this.rtm()?.promotion.campaignId && !this.isWaiting()),
        takeUntilDestroyed(),
      )
      .subscribe(() => {
        // Comes before goBack, as leaving the page runs ionViewWillLeave, which would otherwise
        // report the offer as left.
        this.reacted.set(true);
        this.goBack();
      });
  }

  /** After a reload the offer is not known any more, so the list opens. */
  ionViewDidEnter(): void {
    if (!this.rtm()) void this.navigation.navigateBack(Routes.main.pages.offers.url);
  }

  ionViewWillLeave(): void {
    const offer = this.rtm();
    // the operator is told that the offer was left, but not if an answer is under way
    if (!offer || this.reacted() || this.isWaiting() || this.isOrdered()) return;
    // Not tied to the life of the page, which is about to go. A failure is dropped without a
    // message.
    this.answers
      .leave(offer)
      .pipe(catchError(() => EMPTY))
      .subscribe();
  }

  /**
   * If the page is left before the yes has been heard, heard ends without a value, so switchMap
   * does not call follow and the page is not popped.
   */
  protected onAgree(offer: RtmOffer): void {
    // after a return from the offer's page the subscriber can go there again, without a second yes
    const heard = this.reacted()
      ? of(null)
      : this.hear(this.answers.agree(offer).pipe(takeUntil(this.left$)));
    this.carryOut(heard.pipe(switchMap(() => this.answers.follow(offer))));
  }

  /**
   * Whatever value comes back is turned into true, so a decline that was received closes the page.
   * Unlike the yes, it is not cut short by leaving.
   */
  protected onDecline(offer: RtmOffer): void {
    this.carryOut(this.hear(this.answers.decline(offer)).pipe(map(() => true)));
  }

  protected onLink({ isUrlMatching, targetHref }: RedirectionLinkEvent): void {
    if (isUrlMatching) return this.redirection.checkRedirectUrl(targetHref);
    this.browser.openBrowser(targetHref).subscribe((isOpened) => isOpened && this.goBack());
  }

  /**
   * Marks on a value and not on an error, so after a failed answer the subscriber can try again
   * and a leave is still reported.
   */
  private hear(answer: Observable<unknown>): Observable<unknown> {
    return answer.pipe(tap(() => this.reacted.set(true)));
  }

  /** Sends one answer at a time. */
  private carryOut(answer: Observable<boolean>): void {
    if (this.isWaiting() || !this.isOnView()) return;
    this.isWaiting.set(true);
    // finalize runs on success, on failure and on an early end, so the lock is released each way.
    // It comes after next and error, hence isWaiting is still true while goBack is called.
    answer.pipe(finalize(() => this.isWaiting.set(false))).subscribe({
      next: (isOver) => isOver && this.goBack(),
      error: (failure: unknown) =>
        this.errors.explain(failure, this.wording.getWording(LinkKey.ERROR_RESPONSE_DUA).link),
    });
  }

  private goBack(): void {
    // The answer may come when another page is on top, and pop would then close that one.
    if (this.isOnView()) void this.navigation.pop();
  }
}
