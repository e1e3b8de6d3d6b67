/*
 * Shows one gift or one promo code, and exchanges bonuses for the gift. The record is taken from
 * the navigation service; if there is none, or a link arrives, load() looks it up by the id that
 * the link or the address names. The view, the template and the texts are computed from that
 * single record signal, so setting it redraws the page. An exchange can end through the answer of
 * redeem() in onSubmit() or through an event of the follower service, and the isWaiting and
 * exchanged signals decide which of the two leaves the page.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { NavController } from '@ionic/angular/common';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { Observable, catchError, filter, finalize, map, of } from 'rxjs';
import { SharedService } from '../../../core/bus/shared.service';
import { goBack } from '../../../core/common/go-back';
import { injectOnView, whileOnView } from '../../../core/common/on-view';
import { rxResource } from '../../../core/common/rx-resource';
import { OpenOrdersService } from '../../../core/orders/open-orders.service';
import { SessionService } from '../../../core/session/session.service';
import { CatalogConstants } from '../../../core/settings/catalog-constants';
import { TemplateService } from '../../../core/settings/template.service';
import { MwProfile } from '../../../core/tables/mw-profile';
import { OrderKind } from '../../../core/tables/orders';
import { Routes } from '../../../core/tables/routes';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { BonusesEvent } from '../../../device/analytics/tables/bonuses-event';
import { BrowserService } from '../../../device/browser.service';
import { ClipboardService } from '../../../device/clipboard.service';
import { DeepLinkPath } from '../../../device/links/tables/deep-link-path';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { RkStickyWrapperComponent } from '../../../kit/layout/rk-sticky-wrapper.component';
import { AddonPageComponent } from '../../../shell/addon-details/addon-page.component';
import { AddonView } from '../../../shell/addon-details/addon-view';
import { BonusExchangeFollowerService } from '../../services/bonus-exchange-follower.service';
import { BonusExchangeService } from '../../services/bonus-exchange.service';
import { BonusGiftsService } from '../../services/bonus-gifts.service';
import { BonusPromocodesService } from '../../services/bonus-promocodes.service';
import { GiftNavigationService, GiftRecord } from '../../services/gift-navigation.service';
import { BonusGift } from '../../tables/bonus';

/** The type of gifts that are given away, and cannot be ordered. */
const GIVEN = 'RewardDU';
const bonusesPage = Routes.main.pages.bonuses.url;

/** One gift to exchange bonuses for, or a code that was got for them. */
@Component({
  selector: 'app-bonuses-detail',
  imports: [AddonPageComponent, RkButtonComponent, RkStickyWrapperComponent, TranslatePipe],
  templateUrl: './bonuses-detail.component.html',
  styleUrl: './bonuses-detail.component.scss',
})
export class BonusesDetailComponent {
  private readonly analytics = inject(AnalyticsService);
  private readonly browser = inject(BrowserService);
  private readonly clipboard = inject(ClipboardService);
  private readonly exchange = inject(BonusExchangeService);
  private readonly gifts = inject(BonusGiftsService);
  /**
   * Asked before each navigation and each exchange, because answers can arrive when another page
   * is already in front.
   */
  private readonly isOnView = injectOnView();
  private readonly navigation = inject(NavController);
  private readonly openOrders = inject(OpenOrdersService);
  private readonly pages = inject(GiftNavigationService);
  private readonly promoCodes = inject(BonusPromocodesService);
  /**
   * A snapshot, so the parameters are those the page was created with. Later ids arrive through
   * linkedCode instead.
   */
  private readonly query = inject(ActivatedRoute).snapshot.queryParamMap;
  private readonly session = inject(SessionService);
  private readonly shared = inject(SharedService);
  private readonly templates = inject(TemplateService);
  private readonly translate = inject(TranslateService);

