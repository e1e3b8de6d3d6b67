import { Service, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { catchError, map, of } from 'rxjs';
import { Environment } from '../../../core/common/environment';
import { readPrice } from '../../../core/common/readers';
import { CatalogService } from '../../../core/settings/catalog.service';
import { WordingService } from '../../../core/settings/wording.service';
import { LinkKey } from '../../../core/tables/link-key';
import { Routes } from '../../../core/tables/routes';
import { SettingKey } from '../../../core/tables/setting-key';
import { EventParams } from '../../../device/analytics/analytics.service';
import { ESimIcon, SimIcon } from '../../../kit/icons/app-icons';
import { ESimService } from '../../../sim/services/e-sim.service';
import { NewSaleEventsService } from '../order/new-sale-events.service';

export enum SimOfferType {
  REGULAR,
  ESIM,
}

/** One way to get a SIM. */
export interface SimOffer {
  readonly type: SimOfferType;
  readonly icon: string;
  readonly title: string;
  readonly description: string;
  /** A page of the app for an eSIM, the shop's web page for a plastic card. */
  readonly url: string;
  /** Hryvnias; undefined when the operator names no price. */
  readonly cost?: number;
  readonly badge?: string;
}

/** The ways to get a SIM, as the operator offers them now. */
@Service()
export class SimCardSaleService {
  private readonly catalog = inject(CatalogService);
  private readonly events = inject(NewSaleEventsService);
  private readonly wording = inject(WordingService);

  /** Whether the phone supports an eSIM; undefined until it has answered. */
  private readonly isESimPossible = toSignal(
    inject(ESimService)
      .isEnabled()
      .pipe(
        map(({ eSim }) => !!eSim),
        catchError(() => of(false)),
      ),
  );

  readonly title = computed(() => this.wording.getWording(LinkKey.CHOOSE_SIM_CARD).name);
  /** An eSIM first; undefined until it is known whether the phone takes one. */
  readonly simCards = computed<readonly SimOffer[] | undefined>(() => {
    const isESimPossible = this.isESimPossible();
    if (isESimPossible === undefined) return undefined;
    return isESimPossible ? [this.eSim(), this.plasticSim()] : [this.plasticSim()];
  });
  readonly simCheckDescription = computed(
    () => this.wording.getWording(LinkKey.SIM_CHANGE_SERIAL_NUMBER_MODAL).link,
  );

  logEvent(name: string, params?: EventParams): void {
    this.events.logChoice(name, params);
  }

  private eSim(): SimOffer {
    const { name: title, link: description } = this.wording.getWording(LinkKey.ESIM_SALE);
    return {
      type: SimOfferType.ESIM,
      icon: ESimIcon.name,
      title,
      description,
      url: Routes.connections.pages.esimSale.url,
      cost: this.costOf(SettingKey.ESIM_COST),
      badge: this.wording.getWording(LinkKey.ESIM_SALE_BADGE).name,
    };
  }

  private plasticSim(): SimOffer {
    const { name: title, link: description } = this.wording.getWording(LinkKey.SIM_SALE);
    return {
      type: SimOfferType.REGULAR,
      icon: SimIcon.name,
      title,
      description,
      url: String(this.catalog.settings()[SettingKey.SIM_SALE_URL] || Environment.simShopUrl),
      cost: this.costOf(SettingKey.SIM_COST),
    };
  }

  private costOf(key: SettingKey): number | undefined {
    return readPrice(this.catalog.settings()[key]);
  }
}
