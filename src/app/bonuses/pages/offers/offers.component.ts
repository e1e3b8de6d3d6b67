/*
 * Lists the offers made to this number as cards, opens the one that is tapped or named by a
 * notification, and reports what was seen. The loaded answer feeds entries, a writable copy that
 * loses removed offers and takes on read marks until the next answer replaces it; the cards are
 * computed from that copy. Two effects wait for the answer, one to report the opening of the list
 * and one to open a pushed offer. Both ways to an offer end in open, which passes on the id of the
 * answer at hand.
 */
import { Component, computed, effect, inject, linkedSignal, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavController } from '@ionic/angular/common';
import { TranslatePipe } from '@ngx-translate/core';
import { EMPTY, catchError, filter, map } from 'rxjs';
import { injectOnView } from '../../../core/common/on-view';
import { sortByOrder } from '../../../core/common/readers';
import { rxResource } from '../../../core/common/rx-resource';
import { WordingService } from '../../../core/settings/wording.service';
import { ToolbarType } from '../../../core/tables/appearance';
import { LinkKey } from '../../../core/tables/link-key';
import { MwProfile } from '../../../core/tables/mw-profile';
import { RtmOffer } from '../../../core/tables/offers';
import { OfferStartPoint } from '../../../core/tables/process';
import { Routes } from '../../../core/tables/routes';
import { RtmButton, RtmContext } from '../../../core/tables/rtm';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { ForYouOfferEvent } from '../../../device/analytics/tables/bonuses-event';
import { EntityDetailsType } from '../../../device/analytics/tables/common-event';
import { NavigatorService } from '../../../device/links/navigator.service';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { RkEmptyPageComponent } from '../../../kit/empty-page/rk-empty-page.component';
import { MailIcon } from '../../../kit/icons/app-icons';
import { BonusIcon, HeartIcon } from '../../../kit/icons/common-icons';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { ContentTechErrorComponent } from '../../../shell/content-tech-error/content-tech-error.component';
import { PageComponent } from '../../../shell/page/page.component';
import { ToolbarComponent } from '../../../shell/toolbar/toolbar.component';
import { RkOfferCardComponent } from '../../components/offer-card/rk-offer-card.component';
import { isOfferOf, offerText } from '../../services/offer-content';
import { isOf, offersOf } from '../../services/offer-lists';
import { OfferNavigationService } from '../../services/offer-navigation.service';
import { OffersService } from '../../services/offers.service';

/**
 * Used for the cards alone. The entries keep the quizzes, so a notification can still open one.
 */
const isQuiz = isOf(RtmContext.STORIES);

/** "For you": what the operator offers to this number alone. */
@Component({
  selector: 'app-offers',
  imports: [
    ContentTechErrorComponent,
    PageComponent,
    RkButtonComponent,
    RkEmptyPageComponent,
    RkOfferCardComponent,
    ToolbarComponent,
    TranslatePipe,
  ],
  templateUrl: './offers.component.html',
  styles: `
    [page] {
      display: grid;
      gap: var(--space-12);
      padding: var(--space-16) var(--space-16) var(--space-24);
    }
  `,
})
export class OffersComponent {
  private readonly wording = inject(WordingService);
  private readonly analytics = inject(AnalyticsService);
  private readonly isOnView = injectOnView();
  private readonly navigation = inject(NavController);
  private readonly navigator = inject(NavigatorService);
  private readonly offers = inject(OffersService);
  private readonly pages = inject(OfferNavigationService);

  private isOpening = false;
  /** The opening of the list was reported. A return from an offer does not count as another one. */
  private isTold = false;

  protected readonly toolbarType = ToolbarType.ACTIONS;
  protected readonly profile = MwProfile.DUA;
  protected readonly emptyText = computed(() => this.wording.getWording(LinkKey.NO_CRM_INBOX).link);

  protected readonly answer = rxResource({
    stream: () =>
      this.offers.getRTM(RtmContext.OFFER).pipe(
        map((answer) => {
          // A missing answer must count as a failure. As an empty list it would be logged as
          // NO_OFFERS.
          if (!answer) throw new Error('The offers could not be asked for');
          return answer;
        }),
      ),
  });
  /** The offer of the last notification. It is opened only once, so that the way back ends in the list. */
  private readonly pushedId = linkedSignal(() => this.navigator.offerId());
  /**
   * Local changes last until the next answer. If campaign B is removed from A, B and C, the list
   * shows A and C, and a reload then puts in whatever the answer holds.
   */
  private readonly entries = linkedSignal(() =>
    this.answer.hasValue() ? offersOf(this.answer.value()) : [],
  );
  /** The cards, the best offer first. Quizzes are left out, as they show among the stories. */
  protected readonly cards = computed(() =>
    sortByOrder(
      this.entries().filter((offer) => !isQuiz(offer)),
      ({ promotion }) => promotion.characteristic.offerPriority,
    ).map((offer) => ({
      offer,
      title: offerText(offer.promotion, 'offerHeader') || offer.promotion.name,
      iconName: (isOfferOf(offer, RtmContext.RECOMMENDATION) ? BonusIcon : HeartIcon).name,
      bannerSrc: offerText(offer.promotion, 'offerLink'),
    })),
  );

