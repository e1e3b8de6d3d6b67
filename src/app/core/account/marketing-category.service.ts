import { Service, inject } from '@angular/core';
import { Observable, defer, map, retry, take, tap } from 'rxjs';
import { getCacheToNextDayTime } from '../common/kyiv-time';
import { Environment } from '../common/environment';
import { Characteristic, characteristicToObject } from '../common/lists';
import { SharedLoad } from '../common/shared-load';
import { CallNumberService } from '../middleware/call-number.service';
import { MwCacheOptions } from '../middleware/mw-request';
import { TransporterService } from '../middleware/transporter.service';
import { Segment, segment } from '../session/session-account';
import { SessionService } from '../session/session.service';
import { CatalogService } from '../settings/catalog.service';
import { CHANNEL_NAME, HttpMethod } from '../tables/http';
import { MwProfile } from '../tables/mw-profile';
import { SettingKey } from '../tables/setting-key';

/** What a number is subscribed to. */
export interface ProductRecord {
  /** The key of its marketing category. */
  key?: string;
  name?: string;
  startDate?: string;
  schema?: Segment;
  ratePlanCode?: string;
  ratePlanName?: string;
  taxGroup?: string;
  iccid?: string;
  email?: string;
  /** Above 0; nothing for a number that may not go below zero. */
  creditLimit?: string;
  language?: string;
}

export type MarketingCategory = Pick<ProductRecord, 'schema' | 'key'>;

interface ProductAnswer {
  key?: string;
  name?: string;
  startDate?: string;
  productCharacteristic?: Characteristic<string>[];
}

const REPEATS = { count: 2, delay: 500 };

/** Prepaid or postpaid, the plan, the credit limit and the marketing category of a number. */
@Service()
export class MarketingCategoryService {
  private readonly callNumber = inject(CallNumberService);
  private readonly catalog = inject(CatalogService);
  private readonly session = inject(SessionService);
  private readonly transporter = inject(TransporterService);
  private readonly loads = new SharedLoad<ProductRecord | null>();

  /** The record of the number, or of the one in use; the session then knows segment and plan of that number. */
  get(phone?: string): Observable<ProductRecord | null> {
    return defer(() => {
      const number = this.callNumber.of({ phone });
      return this.loads
        .get(number ?? '', () => this.load(phone))
        .pipe(tap((record) => record && this.keep(record, number)));
    });
  }

  /**
   * Segment and category of the number in use. All prepaid numbers share one category, which the settings
   * name.
   */
  getCategory(): Observable<MarketingCategory | null> {
    return defer(() => {
      const number = this.callNumber.of();
      if (this.session.getSegment(number) !== segment.PRP) return this.get();
      return this.catalog.whenLoaded().pipe(
        map(() => ({ schema: segment.PRP, key: String(this.catalog.settings()[SettingKey.PRP_MARK_CAT]) })),
        tap((category) => this.keep(category, number)),
      );
    });
  }

  /** The record of a number as the operator has it now, whatever is stored. */
  ask(phone: string): Observable<ProductRecord | null> {
    return defer(() => this.load(phone, {}));
  }

  private load(phone?: string, cache?: MwCacheOptions): Observable<ProductRecord | null> {
    const profile = MwProfile.MARKETING_CATEGORY;
    const request = {
      url: `${Environment.rkUrl}/product/api/product`,
      headers: { profile, 'Channel.id': CHANNEL_NAME },
      phone,
    };
    const kept = { key: profile, expired: getCacheToNextDayTime() };
    return this.transporter.of<ProductAnswer>(HttpMethod.GET, request, cache ?? kept).pipe(
      take(1),
      retry(REPEATS),
      map((answer) => answer && toRecord(answer)),
    );
  }

  private keep({ schema, ratePlanCode, key }: ProductRecord, number: string | null): void {
    if (schema) this.session.setSegment(schema, number);
    if (ratePlanCode) this.session.setTariffPlan(ratePlanCode, number);
    if (key) this.session.setSessionMarketingCategoryKey(key, number);
  }
}

function toRecord({ key, name, startDate, productCharacteristic }: ProductAnswer): ProductRecord {
  const product = characteristicToObject(productCharacteristic);
  const limit = Math.abs(Number(product['creditLimit']));
  return {
    key,
    name,
    startDate,
    schema: product['schema'] as Segment | undefined,
    ratePlanCode: product['ratePlanCode'],
    ratePlanName: product['ratePlanName'],
    taxGroup: product['taxGroup'],
    iccid: product['iccid'],
    email: product['email'],
    creditLimit: limit ? String(limit) : undefined,
    language: product['language'],
  };
}
