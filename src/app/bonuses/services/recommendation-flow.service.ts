/*
 * Runs the passing on of an offer to a friend as one stream: balance, choice of number, order,
 * success drawer. The balance is compared with the amount of the offer, which leads either to a
 * top-up drawer or to the number picker. A picked number is checked before OffersService accepts
 * the offer for that friend. The offer, its texts and the `isReacted` flag live in
 * RecommendationService, so the offer has to be set there before the flow starts. Breaking off
 * completes the stream without a value, while an unknown balance or an offer without a confirm
 * response ends it with an error.
 */
import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import {
  EMPTY,
  NEVER,
  Observable,
  delay,
  filter,
  map,
  of,
  switchMap,
  take,
  takeUntil,
  throwError,
} from 'rxjs';
import { BalanceService } from '../../core/account/balance.service';
import { RefillService } from '../../core/account/refill.service';
import { missingMoney } from '../../core/common/missing-money';
import { roundNumber } from '../../core/common/numbers';
import { sameNumber } from '../../core/common/phone-number';
import { QuestionDrawerService } from '../../core/common/question-drawer.service';
import { ErrorToasterService } from '../../core/middleware/error-toaster.service';
import { SessionService } from '../../core/session/session.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { WordingService } from '../../core/settings/wording.service';
import { LinkKey } from '../../core/tables/link-key';
import { ConfirmationKind, ModalRole } from '../../core/tables/modal-role';
import { RtmButton, RtmContext } from '../../core/tables/rtm';
import { SettingKey } from '../../core/tables/setting-key';
import { TopUpInitializer } from '../../core/tables/top-up-initializer';
import { FriendsGiftEvent, OfferEvent } from '../../device/analytics/tables/bonuses-event';
import { ThemeService } from '../../device/appearance/theme.service';
import { PhoneDirectoryConfig, PhoneDirectoryInitializer } from '../../shell/phone-directory/phone-directory';
import { PhoneDirectoryPresentationService } from '../../shell/phone-directory/phone-directory-presentation.service';
import { OffersService } from './offers.service';
import { RecommendationService } from './recommendation.service';

/** Milliseconds until the picker has closed, and the next drawer can open. */
const PICKER_CLOSING = 200;

/** The animations of the success drawer, for the light and the dark theme. */
const GIFT_SENT = ['assets/jsons/present-red.json', 'assets/jsons/present-white.json'];
const RECOMMENDATION_SENT = ['assets/jsons/envelope-red.json', 'assets/jsons/envelope-white.json'];

/**
 * Leads from the gift to the friend's number: checks the money, asks for the friend, and tells the operator.
 */
@Service()
export class RecommendationFlowService {
  private readonly balance = inject(BalanceService);
  private readonly catalog = inject(CatalogService);
  private readonly directory = inject(PhoneDirectoryPresentationService);
  private readonly errors = inject(ErrorToasterService);
  private readonly offers = inject(OffersService);
  private readonly questions = inject(QuestionDrawerService);
  /**
   * Read afresh at each step and not copied at the start, so the offer held there must stay the
   * same until the flow has ended.
   */
  private readonly recommendation = inject(RecommendationService);
  private readonly refill = inject(RefillService);
  private readonly session = inject(SessionService);
  private readonly theme = inject(ThemeService);
  private readonly translate = inject(TranslateService);
  private readonly wording = inject(WordingService);

  /**
   * Emits once the friend was told and the subscriber has read so. Ends without a value if he breaks off. If
   * he has left the page by then, the ledger tells the end.
   */
  handleStartFlow(left$: Observable<unknown> = NEVER): Observable<unknown> {
    // Only the first balance counts. A later one would make `switchMap` drop the open picker or
    // drawer and start again.
    return this.balance.getBalanceInfo({}).pipe(
      take(1),
      switchMap((balance) => {
        // Comparisons with NaN are false, so an unknown balance would otherwise lead to the top-up
        // drawer without a usable sum.
        if (Number.isNaN(balance)) throw new Error('The balance is not known');
        // With an amount of 50, a balance of 30.5 leaves 19.5 and leads to the top-up, while a
        // balance of 50 or more leaves 0 or less and opens the picker. Rounding comes before the
        // comparison, so the sum that decides is also the one shown and topped up.
        const shortfall = roundNumber(this.recommendation.amount - balance);
        return shortfall <= 0 ? this.handlePhoneSelection(left$) : this.offerTopUp(shortfall);
      }),
    );
  }

  /**
   * A picker that closes without data ends the flow quietly through `filter`. `left$` is only
   * passed on here: it cuts off the order, not the picker.
   */
  private handlePhoneSelection(left$: Observable<unknown>): Observable<unknown> {
    return this.directory.init(this.pickerConfig()).pipe(
      take(1),
      filter(({ data }) => !!data),
      delay(PICKER_CLOSING),
      switchMap(({ data }) => this.send(data, left$)),
    );
  }

