/*
 * Builds the cards of the TV tariffs out of three sources: the operator's templates, the offerings
 * with their trials, and the subscriptions of the number. The offerings are kept in a field and
 * the subscriptions in their own service, so both have to be loaded before getTarnelloTvPlans()
 * draws anything. The template contents are passed in by the caller, which allows the cards to be
 * drawn again without a request. Before a tariff is used further, renew() compares a shown card
 * with fresh data and signals a difference through changed$.
 */
import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Observable, Subject, defer, forkJoin, map, of, tap } from 'rxjs';
import { TarnelloTvSubscriptionsService } from '../../addons/services/tarnello-tv-subscriptions.service';
import { TarnelloTvService } from '../../addons/services/tarnello-tv.service';
import {
  TarnelloTvHeaderData,
  TarnelloTvLabelType,
  TarnelloTvOffering,
  TarnelloTvPlan,
  TarnelloTvPlans,
  TarnelloTvSubscription,
  TarnelloTvSubscriptionState,
  TarnelloTvTariffTemplate,
} from '../../addons/tables/tarnello-tv';
import { CachedRowWriterService } from '../../core/common/cached-row-writer.service';
import { parseMoment } from '../../core/common/dates';
import { HOUR_MS } from '../../core/common/times';
import { CallNumberService } from '../../core/middleware/call-number.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { ProductDescription, ProductTemplate, TemplateItem } from '../../core/settings/product-template';
import { TemplateService } from '../../core/settings/template.service';
import { rowOf } from '../../core/tables/cached-rows';
import { MwProfile } from '../../core/tables/mw-profile';
import { SettingKey } from '../../core/tables/setting-key';
import { ThemeService } from '../../device/appearance/theme.service';
import {
  TvSection,
  TvSectionOrder,
  TvTariffContents,
  findSection,
  toTariffTemplate,
} from './tarnello-tv-content';

const { ACTIVE, TRIAL, SUSPENDED, DEACTIVATED } = TarnelloTvSubscriptionState;
const { ACCENT, WARNING, ERROR } = TarnelloTvLabelType;

/** What the card of a tariff says about its state. */
const labels = {
  [ACTIVE]: { type: ACCENT, text: 'products.add-ons.tarnello-tv.active-tariff' },
  [TRIAL]: { type: ACCENT, text: 'products.add-ons.tarnello-tv.active-tariff' },
  [SUSPENDED]: { type: WARNING, text: 'products.add-ons.tarnello-tv.suspended-tariff' },
  [DEACTIVATED]: { type: ERROR, text: 'products.add-ons.tarnello-tv.deactivated-tariff' },
} as const;

/** Milliseconds between the end that the operator names and the real end of a period. */
const END_SHIFT = 3 * HOUR_MS;

/** The TV tariffs as their page shows them. */
@Service()
export class TarnelloTvPresentationService {
  private readonly api = inject(TarnelloTvService);
  private readonly callNumber = inject(CallNumberService);
  private readonly catalog = inject(CatalogService);
  private readonly rows = inject(CachedRowWriterService);
  private readonly subscriptions = inject(TarnelloTvSubscriptionsService);
  private readonly templates = inject(TemplateService);
  private readonly theme = inject(ThemeService);
  private readonly translate = inject(TranslateService);

  /** A tariff is no longer what its card shows, so the page has to load again. */
  readonly changed$ = new Subject<void>();

  /**
   * Empty until getTarnelloTvOfferings() has succeeded; cards drawn before that show no trial at
   * all.
   */
  private offerings: readonly TarnelloTvOffering[] = [];

  /**
   * Stores the list as a side effect for toPlan(). When the answer is missing it fails before the
   * store, so an earlier list stays in place.
   */
  getTarnelloTvOfferings(): Observable<readonly TarnelloTvOffering[]> {
    return this.api.getTarnelloTvOfferings().pipe(
      map((offerings) => {
        // without them a free trial would look like a paid tariff
        if (!offerings) throw new Error('The offerings are not known');
        return offerings;
      }),
      tap((offerings) => (this.offerings = offerings)),
    );
  }

