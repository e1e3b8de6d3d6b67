import { Component, DestroyRef, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { filter, map, merge, race, shareReplay, switchMap, take, timer } from 'rxjs';
import { offerText } from '../../../bonuses/services/offer-content';
import { SharedService } from '../../../core/bus/shared.service';
import { whileOnView } from '../../../core/common/on-view';
import { sortByOrder } from '../../../core/common/readers';
import { injectReturns } from '../../../core/common/returns';
import { CatalogConstants } from '../../../core/settings/catalog-constants';
import { CatalogService } from '../../../core/settings/catalog.service';
import { WordingService } from '../../../core/settings/wording.service';
import { StorageService } from '../../../core/storage/storage.service';
import { ServiceGroup } from '../../../core/tables/addon';
import { AddonItem } from '../../../core/tables/addon-item';
import { AddonServices } from '../../../core/tables/addon-services';
import { ToolbarType } from '../../../core/tables/appearance';
import { LinkKey } from '../../../core/tables/link-key';
import { MwProfile } from '../../../core/tables/mw-profile';
import { RtmOffer } from '../../../core/tables/offers';
import { RtmButton, RtmContext } from '../../../core/tables/rtm';
import { SettingKey } from '../../../core/tables/setting-key';
import { StorageKey } from '../../../core/tables/storage-key';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { AddonsEvent } from '../../../device/analytics/tables/addons-event';
import { DeepLinkPath } from '../../../device/links/tables/deep-link-path';
import { RkBubbleComponent } from '../../../kit/bubble/rk-bubble.component';
import { RkEmptyPageComponent } from '../../../kit/empty-page/rk-empty-page.component';
import { BonusIcon, HeartIcon } from '../../../kit/icons/common-icons';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { RkSkeletonComponent } from '../../../kit/layout/rk-skeleton.component';
import { ContentTechErrorComponent } from '../../../shell/content-tech-error/content-tech-error.component';
import { PageComponent } from '../../../shell/page/page.component';
import { ToolbarComponent } from '../../../shell/toolbar/toolbar.component';
import { AddonCardsComponent } from '../../components/addon-cards/addon-cards.component';
import { AddonOfferCardComponent } from '../../components/addon-offer-card/addon-offer-card.component';
import { RoamingBlockComponent } from '../../components/roaming-block/roaming-block.component';
import { findByCode } from '../../services/addon-category';
import { AddonNavigationService } from '../../services/addon-navigation.service';
import { AddonRtmService, AvailableAddonOffer } from '../../services/addon-rtm.service';
import { AddonsPresentationService } from '../../services/addons-presentation.service';
import { ConfirmationService } from '../../services/confirmation.service';

/** Milliseconds that add-ons wait for the offers that stand among them. */
const OFFERS_PATIENCE = 1000;

interface CategoryBubble {
  readonly name: string;
  /** The category's type; null stands for all categories. */
  readonly type: string | null;
  isActive: boolean;
}

/** All add-ons that the number may have, category by category. */
@Component({
  selector: 'app-addons',
  imports: [
    AddonCardsComponent,
    AddonOfferCardComponent,
    ContentTechErrorComponent,
    PageComponent,
    RkBubbleComponent,
    RkEmptyPageComponent,
    RoamingBlockComponent,
    RkSkeletonComponent,
    ToolbarComponent,
    TranslatePipe,
  ],
  templateUrl: './addons.component.html',
  styleUrl: './addons.component.scss',
})
export class AddonsComponent {
  private readonly addons = inject(AddonsPresentationService);
  private readonly analytics = inject(AnalyticsService);
  private readonly catalog = inject(CatalogService);
  private readonly confirmation = inject(ConfirmationService);
  private readonly details = inject(AddonNavigationService);
  private readonly rtm = inject(AddonRtmService);
  private readonly shared = inject(SharedService);
  private readonly storage = inject(StorageService);
  private readonly translate = inject(TranslateService);
  private readonly wording = inject(WordingService);

  protected readonly pills = Array.from({ length: 4 });
  protected readonly profile = MwProfile.SERVICES;
  protected readonly toolbarType = ToolbarType.ACTIONS;
  protected readonly description = inject(CatalogConstants).availableServicesDescription;
  private readonly catalogue = signal<AddonServices | null>(null);
  /** The add-ons, with the personal offers among them. */
  protected readonly services = computed(() => {
    const catalogue = this.catalogue();
    return catalogue && this.rtm.updateAddons(catalogue);
  });
  protected readonly isFailed = signal(false);

  private readonly chosenType = signal(inject(ActivatedRoute).snapshot.queryParamMap.get('data'));
  /** The type of the chosen category. Null, for all, if there is nothing to order in it. */
  protected readonly selectedType = computed(() => {
    const chosen = this.chosenType()?.toUpperCase();
    return this.services()?.categories.find(({ type }) => type.toUpperCase() === chosen)?.type ?? null;
  });
  protected readonly isRoaming = computed(() => this.selectedType() === ServiceGroup.ROAMING);
  protected readonly bubbles = computed<CategoryBubble[]>(() => {
    const categories = sortByOrder(this.services()?.categories ?? [], ({ priority }) => priority);
    const all = { name: this.translate.instant('buttons.all') as string, type: null };
    return [all, ...categories.map(({ name, type }) => ({ name, type }))].map((bubble) => ({
      ...bubble,
      isActive: bubble.type === this.selectedType(),
    }));
  });
  /** An add-on with a personal offer, which has a card of its own at the top of its category. */
  protected readonly offerCard = computed(() => {
    const type = this.selectedType();
    const catalogue = this.catalogue();
    const isWanted = this.catalog.settings()[SettingKey.AVAILABLE_ADDONS_RTM] === 'true';
    const offered = isWanted && catalogue && this.rtm.getAvailableAddonRtm(catalogue);
    return offered && (!type || offered.addon.category?.type === type) ? offered : null;
  });
  /** The add-ons to order. Those that were begun earlier come first. */
  protected readonly shownAddons = computed(() => {
    const type = this.selectedType();
    const offered = this.services()?.productOffering.filter(
      ({ id, category, productCharacteristics }) =>
        productCharacteristics.isAllowedToActivate &&
        (!type || category?.type === type) &&
        id !== this.offerCard()?.addon.id,
    );
    return offered && sortByOrder(offered, (addon) => (addon.continue ? 0 : 1));
  });

  constructor() {
    inject(IconRegistry).registerIcon([BonusIcon, HeartIcon]);
    inject(DestroyRef).onDestroy(() => this.rtm.clearData());
    merge(this.addons.changed$, injectReturns())
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.load());
    this.shared
      .getRedirectUrlData()
      .pipe(whileOnView())
      .subscribe(() => this.followRedirection());
  }

  ionViewWillEnter(): void {
    this.load();
  }

  protected load(): void {
    this.isFailed.set(false);
    const offers = this.rtm.getAddons().pipe(shareReplay(1));
    offers.subscribe();
    // both at once, so that nothing moves; offers that are slow to come join later
    const offersOrPatience = race(offers, timer(OFFERS_PATIENCE)).pipe(take(1));
    const services$ = this.addons.getServices();
    services$.pipe(switchMap((services) => offersOrPatience.pipe(map(() => services)))).subscribe({
      next: (services) => {
        if (!services) return this.isFailed.set(!this.services());
        this.catalogue.set(services);
        this.followRedirection();
      },
      error: () => this.isFailed.set(!this.services()),
    });
  }

  protected select({ name, type }: CategoryBubble): void {
    this.analytics.logEvent(AddonsEvent.FILTER_CATEGORIES, { title: name });
    this.chosenType.set(type);
  }

  protected open(addon: AddonItem): void {
    if (addon.RTM) return this.openOffer(addon.RTM);
    this.analytics.logEvent(AddonsEvent.ADDONS_DETAILS, { addons_name: addon.name, code: addon.id });
    this.details.open(addon);
  }

  /** Opens the offer's own page if it has one, else the page of the add-on. */
  protected openOfferCard({ addon, offer }: AvailableAddonOffer): void {
    const { promotion } = offer;
    const type = promotion.characteristic.offerType;
    this.rtm.tellOpened(RtmButton.PROMOTION_RESPONSE, offer);
    this.analytics.logEvent(AddonsEvent.ADDONS_DETAILS, {
      title: offerText(promotion, 'name'),
      code: offerText(promotion, 'billingCode'),
      type,
    });
    if (type === RtmContext.RTM) this.rtm.handleDetails(offer);
    else this.open(addon);
  }

  private openOffer(offer: RtmOffer): void {
    const { promotion } = offer;
    this.analytics.logEvent(AddonsEvent.ADDONS_DETAILS, {
      addons_name: offerText(promotion, 'offerHeader'),
      code: promotion.responseConfig.response['campaign'],
      type: promotion.characteristic.offerType,
    });
    this.rtm.tellOpened(RtmButton.RESPONSE_OFFER, offer);
    this.rtm.handleDetails(offer);
  }

  /** Opens the add-on that a link or a reminder has named. */
  private followRedirection(): void {
    const services = this.services();
    this.shared
      .getRedirectUrlData()
      .pipe(
        take(1),
        filter((redirect) => !!services && !!redirect && redirect.name !== DeepLinkPath.SERVICE_DESCRIPTION),
      )
      .subscribe((redirect) => {
        this.shared.setRedirectUrlData(null);
        const addon = findByCode(services?.productOffering, redirect?.value);
        if (addon?.RTM) this.openOffer(addon.RTM);
        else if (addon) this.details.open(addon);
        else this.tellMissing();
      });
  }

  /**
   * Only tells subscribers who come from the web site that the add-on is missing, as they have seen it there.
   */
  private tellMissing(): void {
    if (!this.storage.get(StorageKey.IS_WEBSITE_REDIRECTION)) return;
    const { name, link } = this.wording.getWording(LinkKey.RATE_NOT_FOUND);
    this.confirmation
      .getConfirmationComponent(name, link, 'buttons.another-addons')
      .subscribe(() => this.storage.remove(StorageKey.IS_WEBSITE_REDIRECTION));
  }
}
