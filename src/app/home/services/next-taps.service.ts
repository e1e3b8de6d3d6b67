/*
 * Turns taps on home cards, shortcuts and offers into an analytics event followed by navigation, a
 * drawer or an answer to the offer. For cards and shortcuts the caller also hands in the NextSteps
 * state, which helps to choose the target. Those handlers start their work themselves and return
 * nothing, whereas opening or declining an offer returns a stream that the caller has to subscribe
 * to. Data meant for the next page goes into SharedService before the navigation starts.
 * NextStepsService is asked to refresh the cards when a tap has made them out of date.
 */
import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Observable, catchError, delay, filter, of, tap } from 'rxjs';
import { OffersService } from '../../bonuses/services/offers.service';
import { SharedService } from '../../core/bus/shared.service';
import { afterDone } from '../../core/common/after-done';
import { ErrorToasterService } from '../../core/middleware/error-toaster.service';
import { SessionService } from '../../core/session/session.service';
import { WordingService } from '../../core/settings/wording.service';
import { ServiceGroup } from '../../core/tables/addon';
import { LinkKey } from '../../core/tables/link-key';
import { QuickAccessItem } from '../../core/tables/menus';
import { RtmOffer } from '../../core/tables/offers';
import { OfferStartPoint } from '../../core/tables/process';
import { VerificationFlow } from '../../core/tables/product-order';
import { Routes } from '../../core/tables/routes';
import { RtmButton, RtmContext } from '../../core/tables/rtm';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { ForYouEvent, OfferEvent } from '../../device/analytics/tables/bonuses-event';
import { HomeEvent, QuickAccessEvent } from '../../device/analytics/tables/home-event';
import { RedirectionService } from '../../device/links/redirection.service';
import { DrawerDismissEvent } from '../../kit/drawer/drawer-options';
import { DrawerService } from '../../kit/drawer/drawer.service';
import { AutoPaymentPresentationService } from '../../payments/services/auto-payment-presentation.service';
import { NumberPurchaseService } from '../../sales/services/begin/number-purchase.service';
import { DiiaRequestsService } from '../../verification/services/diia-requests.service';
import { DiiaAddon } from '../../verification/tables/diia';
import { BonusActivateComponent } from '../components/bonus-activate/bonus-activate.component';
import { DynamicCardOptions, DynamicCardType } from '../tables/dynamic-card';
import { QuickAccessType } from '../tables/quick-access-type';
import { BannerService } from './banner.service';
import { NextSteps } from './home-blocks';
import { HomePresentationService } from './home-presentation.service';
import { HomeRtmService } from './home-rtm.service';
import { NextStepsService } from './next-steps.service';

/** Milliseconds until the drawer has closed, and the operator shows what was changed in it. */
const AFTER_DRAWER = 1000;

/** What taps do on everything that home shows below the figures. */
@Service()
export class NextTapsService {
  private readonly analytics = inject(AnalyticsService);
  private readonly autoPayment = inject(AutoPaymentPresentationService);
  private readonly banner = inject(BannerService);
  private readonly diia = inject(DiiaRequestsService);
  private readonly drawers = inject(DrawerService);
  private readonly errors = inject(ErrorToasterService);
  private readonly offerOpener = inject(HomeRtmService);
  private readonly offers = inject(OffersService);
  private readonly presentation = inject(HomePresentationService);
  private readonly purchase = inject(NumberPurchaseService);
  private readonly redirection = inject(RedirectionService);
  private readonly session = inject(SessionService);
  private readonly shared = inject(SharedService);
  private readonly steps = inject(NextStepsService);
  private readonly translate = inject(TranslateService);
  private readonly wording = inject(WordingService);

  /**
   * Bonuses branch off before the tab is set, so the stored products tab stays as it was for them.
   * For other cards the title key becomes the tab, stored first so that it is in place when the
   * page opens.
   */
  handleDynamicCardClick(card: DynamicCardOptions, { isBonusProgram }: NextSteps): void {
    this.analytics.logEvent(eventOf(card));
    if (card.type === DynamicCardType.BONUSES) return this.openBonuses(card.url, isBonusProgram);
    this.shared.setProductsTabData({ tab: card.titleKey });
    void this.presentation.handleNavigateForward(card.url);
  }

  onQuickAccess(item: QuickAccessItem, { isBonusProgram, quickAccessRtm }: NextSteps): void {
    const { name, url, offerType } = item;
    // An empty or absent type falls back to the offer type. The event below still reports
    // offerType itself, not this result.
    const type = item.type || offerType;
    this.analytics.logEvent(QuickAccessEvent.MAIN, {
      title: this.translate.instant(name),
      type: offerType,
      code: quickAccessRtm?.promotion.characteristic['billingCode'],
    });
    // Cases that return have dealt with the tap themselves; whatever leaves the switch reaches the
    // plain navigation at the end. That holds for EXPENSES, which first stores its tab, for types
    // without a case, and for both RTM types when there is no offer to open.
    switch (type) {
      case QuickAccessType.BONUSES:
        // if it is not known, members must not be invited to join
        return this.openBonuses(url, isBonusProgram ?? true);
      case QuickAccessType.AUTO_PAYMENT:
        return this.autoPayment.redirectToAutoPayment();
      case QuickAccessType.NEW_SALE:
        return this.purchase.open();
      case QuickAccessType.EXPENSES:
        this.shared.setProductsTabData({ tab: name });
        break;
      case ServiceGroup.ROAMING:
        return void this.presentation.handleNavigateForward(url, { data: type });
      case QuickAccessType.TYPE_QUICK_ACCESS_SERVICES:
      case QuickAccessType.MONEY_TRANSFER:
      case QuickAccessType.E_SIM:
        return this.redirection.checkRedirectUrl(url);
      case QuickAccessType.TYPE_DIIA:
        return this.openRegistration();
      case QuickAccessType.STANDARD_RTM_OFFER:
      case QuickAccessType.SIMPLE_RTM:
        if (quickAccessRtm) return this.openOffer(item, quickAccessRtm);
    }
    void this.presentation.handleNavigateForward(url);
  }

