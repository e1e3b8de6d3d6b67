import { operation, PlainRefusal, type Call } from '../operation.ts';
import type { Source } from '../state/identity.ts';

const json = { accept: /^application\/json$/ };

/** People prove who they are with the state app or with their bank. */
export const identityOperations = [
  operation({
    method: 'POST',
    path: '/diia/api/users/:user/deeplink',
    caller: 'anyone',
    headers: json,
    answer: (call) => {
      const { id, deeplink } = ask(call, 'DIIA');
      return { requestId: id, deeplink };
    },
  }),
  operation({
    method: 'POST',
    path: '/bankid/api/v1/deeplink',
    caller: 'anyone',
    headers: json,
    query: { processType: /^(NEW-SALE|PRP-TO-POP-MIGRATION)$/ },
    body: { userId: /\S/ },
    answer: (call) => {
      const { id, deeplink } = ask(call, 'BANK_ID');
      return { documentId: id, deeplink };
    },
  }),
  operation({
    method: 'GET',
    path: '/bankid/api/v1/webhook/document',
    caller: 'anyone',
    headers: { accept: /^\*\/\*$/ },
    query: { code: 'text', state: 'text' },
    answer: ({ query, operator }) => {
      if (operator.identity.fetchFromBank(query.code, query.state)) return {};
      throw new PlainRefusal(400, 'error.bankid.document.request');
    },
  }),
];

function ask({ operator, origin, app }: Call<unknown, unknown>, source: Source) {
  const { id } = operator.identity.ask(source, app);
  return { id, deeplink: `${origin}/identity/${id}` };
}
