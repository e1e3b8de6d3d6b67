/*
 * Shows a subscriber's plan, offers others and accepts the change to one of them. Prices for a
 * change can be set by the journey, so both the offers and the order pass plans through
 * withChangeAt. An order is checked here for the plan and the balance, then handed to accept,
 * which checks the number and the role and decides when the change is carried out.
 */
import { operation, Refusal } from '../operation.ts';
import { canPay, changePlan, ownPlan } from '../state/orders.ts';
import { accept, orderedNumber, orders } from './orders.ts';
import { plans } from '../content/plans.ts';
import type { Plan } from '../tables/plan.ts';
import type { Prices } from '../tables/prices.ts';
import type { Language } from '../tables/text.ts';

const inHryvnias = (value: number) => ({ taxIncludedAmount: { value, unit: 'UAH' } });

/** The plan of a number, the plans it can have instead, and the change. */
export const planOperations = [
  operation({
    method: 'GET',
    path: '/product/api/product',
    profile: 'PRODUCT-INVENTORY.RATE-PLAN',
    caller: 'subscriber',
    headers: { 'channel.id': /^ZUZUDUDURI$/ },
    query: { 'fields?': /^priceWithDiscount$/ },
    answer: ({ subscriber, query, language, journey }) => {
      const plan = ownPlan(subscriber, journey.prices);
      // The full price is tied to one plan code. After a change to another plan the codes differ,
      // and that plan's discount shows again.
      const discount = subscriber.fullPricePlan === plan.code ? undefined : plan.discount;
      return {
        id: plan.code,
        name: plan.name[language],
        paymentSchema: plan.schema,
        productPrice: {
          price: inHryvnias(plan.price),
          ...(query.fields && discount && { priceWithDiscount: inHryvnias(discount.price) }),
          recurringChargePeriod: plan.recurring.count,
          recurringChargeValue: plan.recurring.unit,
        },
        productCharacteristic: [
          { name: 'templateId', value: plan.code },
          { name: 'priority', value: placeOf(plan) },
          { name: 'monthlyPackageActive', value: subscriber.package === 'active' },
          { name: 'monthlyPackageAvailable', value: subscriber.package !== 'unavailable' },
          { name: 'monthlyPackageEndDate', value: subscriber.packageEnd },
        ],
      };
    },
  }),
  operation({
    method: 'GET',
    path: '/qualification/api/productOfferingQualificationManagement/v1/productOfferingQualification/self',
    profile: 'PRODUCT-OFFERING.AVAILABLE-RATE-PLAN',
    caller: 'anyone',
    query: {
      processType: /^(RATE-PLAN-SWAP|prp-to-pop-migration|new-sale)$/,
      'paymentSchema?': /^(PRP|POP)$/,
    },
    answer: ({ query, token, language, journey }) => {
      // A new sale offers all plans and needs no token. The other two processes need a subscriber
      // and leave out the plan that they have. A swap takes the schema from the query, while a
      // migration looks for POP whatever the query says.
      const offered = plans.filter((plan) => {
        if (query.processType === 'new-sale') return true;
        if (!token?.subscriber) throw new Refusal(401, 'invalid_token');
        const schema = query.processType === 'RATE-PLAN-SWAP' ? query.paymentSchema : 'POP';
        return plan.schema === schema && plan.code !== token.subscriber.plan;
      });
      return [
        {
          productOfferingQualificationItem: offered.map((plan) => ({
            product: offeredPlan(withChangeAt(plan, journey.prices), language),
          })),
        },
      ];
    },
  }),
  operation({
    method: 'POST',
    path: orders,
    profile: 'TARIFF-PLAN-CHANGE',
    caller: 'subscriber',
    headers: { channel: /^ZUZUDUDURI-APP$/ },
    body: {
      relatedParty: orderedNumber,
      serviceCharacteristic: [{ name: /^(TARGET_TARIFF_PLAN_CODE|SALE_POINT_CODE)$/, value: 'text' }],
      serviceSpecification: { id: /^TARIFF-PLAN-CHANGE$/ },
      state: /^active$/,
    },
    answer: (call) => {
      const { subscriber, body, journey } = call;
      // Searched by name, since the list may also hold a SALE_POINT_CODE, in any place. If the
      // target is missing, no plan is found and the order is refused below.
      const code = body.serviceCharacteristic.find(({ name }) => name === 'TARGET_TARIFF_PLAN_CODE')?.value;
      const wanted = plans.find((offered) => offered.code === code);
      // An unknown plan, one of the other schema and the present plan all get the same refusal.
      if (!wanted || wanted.schema !== subscriber.schema || wanted.code === subscriber.plan) {
        throw new Refusal(400, 'error.activation.product.not.available');
      }
      // Has to come before the balance check, so that the price checked is the one that changePlan
      // receives. With a table price of 50 and a journey price of 20, both work with 20.
      const plan = withChangeAt(wanted, journey.prices);
      if (!canPay(subscriber, plan.transferPrice)) {
        throw new Refusal(400, 'error.activation.balance.insufficient');
      }
      return accept(call, {
        code: plan.code,
        id: body.relatedParty[0].id,
        // Not run here: accept wraps it into the event that it starts. The balance was checked
        // earlier, when the order came in.
        carryOut: () => changePlan(subscriber, plan),
      });
    },
  }),
];

/** The plan with the price that this journey has set for the change to it. */
function withChangeAt(plan: Plan, prices: Prices): Plan {
  // Spreads into a new object, so the shared table of plans keeps its price. A journey price of 0
  // counts as set, because ?? falls back only on null or undefined.
  return { ...plan, transferPrice: prices[plan.code] ?? plan.transferPrice };
}

/**
 * Counts from 1 in the order of the plans table, so moving a plan there changes its priority. The
 * first plan gives '1', and a code that is not in the table would give '0'.
 */
function placeOf({ code }: Plan): string {
  return String(plans.findIndex((plan) => plan.code === code) + 1);
}

/** The plan as an offer. The app tells its prices apart by their order. */
function offeredPlan(plan: Plan, language: Language) {
  const recurring = {
    recurringChargePeriod: plan.recurring.count,
    recurringChargeValue: plan.recurring.unit,
  };
  // The discount is optional and therefore comes last: when it is missing, the transfer and
  // recurrent prices keep their places.
  const { discount } = plan;
  return {
    id: plan.code,
    name: plan.name[language],
    paymentSchema: plan.schema,
    productPrice: [
      { priceType: 'transfer', price: inHryvnias(plan.transferPrice) },
      { priceType: 'recurrent', price: inHryvnias(plan.price), ...recurring },
      ...(discount
        ? [{ priceType: 'discount', price: inHryvnias(discount.price), monthPeriod: discount.periods }]
        : []),
    ],
    productCharacteristic: [
      { name: 'templateId', value: plan.code },
      { name: 'priority', value: placeOf(plan) },
      { name: 'isAllowedPrpToPop', value: plan.schema === 'POP' ? 'true' : '' },
      { name: 'isAllowedForNewSale', value: plan.isForOwnCustomers ? '' : 'true' },
    ],
  };
}