  /** What the operator writes about the tariffs that the page names. */
  getTariffContents(descriptions?: readonly ProductDescription[]): Observable<TvTariffContents> {
    const section = findSection(descriptions, TvSectionOrder.TARIFFS);
    const title = section?.title ?? '';
    const paragraphs = section?.paragraphs ?? [];
    // forkJoin of an empty list completes without a value, and the caller would never get its
    // contents.
    if (!paragraphs.length) return of({ title, tariffs: [] });
    // Results keep the order of the requests, so the template at index 2 belongs to paragraph 2.
    // One failed request fails them all. A paragraph with the title '30042' and the content
    // 'T30042' gives the id 30042 and the cardId 'T30042'.
    return forkJoin(paragraphs.map(({ content = '' }) => this.templates.getProductTemplate(content))).pipe(
      map((templates) => ({
        title,
        tariffs: templates.map((template, order) => {
          const { title: id, content: cardId = '' } = paragraphs[order];
          return { id: Number(id), cardId, template };
        }),
      })),
    );
  }

  /**
   * One card for each tariff, with its present state for the number; a tariff without a template has none.
   */
  getTarnelloTvPlans({ title, tariffs }: TvTariffContents): TarnelloTvPlans {
    // The order is the place in the operator's full list, counted before tariffs without a
    // template drop out. If the second of three has none, the cards carry 0 and 2.
    const plans = tariffs.flatMap(({ template, ...tariff }, order) =>
      template ? this.toPlan(template, { ...tariff, order }) : [],
    );
    // Only a tariff with an active subscription has a state, so each card lands in exactly one of
    // the two lists.
    return {
      title,
      availableItems: plans.filter(({ state }) => !state),
      activeItems: plans.filter(({ state }) => state),
    };
  }

  /** The button at the top leads to the first tariff of the operator's list, if it can be ordered. */
  updateTarnelloTvHeaderData(
    header: TarnelloTvHeaderData,
    { availableItems }: TarnelloTvPlans,
  ): TarnelloTvHeaderData {
    // A missing setting becomes NaN, which equals no id; the button then gets no tariff and the
    // general text.
    const mainId = Number(this.catalog.settings()[SettingKey.TARNELLO_TV_MAIN_ID]);
    const main = availableItems.find(({ id }) => id === mainId);
    const text = main?.isTrial ? 'buttons.try-free' : 'products.add-ons.tarnello-tv.choose-tariff';
    return {
      ...header,
      tariffId: main ? String(main.id) : '',
      buttonText: this.translate.instant(text),
    };
  }

  /**
   * The tariff, changed if its price or state are no longer those shown. Fails if the operator has to be
   * asked and does not answer.
   */
  renew(shown: TarnelloTvPlan): Observable<TarnelloTvPlan> {
    // The number is read on subscription, not when renew() is called, and an error thrown here
    // arrives through the stream.
    return defer(() => {
      const { cardId } = shown;
      // The cached row is particular to one number and one card.
      const row = rowOf(this.callNumber.of(), `${MwProfile.TEMPLATES}.${cardId}`);
      return forkJoin([
        this.rows.askIfOld(row, () => this.templates.getProductTemplate(cardId)),
        this.subscriptions.renew(),
      ]);
    }).pipe(
      map(([template]) => {
        if (!template) throw new Error('The tariff is not known');
        // Runs after both requests are done, so toPlan() already sees the renewed subscriptions.
        // The id, cardId and order come from the shown card.
        const now = this.toPlan(template, shown);
        // Only price, state and trial count as a change. A new name or picture alone returns the
        // very same object and does not make the page load again.
        if (
          now.price.value === shown.price.value &&
          now.state === shown.state &&
          now.isTrial === shown.isTrial
        )
          return shown;
        // Sent before the new tariff reaches the caller of renew().
        this.changed$.next();
        return now;
      }),
    );
  }

  /**
   * Loads the details by templateId, which differs from cardId: toPlan() takes it from the title
   * of the first section in the card's template.
   */
  getTarnelloTvTariffTemplate({ templateId }: TarnelloTvPlan): Observable<TarnelloTvTariffTemplate> {
    return this.templates.getProductTemplate(templateId).pipe(map(toTariffTemplate));
  }

