import { Service, inject } from '@angular/core';
import { Observable, catchError, defer, of, switchMap, take, timeout } from 'rxjs';
import { MarketingCategoryService } from '../../core/account/marketing-category.service';
import { FreshnessService } from '../../core/common/freshness.service';
import { phoneWithCountryCode } from '../../core/common/phone-number';
import { CallNumberService } from '../../core/middleware/call-number.service';
import { HTTP_PATHS } from '../../core/middleware/http-paths';
import { TransporterService } from '../../core/middleware/transporter.service';
import { segment } from '../../core/session/session-account';
import { SessionService } from '../../core/session/session.service';
import { ProductTemplate } from '../../core/settings/product-template';
import { TemplateService } from '../../core/settings/template.service';
import { AddonItem } from '../../core/tables/addon-item';
import { CHANNEL_NAME, HttpMethod } from '../../core/tables/http';
import { MwProfile } from '../../core/tables/mw-profile';
import { ServiceOrderField } from '../../core/tables/service-order';
import { ChangeServiceParams } from '../tables/addon-change';
import { QualificationAnswer } from '../tables/qualification';

/** Milliseconds to wait for the category of the number. After that the catalogue is loaded without it. */
const PATIENCE = 4000;

/** What the app asks the middleware about add-ons. */
@Service()
export class AddOnsService {
  private readonly callNumber = inject(CallNumberService);
  private readonly freshness = inject(FreshnessService);
  private readonly marketingCategory = inject(MarketingCategoryService);
  private readonly session = inject(SessionService);
  private readonly templates = inject(TemplateService);
  private readonly transporter = inject(TransporterService);

  getServices(phone?: string): Observable<QualificationAnswer | null> {
    return this.knowNumber().pipe(
      switchMap(() => {
        // read now, as the answer is stored for this number, and another one may be in use soon
        const number = this.callNumber.of({ phone });
        const headers = {
          profile: MwProfile.SERVICES,
          Channel: CHANNEL_NAME,
          schema: this.session.getSegment(number) ?? this.session.getSessionSegment() ?? segment.PRP,
          'marketing-Category': this.session.getSessionMarketingCategoryKey(number) ?? '',
        };
        const request = { url: HTTP_PATHS.AVAILABLE_PLANS, headers, phone };
        const cache = { key: MwProfile.SERVICES, expired: this.freshness.minutes() };
        return this.transporter.of<QualificationAnswer>(HttpMethod.GET, request, cache);
      }),
      take(1),
    );
  }

  /** Orders the change and answers with the id under which its progress can be asked for; null when nothing was sent. */
  changeService(
    { serviceCode, state }: ChangeServiceParams,
    phone: string,
  ): Observable<{ readonly id?: string | number } | null> {
    const profile = MwProfile.CHANGE_SERVICE;
    const { REFERRED_TYPE, CODE } = ServiceOrderField;
    return this.transporter.of(HttpMethod.POST, {
      url: HTTP_PATHS.SERVICE_ACTIVATION,
      headers: { profile },
      body: {
        serviceSpecification: { id: profile },
        state,
        relatedParty: [{ id: phoneWithCountryCode(phone), '@referredType': REFERRED_TYPE }],
        serviceCharacteristic: [{ name: CODE, value: serviceCode }],
      },
      xDevMode: true,
      phone,
    });
  }

  /** What the page of the add-on tells about it. */
  getAddonTemplate(
    { templateId, price }: AddonItem,
    isActiveService: boolean,
  ): Observable<ProductTemplate | null> {
    return this.templates.getProductTemplate(templateId, {
      oneTimePrice: String(price.oneTime.value),
      recurrentPrice: String(price.recurrent.value),
      isActiveService,
    });
  }

  /**
   * Loads whether the number is prepaid, as the offered add-ons depend on it. At the first start it may not
   * be known.
   */
  private knowNumber(): Observable<unknown> {
    return defer(() => {
      const isKnown = this.session.getSessionSegment() && this.session.getSessionMarketingCategoryKey();
      return isKnown
        ? of(null)
        : this.marketingCategory.getCategory().pipe(
            timeout({ first: PATIENCE }),
            catchError(() => of(null)),
          );
    });
  }
}
