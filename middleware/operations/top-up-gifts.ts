/*
 * Offers the owner a gift for a further top-up and takes the answer to that offer. Both operations
 * work on the owner's topUpGift, the amount still to be paid in. The first builds the offer from
 * it, and the second deletes it on a refusal, after which the offer is an empty list.
 */
import { operation } from '../operation.ts';
import { interaction, offerResponse } from './offers.ts';

const gift = 'top-up-gift';

/** Offers a gift for another top-up. One that was refused is not offered again. */
export const topUpGiftOperations = [
  operation({
    method: 'GET',
    path: '/qualification/api/promotionQualificationManagement/v1/promotionQualification',
    profile: 'RTM',
    caller: 'owner',
    query: {
      profile: /^RTM$/,
      'relatedParty.id': /^380\d{9}$/,
      'channel.id': /^VERORAZ-TL-APP$/,
      'characteristic[amount]': /^\d+$/,
      'characteristic[CONTEXT_PARAM_2]': /^\d+(\.\d+){3}$/,
      'characteristic[CONTEXT_PARAM_3]': /^(login|child|other)$/,
    },
    // With a topUpGift of 100, the text asks for 100 UAH more and the button carries the same 100.
    // Without an amount the list of items is empty, which is no error. Any language but ua gets
    // the English texts.
    answer: ({ owner, language }) => {
      const { topUpGift } = owner;
      if (!topUpGift) return { promotionQualificationItem: [] };
      const isUkrainian = language === 'ua';
      return {
        promotionQualificationItem: [
          {
            id: gift,
            qualificationItemResult: 'QUALIFIED',
            promotion: {
              description: isUkrainian
                ? `Поповніть ще на ${topUpGift} грн і отримайте 5 ГБ у подарунок`
                : `Top up ${topUpGift} UAH more and get 5 GB as a gift`,
              characteristic: [
                { name: 'AGREE-BUTTON', value: topUpGift },
                {
                  name: 'AGREE-MESSAGE',
                  value: isUkrainian ? '5 ГБ уже ваші.' : 'The 5 GB are yours.',
                },
              ],
            },
          },
        ],
      };
    },
  }),
  operation({
    method: 'POST',
    path: interaction,
    profile: 'RTM',
    caller: 'subscriber',
    body: offerResponse,
    // Only the first item of the response counts. Any result other than REFUSE_DETAIL leaves the
    // gift in place, so it is offered again.
    answer: ({ owner, body }) => {
      const [{ responseItemResult }] = body.promotionQualificationResponseItem;
      if (responseItemResult === 'REFUSE_DETAIL') delete owner.topUpGift;
      return {};
    },
  }),
];
