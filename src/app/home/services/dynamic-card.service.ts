/*
 * Loads the offers and the bonus data side by side and turns them into a pair of cards. Each half
 * becomes null when it fails, takes longer than `PATIENCE` or has nothing to show, and null
 * selects a substitute. The first card is built before the second, because its accent decides
 * whether the second may have one. Loading the bonuses also resets `blockers` on the injected
 * `BlockService`, so asking for cards affects whoever else reads that field.
 */
import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Observable, catchError, defer, forkJoin, map, of, retry, take, timeout } from 'rxjs';
import { BlockService } from '../../blocks/services/block.service';
import { Blockers } from '../../blocks/tables/blockers';
import { BonusService, pendingKeyOf } from '../../bonuses/services/bonus.service';
import { isOf, offersOf } from '../../bonuses/services/offer-lists';
import { OffersService } from '../../bonuses/services/offers.service';
import { BonusBalance } from '../../bonuses/tables/bonus';
import { split } from '../../core/common/lists';
import { writeAmount } from '../../core/common/numbers';
import { SessionService } from '../../core/session/session.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { StorageService } from '../../core/storage/storage.service';
import { StaffMarketingCategory } from '../../core/tables/customer';
import { PlanCode } from '../../core/tables/plan';
import { Routes } from '../../core/tables/routes';
import { RtmContext } from '../../core/tables/rtm';
import { SettingKey } from '../../core/tables/setting-key';
import { DynamicCardOptions, DynamicCardType } from '../tables/dynamic-card';

const { KRV_STAFF, TL_RETAIL, TL_IT_STAFF } = StaffMarketingCategory;
/**
 * These are pages, used for their `url`; the services of the same name are reached through `this`.
 */
const { bonuses, offers, products } = Routes.main.pages;

/** Tries again after a short failure. */
const RETRY = { count: 2, delay: 500 } as const;
/** Milliseconds to wait for a card. After that, one that needs no data takes its place. */
const PATIENCE = 8000;

/**
 * Kept together because the card needs both: `blockers` tells who is a member, `balance` holds the
 * figure. The balance may be null for someone who has not joined.
 */
interface KnownBonuses {
  readonly blockers: Blockers;
  readonly balance: BonusBalance | null;
}

/**
 * The text is required; whatever else is given overrides the defaults in `toCard`.
 */
type Look = Pick<DynamicCardOptions, 'text'> & Partial<DynamicCardOptions>;

/** Decides which two small cards stand beside the balance, and what they say. */
@Service()
export class DynamicCardService {
  private readonly blocks = inject(BlockService);
  private readonly bonuses = inject(BonusService);
  private readonly catalog = inject(CatalogService);
  private readonly offers = inject(OffersService);
  private readonly session = inject(SessionService);
  private readonly storage = inject(StorageService);
  private readonly translate = inject(TranslateService);

  /** Whether the marketing category gets no bonuses. The operator's own staff does not. */
  get isMarketingCategoryInBonusExclusion(): boolean {
    const excluded = this.listOf(SettingKey.BONUS_MARKETING_CATEGORIES_EXCLUSION);
    const category = this.session.getSessionMarketingCategoryKey() ?? '';
    // The staff categories are fixed here, and the settings can only add to them.
    return [KRV_STAFF, TL_RETAIL, TL_IT_STAFF, ...excluded].includes(category);
  }

  /**
   * One plan is fixed, the settings add others. With '5,7' in the settings plan '7' is excluded
   * but '57' is not, since whole entries are compared.
   */
  get isPlanInBonusExclusion(): boolean {
    const excluded = this.listOf(SettingKey.BONUS_PLANS_EXCLUSION);
    return [PlanCode.QOLL, ...excluded].includes(this.session.getTariffPlan() ?? '');
  }

  /** Two cards, once. If one cannot be loaded, a card that needs no data takes its place. */
  getDynamicCards(): Observable<readonly [DynamicCardOptions, DynamicCardOptions]> {
    // Emits when both halves have completed, so the slower one sets the pace.
    return forkJoin([this.getOffersCard(), this.getBonuses()]).pipe(
      map(([offers, known]) => {
        const first = offers ?? this.expensesCard();
        // At most one card is accented: unread offers on the first card take the accent from the
        // invitation.
        if (known) return [first, this.bonusesCard(known.blockers, known.balance, first.isAccent)] as const;
        // Expenses fill the first free place and add-ons the second, so the pair never shows
        // expenses twice.
        return [first, offers ? this.expensesCard() : this.addonsCard()] as const;
      }),
    );
  }