  /**
   * Never emits, whatever the answer: a top-up does not resume the flow, which has to be started
   * again afterwards.
   */
  private offerTopUp(shortfall: number): Observable<never> {
    const { recommendation } = this;
    const { name: title, link: description } = this.wording.getWording(LinkKey.FRIENDS_GIFT_LOW_BALANCE);
    const step = {
      icon: 'savings_hi_light',
      title,
      description,
      costs: missingMoney(shortfall, this.translate),
      primaryBtn: 'buttons.top-up',
      secondaryBtn: 'buttons.cancel',
    };
    recommendation.logEvent(FriendsGiftEvent.NO_MONEY);
    return this.questions
      .ask({ confirmationProperties: [step], type: ConfirmationKind.RTM_FRIENDS, isDismissible: true })
      .pipe(
        switchMap((result) => {
          // A result that is missing or has another event counts as a refusal, in analytics too.
          const isWanted = result?.event === ModalRole.SUBMIT;
          recommendation.logEvent(isWanted ? FriendsGiftEvent.NO_MONEY_OK : FriendsGiftEvent.NO_MONEY_NO);
          // one drawer must not open while another one closes
          return isWanted ? of(null).pipe(delay(0)) : EMPTY;
        }),
        switchMap(() => {
          // Hands over just the missing sum, such as 19.5, and not the whole amount of the offer.
          this.refill.setTopUpState({ cost: shortfall, initializer: TopUpInitializer.RECOMMENDATION });
          return EMPTY;
        }),
      );
  }

  private send(friend: string, left$: Observable<unknown>): Observable<unknown> {
    const { gift, initializer } = this.recommendation;
    // Both checks stand before the AGREE event, so a refused number or an offer that cannot be
    // sent is not counted as an agreement. The parent session's number ends the flow with a
    // message and no error.
    if (sameNumber(friend, this.session.getParentSession())) {
      this.errors.show(this.text(LinkKey.OWN_NUMBER));
      return EMPTY;
    }
    // without a response in the offer nothing would be sent, and success must not show
    if (!gift?.interactionConfig[RtmButton.CONFIRM_BUTTON]) {
      return throwError(() => new Error('The offer cannot be passed on'));
    }
    // Logged before the order is placed, so it counts the decision and not the outcome.
    this.recommendation.logRtmOfferEvent(OfferEvent.AGREE);
    const places = initializer === RtmContext.SERVICES ? [initializer] : undefined;
    // `takeUntil` stands before `switchMap` on purpose: leaving while the order is pending
    // prevents the success drawer and the flag, but a drawer that is already open still runs to
    // its end.
    return this.offers.accept({ promotion: gift, button: RtmButton.CONFIRM_BUTTON, places, friend }).pipe(
      takeUntil(left$),
      switchMap(() => {
        this.recommendation.isReacted = true;
        return this.showSuccess();
      }),
    );
  }

  /**
   * The drawer's answer does not matter, as the offer is accepted by then: whatever it emits
   * becomes true.
   */
  private showSuccess(): Observable<unknown> {
    const { recommendation } = this;
    const { isFriendsGift } = recommendation;
    const { name: title, link: description } = this.wording.getWording(
      isFriendsGift ? LinkKey.FRIENDS_GIFT_SENT : LinkKey.FRIENDS_GIFT_RECOMMENDATION_SENT,
    );
    // The offer may name two files, light first and dark second. From "a.json, b.json" the dark
    // theme takes "b.json", trimmed. With one file or an empty text, the missing entry falls back
    // to the default of the same theme.
    const files = recommendation.text(isFriendsGift ? 'offerGiftSentGif' : 'offerRecomSentGif').split(',');
    const defaults = isFriendsGift ? GIFT_SENT : RECOMMENDATION_SENT;
    const theme = this.theme.isDarkTheme ? 1 : 0;
    const step = {
      icon: files[theme]?.trim() || defaults[theme],
      isJson: true,
      title,
      description,
      secondaryBtn: 'buttons.ok',
      product: { offerHeader1: recommendation.text('offerHeader1') },
    };
    recommendation.logEvent(
      isFriendsGift ? FriendsGiftEvent.PRESENT_DONE : FriendsGiftEvent.RECOMMENDED_DONE,
    );
    return this.questions
      .ask({ confirmationProperties: [step], type: ConfirmationKind.RTM_FRIENDS, isDismissible: true })
      .pipe(map(() => true));
  }

  /**
   * `isPhonesGroupExist` needs the exact text 'true'; a missing setting or another spelling turns
   * it off. The texts are read at each call, so the picker gets the wording of that moment.
   */
  private pickerConfig(): PhoneDirectoryConfig {
    const { isFriendsGift, promotion, title } = this.recommendation;
    return {
      title: 'tabs.menu.numbers-subtitle',
      searchBarPlaceholder: this.text(LinkKey.FRIENDS_RECOMMENDATION_SEARCH),
      submitButtonText: 'buttons.choose',
      isCurrentSessionInPhones: false,
      isPhonesGroupExist:
        this.catalog.settings()[SettingKey.FRIENDS_RECOMMENDATION_IS_MY_NUMBERS_EXIST] === 'true',
      emptyPageConfig: {
        icon: 'contacts_hi_light',
        chooseNumberText: this.text(LinkKey.SELECTED_NUMBER_NOT_FOUND),
        notFullNumberEnteredText: this.text(LinkKey.SELECTED_NUMBER_NOT_FULL),
        notFoundNumberText: this.text(LinkKey.SELECTED_NUMBER_SUBSCRIBER_NOT_FOUND),
      },
      selectedNumberStateConfig: {
        icon: 'admin_hi_light',
        description: this.text(
          isFriendsGift ? LinkKey.FRIENDS_GIFT_CONFIRMATION : LinkKey.FRIENDS_RECOMMENDATION_CONFIRMATION,
        ),
        primaryButtonText: 'buttons.send',
        secondaryButtonText: 'buttons.chose-another-number',
      },
      initializer: { type: PhoneDirectoryInitializer.RECOMMENDATION, title, id: promotion?.campaignId },
    };
  }

  /**
   * Gives only the `link` part of a wording, which holds the text itself here. Drawers that also
   * need a title read `name` from the wording directly.
   */
  private text(key: LinkKey): string {
    return this.wording.getWording(key).link;
  }
}