  private toPlan(
    { data }: ProductTemplate,
    { id, cardId, order }: Pick<TarnelloTvPlan, 'id' | 'cardId' | 'order'>,
  ): TarnelloTvPlan {
    // Only active subscriptions give a card its state; an ended one leaves the tariff open to
    // order.
    const subscription = this.subscriptions.activeTarnelloTvSubscriptions.find((entry) => isOf(entry, id));
    // Offerings may carry their id as a string, so '30094' has to match 30094.
    const offering = this.offerings.find((entry) => Number(entry.id) === id);
    // Places are matched with the `order` field of the items, not with their index, so the
    // operator may list them in any sequence.
    const [main, channels, films] = [0, 1, 2].map((place) => findItem(data?.templates?.[0]?.data, place));
    // Only the first description block is searched. The slice also copes with an empty list, where
    // every section is then undefined.
    const [details, serials, child] = [0, 1, 2].map((place) =>
      findSection(data?.productDescription?.slice(0, 1), place),
    );
    const label = subscription && labels[subscription.state];
    // 'UAH/month' gives the unit 'UAH' and the subUnit 'month', shown as '/month'. A plain 'UAH'
    // leaves the subUnit empty.
    const [unit = '', subUnit] = main?.costUnit?.split('/') ?? [];
    // A duration alone does not make a trial: isTrial also needs that no subscription to this
    // tariff, not even an ended one, is known. With 7 days offered and a deactivated subscription,
    // isTrial is false while trialDurationText is still filled.
    const trialDuration = offering?.trial?.duration?.amount;
    return {
      id,
      state: subscription?.state,
      name: main?.title ?? '',
      labelText: subscription ? label && this.translate.instant(label.text) : (main?.description ?? ''),
      labelType: label?.type ?? ACCENT,
      order,
      activatedTo: shiftedEnd(subscription?.end),
      cardId,
      templateId: details?.title ?? '',
      hasLibrary: !!serials?.title,
      isTrial: !!trialDuration && !this.subscriptions.allSubscriptions.some((entry) => isOf(entry, id)),
      trialDuration,
      trialDurationText: trialDuration
        ? this.translate.instant('products.add-ons.tarnello-tv.trial-duration', { duration: trialDuration })
        : '',
      price: { value: main?.priceData?.amount ?? '', unit, subUnit: subUnit ? `/${subUnit}` : '' },
      channels: { title: channels?.title ?? '', value: channels?.costValue ?? '' },
      films: { title: films?.title ?? '', value: films?.costValue ?? '' },
      serials: this.toPicture(serials),
      child: this.toPicture(child),
    };
  }

  /**
   * A missing section gives an empty title and picture. The theme is read while the card is drawn,
   * so a later change of theme shows only after drawing again.
   */
  private toPicture({
    title = '',
    iconDark = '',
    iconLight = '',
  }: TvSection = {}): TarnelloTvPlan['serials'] {
    return { title, picture: this.theme.isDarkTheme ? iconDark : iconLight };
  }
}

/**
 * Compares as text, so it makes no difference whether either id arrives as a number or as a
 * string.
 */
function isOf({ moShortNumber }: TarnelloTvSubscription, tariff: number): boolean {
  return String(moShortNumber) === String(tariff);
}

/**
 * If two items share an order, the first one wins.
 */
function findItem(items: readonly TemplateItem[] | undefined, order: number): TemplateItem | undefined {
  return items?.find((item) => item.order === order);
}

/**
 * Empty when there is no end or it cannot be parsed. The check for NaN is needed because
 * toISOString() throws on an invalid date. '2024-05-01T21:00:00Z' becomes
 * '2024-05-02T00:00:00.000Z'.
 */
function shiftedEnd(end: string | undefined): string {
  const moment = end ? parseMoment(end).getTime() + END_SHIFT : NaN;
  return Number.isNaN(moment) ? '' : new Date(moment).toISOString();
}
