/*
 * Turns the middleware's answer about personal offers into the offers that the app shows, and
 * builds what a later response has to repeat. For each item the templates of its first contact
 * point are read, one of them is chosen as the main one, and its elements become the texts and the
 * buttons of the offer. The two response builders and the small readers are also called on raw
 * items, without the mapping. Nothing is stored here, so each result depends on the arguments
 * alone.
 */
import { readPrice } from '../../core/common/readers';
import {
  DuaAnswer,
  DuaElement,
  DuaItem,
  DuaTemplate,
  RtmCharacteristic,
  RtmDetailsBlock,
  RtmInteractions,
  RtmOffer,
  RtmOffers,
} from '../../core/tables/offers';
import { RtmButton, RtmContactPoint, RtmPlacement, RtmResponseKey } from '../../core/tables/rtm';

/** How the middleware writes that an element has no value. */
const NOTHING = 'null';
/**
 * Element names that count as buttons. An element with another name ends up only among the texts.
 */
const BUTTONS: readonly string[] = Object.values(RtmButton);
const MAIN_PLACEMENTS: readonly string[] = [RtmPlacement.FRIENDS_GIFT_RTM_MAIN, RtmPlacement.QUICK_ACCESS];
const MAIN_ADDON_PLACEMENTS: readonly string[] = [RtmPlacement.ADDON_RTM_MAIN, RtmPlacement.AVAILABLE_ADDONS];

/** Offers without a usable template become null, so that the others keep their places. */
export function mapDuaToRtm(
  answer: DuaAnswer | null,
  contactPoint: RtmContactPoint,
  number?: string | null,
): RtmOffers | null {
  // Null stays null, while an answer without a list becomes offers with an empty list.
  if (!answer) return null;
  return {
    id: answer.id ?? '',
    promotionQualificationDateTime: answer.promotionQualificationDateTime,
    promotionQualificationItem: (answer.promotionQualificationItem ?? []).map((item) =>
      toOffer(item, answer.id, contactPoint, number),
    ),
  };
}

export function namesOffer(
  { promotionQualificationItem: items = [] }: DuaAnswer,
  campaignId: string,
): boolean {
  return items.some(({ promotion }) => promotion?.characteristic?.campaignId === campaignId);
}

export function templatesOf(item: DuaItem): readonly DuaTemplate[] {
  return item.promotion?.characteristic?.duaContactPoints?.[0]?.templates ?? [];
}

/**
 * Undefined means that there is no block, and such an offer is dropped. A block without elements
 * gives an empty list, and its offer is kept.
 */
export function elementsOf(template: DuaTemplate | undefined): readonly DuaElement[] | undefined {
  const block = template?.blocks?.[0];
  return block && (block.elements ?? []);
}

/** The id by which the middleware knows the offer, and the answer that it came with. */
export function buildResponseSendingId(item: DuaItem, answerId = ''): string {
  // With answer id `answer` and promotion id `promotion` this gives `answer:promotion`.
  return `${answerId}:${item.promotion?.id ?? ''}`;
}

/** What every response to the offer repeats, whichever of its templates was shown. */
export function buildResponseSendingConfig(item: DuaItem): Readonly<Record<string, string>> {
  const { campaignId = '', offerId = '', duaContactPoints } = item.promotion?.characteristic ?? {};
  const [template] = templatesOf(item);
  // `toCharacteristic` in the service replaces the propagation entry with the button's own flag,
  // or drops it if the button has none.
  return {
    [RtmResponseKey.CAMPAIGN]: campaignId,
    [RtmResponseKey.CONTACT_POINT]: duaContactPoints?.[0]?.key ?? '',
    [RtmResponseKey.TEMPLATE]: template?.key ?? '',
    [RtmResponseKey.PLACEMENT_OBJECT]: template?.placementObject?.key ?? '',
    [RtmResponseKey.OFFER_ID]: offerId,
    [RtmResponseKey.IS_PROPAGATED]: '',
  };
}

function toOffer(
  item: DuaItem,
  answerId: string | undefined,
  contactPoint: RtmContactPoint,
  number?: string | null,
): RtmOffer | null {
  const templates = templatesOf(item);
  const main = mainTemplate(templates, contactPoint);
  const elements = elementsOf(main);
  if (!elements) return null;
  const { id = '', name, description, characteristic = {} } = item.promotion ?? {};
  const { offerId, campaignId = '', offerPriority } = characteristic;
  // The ids and the priority come after the spread, so they win over elements of the same name. A
  // priority that `readPrice` cannot give becomes NaN.
  return {
    promotion: {
      id,
      name,
      description,
      campaignId,
      placementObjectName: main?.placementObject?.name,
      characteristic: {
        ...toCharacteristic(elements),
        offerId,
        campaignId,
        offerPriority: readPrice(offerPriority) ?? NaN,
      },
      interactionConfig: toInteractions(elements),
      responseConfig: {
        id: buildResponseSendingId(item, answerId),
        response: buildResponseSendingConfig(item),
        description: '',
        number,
      },
      additionalDetailsBlock: templates.length > 1 ? toDetailsBlocks(templates) : {},
    },
  };
}

function mainTemplate(
  templates: readonly DuaTemplate[],
  contactPoint: RtmContactPoint,
): DuaTemplate | undefined {
  // A single template is taken whatever its placement is. An empty list gives undefined.
  if (templates.length < 2) return templates[0];
  const placements = contactPoint === RtmContactPoint.ADDONS ? MAIN_ADDON_PLACEMENTS : MAIN_PLACEMENTS;
  // The order of the templates decides, not that of the placements. Without a match the whole
  // offer becomes null.
  return templates.find(({ placementObject }) => placements.includes(placementObject?.key ?? ''));
}

function toDetailsBlocks(templates: readonly DuaTemplate[]): Record<string, RtmDetailsBlock> {
  const blocks: Record<string, RtmDetailsBlock> = {};
  for (const template of templates) {
    const elements = elementsOf(template);
    const { key: placementObjectKey, name: placementObjectName } = template.placementObject ?? {};
    if (!elements || !placementObjectKey) continue;
    // If two templates share a placement key, the later one replaces the earlier.
    blocks[placementObjectKey] = {
      characteristic: toCharacteristic(elements),
      interactionConfig: toInteractions(elements),
      templateKey: template.key,
      placementObjectKey,
      placementObjectName,
    };
  }
  return blocks;
}

function toCharacteristic(elements: readonly DuaElement[]): RtmCharacteristic {
  // Of two elements with the same name the last one wins.
  return Object.fromEntries(withValue(elements).map(({ name, value }) => [name, value]));
}

function toInteractions(elements: readonly DuaElement[]): RtmInteractions {
  // A button needs a value other than `NOTHING` to appear, even if it has a response.
  return Object.fromEntries(
    withValue(elements)
      .filter(({ name }) => BUTTONS.includes(name))
      .map(({ name, response }) => [name, { result: response?.type, isPropagated: response?.isPropagated }]),
  );
}

function withValue(elements: readonly DuaElement[]): DuaElement[] {
  // Only the text `null` is dropped. An empty or missing value stays.
  return elements.filter(({ value }) => value !== NOTHING);
}
