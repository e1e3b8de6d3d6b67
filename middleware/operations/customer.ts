/*
 * Answers several unrelated requests about a number, all at the same address, where the method and
 * the profile tell them apart. The reading operations look at the subscriber, while the PATCH
 * operations are for the owner and change his links or push tokens.
 */
import { jsonPatch, operation } from '../operation.ts';
import { inDays } from '../state/dates.ts';

const customer = '/customer/api/customerManagement/v3/customer';

/** Other data about a number. */
export const customerOperations = [
  operation({
    method: 'GET',
    path: `${customer}/self`,
    profile: 'MSISDN-REGISTRATION',
    caller: 'subscriber',
    // This answer is an array with one element, whereas the dates and the PUK come as a bare
    // object; the shapes are not interchangeable.
    answer: ({ subscriber }) => [{ status: subscriber.isRegistered ? 'REGISTERED' : 'NOT_REGISTERED' }],
  }),
  operation({
    method: 'GET',
    path: `${customer}/self`,
    profile: 'SERVICE-DATES',
    caller: 'subscriber',
    query: { paymentMethod: /^(PRP|POP)$/ },
    // The activation date is stored, but activeTill is not: each request works it out afresh with
    // inDays(365).
    answer: ({ subscriber }) => ({
      characteristic: [
        { name: 'activationDate', value: subscriber.since },
        { name: 'activeTill', value: inDays(365) },
      ],
    }),
  }),
  operation({
    method: 'GET',
    path: `${customer}/self`,
    profile: 'PUK',
    caller: 'subscriber',
    answer: ({ subscriber }) => ({ characteristic: [{ name: 'PUK1', value: subscriber.puk }] }),
  }),
  operation({
    method: 'GET',
    path: `${customer}/self`,
    profile: 'ADDITIONAL-AGREEMENT',
    caller: 'subscriber',
    // Without an agreement the answer is an empty array, not an element that says 'false'.
    answer: ({ subscriber: { agreement } }) =>
      agreement
        ? [
            {
              characteristic: [
                { name: 'additionalAgreementEnabled', value: 'true' },
                { name: 'additionalAgreementName', value: agreement.name },
                { name: 'additionalAgreementEndDate', value: agreement.end },
              ],
            },
          ]
        : [],
  }),
  operation({
    method: 'PATCH',
    path: `${customer}/self`,
    profile: 'PARENT-CONNECTIONS',
    caller: 'owner',
    contentType: jsonPatch,
    body: [{ op: /^remove$/, path: /^\/parentRelatedParty(\/\w+)?$/ }],
    // The link is removed as a whole, whether or not the path names a part of it.
    answer: ({ owner, operator }) => {
      operator.subscribers.unlink(owner.number);
      return [];
    },
  }),
  operation({
    method: 'PATCH',
    path: `${customer}/self`,
    profile: 'MYTL-PUSH-ID',
    caller: 'owner',
    contentType: jsonPatch,
    body: [
      {
        op: /^(add|replace|remove)$/,
        path: /^\/characteristic\/-$/,
        value: { name: /^REGISTRATION-TOKEN:ZUZUDUDURI-APP:\S+$/, value: 'text' },
      },
    ],
    answer: ({ owner, body }) => {
      const { name, value } = body[0].value;
      // The third part of the name is the key: REGISTRATION-TOKEN:ZUZUDUDURI-APP:abc stores the
      // value under abc. A later request with the same key overwrites it.
      owner.pushTokens[name.split(':')[2]] = value;
      return {};
    },
  }),
];
