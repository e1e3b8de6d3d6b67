import { Service, inject } from '@angular/core';
import { Observable, defer, forkJoin, map, of, switchMap } from 'rxjs';
import { AddOnsService } from '../../addons/services/add-ons.service';
import { findByCode } from '../../addons/services/addon-category';
import { AddonsPresentationService } from '../../addons/services/addons-presentation.service';
import { TarnelloTvSubscriptionsService } from '../../addons/services/tarnello-tv-subscriptions.service';
import {
  TarnelloTvFaqData,
  TarnelloTvHeaderData,
  TarnelloTvPlans,
  TarnelloTvServiceName,
  TarnelloTvStepsData,
} from '../../addons/tables/tarnello-tv';
import { AddonItem } from '../../core/tables/addon-item';
import { TvTariffContents, toFaq, toHeader, toSteps } from './tarnello-tv-content';
import { TarnelloTvPresentationService } from './tarnello-tv-presentation.service';

export interface TarnelloTvPage {
  readonly header: TarnelloTvHeaderData;
  readonly plans: TarnelloTvPlans;
  readonly steps: TarnelloTvStepsData | null;
  readonly faq: TarnelloTvFaqData | null;
  /** The texts of the tariffs, to draw the cards again when a subscription has changed. */
  readonly tariffs: TvTariffContents;
}

const NO_HEADER: TarnelloTvHeaderData = {
  title: '',
  headerImgSrc: '',
  buttonText: '',
  tariffId: '',
  sliderData: [],
};

/** Brings together what the TV page shows. */
@Service()
export class TarnelloTvPageService {
  private readonly addons = inject(AddonsPresentationService);
  private readonly api = inject(AddOnsService);
  private readonly tariffs = inject(TarnelloTvPresentationService);
  private readonly subscriptions = inject(TarnelloTvSubscriptionsService);

  /** Null when the number cannot have TV. It fails when anything is missing without which a tariff may look wrong. */
  load(addon: AddonItem | null): Observable<TarnelloTvPage | null> {
    return (addon ? of(addon) : this.findAddon()).pipe(
      switchMap((found) => (found ? this.build(found) : of(null))),
    );
  }

  /**
   * The page with the present tariffs. Without a request, as old cards would offer again what was just
   * ordered.
   */
  renew(page: Omit<TarnelloTvPage, 'plans'>): TarnelloTvPage {
    const plans = this.tariffs.getTarnelloTvPlans(page.tariffs);
    const header = this.tariffs.updateTarnelloTvHeaderData(page.header, plans);
    return { ...page, header, plans };
  }

  private build(addon: AddonItem): Observable<TarnelloTvPage> {
    return forkJoin([
      this.api.getAddonTemplate(addon, false),
      this.tariffs.getTarnelloTvOfferings(),
      this.subscriptions.getTarnelloTvSubscriptions(),
    ]).pipe(
      switchMap(([template, , subscriptions]) => {
        if (!subscriptions) throw new Error('The subscriptions are not known');
        const description = template?.data?.productDescription ?? [];
        return this.tariffs.getTariffContents(description).pipe(
          map((tariffs) => {
            if (!tariffs.tariffs.some((tariff) => tariff.template)) throw new Error('There are no tariffs');
            return this.renew({
              header: toHeader(template?.data?.templates) ?? NO_HEADER,
              steps: toSteps(description),
              faq: toFaq(description),
              tariffs,
            });
          }),
        );
      }),
    );
  }

  /** Null when the number cannot have TV. */
  findAddon(): Observable<AddonItem | null> {
    return defer(() => this.addons.getServices()).pipe(
      map((services) => {
        if (!services) throw new Error('The add-ons are not known');
        const { myServices, productOffering, ultra } = services;
        const addons = [...myServices, ...productOffering, ...ultra];
        return findByCode(addons, TarnelloTvServiceName.TARNELLO_TV) ?? null;
      }),
    );
  }
}
