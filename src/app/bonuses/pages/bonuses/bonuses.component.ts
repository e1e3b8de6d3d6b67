/*
 * Shows the bonus balance of the number in use and the gifts it can be exchanged for, with a
 * switch between affordable and all gifts and a filter by category. Data runs in a chain: the
 * number loads the balance, the balance loads the offer, and computed signals narrow the offer
 * down to rewards, shown gifts, bubbles and groups. The two choices of the user are linked
 * signals, which fall back to their defaults when what they depend on changes. Links to a gift or
 * a category wait until the offer is there, because they are resolved against it.
 */
import { Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { takeUntilDestroyed, toObservable, toSignal } from '@angular/core/rxjs-interop';
import { NavController } from '@ionic/angular/common';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { combineLatest, filter, map, startWith } from 'rxjs';
import { RedirectUrlData } from '../../../core/bus/messages';
import { SharedService } from '../../../core/bus/shared.service';
import { formatInKyiv } from '../../../core/common/kyiv-time';
import { whileOnView } from '../../../core/common/on-view';
import { fillText } from '../../../core/common/placeholders';
import { sortByOrder } from '../../../core/common/readers';
import { rxResource } from '../../../core/common/rx-resource';
import { SessionService } from '../../../core/session/session.service';
import { WordingService } from '../../../core/settings/wording.service';
import { readJson } from '../../../core/storage/read-json';
import { StorageService } from '../../../core/storage/storage.service';
import { ToolbarType } from '../../../core/tables/appearance';
import { LinkKey } from '../../../core/tables/link-key';
import { BONUS_MENU_ITEMS, BonusMenuItem } from '../../../core/tables/menus';
import { MwProfile } from '../../../core/tables/mw-profile';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { BonusesEvent } from '../../../device/analytics/tables/bonuses-event';
import { DeepLinkPath } from '../../../device/links/tables/deep-link-path';
import { RkBubbleComponent } from '../../../kit/bubble/rk-bubble.component';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { RkCardComponent } from '../../../kit/card/rk-card.component';
import { RkEmptyPageComponent } from '../../../kit/empty-page/rk-empty-page.component';
import { ClockIcon, PromocodeIcon } from '../../../kit/icons/app-icons';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { RkImageComponent } from '../../../kit/image/rk-image.component';
import { RkListItemComponent } from '../../../kit/list-item/rk-list-item.component';
import { RkToasterComponent } from '../../../kit/toaster/rk-toaster.component';
import { ContentTechErrorComponent } from '../../../shell/content-tech-error/content-tech-error.component';
import { AmountPipe } from '../../../shell/money/amount.pipe';
import { PageComponent } from '../../../shell/page/page.component';
import { SkeletonComponent } from '../../../shell/skeleton/skeleton.component';
import { ToolbarComponent } from '../../../shell/toolbar/toolbar.component';
import { RkListCardComponent } from '../../components/list-card/rk-list-card.component';
import { BonusGiftsService, groupGifts } from '../../services/bonus-gifts.service';
import { BonusService, pendingKeyOf } from '../../services/bonus.service';
import { GiftNavigationService } from '../../services/gift-navigation.service';
import { BonusGift, GiftType } from '../../tables/bonus';

/**
 * One button of the category filter. The whole list is built anew whenever the choice or the shown
 * gifts change.
 */
interface CategoryBubble {
  readonly name: string;
  /** The category's type; null stands for all categories. */
  readonly type: string | null;
  isActive: boolean;
}

/** The bonuses of the number, and what they can be exchanged for. */
@Component({
  selector: 'app-bonuses',
  imports: [
    AmountPipe,
    ContentTechErrorComponent,
    PageComponent,
    RkBubbleComponent,
    RkButtonComponent,
    RkCardComponent,
    RkEmptyPageComponent,
    RkImageComponent,
    RkListCardComponent,
    RkListItemComponent,
    RkToasterComponent,
    SkeletonComponent,
    ToolbarComponent,
    TranslatePipe,
  ],
  templateUrl: './bonuses.component.html',
  styleUrl: './bonuses.component.scss',
})
export class BonusesComponent {
  private readonly analytics = inject(AnalyticsService);
  private readonly bonuses = inject(BonusService);
  private readonly gifts = inject(BonusGiftsService);
  private readonly giftPages = inject(GiftNavigationService);
  private readonly navigation = inject(NavController);
  private readonly session = inject(SessionService);
  private readonly shared = inject(SharedService);
  private readonly storage = inject(StorageService);
  private readonly translate = inject(TranslateService);
  private readonly wording = inject(WordingService);

  protected readonly menu = BONUS_MENU_ITEMS.filter(({ isVisible }) => isVisible);
  protected readonly profile = MwProfile.GIFTS;
  protected readonly toolbarType = ToolbarType.ACTIONS;
  protected readonly emptyText = computed(
    () => this.wording.getWording(LinkKey.LOW_BONUSES_FOR_AVAILABLE_GIFTS).link,
  );
  /**
   * Storage is not a signal, so this holds a copy that the constructor refreshes by hand. The
   * initial value needs the session and the storage, which is why both are injected further up.
   */
  private readonly areFirstAwaited = signal(this.areFirstPending);

  /** The number in use, which can change while the page is open. */
  private readonly number = toSignal(
    this.session.getSelectedAccount().pipe(
      startWith(null),
      map(() => this.session.getSession()),
    ),
  );
  /**
   * Loads again when the number changes. startWith above makes the number known at once, without
   * waiting for the first account, and an account event that leaves the number the same changes
   * nothing here.
   */
  protected readonly balance = rxResource({ params: this.number, stream: () => this.bonuses.get() });
  protected readonly offer = rxResource({
    // Undefined holds the offer back until the balance is known. An answer without a balance
    // counts as 0, so the gifts are still requested. A balance of 150 leads to getGifts(150).
    params: () => (this.balance.hasValue() ? (this.balance.value()?.balance ?? 0) : undefined),
    stream: ({ params }) => this.gifts.getGifts(params),
  });
  /**
   * One failed link of the chain is enough. A load that is being repeated does not count as
   * failed, so the error disappears while the retry runs.
   */
  protected readonly isFailed = computed(() =>
    [this.balance, this.offer].some((load) => load.error() && !load.isLoading()),
  );
  /**
   * Undefined means not known, which differs from a balance of 0. Both make isPending possible and
   * show all gifts.
   */
  protected readonly amount = computed(() =>
    this.balance.hasValue() ? this.balance.value()?.balance : undefined,
  );
  /** The subscriber has just joined, and waits for the first bonuses. */
  protected readonly isPending = computed(() => this.areFirstAwaited() && !this.amount());
  protected readonly endingText = computed(() => {
    // Without a loaded balance the empty object takes over, and the defaults then lead to the
    // early return below.
    const { debitBonusesCount: quantity = 0, debitBonusesDate = '' } =
      (this.balance.hasValue() && this.balance.value()) || {};
    // Written as a negated comparison so that null and NaN, which the default does not replace,
    // end here as well as 0 and negative counts.
    if (!(quantity > 0)) return '';
    // The sentence is stored in two halves: name takes the quantity and link takes the date. With
    // 30 bonuses ending, the first half is filled with 30 and the second with the date as
    // formatted for Kyiv.
    const { name, link } = this.wording.getWording(LinkKey.EXPIRED_BONUSES);
    const endDateTime = formatInKyiv(debitBonusesDate);
    return `${fillText(name, { quantity })} ${fillText(link, { endDateTime })}`;
  });

  /** Subscribers without bonuses see all gifts, to learn what bonuses are good for. */
  protected readonly isShowAllGifts = linkedSignal(() => !this.amount());
  /**
   * Leaves out gifts of other types, such as the printed ones of the partner page. It is an empty
   * list until the offer is loaded, so the signals built on it need no check of their own.
   */
  private readonly rewards = computed(() =>
    (this.offer.hasValue() ? this.offer.value() : []).filter(({ type }) => type === GiftType.GIFT_SIMPLE),
  );
  /**
   * A gift that costs exactly the balance is affordable: with 100 bonuses a price of 100 stays and
   * 101 is dropped. A cost that is not a number becomes NaN, fails the comparison and is seen only
   * among all gifts.
   */
  private readonly shownGifts = computed(() => {
    const amount = this.amount() ?? 0;
    return this.isShowAllGifts()
      ? this.rewards()
      : this.rewards().filter(({ price }) => Number(price.cost) <= amount);
  });
  /**
   * Switching between affordable and all gifts resets the category to null, since the chosen one
   * may have no gifts in the other list.
   */
  private readonly chosenType = linkedSignal<boolean, string | null>({
    source: this.isShowAllGifts,
    computation: () => null,
  });
  /**
   * Built from the gifts now shown, so a category without any of them has no bubble. The map keeps
   * one entry for each type: gifts of the types A, B and A give two categories.
   */
  protected readonly bubbles = computed<CategoryBubble[]>(() => {
    const categories = new Map(
      this.shownGifts().map(({ categories: category }) => [category?.type, category]),
    );
    const sorted = sortByOrder([...categories.values()], (category) => category?.priority);
    const all = { name: this.translate.instant('buttons.all') as string, type: null };
    // The bubble for all categories is put in front after sorting, so no priority can move it.
    return [
      all,
      ...sorted.map((category) => ({ name: category?.name ?? '', type: category?.type ?? '' })),
    ].map((bubble) => ({ ...bubble, isActive: bubble.type === this.chosenType() }));
  });
  /**
   * Null lets each shown gift through; otherwise the type must be equal. Grouping comes last, so a
   * group holds only gifts that passed the filters.
   */
  protected readonly groups = computed(() => {
    const type = this.chosenType();
    return groupGifts(
      this.shownGifts().filter(({ categories }) => type === null || categories?.type === type),
    );
  });

  constructor() {
    inject(IconRegistry).registerIcon([ClockIcon, PromocodeIcon]);
    // The stored mark is read again before the balance is reloaded, because isPending depends on
    // both.
    this.bonuses.writeOffBonuses.pipe(takeUntilDestroyed()).subscribe(() => {
      this.areFirstAwaited.set(this.areFirstPending);
      this.balance.reload();
    });
    // A link that arrives before the offer waits here, and one that comes later is handled at once
    // with the offer already loaded.
    const offered$ = toObservable(this.offer.value).pipe(filter(() => this.offer.hasValue()));
    combineLatest([this.shared.getRedirectUrlData(), offered$])
      .pipe(
        map(([redirect]) => redirect),
        whileOnView(),
        filter((redirect) => redirect !== null),
      )
      .subscribe((redirect) => this.follow(redirect));
  }

  protected load(): void {
    // The order matters: the offer takes its params from the balance, so after a failed balance
    // there is nothing to reload in the offer. A new balance starts it by itself.
    if (this.balance.error()) this.balance.reload();
    else this.offer.reload();
  }

  protected toggleGifts(): void {
    const { MY_REWARDS, ALL_REWARDS } = BonusesEvent;
    // The choice holds until the balance changes. The linked signal is then computed anew, so a
    // user with bonuses sees the affordable gifts again. The event below is chosen after the
    // update and names the new state.
    this.isShowAllGifts.update((isAll) => !isAll);
    this.analytics.logEvent(this.isShowAllGifts() ? ALL_REWARDS : MY_REWARDS);
  }

  protected filterGifts({ name, type }: CategoryBubble): void {
    // The name of the bubble becomes part of the event's name, so each category is counted as an
    // event of its own.
    this.analytics.logEvent(BonusesEvent.FILTER_AVAILABLE_GIFTS + name, { name });
    this.chosenType.set(type);
  }

  protected goToDetails(gift: BonusGift): void {
    this.analytics.logEvent(BonusesEvent.BONUS_DETAILS);
    this.giftPages.openGift(gift);
  }

  protected onQuickAccess({ analyticsEvent, url }: BonusMenuItem): void {
    this.analytics.logEvent(analyticsEvent);
    void this.navigation.navigateForward(url);
  }

  private get areFirstPending(): boolean {
    // The mark is kept for each number separately, and its mere presence counts, not its content.
    return !!this.storage.get(pendingKeyOf(this.session.getSession()));
  }

  /** Opens the gift or the category that a link has named. All other links are for other pages. */
  private follow({ name, value }: RedirectUrlData): void {
    // Returns before the link is cleared, so that it stays available for the page it is meant for.
    if (name !== DeepLinkPath.BONUS_DETAILS && name !== DeepLinkPath.BONUS_CATEGORY) return;
    // The link is used up before anything opens. Otherwise a later load of the offer would emit it
    // again and follow it a second time.
    this.shared.setRedirectUrlData(null);
    if (name === DeepLinkPath.BONUS_DETAILS) {
      // gifts that are not for sale open, too
      const gift = this.offer.hasValue() && this.offer.value().find(({ id }) => id === value);
      return gift ? this.goToDetails(gift) : this.giftPages.tellMissing();
    }
    // The wording holds a JSON list whose first entry maps names in links to category types. With
    // [{"food":"F1"}] a link with the value food gives the type F1. If nothing can be read, names
    // is undefined and the link changes nothing.
    const [names] =
      readJson<Record<string, string>[]>(this.wording.getWording(LinkKey.BONUS_CATEGORY_DEEP_LINK).link) ??
      [];
    const type = names?.[value ?? ''];
    // An unknown name or a category without rewards leaves the page as it is, instead of showing
    // an empty list.
    if (!this.rewards().some(({ categories }) => type && categories?.type === type)) return;
    // All gifts are shown because the category may hold none that the balance covers. This has to
    // come before the type is set: a change of this signal resets chosenType to null, and the
    // reverse order would lose the category.
    this.isShowAllGifts.set(true);
    this.chosenType.set(type);
  }
}
