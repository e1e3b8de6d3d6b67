/*
 * Fetches the personal offers of the current number, keeps them in a signal and merges them into
 * the add-on lists that callers pass in. `getAddons` has to finish before `updateAddons` or
 * `getAvailableAddonRtm` can find anything, since both read only the kept offers. The offers
 * belong to one number: a fetch for another number empties them first, and an answer that comes
 * after the number has changed is not kept. Offers that are removed elsewhere in the services
 * context vanish from the signal, too. Failures end as null, so the add-ons can be shown without
 * offers.
 */
import { Service, computed, inject, signal } from '@angular/core';
import { Observable, catchError, defaultIfEmpty, filter, of, switchMap, take, tap } from 'rxjs';
import { DuaService } from '../../bonuses/services/dua.service';
import { isOfferOf, offerText, offerWithBlock } from '../../bonuses/services/offer-content';
import { offersOf } from '../../bonuses/services/offer-lists';
import { OfferNavigationService } from '../../bonuses/services/offer-navigation.service';
import { OffersService } from '../../bonuses/services/offers.service';
import { SessionService } from '../../core/session/session.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { AddonItem } from '../../core/tables/addon-item';
import { AddonServices } from '../../core/tables/addon-services';
import { RtmOffer, RtmOffers } from '../../core/tables/offers';
import { OfferStartPoint } from '../../core/tables/process';
import { RtmButton, RtmContactPoint, RtmContext, RtmPlacement } from '../../core/tables/rtm';
import { SettingKey } from '../../core/tables/setting-key';
import { getFilteredCategories, orderByCategory } from './addon-category';
import { toOfferEntry } from './addon-offer-entry';

/** An add-on that the operator offers to this number in particular, maybe for less. */
export interface AvailableAddonOffer {
  readonly addon: AddonItem;
  /**
   * Kept beside the add-on, so that the card can open the offer or report on it.
   */
  readonly offer: RtmOffer;
  /** The special price in hryvnias; missing if it is the usual one. */
  readonly discount?: { readonly price: number; readonly amount: string };
}

/** The personal offers that stand among the add-ons. */
@Service()
export class AddonRtmService {
  private readonly catalog = inject(CatalogService);
  private readonly dua = inject(DuaService);
  private readonly offers = inject(OffersService);
  private readonly pages = inject(OfferNavigationService);
  private readonly session = inject(SessionService);

  private readonly addonsRtm = signal<readonly RtmOffer[]>([]);
  /**
   * Offers whose response names the placement for a card of its own. Being computed, it follows
   * each fetch, removal and clearing by itself.
   */
  private readonly availableAddonsRtm = computed(() =>
    this.addonsRtm().filter(
      ({ promotion }) =>
        promotion.responseConfig.response['placementObject'] === RtmPlacement.AVAILABLE_ADDONS,
    ),
  );
  /**
   * Id of the answer that the kept offers came in; it is handed on when an offer is opened, so it
   * has to change together with them.
   */
  private answerId = '';
  /**
   * The number that the last fetch was for, compared with the session at the next one.
   */
  private number: string | null = null;

  /**
   * Takes an offer out by its campaign id as soon as it is removed, so that it does not stay among
   * the add-ons until the next fetch. Removals in other contexts are ignored.
   */
  constructor() {
    this.offers.removed$
      .pipe(filter(({ context }) => context === RtmContext.SERVICES))
      .subscribe(({ campaignId }) =>
        this.addonsRtm.update((all) => all.filter(({ promotion }) => promotion.campaignId !== campaignId)),
      );
  }

  /** Null when there is nothing to know: the add-ons do without offers. */
  getAddons(): Observable<RtmOffers | null> {
    const number = this.session.getSession();
    // Clears before asking, or the offers of the previous number would show while the new answer
    // is awaited, and stay if it failed.
    if (number !== this.number) this.clearData();
    this.number = number;
    // The settings have to be loaded before the switch is read. The number is compared again when
    // the answer comes: it is still emitted after a change of number, but no longer stored.
    return this.catalog.whenLoaded().pipe(
      switchMap(() =>
        this.isEnabled ? this.dua.getOffers(RtmContext.SERVICES, RtmContactPoint.ADDONS) : of(null),
      ),
      take(1),
      tap((answer) => answer && number === this.session.getSession() && this.keep(answer)),
      catchError(() => of(null)),
      defaultIfEmpty(null),
    );
  }

  /** The add-ons with the offers among them, each in its category. */
  updateAddons(services: AddonServices): AddonServices {
    // Offers that yield no entry for these categories are left out.
    const entries = this.addonsRtm()
      .map((offer) => toOfferEntry(offer, services.categories))
      .filter((entry) => entry !== undefined);
    // Returning the same object spares callers a needless change when nothing is added.
    if (!entries.length) return services;
    // Categories are derived again from the merged list, because an offer may bring a category
    // that the catalogue lacks.
    const productOffering = orderByCategory([...services.productOffering, ...entries]);
    return { ...services, productOffering, categories: getFilteredCategories(productOffering) };
  }

  /** The add-on that is offered on a card of its own. */
  getAvailableAddonRtm({ productOffering }: AddonServices): AvailableAddonOffer | null {
    // Only the first such offer counts. If its billing code matches no add-on on offer, or one
    // that may not be activated, the result is null and later offers are not tried.
    const [offer] = this.availableAddonsRtm();
    const addon = offer && productOffering.find(({ id }) => id === offerText(offer.promotion, 'billingCode'));
    if (!addon?.productCharacteristics.isAllowedToActivate) return null;
    const amount = offerText(offer.promotion, 'discountAmount');
    const price = addon.price.oneTime.value;
    // A discount needs both a discount text and a one-time price other than zero; with a price of
    // 0 it is left undefined.
    return { addon, offer, discount: amount && price ? { price, amount } : undefined };
  }

  clearData(): void {
    this.addonsRtm.set([]);
    this.answerId = '';
  }

  /**
   * A recommendation is opened as it is; any other offer first gets the block for the standard
   * add-on page.
   */
  handleDetails(offer: RtmOffer): void {
    const shown = isOfferOf(offer, RtmContext.RECOMMENDATION) ? offer : this.getStandardOffer(offer);
    void this.pages.open(shown, OfferStartPoint.SERVICES, this.answerId);
  }

  getStandardOffer({ promotion }: RtmOffer): RtmOffer {
    return { promotion: offerWithBlock(promotion, RtmPlacement.ADDON_RTM_STANDARD) };
  }

  /** Tells the operator that the offer was opened. Nobody waits for it, and a failure does not matter. */
  tellOpened(button: RtmButton, { promotion }: RtmOffer): void {
    // The request is sent only because of the subscription here, and `catchError` keeps a failure
    // from surfacing as an unhandled error.
    this.offers
      .sendDuaResponse(button, promotion)
      .pipe(catchError(() => of(null)))
      .subscribe();
  }

  private get isEnabled(): boolean {
    // A missing setting becomes the text 'undefined' and thus counts as off.
    return String(this.catalog.settings()[SettingKey.IS_ADDONS_RTM_ENABLED]).trim() === 'true';
  }

  private keep(answer: RtmOffers): void {
    const offers = offersOf(answer);
    this.answerId = answer.id;
    this.addonsRtm.set(offers);
    this.offers.logOfferExistenceEvent(offers, RtmContext.SERVICES);
  }
}
