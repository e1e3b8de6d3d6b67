import { operation, type Language } from '../operation.ts';
import { changePlan } from '../state/orders.ts';
import { planOf } from '../state/plans.ts';

export const interaction = '/interaction/api/partyInteractionManagement/v1/partyInteraction';
export const interactionDate = { startDateTime: 'text', endDateTime: 'text' } as const;
export const channel = [{ id: /^ZUZUDUDURI-APP$/ }] as const;

/** What the subscriber did with an offer. */
export const offerResponse = {
  '@type': /^(dua)?[pP]romotionQualificationResponse$/,
  interactionDate,
  status: /^CLOSED$/,
  relatedParty: [{ id: /^380\d{9}$/, role: /^customer$/ }],
  channel,
  promotionQualificationResponseItem: [
    {
      responseItemResult: 'text',
      'responseDescription?': 'text',
      promotionQualification: { id: 'text', 'characteristic?': [{ name: 'text', value: 'any' }] },
    },
  ],
} as const;

const planOffer = 'plan-offer';

/** Personal offers, and what the subscriber answered to them. */
export const offerOperations = [
  operation({
    method: 'GET',
    path: '/qualification/api/promotionQualificationManagement/v1/promotionQualification',
    profile: 'DUA',
    caller: 'subscriber',
    query: {
      'channel.id': /^ZUZUDUDURI-APP$/,
      'relatedParty.id': /^380\d{9}$/,
      'characteristic[REQUEST_TYPE]': /^WEBSITE_TL$/,
      'characteristic[SESSION_ID]': /^$/,
      'characteristic[CONTEXT_PARAM_2]': /^\d+(\.\d+){3}$/,
      'characteristic[CONTEXT_PARAM_3]': /^(login|CHILD)$/,
      'characteristic[CONTACT_POINT]': /^[0-9a-f-]{36}:\d+$/,
      'characteristic[CONTEXT_PARAM_1]': /^[A-Z]+$/,
    },
    answer: ({ query, subscriber, language }) => {
      const context = query['characteristic[CONTEXT_PARAM_1]'];
      const { offeredPlan } = subscriber;
      return {
        id: `offers-${context.toLowerCase()}`,
        promotionQualificationDateTime: new Date().toISOString(),
        promotionQualificationItem:
          context === 'TARIFF' && offeredPlan ? [offerOfPlan(offeredPlan, language)] : [],
      };
    },
  }),
  operation({
    method: 'POST',
    path: interaction,
    profile: 'DUA',
    caller: 'subscriber',
    body: offerResponse,
    answer: ({ subscriber, body }) => {
      const [{ responseItemResult, promotionQualification }] = body.promotionQualificationResponseItem;
      const isFinal = ['AGREE_DETAIL', 'DISAGREE'].includes(responseItemResult);
      if (!promotionQualification.id.endsWith(planOffer) || !subscriber.offeredPlan || !isFinal) return {};
      if (responseItemResult === 'AGREE_DETAIL') changePlan(subscriber, planOf(subscriber.offeredPlan));
      delete subscriber.offeredPlan;
      return {};
    },
  }),
];

/** A plan at its usual price, without the fee of the change. */
function offerOfPlan(code: string, language: Language) {
  const plan = planOf(code);
  const isUkrainian = language === 'ua';
  const texts = {
    offerHeader: isUkrainian ? 'Тільки для вас' : 'Just for you',
    offerTitle: isUkrainian ? 'Більше за ті самі гроші' : 'More for the same money',
    tariffName: plan.name[language],
    offerCode: plan.code,
    templateId: plan.code,
    offerPriority: '1',
    offerFirstPrice: String(plan.price / 2),
    offerConstantPrice: String(plan.price),
    offerFirstPriceText: isUkrainian ? 'Перші 4 тижні' : 'The first 4 weeks',
    offerConstantPriceText: isUkrainian ? 'Далі на 4 тижні' : 'Then per 4 weeks',
    okBtn: isUkrainian ? 'Погоджуюся' : 'I agree',
    cancelBtn: isUkrainian ? 'Не цікаво' : 'Not interested',
    offerAgreeHeader: isUkrainian ? 'Чудово!' : 'Great!',
    offerAgreeText: isUkrainian ? 'Новий тариф уже ваш.' : 'The new plan is yours.',
    offerCancelHeader: isUkrainian ? 'Гаразд' : 'All right',
    offerCancelText: isUkrainian ? 'Більше не пропонуватимемо.' : 'We will not offer it again.',
  };
  return {
    promotion: {
      id: planOffer,
      name: plan.name[language],
      description: texts.offerTitle,
      characteristic: {
        campaignId: 'plan-campaign',
        offerId: 'plan-offer-1',
        offerPriority: 1,
        duaContactPoints: [
          {
            key: 'c0f5b88b-b9c0-6366-faa7-0ec87355ec1f',
            templates: [
              {
                key: 'plan-template',
                placementObject: { key: 'plan-card', name: 'plans' },
                blocks: [{ elements: Object.entries(texts).map(([name, value]) => ({ name, value })) }],
              },
            ],
          },
        ],
      },
    },
  };
}
