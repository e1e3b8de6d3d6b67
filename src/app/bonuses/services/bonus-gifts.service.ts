/*
 * Loads the gifts that bonuses can be exchanged for and turns the middleware's nested items into
 * flat gifts. getGifts asks, converts and sorts; renew uses the stored list if it is fresh, or
 * else getGifts, to find one gift again before it is ordered. groupGifts then makes cards out of
 * such a list, relying on the category and group that the conversion has set.
 */
import { Service, inject } from '@angular/core';
import { Observable, map, take } from 'rxjs';
import { CachedRowWriterService } from '../../core/common/cached-row-writer.service';
import { FreshnessService } from '../../core/common/freshness.service';
import { Characteristic, characteristicToObject, groupByKey, split } from '../../core/common/lists';
import { readOrder, readPrice, sortByOrder } from '../../core/common/readers';
import { HTTP_PATHS } from '../../core/middleware/http-paths';
import { TransporterService } from '../../core/middleware/transporter.service';
import { rowOf } from '../../core/tables/cached-rows';
import { HttpMethod } from '../../core/tables/http';
import { MwProfile } from '../../core/tables/mw-profile';
import { BonusGift, BonusGiftGroup } from '../tables/bonus';

export const DEFAULT_GIFT_PICTURE = '/assets/images/bonuses/bonus-default-large.webp';

/**
 * One item of the answer. Nearly everything is optional, so the conversion has to supply a
 * fallback for each gap.
 */
interface GiftItem {
  readonly productCharacteristic?: readonly Characteristic[];
  readonly productOffering?: {
    readonly id: string;
    readonly name?: string;
    readonly description?: string;
    /** The pictures for the card and for the gift's own page, with a comma between them. */
    readonly imageUrl?: string;
    readonly type?: string;
    readonly priority?: number | string;
    readonly categoryPrimary?: { readonly name?: string; readonly priority?: number | string };
    readonly channel?: readonly { readonly characteristics?: readonly Characteristic<string>[] }[];
    readonly productOfferingPrice?: readonly {
      readonly price?: { readonly taxIncludedAmount?: number | string };
    }[];
  };
}

/** What bonuses can be exchanged for. */
@Service()
export class BonusGiftsService {
  private readonly freshness = inject(FreshnessService);
  private readonly rows = inject(CachedRowWriterService);
  private readonly transporter = inject(TransporterService);

  /** The gift as it can be ordered now; null if it cannot. Asks only if the stored gifts are not fresh. */
  renew(shown: BonusGift, number: string): Observable<BonusGift | null> {
    return this.rows
      .askIfOld(rowOf(number, MwProfile.GIFTS), () => this.getGifts())
      .pipe(
        map((gifts) => {
          // An unknown list is an error, whereas null from the next line means that the list is
          // known and the gift is no longer in it.
          if (!gifts) throw new Error('The gifts are not known');
          return gifts.find(({ id }) => id === shown.id) ?? null;
        }),
      );
  }

  /** All gifts in the operator's order, including those that cost more than the balance. */
  getGifts(balance?: number): Observable<BonusGift[]> {
    const profile = MwProfile.GIFTS;
    const request = {
      url: HTTP_PATHS.AVAILABLE_PLANS,
      params: { bonusQuantity: String(balance ?? '') },
      headers: { profile },
    };
    const cache = { key: profile, expired: this.freshness.minutes() };
    return this.transporter
      .of<{ productOfferingQualificationItem?: GiftItem[] }>(HttpMethod.GET, request, cache)
      .pipe(
        take(1),
        map((answer) => {
          // No answer at all is a failure; an answer without items is a valid empty list.
          if (!answer) throw new Error('The gifts could not be asked for');
          const gifts = (answer.productOfferingQualificationItem ?? []).flatMap(toGift);
          return sortByOrder(gifts, ({ priorityGift }) => priorityGift);
        }),
      );
  }
}

/** Puts gifts with the same name and category on one card. */
export function groupGifts(gifts: readonly BonusGift[]): BonusGiftGroup[] {
  // The pair is written as JSON so that its two parts cannot run together: "a" with "bc" and "ab"
  // with "c" give different keys. Gifts that lack both values share one key.
  const groups = groupByKey(gifts, ({ categories, group }) =>
    JSON.stringify([categories?.type, group?.name]),
  );
  const cards = groups.map((members) => {
    // The first gift of a group lends the card its name, picture and category, so the order of the
    // given gifts decides which picture is shown.
    const [{ group, categories: category }] = members;
    return { name: group?.name ?? '', image: group?.image ?? '', category, gifts: members };
  });
  return sortByOrder(cards, ({ category }) => category?.priority);
}

/**
 * Returns a list of one gift, or an empty one for an item without an offering, so that flatMap
 * drops such items.
 */
function toGift({ productOffering, productCharacteristic }: GiftItem): BonusGift[] {
  if (!productOffering) return [];
  const { id, name = '', description, imageUrl, type, priority, categoryPrimary, channel } = productOffering;
  // For "a.webp,b.webp" the card gets the first picture and the gift's own page the second; a
  // missing part is replaced by the default picture.
  const [card, details] = split(imageUrl);
  const category = categoryPrimary?.name ?? '';
  // The web address may stand in any channel, so all are joined and the first entry named url is
  // taken; templateId is read from the first channel alone.
  const links = channel?.flatMap(({ characteristics }) => characteristics ?? []);
  // The characteristics are spread first, so a characteristic named id or price cannot replace the
  // fields set below it.
  return [
    {
      ...characteristicToObject(productCharacteristic),
      id,
      description,
      categories: { name: category, type: category, priority: finite(readOrder(categoryPrimary?.priority)) },
      group: { name, image: card || DEFAULT_GIFT_PICTURE },
      imageUrl: details || DEFAULT_GIFT_PICTURE,
      priorityGift: priority,
      type,
      templateId: characteristicToObject(channel?.[0]?.characteristics)['templateId'] ?? '',
      webUrl: links?.find((link) => link.name === 'url')?.value,
      price: { cost: readPrice(productOffering.productOfferingPrice?.[0]?.price?.taxIncludedAmount) ?? 0 },
    },
  ];
}

/**
 * Keeps a category's priority a real number: 3 stays 3, while NaN and the infinities become 0.
 */
function finite(order: number): number {
  return Number.isFinite(order) ? order : 0;
}