  protected readonly partnerButton = inject(CatalogConstants).bonusPromoCodeDetailsButton;
  protected readonly profile = MwProfile.GIFTS;
  protected readonly isFailed = signal(false);
  /**
   * True from the start of redeem() until it ends. It blocks a second exchange, and tells the
   * follower's subscription to leave the closing of the page to onSubmit().
   */
  protected readonly isWaiting = signal(false);
  /** An exchange for this gift is under way, maybe since before a restart. */
  protected readonly isOrdered = computed(() => {
    // The order must belong to the number in use and name the shown gift. The gift signal is
    // declared further down, which works because a computed runs when it is first read, not when
    // it is declared.
    const order = this.openOrders.find(OrderKind.BONUS_GIFT, this.session.getSession());
    return !!order && order.details?.item === this.gift()?.id;
  });

  private readonly record = signal<GiftRecord | null>(this.pages.take());
  protected readonly gift = computed(() => {
    // A record carries either a gift or a promo code, and the key that is present tells which. So
    // at most one of gift and promoCode is not null.
    const record = this.record();
    return record && 'gift' in record ? record.gift : null;
  });
  protected readonly promoCode = computed(() => {
    const record = this.record();
    return record && 'promoCode' in record ? record.promoCode : null;
  });
  /** The id of the gift, once it was ordered. It then cannot be ordered again on this page. */
  private readonly exchanged = signal('');
  protected readonly isForSale = computed(() => {
    const gift = this.gift();
    return !!gift && gift.type !== GIVEN && gift.id !== this.exchanged();
  });
  protected readonly view = computed<AddonView | null>(() => {
    const [gift, code] = [this.gift(), this.promoCode()];
    if (code) {
      const label = code.expired && `${this.translate.instant('bonuses.expire-date')} ${code.expired}`;
      return { name: code.name, label, productCharacteristics: { imageUrl: code.imageDetails } };
    }
    // Falls back from the gift's own name to its group's name and then to its description. An
    // empty name is passed over, too, since the operator is || and not ??.
    const name = gift?.name || gift?.group?.name || gift?.description;
    return gift && { name, productCharacteristics: { imageUrl: gift.imageUrl } };
  });
  /**
   * The params stay undefined until there is a record. The price goes into the template as text: a
   * cost of 150 is passed as "150", and a promo code, which has no cost, passes an empty text.
   */
  protected readonly template = rxResource({
    params: () => {
      const templateId = this.gift()?.templateId || this.promoCode()?.templateId;
      return this.record() ? { templateId, cost: this.gift()?.price.cost } : undefined;
    },
    stream: ({ params: { templateId, cost } }) => {
      // Without a template id nothing is requested. That case and a failed request both give null,
      // which the last step turns into an empty object, so the page never has to handle an error
      // of the template.
      const template$ = templateId
        ? this.templates.getProductTemplate(templateId, { oneTimePrice: String(cost ?? '') })
        : of(null);
      // a gift can be ordered even if its texts cannot be loaded
      return template$.pipe(
        catchError(() => of(null)),
        map((template) => template?.data ?? {}),
      );
    },
  });

  /** The texts. For a code, only those that say how to use it. */
  protected readonly texts = computed(() => {
    const texts = this.template.hasValue() ? this.template.value() : null;
    return this.promoCode() ? { productDescription: texts?.productDescription } : texts;
  });

  private linkedCode = '';

