/*
 * Sends a subscriber the offers that fit a place in the app, and handles the responses. The GET
 * puts the offer of a plan, built by offerOfPlan, before those built by personalOffer. The POST
 * finds the offer again by the code inside the qualification id. Open offers are kept on the
 * subscriber, in offeredPlan and offers, and a final answer removes them there, so the next GET no
 * longer contains them.
 */
import { elementsOf, screens, type PersonalOffer, type Place } from '../content/offer-elements.ts';
import { personalOffers } from '../content/offers.ts';
import { operation, Refusal, type Call } from '../operation.ts';
import { sendMessage } from '../state/messages.ts';
import { changePlan } from '../state/orders.ts';
import { planOf } from '../content/plans.ts';

export const interaction = '/interaction/api/partyInteractionManagement/v1/partyInteraction';
export const interactionDate = { startDateTime: 'text', endDateTime: 'text' } as const;
export const channel = [{ id: /^ZUZUDUDURI-APP$/ }] as const;

/** The shape of a response to an offer. */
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

/**
 * offerOfPlan sends this as the promotion's id and the POST compares the returned code with it, so
 * both must use the same constant.
 */
const planOffer = 'plan-offer';
/** These responses end an offer. After any other one it is sent again. */
const finalAnswers = [
  'AGREE_DETAIL',
  'CONFIRMED',
  'DISAGREE',
  'DISAGREE_DETAIL',
  'REFUSE_DETAIL',
  'REFUSE_SHORT',
];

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
    answer: (call) => {
      const { query, subscriber } = call;
      const context = query['characteristic[CONTEXT_PARAM_1]'];
      const { offeredPlan } = subscriber;
      // The plan is offered only in the TARIFF context, and only while offeredPlan is set.
      const plans = context === 'TARIFF' && offeredPlan ? [offerOfPlan(offeredPlan, call)] : [];
      // Only the part before the colon is used. It goes back as the key of the contact point in
      // each personal offer, while the offer of a plan has a fixed key.
      const [contactPoint] = query['characteristic[CONTACT_POINT]'].split(':');
      // An offer must still be open for this subscriber and belong to the place. The cast checks
      // nothing, but a context that is no known place simply matches no offer.
      const offers = personalOffers
        .filter(({ code, places }) => subscriber.offers.includes(code) && places.includes(context as Place))
        .map((offer) => personalOffer(offer, contactPoint, call));
      return {
        id: `offers-${context.toLowerCase()}`,
        promotionQualificationDateTime: new Date().toISOString(),
        promotionQualificationItem: [...plans, ...offers],
      };
    },
  }),
  operation({
    method: 'POST',
    path: interaction,
    profile: 'DUA',
    caller: 'subscriber',
    body: offerResponse,
    answer: (call) => {
      const { subscriber, body } = call;
      const [{ responseItemResult: result, responseDescription, promotionQualification }] =
        body.promotionQualificationResponseItem;
      // The code is the second part of the id, after the first colon. Without a colon it is
      // undefined, which matches no offer.
      const [, code] = promotionQualification.id.split(':');
      const isFinal = finalAnswers.includes(result);
      if (code === planOffer && subscriber.offeredPlan && isFinal) {
        // Only AGREE_DETAIL changes the plan; the other final answers just end the offer. The
        // change must come before the deletion, because it reads offeredPlan.
        if (result === 'AGREE_DETAIL') changePlan(subscriber, planOf(subscriber.offeredPlan));
        delete subscriber.offeredPlan;
      }
      const offer = personalOffers.find((each) => each.code === code);
      // A code that is not among the personal offers, such as that of the plan offer, needs
      // nothing more and is not recorded in offerAnswers.
      if (!offer) return {};
      // Collects the elements from all templates of the offer. Only their response types are read
      // below, so the language and the address passed here do not reach the app.
      const known = offer.templates.flatMap((template) => elementsOf(template, 'ua', ''));
      // A result that no element of this offer can send is refused before anything is stored.
      if (!known.some(({ response }) => response?.type === result)) {
        throw new Refusal(400, 'error.promotion.response.unknown');
      }
      // Answers that are not final are stored too, so one offer can have several entries.
      subscriber.offerAnswers.push({ offer: code, result, about: responseDescription ?? '' });
      // For a confirmed gift the description holds the recipient of the message. Without one the
      // answer is still recorded, but nothing is sent.
      if (result === 'CONFIRMED' && responseDescription) {
        sendMessage(responseDescription, `a gift from 0${subscriber.number}: ${offer.name?.en ?? code}`);
      }
      // This puts a new list in place of the old one. After an answer that is not final, the code
      // stays in it.
      if (isFinal) subscriber.offers = subscriber.offers.filter((each) => each !== code);
      return {};
    },
  }),
];

function personalOffer(
  { code, name, about, templates }: PersonalOffer,
  contactPoint: string,
  { language, address }: Pick<Call, 'language' | 'address'>,
) {
  // The priority is the position in personalOffers, not among the offers sent: the third one there
  // has priority 3 even if it is the only one in the answer.
  return {
    promotion: {
      id: code,
      name: name?.[language],
      description: about?.[language],
      characteristic: {
        campaignId: `campaign-${code}`,
        offerId: `offer-${code}`,
        offerPriority: personalOffers.findIndex((offer) => offer.code === code) + 1,
        duaContactPoints: [
          {
            key: contactPoint,
            templates: templates.map((template) => ({
              key: `${code}-${template.screen}`,
              placementObject: { key: screens[template.screen], name: template.screen },
              blocks: [{ elements: elementsOf(template, language, address) }],
            })),
          },
        ],
      },
    },
  };
}

/** The offer of a plan at its usual price, without a fee for the change. */
function offerOfPlan(code: string, { language, journey }: Pick<Call, 'language' | 'journey'>) {
  const plan = planOf(code);
  // A price set by the journey wins over that of the plan, even if it is 0.
  const price = journey.prices[code] ?? plan.price;
  const isUkrainian = language === 'ua';
  // The keys become the names of the elements below, so renaming one changes what the app
  // receives. The values are texts, prices included: with a price of 200 the first one is "100"
  // and the constant one "200".
  const texts = {
    offerHeader: isUkrainian ? 'Тільки для вас' : 'Just for you',
    offerTitle: isUkrainian ? 'Більше за ті самі гроші' : 'More for the same money',
    tariffName: plan.name[language],
    offerCode: plan.code,
    templateId: plan.code,
    offerPriority: '1',
    offerFirstPrice: String(price / 2),
    offerConstantPrice: String(price),
    offerFirstPriceText: isUkrainian ? 'Перші 4 тижні' : 'The first 4 weeks',
    offerConstantPriceText: isUkrainian ? 'Далі на 4 тижні' : 'Then per 4 weeks',
    okBtn: isUkrainian ? 'Погоджуюся' : 'I agree',
    cancelBtn: isUkrainian ? 'Не цікаво' : 'Not interested',
    offerAgreeHeader: isUkrainian ? 'Чудово!' : 'Great!',
    offerAgreeText: isUkrainian ? 'Новий тариф уже ваш.' : 'The new plan is yours.',
    offerCancelHeader: isUkrainian ? 'Гаразд' : 'All right',
    offerCancelText: isUkrainian ? 'Більше не пропонуватимемо.' : 'We will not offer it again.',
  };
  // The ids and the priority are fixed, as a subscriber has at most one offered plan at a time.
  // The plan itself is named only in the elements and the promotion's name.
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