  constructor() {
    // The cards carry just the names of their icons, so the icons have to be known before the
    // template draws them.
    inject(IconRegistry).registerIcon([BonusIcon, HeartIcon, MailIcon]);
    this.offers.removed$
      .pipe(
        filter(({ context }) => context === RtmContext.OFFER),
        takeUntilDestroyed(),
      )
      .subscribe(({ campaignId }) =>
        this.entries.update((all) => all.filter(({ promotion }) => promotion.campaignId !== campaignId)),
      );
    // isTold is a plain field, so setting it does not run the effect again. Once it is true, the
    // effect returns before it reads the answer, and later reloads log nothing.
    effect(() => {
      if (this.isTold || !this.answer.hasValue()) return;
      this.isTold = true;
      const { promotionQualificationItem: entries } = this.answer.value();
      // Counts the items as they were received. An answer that holds nothing but quizzes gives no
      // cards, and yet is not logged as empty.
      if (!entries.length) this.analytics.logEvent(ForYouOfferEvent.NO_OFFERS);
      this.offers.logOfferExistenceEvent(entries, RtmContext.OFFER);
    });
    effect(() => {
      const id = this.pushedId();
      // openPushed reads the entries and the view state. Without untracked, a change of either
      // would run this effect again.
      if (id && this.answer.hasValue()) untracked(() => this.openPushed(id));
    });
  }

  protected openAddons(): void {
    void this.navigation.navigateForward(Routes.main.pages.addons.url);
  }

  /** Loads again, as an offer without an answer may have been accepted. */
  ionViewWillEnter(): void {
    // On the first entry the request of the resource may still be running, and it is not asked for
    // twice.
    if (!this.answer.isLoading()) this.answer.reload();
  }

  protected handleRtmDetails(offer: RtmOffer): void {
    // the second of two quick taps does not count
    if (this.isOpening) return;
    this.isOpening = true;
    const { promotion } = offer;
    // Puts a marked copy into the entries. The rest of this method goes on with the object that
    // was tapped.
    this.markRead(offer);
    this.offers
      .sendDuaResponse(RtmButton.SUBMIT_BUTTON_1, promotion)
      // the offer opens even if the operator cannot be told
      .pipe(catchError(() => EMPTY))
      .subscribe();
    // The lock lasts until the navigation has settled, and finally releases it after a failure,
    // too. Otherwise no card would open any more.
    void this.open(offer).finally(() => (this.isOpening = false));
    const typeRtm = OfferStartPoint.OFFER;
    this.offers.logEvent({ key: ForYouOfferEvent.OFFER_DETAILS, offer, typeRtm });
    this.analytics.logEntityDetailsEvent({
      title: offerText(promotion, 'offerHeader'),
      code: promotion.responseConfig.response['campaign'],
      type: EntityDetailsType.OFFERS,
    });
  }

  /** Opens the offer of a notification, if it is still there. */
  private openPushed(id: string): void {
    // Cleared before the search, so the id is used up even if no offer matches or another page is
    // on view. The effect then runs once more, finds null and stops.
    this.pushedId.set(null);
    const offer = this.entries().find(({ promotion }) => promotion.characteristic.offerId === id);
    if (offer && this.isOnView()) void this.open(offer);
  }

  private open(offer: RtmOffer): Promise<boolean> {
    const answerId = this.answer.hasValue() ? this.answer.value().id : '';
    return this.pages.open(offer, OfferStartPoint.OFFER, answerId);
  }

  private markRead(offer: RtmOffer): void {
    const { promotion } = offer;
    // Copies each level down to the characteristic, as the offer belongs to the loaded answer and
    // must not be changed in place.
    const read = { promotion: { ...promotion, characteristic: { ...promotion.characteristic, read: true } } };
    // Compares by identity, not by campaign. If a reload has replaced the entries in the meantime,
    // nothing matches and the list stays as it is.
    this.entries.update((all) => all.map((entry) => (entry === offer ? read : entry)));
    // Should this fail, the card stays marked as read until the next answer brings the operator's
    // own state.
    this.offers
      .setReadingRTMMessages(offer)
      .pipe(catchError(() => EMPTY))
      .subscribe();
  }
}
