/*
 * Fetches the phone numbers on sale and their categories through one shared request path. Both
 * public methods choose an address, a profile and a cache key, and `load()` sends the request and
 * brings the answer into the form of a list. An answer that is missing becomes an error, so
 * callers can tell it from an empty list.
 */
import { Service, inject } from '@angular/core';
import { Observable, map } from 'rxjs';
import { Environment } from '../../../core/common/environment';
import { DAY_MINUTES } from '../../../core/common/times';
import { noneIfEmpty } from '../../../core/middleware/none-if-empty';
import { TransporterService } from '../../../core/middleware/transporter.service';
import { ChannelId, HttpMethod } from '../../../core/tables/http';
import { MwProfile } from '../../../core/tables/mw-profile';
import { AvailableNumber, NumberCategory, NumberSearchType } from '../../tables/available-number';

const NUMBERS = `${Environment.rkUrl}/resource/api/resourceInventoryManagement/v2/logicalResource`;
const CATEGORIES = `${Environment.rkUrl}/offering/tmf-api/productCatalogManagement/v4/category`;

export interface NumberSearch {
  /** Seven places of digits and "?", or "*" for any number. */
  readonly searchQuery: string;
  readonly searchType?: NumberSearchType;
  /** Empty for all. */
  readonly category?: string;
}

/** The numbers that the operator has for sale, and the categories that they are sold in. */
@Service()
export class AvailableNumbersService {
  private readonly transporter = inject(TransporterService);

  getAvailableNumbers({
    searchQuery,
    searchType = NumberSearchType.MASK,
    category = '',
  }: NumberSearch): Observable<AvailableNumber[]> {
    const profile = MwProfile.AVAILABLE_MSISDNS;
    // Everything that changes the answer is part of the key, or one search would be given the
    // cached numbers of another. A search for "*" in all categories ends in ".*.".
    const key = `${profile}.${searchType}.${searchQuery}.${category}`;
    return this.load(NUMBERS, profile, key, { searchQuery, searchType, category });
  }

  getCategories(): Observable<NumberCategory[]> {
    // There are no parameters, so the profile alone is enough as a key.
    return this.load(CATEGORIES, MwProfile.NUMBER_CATEGORIES, MwProfile.NUMBER_CATEGORIES);
  }

  private load<T>(
    url: string,
    profile: MwProfile,
    key: string,
    params: Readonly<Record<string, string>> = {},
  ): Observable<T[]> {
    const headers = { profile, Channel: ChannelId.CHANNEL_ID };
    return this.transporter
      .of<T[]>(HttpMethod.GET, { url, params, headers, isForceMode: true }, { key, expired: DAY_MINUTES })
      .pipe(
        noneIfEmpty([]),
        map((answer) => {
          // Nothing at all is a failure, not a sold-out list: null throws, whereas `[]` passes as
          // it is and an object that is no array becomes `[]`.
          if (!answer) throw new Error('The numbers were not asked for');
          return Array.isArray(answer) ? answer : [];
        }),
      );
  }
}
