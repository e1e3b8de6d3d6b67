/*
 * Lists the gifts that bonuses can buy, takes the order for one, and reports the history of the
 * balance and the promo codes received. The list and the order work out the price in the same way,
 * with a price from the journey ahead of the gift's own, so that the app is charged what it was
 * shown. An order passes its checks first and then goes to accept, with the exchange itself as a
 * function to be carried out.
 */
import { gifts, giftTemplateIdOf, type Gift } from '../content/gifts.ts';
import { operation, Refusal } from '../operation.ts';
import { exchange, restEnd } from '../state/bonuses.ts';
import { international } from '../state/subscriber.ts';
import { interaction } from './offers.ts';
import { accept, orderedNumber, orders } from './orders.ts';

const qualification =
  '/qualification/api/productOfferingQualificationManagement/v1/productOfferingQualification';
const moment = /^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d\.\d{3}Z$/;

/** Everything about bonuses: the gifts, the balance and its history. */
export const bonusOperations = [
  operation({
    method: 'GET',
    path: `${qualification}/self`,
    profile: 'GIFTS',
    caller: 'subscriber',
    query: { bonusQuantity: /^\d*$/ },
    // Priorities start at 1 and follow the order of the gifts array. A category takes the place of
    // its first gift: with categories A, A, B the gifts get the category priorities 1, 1 and 3.
    // Categories are compared by reference, so gifts of one category have to share the same
    // object.
    answer: ({ language, address, journey }) => ({
      productOfferingQualificationItem: gifts.map((gift, index) => ({
        productOffering: {
          id: gift.code,
          name: gift.name[language],
          description: gift.about[language],
          imageUrl: pictures(gift, address),
          type: gift.isPartner ? 'PARTNER_REWARD' : 'SIMPLE_REWARD',
          priority: index + 1,
          categoryPrimary: {
            name: gift.category[language],
            priority: gifts.findIndex(({ category }) => category === gift.category) + 1,
          },
          channel: [
            { characteristics: [{ name: 'templateId', value: giftTemplateIdOf(gift) }] },
            ...(gift.url ? [{ characteristics: [{ name: 'url', value: gift.url }] }] : []),
          ],
          productOfferingPrice: [{ price: { taxIncludedAmount: journey.prices[gift.code] ?? gift.price } }],
        },
        productCharacteristic: [{ name: 'name', value: gift.about[language] }],
      })),
    }),
  }),
  operation({
    method: 'POST',
    path: orders,
    profile: 'ORDER-GIFT',
    caller: 'subscriber',
    headers: { channel: /^ZUZUDUDURI-APP$/, accept: /^application\/json$/ },
    body: {
      serviceSpecification: { id: /^ORDER-GIFT$/ },
      state: /^active$/,
      relatedParty: orderedNumber,
      serviceCharacteristic: [{ name: /^giftCode$/, value: 'text' }],
    },
    answer: (call) => {
      const { subscriber, body, journey, operator } = call;
      const gift = gifts.find(({ code }) => code === body.serviceCharacteristic[0].value);
      // Partner gifts appear in the list but can't be ordered here; they get the same refusal as
      // an unknown code.
      if (!gift || gift.isPartner) throw new Refusal(400, 'error.activation.product.not.available');
      const blockEndDate = restEnd(gift, subscriber);
      // Checked before the balance, so a gift that is still blocked is reported as such even if
      // there are too few bonuses as well.
      if (blockEndDate) throw new Refusal(400, 'error.activation.order.gift.blocked', '', { blockEndDate });
      const price = journey.prices[gift.code] ?? gift.price;
      // Bonuses that are already held don't count as available: with a balance of 100, 60 held and
      // a price of 50, only 40 are left and the order is refused. A balance of null counts as 0.
      if ((subscriber.bonuses ?? 0) - operator.events.heldBonuses(subscriber.number) < price) {
        throw new Refusal(400, 'error.activation.balance.insufficient');
      }
      return accept(call, {
        code: gift.code,
        id: body.relatedParty[0].id,
        // The copy carries the price that was checked above, so the exchange can't use another one
        // than the order.
        carryOut: () => exchange(subscriber, { ...gift, price }),
        isQuick: true,
        bonuses: price,
      });
    },
  }),
  operation({
    method: 'GET',
    path: interaction,
    profile: 'BONUS-HISTORY',
    caller: 'subscriber',
    query: {
      historyDateFrom: moment,
      historyDateTo: moment,
      historyPageSize: /^175$/,
      historyPageNumber: /^1$/,
      historySortOrder: /^Asc$/,
      profile: /^BONUS-HISTORY$/,
    },
    // The times are compared as strings, which is correct only because they are in one fixed-width
    // UTC form; entries in bonusChanges have to keep to that form too. Both ends of the period are
    // included.
    answer: ({ subscriber, query, language }) => ({
      interactionItem: subscriber.bonusChanges
        .filter(({ at }) => query.historyDateFrom <= at && at <= query.historyDateTo)
        .map(({ at, amount, name, about }) => ({
          itemDate: at,
          amount,
          name: name[language],
          description: about?.[language] ?? '',
          changeType: '',
          imageUrl: '',
        })),
    }),
  }),
  operation({
    method: 'GET',
    // the apostrophe really is part of the address
    path: `${qualification}/:number`,
    profile: 'PROMO-CODES',
    caller: 'subscriber',
    answer: ({ subscriber, params, language, address }) => {
      // Only the subscriber's own number is answered, for example 380000000001 followed by the
      // apostrophe.
      if (params['number'] !== `${international(subscriber.number)}'`) {
        throw new Refusal(403, 'error.accessDenied');
      }
      return {
        productOfferingQualificationItem: subscriber.promoCodes.flatMap(({ gift: code, ...received }) => {
          const gift = gifts.find((other) => other.code === code);
          // A promo code whose gift is no longer in the list is left out: flatMap turns the empty
          // array into nothing.
          if (!gift) return [];
          return {
            product: {
              id: `${code}-${received.code}`,
              name: gift.name[language],
              description: gift.about[language],
              href: gift.url ?? '',
              productCharacteristics: [
                { name: 'giftPromoCode', value: received.code },
                { name: 'imageUrl', value: pictures(gift, address) },
                ...(received.until ? [{ name: 'expirationDate', value: received.until }] : []),
              ],
              channel: [{ characteristics: [{ name: 'templateId', value: giftTemplateIdOf(gift) }] }],
              productPrice: { price: { taxIncludedAmount: { value: gift.price, unit: '' } } },
            },
          };
        }),
      };
    },
  }),
];

/** The two pictures of a gift: for its card and for its page. */
function pictures({ icon }: Gift, address: string): string {
  // Both places get the same file, so an icon named tea gives the address of tea.cover.svg twice,
  // with a comma and no space between.
  const cover = `${address}/pictures/${icon}.cover.svg`;
  return `${cover},${cover}`;
}
