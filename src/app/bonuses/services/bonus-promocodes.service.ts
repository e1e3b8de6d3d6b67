/*
 * Loads the promo codes that the active number got for its bonuses and flattens them for the
 * pages. The number is part of the address, so the request is built only on subscribing. Each item
 * with a product becomes one code; pictures and the template are read the same way as for gifts,
 * with the same default picture.
 */
import { Service, inject } from '@angular/core';
import { Observable, defer, map, take } from 'rxjs';
import { Environment } from '../../core/common/environment';
import { FreshnessService } from '../../core/common/freshness.service';
import { formatInKyiv } from '../../core/common/kyiv-time';
import { Characteristic, characteristicToObject, split } from '../../core/common/lists';
import { phoneWithCountryCode } from '../../core/common/phone-number';
import { noneIfEmpty } from '../../core/middleware/none-if-empty';
import { TransporterService } from '../../core/middleware/transporter.service';
import { SessionService } from '../../core/session/session.service';
import { HttpMethod } from '../../core/tables/http';
import { MwProfile } from '../../core/tables/mw-profile';
import { BonusPromoCode } from '../tables/bonus';
import { DEFAULT_GIFT_PICTURE } from './bonus-gifts.service';

/**
 * Put together once, when the module is loaded; a later change of rkUrl would not reach it.
 */
const path = `${Environment.rkUrl}/qualification/api/productOfferingQualificationManagement/v1/productOfferingQualification`;

interface PromoCodeItem {
  readonly product?: {
    readonly id: string;
    readonly name?: string;
    readonly description?: string;
    readonly href?: string;
    readonly productCharacteristics?: readonly Characteristic<string>[];
    readonly channel?: readonly { readonly characteristics?: readonly Characteristic<string>[] }[];
  };
}

/** The codes that the number got for its bonuses. */
@Service()
export class BonusPromocodesService {
  private readonly freshness = inject(FreshnessService);
  private readonly session = inject(SessionService);
  private readonly transporter = inject(TransporterService);

  getPromoCodes(): Observable<BonusPromoCode[]> {
    // The session is read at each subscription, so an observable kept from before a switch of
    // numbers asks for the new one.
    return defer(() => {
      const profile = MwProfile.PROMO_CODES;
      // the middleware expects the apostrophe at the end
      const url = `${path}/${phoneWithCountryCode(this.session.getSession())}'`;
      const cache = { key: profile, expired: this.freshness.minutes() };
      return this.transporter.of<{ productOfferingQualificationItem?: PromoCodeItem[] }>(
        HttpMethod.GET,
        { url, headers: { profile } },
        cache,
      );
    }).pipe(
      noneIfEmpty({}),
      take(1),
      map((answer) => {
        // Keeps a failed request apart from a number without codes: the first throws, the second
        // gives an empty list.
        if (!answer) throw new Error('The promo codes could not be asked for');
        return (answer.productOfferingQualificationItem ?? []).flatMap(toPromoCode);
      }),
    );
  }
}

/**
 * Gives a list with one code, or an empty list for an item without a product, which flatMap then
 * leaves out.
 */
function toPromoCode({ product }: PromoCodeItem): BonusPromoCode[] {
  if (!product) return [];
  const { id, name = '', description = '', href, productCharacteristics, channel } = product;
  // The code itself and its last day are not fields of the product but entries in its list of
  // characteristics, found by name. A missing code becomes an empty text, so the item is still
  // shown.
  const { expirationDate, giftPromoCode = '', imageUrl } = characteristicToObject(productCharacteristics);
  // The two pictures share one text, the card's first; either one falls back to the default on its
  // own.
  const [card, details] = split(imageUrl);
  return [
    {
      id,
      name,
      description,
      giftPromoCode,
      expired: formatInKyiv(expirationDate ?? ''),
      imageCard: card || DEFAULT_GIFT_PICTURE,
      imageDetails: details || DEFAULT_GIFT_PICTURE,
      templateId: characteristicToObject(channel?.[0]?.characteristics)['templateId'] ?? '',
      webUrl: href,
    },
  ];
}
