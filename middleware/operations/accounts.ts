/*
 * Answers questions about the accounts, numbers and roles of a contract, and changes names and
 * roles in place, so that the next request sees them. Lists start from the accounts of the
 * signed-in owner, are filtered, counted for a header and only then cut into pages. Subscribers
 * are looked up through the operator where an account holds just their numbers. The table of roles
 * supplies ids, texts and, by its order, the rank of each role.
 */
import { jsonPatch, operation, Refusal } from '../operation.ts';
import { international, type Role } from '../state/subscriber.ts';
import { planOf } from '../content/plans.ts';

/**
 * Several operations share this address and even the method, so only their profiles tell them
 * apart.
 */
const customer = '/customer/api/customerManagement/v3/customer';
/**
 * The list of numbers admits no `limit` but 100 in its query and cuts by this constant, so the two
 * must change together.
 */
const pageSize = 100;

/** The roles of a contract's numbers, the highest first. */
const roles: readonly { id: string; role: Role; ua: [string, string]; en: [string, string] }[] = [
  {
    id: '1',
    role: 'Contract Administrator',
    ua: ['Адміністратор договору', 'Бачить і змінює все за договором'],
    en: ['Contract administrator', 'Sees and changes everything under the contract'],
  },
  {
    id: '2',
    role: 'PA Administrator',
    ua: ['Адміністратор рахунку', 'Керує номерами свого рахунку'],
    en: ['Account administrator', 'Manages the numbers of one account'],
  },
  {
    id: '3',
    role: 'Number Administrator',
    ua: ['Адміністратор номера', 'Керує лише своїм номером'],
    en: ['Number administrator', 'Manages only one number'],
  },
  {
    id: '4',
    role: 'User',
    ua: ['Користувач', 'Бачить свій номер, але нічого не змінює'],
    en: ['User', 'Sees the number but changes nothing'],
  },
  {
    id: '5',
    role: 'No access to My Tarnello',
    ua: ['Без доступу', 'Не може заходити до застосунку'],
    en: ['No access', 'Cannot sign in to the app'],
  },
];

