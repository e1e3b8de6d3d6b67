/*
 * Shows and edits the numbers linked to an owner. The state keeps numbers in national form, while
 * paths and answers carry the international one, so national and international convert between
 * them. Both PATCH operations read only the first entry of the patch, and each successful
 * operation answers with the whole record from account.
 */
import { jsonPatch, operation, Refusal } from '../operation.ts';
import { international, national, type Subscriber } from '../state/subscriber.ts';

const customer = '/customer/api/customerManagement';
const entry = { id: 'text', text: 'text', imageUrl: 'text' } as const;

export const linkedNumberOperations = [
  operation({
    method: 'GET',
    path: `${customer}/v3/customer/self`,
    profile: 'RELATED-PARTY',
    caller: 'owner',
    answer: ({ owner }) => account(owner),
  }),
  operation({
    method: 'PATCH',
    path: `${customer}/v3.1/customer/self`,
    profile: 'ADD-RELATED-PARTY',
    caller: 'owner',
    contentType: jsonPatch,
    query: { 'otp.value': 'text', 'otp.id': 'text', puk: 'text' },
    body: [{ op: /^add$/, path: /^\/related-phone\/-$/, value: entry }],
    answer: ({ owner, query, body, operator }) => {
      const { id, text, imageUrl } = body[0].value;
      const added = operator.subscribers.find(id);
      // These three checks come before the proof, so a request that fails here never reaches
      // codes.use.
      if (!added) return refuse('invalid.request');
      if (added === owner) return refuse('self.check');
      if (owner.linked.some(({ number }) => number === added.number)) return refuse('duplicate');
      const code = query['otp.value'];
      // A code that is valid for another number is not enough: what codes.use returns must be the
      // number being added.
      if (code && national(operator.codes.use(query['otp.id'], code) ?? '') !== added.number) {
        return refuse('otp.check');
      }
      // The PUK counts only when no code was sent. A code, once given, decides alone.
      if (!code && query.puk !== added.puk) return refuse('puk.check');
      owner.linked.push({ number: added.number, text, imageUrl, access: 'MA' });
      return account(owner);
    },
  }),
  operation({
    method: 'PATCH',
    path: `${customer}/v3.1/customer/self`,
    profile: 'RELATED-PARTY',
    caller: 'owner',
    contentType: jsonPatch,
    body: [{ op: /^(replace|remove)$/, path: /^\/(relatedParty\/380\d{9}|name)$/, 'value?': entry }],
    answer: ({ owner, body }) => {
      const { op, path, value } = body[0];
      // national gets the whole path, not just the digits at its end.
      const number = path === '/name' ? owner.number : national(path);
      const linked = owner.linked.find((other) => other.number === number);
      // The owner's own number is not in linked. It can therefore be renamed, but an attempt to
      // remove it ends here with 404.
      if (!linked && (op === 'remove' || number !== owner.number))
        throw new Refusal(404, 'error.customer.not.found');
      // Replacing changes the linked entry in place and keeps its access. The last branch is
      // reached only for the owner's own name.
      if (op === 'remove') owner.linked = owner.linked.filter((other) => other !== linked);
      else if (linked) Object.assign(linked, { text: value?.text, imageUrl: value?.imageUrl });
      else owner.name = value?.text ?? '';
      return account(owner);
    },
  }),
];

/** The owner's record. Its list of numbers contains his own, too. */
function account(owner: Subscriber) {
  return {
    id: international(owner.number),
    relatedParty: [
      { id: international(owner.number), text: owner.name, imageUrl: '', role: '' },
      ...owner.linked.map(({ number, text, imageUrl, access }) => ({
        id: international(number),
        text,
        imageUrl,
        role: access,
      })),
    ],
  };
}

/**
 * The return type never tells the compiler that the code after a refusal runs only if its check
 * has passed.
 */
function refuse(reason: string): never {
  throw new Refusal(400, `error.customer.add.rel.phone.${reason}`);
}