  /** Goes on with the number that is being bought; `title` is that of the card. */
  continuePurchase(title: string): void {
    this.analytics.logEvent(QuickAccessEvent.MAIN, { title: this.translate.instant(title) });
    this.purchase.open();
  }

  /** Ends when the offer is open, or the subscriber knows why it is not. */
  handleOfferDetails(offer: RtmOffer, isCard: boolean): Observable<unknown> {
    // Runs when the method is called, not on subscription. The same goes for the next line, so the
    // campaign id and start point are set before handleDetails is called.
    this.log(isCard ? OfferEvent.CLICKED : OfferEvent.DISCOVER, offer);
    this.offers.rtmIdValue = { id: this.offers.campaignId, promotionPage: OfferStartPoint.START };
    // A truthy result refreshes the cards. The catchError stands last so that a failure in the tap
    // is caught too.
    return this.banner.handleDetails(offer).pipe(
      tap((isRead) => isRead && this.steps.refreshCards()),
      catchError((failure: unknown) => this.explain(failure)),
    );
  }

  /** The offer goes once the operator knows the answer. */
  handleOfferDecline(offer: RtmOffer): Observable<unknown> {
    this.log(OfferEvent.DECLINE, offer);
    return this.steps
      .dropBestOffer(this.banner.handleDecline(offer))
      .pipe(catchError((failure: unknown) => this.explain(failure)));
  }

  logWatched(offer: RtmOffer): void {
    this.log(OfferEvent.WATCHED, offer);
  }

  /** Opens the bonuses. Subscribers who have not joined the programme are invited first. */
  private openBonuses(url: string, isBonusProgram: boolean | undefined): void {
    // A falsy value counts as not joined, undefined included; onQuickAccess therefore turns an
    // unknown state into true before it calls.
    if (isBonusProgram) return void this.presentation.handleNavigateForward(url);
    // Two reactions follow the closing. If the result carries data, the bonuses page opens at once
    // by its fixed route, not by the `url` passed in. Independently of that, CLOSE_DISMISS
    // refreshes the cards after 1000 ms, while other events end at the filter.
    this.drawers
      .init<boolean>(BonusActivateComponent, { isDismissible: true })
      .pipe(
        tap((result) => {
          if (result?.data) void this.presentation.handleNavigateForward(Routes.main.pages.bonuses.url);
        }),
        filter((result) => result?.event === DrawerDismissEvent.CLOSE_DISMISS),
        delay(AFTER_DRAWER),
      )
      .subscribe(() => this.steps.refreshCards());
  }

  /** Opens the registration where it was left. Who has not begun reads first what it is good for. */
  private openRegistration(): void {
    const { addons, personRegistration } = Routes.main.pages;
    if (this.diia.idOf(VerificationFlow.NUMBER_REGISTRATION)) {
      return void this.presentation.handleNavigateForward(personRegistration.url);
    }
    this.shared.setRedirectUrlData({ name: DiiaAddon.TEMPLATE_ID, value: DiiaAddon.DIIA });
    void this.presentation.handleNavigateForward(addons.url);
  }

  private openOffer({ offerType, url }: QuickAccessItem, offer: RtmOffer): void {
    const { promotion } = offer;
    // The response is a stream of its own, and the opening of the offer below is not chained to
    // it.
    of(promotion)
      .pipe(afterDone(() => this.offers.sendDuaResponse(RtmButton.PROMOTION_RESPONSE, promotion)))
      .subscribe();
    // The item's offerType decides here, not the type by which onQuickAccess chose this method;
    // the two can differ when the item has both.
    if (offerType !== RtmContext.STANDARD) return this.offerOpener.goToQuickAccessRtm(offer);
    const { url: link, billingCode } = promotion.characteristic;
    // The redirection needs the same link in shortcut and promotion, and a billing code. If the
    // shortcut has '/a' and the promotion '/b', or the code is empty, the app navigates to '/a',
    // the url of the shortcut.
    if (url === link && billingCode) this.redirection.checkRedirectUrl(url);
    else void this.presentation.handleNavigateForward(url);
  }

  /**
   * Shows the failure and replaces it by a single null, so the streams that end in it complete
   * normally. Their subscribers get that null and no error.
   */
  private explain(failure: unknown): Observable<null> {
    this.errors.explain(failure, this.wording.getWording(LinkKey.MW_SERVER_ERROR).link);
    return of(null);
  }

  private log(key: OfferEvent, offer: RtmOffer): void {
    const params = { account_type: this.session.isParentSession ? 'parent' : 'subnumber' };
    this.offers.logEvent({ key, offer, typeRtm: RtmContext.START, params });
  }
}

/**
 * The offer card alone has two names: UNREAD while accented, READ otherwise. There is no default,
 * so a new card type needs a case here to get an event name.
 */
function eventOf({ type, isAccent }: DynamicCardOptions): string {
  switch (type) {
    case DynamicCardType.EXPENSES:
      return HomeEvent.EXPENSES;
    case DynamicCardType.ADDONS:
      return HomeEvent.ADDONS;
    case DynamicCardType.BONUSES:
      return HomeEvent.BONUSES;
    case DynamicCardType.OFFER:
      return isAccent ? ForYouEvent.UNREAD : ForYouEvent.READ;
  }
}
