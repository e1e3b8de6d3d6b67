/*
 * Lets an owner list, add and delete saved cards, starts payments and reports how they stand. The
 * handlers share two things: the owner's cards, of which only confirmed ones are listed or
 * accepted for paying, and the operator's payments. A payment is started first and then either
 * answered at once or left open with a link to the provider's page. The app keeps the correlatorId
 * and asks for the status with it.
 */
import { technicalAccount } from '../content/settings.ts';
import { wordOn } from '../journeys.ts';
import { operation, Refusal, type Call } from '../operation.ts';
import { international } from '../state/subscriber.ts';

const cards = '/paymentmethod/tmf-api/paymentMethod/v4/paymentMethod';
const payments = '/payment/tmf-api/paymentManagement/v4/payment';
const json = { accept: /application\/json/ };
const accountType = /^EvoPay$/;
const methods = /^(new_wallet|wallet|google_pay|apple_pay)$/;

/** Saved cards and top-ups. Cards and the codes of banks are typed on the provider's pages. */
export const paymentOperations = [
  operation({
    method: 'GET',
    path: cards,
    caller: 'owner',
    headers: json,
    query: { relatedPartyId: /^380\d{9}$/, accountType },
    answer: ({ owner }) =>
      owner.cards
        .filter(({ isConfirmed }) => isConfirmed)
        .map(({ name, token, mask }) => ({ name, token, lastFourDigits: mask })),
  }),
  operation({
    method: 'POST',
    path: cards,
    caller: 'owner',
    body: {
      name: 'text',
      account: [{ '@referredType': accountType, id: /^380\d{9}$/ }],
      '@type': /^TokenizedCard$/,
      cardType: /^card$/,
      lastFourDigits: 'text',
      authorizationCode: 'text',
      expirationDate: /Z$/,
    },
    answer: ({ owner, body, operator, origin }) => {
      // Only a confirmed card with these digits blocks the request. One that was added but not
      // confirmed does not, so the owner can begin again.
      if (owner.cards.some(({ mask, isConfirmed }) => isConfirmed && mask === body.lastFourDigits)) {
        throw new Refusal(500, 'error.payment.method.evopay.error.payment.method.already.confirmed');
      }
      // The token is the card's handle from here on: it ends the link to the provider's page,
      // names the card to delete, and comes back as paymentMethod.id when the saved card pays.
      const { token } = operator.payments.addCard(owner, body.lastFourDigits);
      return { token, attachment: [{ content: `${origin}/provider/cards/${token}` }] };
    },
  }),
  operation({
    method: 'DELETE',
    path: `${cards}/:token`,
    caller: 'owner',
    query: { relatedPartyId: /^380\d{9}$/, accountType },
    answer: ({ owner, params }) => {
      // The filter below builds a new array, so comparing the lengths shows whether the token
      // matched. An unknown token leaves the length as it was and is refused with 404.
      const saved = owner.cards.length;
      owner.cards = owner.cards.filter(({ token }) => token !== params['token']);
      if (owner.cards.length === saved) throw new Refusal(404, 'error.payment.method.not.found');
      return {};
    },
  }),
  operation({
    method: 'POST',
    path: payments,
    caller: 'anyone',
    headers: { ...json, 'x-frame-color-mode': /^(dark|light)$/ },
    body: {
      paymentMethod: { name: /^create$/, '@type': methods, 'id?': 'text' },
      totalAmount: { unit: /^UAH$/, value: 'number' },
      account: { '@referredType': accountType, id: /^\d{12}$/ },
      relatedParty: [{ '@referredType': /^(Customer|Account)$/, id: /^\d{9,}$/ }],
      channel: { id: /^ZUZUDUDURI-APP$/ },
    },
    answer: (call) => {
      const { paymentMethod, totalAmount, account, relatedParty } = call.body;
      // Hides the path constant of the same name: within this handler it is the operator's store
      // of payments.
      const { payments } = call.operator;
      // The account is the payer and must fit the caller's token. The related party is what the
      // payment is started for, and may be another number.
      if (account.id !== payerOf(call)) throw new Refusal(403, 'error.accessDenied');
      if (paymentMethod['@type'] === 'wallet') savedCard(call, paymentMethod.id);
      const { name: journey, paymentQuestions: questions } = call.journey;
      const payment = payments.start(relatedParty[0].id, totalAmount.value, { questions, journey });
      // the bank has to confirm new cards, and larger amounts from saved ones
      const isAsked = paymentMethod['@type'] === 'new_wallet' || totalAmount.value > largestWithoutCode;
      // A saved card pays 1000 at once, because only amounts above the limit are asked about,
      // while 1001 gets a link. A new card gets one even for 10, and Google Pay or Apple Pay only
      // above the limit.
      if (isAsked) {
        return {
          correlatorId: payment.id,
          pointOfInteraction: { href: `${call.origin}/provider/payments/${payment.id}` },
        };
      }
      // Settles the payment within this request, so the answer carries no link.
      payments.answer(payment, 'yes');
      return { correlatorId: payment.id };
    },
  }),
  // Takes one hryvnia from the phone's wallet, which can then be charged again.
  operation({
    method: 'POST',
    path: payments,
    profile: 'AUTO-PAYMENT',
    caller: 'owner',
    body: {
      paymentMethod: { name: /^create$/, '@type': /^new_(google_pay|apple_pay)$/, id: 'text' },
      totalAmount: { unit: /^UAH$/, value: /^1$/ },
      account: { '@referredType': accountType, id: /^380\d{9}$/ },
      relatedParty: [{ '@referredType': /^Customer$/, id: /^380\d{9}$/ }],
      channel: { id: /^ZUZUDUDURI-APP$/ },
    },
    answer: ({ body, operator, journey: { name: journey } }) => {
      const { relatedParty, totalAmount } = body;
      // The amount was matched as the text 1, so it is turned into a number for the payment.
      const payment = operator.payments.start(relatedParty[0].id, Number(totalAmount.value), { journey });
      // Kept on the payment itself, since the status request reads it from there and sends it
      // again as paymentMethod.id.
      payment.walletId = `recurrent_id-${payment.id}`;
      operator.payments.answer(payment, 'yes');
      return { correlatorId: payment.id, paymentMethod: { id: payment.walletId } };
    },
  }),
  operation({
    method: 'GET',
    path: `${payments}/:payment`,
    caller: 'anyone',
    headers: { 'x-on-behalf-of': methods },
    query: { accountType },
    answer: ({ params, operator, journey }) => {
      const payment = operator.payments.find(params['payment']);
      if (!payment) throw new Refusal(404, 'error.payment.not.found');
      // The journey can overrule the real state. A number becomes the HTTP status of a refusal, a
      // word other than 'truth' is sent as the status by itself, and 'truth' leads on to the
      // payment's own state.
      const word = wordOn(payment, journey, operator.payments.of(journey.name));
      if (typeof word === 'number') throw new Refusal(word, 'error.payment.not.found');
      if (word !== 'truth') return { status: word };
      const { status, statusCode, transactionId, walletId } = operator.payments.look(payment);
      return { status, statusCode, transactionId, ...(walletId && { paymentMethod: { id: walletId } }) };
    },
  }),
];

/**
 * The limit in hryvnias, itself included. It may stand below its use because the handler reads it
 * only when a request comes, after the module has loaded.
 */
const largestWithoutCode = 1000;

/** Who pays. Guests have no number of their own, so the technical account stands for them. */
function payerOf({ token }: Call<unknown, unknown>): string {
  return token?.owner ? international(token.owner.number) : technicalAccount;
}

/**
 * Returns nothing: it is called for its refusal, which comes unless the id is the token of a
 * confirmed card of this owner.
 */
function savedCard({ owner }: Call<unknown, unknown>, id?: string): void {
  const card = owner.cards.find(({ token, isConfirmed }) => isConfirmed && token === id);
  if (!card) throw new Refusal(400, 'error.payment.method.not.found', international(owner.number));
}
