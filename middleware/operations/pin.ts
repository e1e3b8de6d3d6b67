/*
 * Tells whether an owner has a PIN, compares one, and sets or removes it. The two GET operations
 * share a path and differ by profile. PINs are handled as digests of 64 hex digits and compared as
 * they stand. A change goes through prove first, except when a forgotten PIN is being set anew.
 */
import { jsonPatch, operation, Refusal, type Call } from '../operation.ts';
import { national, type Subscriber } from '../state/subscriber.ts';

const customer = '/customer/api/customerManagement/v3/customer/:id';
const digest = /^[0-9a-f]{64}$/;

interface Proof {
  readonly currentPin?: string;
  readonly otpId?: string;
  readonly otpValue?: string;
}

export const pinOperations = [
  operation({
    method: 'GET',
    path: customer,
    profile: 'MYTL-APP-PIN',
    caller: 'owner',
    query: { currentPin: /^$/ },
    answer: ({ owner }) => [{ characteristic: [{ name: 'pinIsPresent', value: String(!!owner.pin) }] }],
  }),
  operation({
    method: 'GET',
    path: customer,
    profile: 'CHECK-MYTL-APP-PIN',
    caller: 'owner',
    query: { currentPin: digest },
    // Without a stored PIN nothing equals the digest, so both values are 'false'.
    answer: ({ owner, query }) => [
      {
        characteristic: [
          { name: 'pinIsPresent', value: String(!!owner.pin) },
          { name: 'pinIsMatch', value: String(owner.pin === query.currentPin) },
        ],
      },
    ],
  }),
  operation({
    method: 'PATCH',
    path: customer,
    profile: 'MYTL-APP-PIN',
    caller: 'owner',
    contentType: jsonPatch,
    query: { 'currentPin?': digest, 'otpId?': 'text', 'otpValue?': 'text' },
    body: [
      {
        op: /^(add|replace|remove)$/,
        path: /^\/characteristic\/-$/,
        value: { name: /^MYTL-APP-PIN$/, value: /^([0-9a-f]{64})?$/ },
      },
    ],
    answer: ({ owner, query, body, operator }) => {
      const { op, value } = body[0];
      // The flag frees only 'add'. Replacing and removing need proof even while it is set.
      const isFree = op === 'add' && owner.isPinForgotten;
      if (!isFree) prove(owner, query, operator);
      // Must follow the check above, which reads the old flag. Removing without the current PIN
      // means that a code was the proof, so the flag is set and the next 'add' needs none. That
      // 'add' clears it again.
      owner.isPinForgotten = op === 'remove' && !query.currentPin;
      owner.pin = op === 'remove' ? undefined : value.value;
      return { characteristic: [value] };
    },
  }),
];

/** Refuses to change a PIN without the present one, or a code that was sent to the owner. */
function prove(owner: Subscriber, proof: Proof, { codes }: Call['operator']): void {
  // A PIN that is given decides alone: if it is wrong, the code is not tried.
  if (proof.currentPin) {
    if (proof.currentPin !== owner.pin) throw new Refusal(400, 'error.customer.pin.wrong');
    return;
  }
  const receiver = codes.use(proof.otpId ?? '', proof.otpValue ?? '');
  // The code must have gone to this owner's number. The receiver is brought into the national form
  // first, as owner.number is compared in it.
  if (!receiver || national(receiver) !== owner.number) throw new Refusal(400, 'error.otp.validation');
}