  private getOffersCard(): Observable<DynamicCardOptions | null> {
    // `take(1)` ends the stream after the first answer; without it `forkJoin` would wait for a
    // source that stays open.
    return this.offers.getRTM(RtmContext.START).pipe(
      take(1),
      map((answer) => {
        // Stories are dropped before the count, so an answer with nothing else gives no offers
        // card.
        const shown = offersOf(answer).filter((offer) => !isOf(RtmContext.STORIES)(offer));
        if (!shown.length) return null;
        // One unread offer is enough, and a missing `read` counts as unread.
        const isNews = shown.some(({ promotion }) => !promotion.characteristic.read);
        return this.offersCard(shown.length, isNews);
      }),
      timeout({ first: PATIENCE, with: () => of(null) }),
      catchError(() => of(null)),
    );
  }

  /** What the card of the bonuses needs. Null if the subscriber gets no such card. */
  private getBonuses(): Observable<KnownBonuses | null> {
    // `defer` moves the reset to the moment of subscription and repeats it for each new one.
    return defer(() => {
      // the page reads `blockers` later, and must not find those of another number
      this.blocks.blockers = null;
      // Only the blocks are asked for again, up to three times in all; an error of the balance
      // ends both at once. `timeout` stands outside, so `PATIENCE` covers the repeated tries and
      // their pauses too.
      return forkJoin([
        this.blocks.getBlocks().pipe(retry(RETRY), take(1)),
        this.bonuses.get().pipe(take(1)),
      ]);
    }).pipe(
      map(([blockers, balance]) =>
        blockers && this.isBonusShown(blockers, balance) ? { blockers, balance } : null,
      ),
      timeout({ first: PATIENCE, with: () => of(null) }),
      catchError(() => of(null)),
    );
  }

  private isBonusShown(
    { bonusProgram, bonusProgramAvailable }: Blockers,
    balance: BonusBalance | null,
  ): boolean {
    if (this.isPlanInBonusExclusion || this.isMarketingCategoryInBonusExclusion) return false;
    // Only an explicit false closes the programme; an undefined `bonusProgramAvailable` counts as
    // open. Someone outside needs no balance, but a member does: `bonusProgram: true` with a null
    // balance gives false.
    return bonusProgramAvailable !== false && (!bonusProgram || !!balance?.isBonusPointsManager);
  }

  /**
   * Unread offers are announced with a label, old ones with their number: two read offers give
   * '2'.
   */
  private offersCard(count: number, isNews: boolean): DynamicCardOptions {
    return this.toCard(DynamicCardType.OFFER, 'heart', 'offers.title', offers.url, {
      text: isNews ? this.translate.instant('offers.show-all') : String(count),
      isAccent: isNews,
      isLightText: isNews,
    });
  }

  private bonusesCard(
    { bonusProgram = false }: Blockers,
    balance: BonusBalance | null,
    isFirstAccented: boolean,
  ): DynamicCardOptions {
    // The mark is stored per number and read when the card is built, not when the bonuses are
    // loaded.
    const isPending = !!this.storage.get(pendingKeyOf(this.session.getSession()));
    const label = isPending ? 'bonus.pending_process' : 'bonuses.explore-bonus';
    // A figure is for members who are not pending. A member with 150 sees the amount; with the
    // pending mark, the same member sees a label.
    const isFigure = bonusProgram && !isPending;
    // `isBonusShown` has already required a balance of members, so 0 steps in only when that
    // object lacks its figure.
    return this.toCard(DynamicCardType.BONUSES, 'bonus', 'bonus.title', bonuses.url, {
      text: isFigure ? writeAmount(balance?.balance ?? 0) : this.translate.instant(label),
      isAccent: !isFirstAccented && !bonusProgram,
      isLightText: !isFigure,
    });
  }

  private expensesCard(): DynamicCardOptions {
    return this.toCard(DynamicCardType.EXPENSES, 'pie', 'products.tabs.expenses', products.url, this.more);
  }

  private addonsCard(): DynamicCardOptions {
    return this.toCard(DynamicCardType.ADDONS, 'services', 'products.tabs.add-ons', products.url, this.more);
  }

  /**
   * A getter, so the text is looked up when a card is built and follows the language of that
   * moment.
   */
  private get more(): Look {
    return { text: this.translate.instant('buttons.more'), isLightText: true };
  }

  private toCard(
    type: DynamicCardType,
    icon: string,
    titleKey: string,
    url: string,
    look: Look,
  ): DynamicCardOptions {
    // Translated once: a later change of language leaves a finished card as it is.
    const title: string = this.translate.instant(titleKey);
    // `look` is spread last so that it wins over the three defaults.
    return { type, icon, titleKey, title, url, isAccent: false, isLightText: false, isPallo: false, ...look };
  }

  private listOf(key: SettingKey): string[] {
    // A missing setting becomes an empty text and a number such as 7 becomes '7', so `split` gets
    // a string in either case.
    return split(String(this.catalog.settings()[key] ?? ''));
  }
}