/** Everything about postpaid contracts: their accounts, numbers and roles. */
export const accountOperations = [
  operation({
    method: 'GET',
    path: `${customer}/self`,
    profile: 'GET-BILLING-LIST',
    caller: 'owner',
    query: { 'limit?': /^\d+$/, 'offset?': /^\d+$/, 'sort?': /^[+ ]$/, 'account?': /^\d{12}$/ },
    answer: ({ owner, query, setHeader }) => {
      const offset = Number(query.offset ?? 0);
      // Without an `account` in the query each id is compared with itself, so all accounts stay.
      const found = owner.accounts.filter(({ id }) => id === (query.account ?? id));
      // This is the total before paging: of 250 accounts, offset 200 without a limit returns 50,
      // but the header says 250.
      setHeader('x-total-count', String(found.length));
      return {
        account: found.slice(offset, offset + Number(query.limit ?? pageSize)).map(({ id }) => ({ id })),
      };
    },
  }),
  operation({
    method: 'GET',
    path: customer,
    profile: 'GET-FILTERED-BILLING-ACCOUNT-TAGS',
    caller: 'owner',
    query: {
      'account.id': /^\d{12}$/,
      limit: /^100$/,
      offset: /^\d+$/,
      sort: /^[+ ]msisdn$/,
      fields: /^description$/,
      'msisdn?': /^380\d+\*?$/,
    },
    answer: ({ owner, query, operator, setHeader }) => {
      // The search covers the owner's own accounts only. Another id gives an empty list, not an
      // error.
      const { numbers = [] } = owner.accounts.find(({ id }) => id === query['account.id']) ?? {};
      const searched = query.msisdn ?? '*';
      // A star at the end searches by prefix: `38050*` finds each number that starts with `38050`.
      // No search counts as `*`, whose empty prefix fits everything; without a star the whole
      // number must match.
      const isFound = (number: string) =>
        searched.endsWith('*') ? number.startsWith(searched.slice(0, -1)) : number === searched;
      // `filter` has made a new array, so sorting does not disturb the order within the account.
      const found = numbers.filter((number) => isFound(international(number))).sort();
      setHeader('x-total-count', String(found.length));
      setHeader(
        'link',
        query.msisdn ? `<${customer}?msisdn=${query.msisdn}>; rel="self"` : `<${customer}>; rel="self"`,
      );
      const offset = Number(query.offset);
      return found.slice(offset, offset + pageSize).flatMap((number) => {
        const subscriber = operator.subscribers.find(number);
        // A number without a subscriber is left out of the page, though the total above includes
        // it.
        if (!subscriber) return [];
        const plan = planOf(subscriber.plan);
        return {
          relatedParty: [
            {
              id: international(number),
              characterictics: [
                { name: 'subscriberName', value: subscriber.name },
                { name: 'iccid', value: subscriber.iccid },
                { name: 'ratePlanName', value: plan.name.ua },
                { name: 'ratePlanCode', value: plan.code },
              ],
              partyRole: { characteristic: [{ name: 'order', value: orderOf(subscriber.role) }] },
            },
          ],
        };
      });
    },
  }),
  operation({
    method: 'PATCH',
    path: `${customer}/self`,
    profile: 'B2B-CHARACTERISTIC',
    caller: 'owner',
    contentType: jsonPatch,
    headers: { channel: /^RORADOZIDU-VIZ$/, accept: /^application\/json$/ },
    query: { childMsisdn: /^380\d{9}$/ },
    body: [
      {
        op: /^(add|replace)$/,
        path: /^\/characteristic\/-$/,
        value: { name: /^MYTL:B2B:SUBSCRIBER-NAME$/, value: 'text' },
      },
    ],
    answer: ({ owner, query, body, operator }) => {
      const renamed = operator.subscribers.find(query.childMsisdn);
      // Accounts hold numbers in the subscriber's own form, so `renamed.number` is compared and
      // not the `380…` of the query.
      const isOwn = owner.accounts.some(({ numbers }) => !!renamed && numbers.includes(renamed.number));
      // An unknown number, one outside the owner's accounts and an owner with the role `User` all
      // get the same 403.
      if (!renamed || !isOwn || owner.role === 'User') throw new Refusal(403, 'error.accessDenied');
      const { op, value } = body[0];
      // `add` needs a subscriber without a name, `replace` one with a name. For `replace` on an
      // empty name, `false !== true` holds and the request is refused.
      if ((op === 'add') !== !renamed.name) throw new Refusal(400, 'error.customer.invalid.characteristic');
      renamed.name = value.value;
      return {};
    },
  }),
  operation({
    method: 'GET',
    path: '/entity/api/functions/MYTL-ROLES',
    profile: 'MYTL-ROLES',
    caller: 'owner',
    answer: ({ language }) => ({
      roles: roles.map((entry) => ({
        id: entry.id,
        role: entry.role,
        name: entry[language][0],
        description: entry[language][1],
        order: Number(orderOf(entry.role)),
      })),
    }),
  }),
  operation({
    method: 'GET',
    path: `${customer}/self`,
    profile: 'ROLE-CORP-MSISDN',
    caller: 'subscriber',
    answer: ({ subscriber, language }) => {
      // A role that the table lacks gets empty texts instead of an error.
      const [name, description] = roles.find(({ role }) => role === subscriber.role)?.[language] ?? ['', ''];
      return {
        id: international(subscriber.number),
        name: subscriber.role,
        characteristic: [
          { name: 'value', value: name },
          { name: 'description', value: description },
          { name: 'order', value: orderOf(subscriber.role) },
        ],
      };
    },
  }),
  operation({
    method: 'PATCH',
    path: `${customer}/self`,
    profile: 'ROLE-CORP-MSISDN',
    caller: 'subscriber',
    contentType: jsonPatch,
    body: [{ op: /^replace$/, path: /^\/accessRole$/, value: { name: /^accessRole$/, value: /^[1-5]$/ } }],
    answer: ({ subscriber, body }) => {
      // The contract lets only the digits 1 to 5 through, and each is an id in the table. If an
      // entry were removed, its digit would leave the role unchanged.
      subscriber.role = roles.find(({ id }) => id === body[0].value.value)?.role ?? subscriber.role;
      return { id: international(subscriber.number) };
    },
  }),
];

/** Higher roles have higher orders. */
function orderOf(role: Role): string {
  const index = roles.findIndex((entry) => entry.role === role);
  // The rank follows from the position: of five roles, the first has index 0 and order 5, the last
  // index 4 and order 1. Reordering the table therefore changes what the app is told.
  return String(roles.length - Math.max(index, 0));
}
