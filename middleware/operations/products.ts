/*
 * Describes the subscriber's number as a product, with its plan, schema and category, and answers
 * text templates by their id. Both depend on the language of the call, and templates also get the
 * journey's prices.
 */
import { templateOf } from '../content/templates.ts';
import { operation } from '../operation.ts';
import { planOf } from '../content/plans.ts';

const product = '/product/api/product';
const channel = { 'channel.id': /^ZUZUDUDURI$/ };

/** What kind of customer a number is, and what is written about products. */
export const productOperations = [
  operation({
    method: 'GET',
    path: product,
    profile: 'MARKETING-CATEGORY',
    caller: 'subscriber',
    headers: channel,
    answer: ({ subscriber, language }) => {
      const plan = planOf(subscriber.plan);
      const characteristics = {
        schema: subscriber.schema,
        ratePlanCode: plan.code,
        ratePlanName: plan.name[language],
        taxGroup: '1',
        iccid: subscriber.iccid,
        email: subscriber.email,
        creditLimit: String(subscriber.creditLimit),
        language: 'uk',
      };
      // The category is spread first, so the start date and the characteristics win over fields of
      // the same name in it. Each entry of the object above becomes a pair of name and value, in
      // the order written there.
      return {
        ...subscriber.category,
        startDate: subscriber.since,
        productCharacteristic: Object.entries(characteristics).map(([name, value]) => ({ name, value })),
      };
    },
  }),
  operation({
    method: 'GET',
    path: '/entity/api/functions/MYTL-TEMPLATE',
    profile: 'MYTL-TEMPLATE',
    caller: 'anyone',
    query: { id: 'text' },
    answer: ({ query, language, address, journey }) =>
      templateOf(query.id, language, address, journey.prices),
  }),
];