  constructor() {
    // A link can arrive while the page is already open, so the old record is removed before the
    // new one is looked up. The linked code has to be set before load() is called, because load()
    // reads it at its start.
    this.shared
      .getRedirectUrlData()
      .pipe(
        whileOnView(),
        filter((redirect) => redirect?.name === DeepLinkPath.BONUS_DESCRIPTION),
      )
      .subscribe((redirect) => {
        // Marks the link as used. The null that this puts in its place does not pass the filter
        // above.
        this.shared.setRedirectUrlData(null);
        this.linkedCode = redirect?.value ?? '';
        this.record.set(null);
        this.load();
      });
    inject(BonusExchangeFollowerService)
      .exchanged$.pipe(
        filter(({ number, details }) => {
          // While no gift is loaded, the id from the link or the address is compared instead, so
          // an exchange that finishes early is still recognised.
          const isShown = details?.item === (this.gift()?.id ?? this.code);
          return isShown && number === this.session.getSession();
        }),
        takeUntilDestroyed(),
      )
      .subscribe(({ details }) => {
        // Set before the check below, because onSubmit() compares it with its gift. If the event
        // comes while redeem() is still running, the page stays open, and the answer of redeem()
        // then closes it even if it is not settled.
        this.exchanged.set(details?.item ?? '');
        // if a question is open, its drawer tells the result first
        if (!this.isWaiting()) this.leave();
      });
    // The subscription above may have received a link at once and started loading. Then a second
    // search is not needed.
    if (!this.record() && !this.linkedCode) this.load();
  }

  /**
   * Loads the gift that a link or, after a reload, the address names. From a link, the exchange begins at
   * once.
   */
  protected load(): void {
    const { code, linkedCode } = this;
    this.isFailed.set(false);
    this.find(code).subscribe({
      next: (record) => {
        // Another link may have come while this search was running. Its own search brings the
        // right record, so this outdated answer is dropped.
        if (linkedCode !== this.linkedCode) return;
        // Must come before isForSale() is asked below, since that is computed from the record.
        this.record.set(record);
        if (!record) this.leaveForList();
        else if (linkedCode && 'gift' in record && this.isForSale()) this.onSubmit(record.gift);
      },
      error: () => this.isFailed.set(true),
    });
  }

  protected onSubmit(gift: BonusGift): void {
    // Covers the automatic start from load() as well as the button: nothing happens while an
    // exchange is running or when the page is not on view.
    if (this.isWaiting() || !this.isOnView()) return;
    this.isWaiting.set(true);
    // finalize runs after the answer has been handled, on success as well as on failure, so
    // isWaiting is still true when the callback below decides about leaving.
    this.exchange
      .redeem(gift)
      .pipe(finalize(() => this.isWaiting.set(false)))
      .subscribe((isSettled) => {
        if (isSettled || gift.id === this.exchanged()) this.leave();
      });
  }

  protected onCopy(code: string): void {
    this.clipboard.copy(code);
    this.analytics.logEvent(BonusesEvent.COPY_PROMO_CODE);
  }

  protected logDescription(title: string): void {
    // Promo codes share this page, but opening their description is not counted.
    if (this.gift()) this.analytics.logEvent(BonusesEvent.BONUS_DETAILS_SHOW_INFO, { title });
  }

  protected openBrowser(url: string): void {
    this.browser.openBrowser(url).subscribe();
  }

  /** The id that a link or the address names. */
  private get code(): string {
    return this.linkedCode || (this.query.get('code') ?? '');
  }

  /**
   * A promo code named in the address counts only while no link has come; a link always names a
   * gift. An id that is not in the list gives null, which load() answers by going back to the list
   * of gifts.
   */
  private find(code: string): Observable<GiftRecord | null> {
    const promoCodeId = this.query.get('promocode');
    if (promoCodeId && !this.linkedCode) {
      return this.promoCodes.getPromoCodes().pipe(
        map((codes) => codes.find(({ id }) => id === promoCodeId)),
        map((promoCode) => (promoCode ? { promoCode } : null)),
      );
    }
    return this.gifts.getGifts().pipe(
      map((gifts) => gifts.find(({ id }) => id === code)),
      map((gift) => (gift ? { gift } : null)),
    );
  }

  private leave(): void {
    if (this.isOnView()) void goBack(this.navigation);
  }

  private leaveForList(): void {
    if (!this.isOnView()) return;
    // The notice waits for the promise of the navigation, so it is given after the move to the
    // list and not before.
    void this.navigation.navigateBack(bonusesPage).then(() => this.pages.tellMissing());
  }
}
