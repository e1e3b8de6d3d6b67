import { operation, type Language } from '../operation.ts';
import { inDays } from '../state/dates.ts';
import { planOf, plans, type Plan } from '../state/plans.ts';

const product = '/product/api/product';
const channel = { 'channel.id': /^ZUZUDUDURI$/ };

/** The plan of a number and what belongs to it. */
export const productOperations = [
  operation({
    method: 'GET',
    path: product,
    profile: 'PRODUCT-INVENTORY.RATE-PLAN',
    caller: 'subscriber',
    headers: channel,
    query: { 'fields?': /^priceWithDiscount$/ },
    answer: ({ subscriber, language }) => {
      const plan = planOf(subscriber.plan);
      return {
        id: plan.code,
        name: plan.name[language],
        paymentSchema: plan.schema,
        productPrice: {
          price: { taxIncludedAmount: { value: plan.price, unit: 'UAH' } },
          recurringChargePeriod: plan.recurring.count,
          recurringChargeValue: plan.recurring.unit,
        },
        productCharacteristic: [
          { name: 'templateId', value: plan.code },
          { name: 'monthlyPackageActive', value: subscriber.counters.length > 0 },
          { name: 'monthlyPackageAvailable', value: true },
          { name: 'monthlyPackageEndDate', value: inDays(20) },
        ],
      };
    },
  }),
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
      return {
        ...subscriber.category,
        startDate: inDays(-900),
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
    answer: ({ query, language }) => {
      const plan = plans.find(({ code }) => code === query.id);
      const data = plan ? planRows(plan, language) : [];
      return { data: { templates: [{ type: 'DEFAULT', data }], productDescription: [] } };
    },
  }),
  operation({
    method: 'GET',
    path: '/qualification/api/productOfferingQualificationManagement/v1/productOfferingQualification/self',
    profile: 'SERVICES',
    caller: 'subscriber',
    headers: { channel: /^ZUZUDUDURI$/, schema: /^(PRP|POP)$/, 'marketing-category?': 'text' },
    answer: () => ({ productOfferingQualificationItem: [] }),
  }),
  operation({
    method: 'GET',
    path: '/subscription/api/subscriptions',
    caller: 'subscriber',
    query: { msisdn: /^380\d{9}$/ },
    answer: () => [],
  }),
];

/** What a plan gives, line by line. */
function planRows({ gigabytes, minutes, messages, roamingGigabytes }: Plan, language: Language) {
  const ua = language === 'ua';
  const rows = [
    { icon: 'data', title: ua ? 'Інтернет' : 'Internet', amount: gigabytes, unit: ua ? 'ГБ' : 'GB' },
    { icon: 'call', title: ua ? 'Дзвінки' : 'Calls', amount: minutes, unit: ua ? 'хв' : 'min' },
    { icon: 'sms', title: 'SMS', amount: messages, unit: 'SMS' },
    { icon: 'roaming', title: ua ? 'Роумінг' : 'Roaming', amount: roamingGigabytes, unit: ua ? 'ГБ' : 'GB' },
  ] as const;
  return rows
    .filter(({ amount }) => amount)
    .map(({ icon, title, amount, unit }, order) => ({
      iconDark: drawing(icon, 'white'),
      iconLight: drawing(icon, 'black'),
      title,
      shortTitle: title,
      description: '',
      value: amount === 'Unlimited' ? { amount: 'unlimited', unit: '' } : { amount: String(amount), unit },
      order,
    }));
}

const shapes = {
  data: 'M12 3a9 9 0 100 18 9 9 0 000-18M3 12h18M12 3c5 5 5 13 0 18M12 3c-5 5-5 13 0 18',
  call: 'M5 4h4l2 5-3 2a11 11 0 005 5l2-3 5 2v4a2 2 0 01-2 2A16 16 0 013 6a2 2 0 012-2',
  sms: 'M4 5h16v12H9l-5 4z',
  roaming: 'M3 13l18-8-7 16-3-6z',
} as const;

/** A small picture that travels inside its own address. */
function drawing(shape: keyof typeof shapes, colour: string): string {
  const style = `fill='none' stroke='${colour}' stroke-width='1.5' stroke-linejoin='round'`;
  const svg = `<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 24 24' ${style}><path d='${shapes[shape]}'/></svg>`;
  return `data:image/svg+xml,${encodeURIComponent(svg)}`;
}
