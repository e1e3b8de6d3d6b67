/*
 * Serves the operations around SIM cards: the owner's email, the look-up of a free card, the
 * exchange of a card, and a second SIM that is switched on or off. Both ways to exchange a card,
 * the product order and the administrator's operation, first check whose number it is and then
 * meet in exchange, which writes the new card to the subscriber. The second SIM goes through
 * accept instead: the handler does the checks and hands over a carryOut function with the change.
 * An add-on and the secondSim field describe that service together, so both are changed in the
 * same carryOut.
 */
import { addonOf } from '../content/addons.ts';
import { operation, PlainRefusal, Refusal, type Call } from '../operation.ts';
import { productOrder } from '../product-order.ts';
import { switchOff, switchOn } from '../state/orders.ts';
import { international, type Subscriber } from '../state/subscriber.ts';
import { accept, orderedNumber, orders } from './orders.ts';

/** A SIM card's number has eighteen digits. Cards with four zeros after the prefix do not exist. */
const serial = /^893800\d{12}$/;
/**
 * The pattern is tied only to the end of the text, so it fits a full number as well as its last
 * twelve digits. Both 893800000012345678 and 000012345678 match, as 0000 is followed by the last
 * eight digits.
 */
const neverMade = /0000\d{8}$/;

/**
 * Builds the shape of one characteristic. A list has a single shape for all its entries, so the
 * value pattern must cover every name that the name pattern allows, as the one for ICCID and
 * MSISDN does with its two alternatives.
 */
const text = (name: RegExp, value: RegExp) => ({ name, value, valueType: /^string$/ });

/** The order that replaces the owner's SIM card. */
export const replacement = productOrder({
  order: {
    priority: 'number',
    '@type': 'text',
    category: /^sim$/,
    externalId: /^$/,
    characteristic: [text(/^OTP_(ID|VALUE)$/, /\S/)],
    productOrderItem: [
      {
        action: /^add$/,
        type: /^replace-sim-card$/,
        characteristic: [text(/^(ICCID|MSISDN)$/, /^893800\d{12}$|^380\d{9}$/)],
      },
    ],
  },
  // The characteristics are read by position: the id before the code, and the card before the
  // number. Only the owner's own number passes, so a token for another number of the account is
  // refused even if the order names the owner's number.
  answer: (call, { characteristic: [id, code], productOrderItem: [item] }) => {
    const [iccid, msisdn] = item.characteristic;
    const { owner, subscriber } = call;
    if (subscriber !== owner || msisdn.value !== international(owner.number)) {
      throw new Refusal(400, 'error.order.create.replace.sim.card.not.allowed.msisdn');
    }
    // exchange throws when anything is wrong, so the order is reported as completed only after the
    // card has been changed.
    exchange(call, subscriber, { iccid: iccid.value, id: id.value, code: code.value });
    return { id: iccid.value, state: 'completed' };
  },
});

export const simOperations = [
  operation({
    method: 'GET',
    path: '/customer/api/customerManagement/v3/customer/self',
    profile: 'SELF-CARE-EMAIL',
    caller: 'owner',
    // An owner without an email, or with an empty one, is answered with the text none, so the
    // value is not left blank.
    answer: ({ owner }) => [{ characteristic: [{ name: 'email', value: owner.email || 'none' }] }],
  }),
  operation({
    method: 'GET',
    path: '/resource/api/resourceInventoryManagement/v2/logicalResource/:serial',
    profile: 'FIND-SIM-CARD',
    caller: 'owner',
    headers: { channel: /^RORADOZIDU-VIZ$/ },
    // A malformed number, a card that was never made and a card in use all get the same refusal,
    // because isFree gives one yes or no for the three.
    answer: ({ operator, params }) => {
      if (!isFree(operator, params['serial'])) throw new Refusal(400, 'error.resource.find.sim.card');
      return { id: params['serial'] };
    },
  }),
  /** An administrator replaces the SIM card of a number in the contract. */
  operation({
    method: 'POST',
    path: orders,
    profile: 'SIM-CHANGE',
    caller: 'subscriber',
    body: {
      state: /^active$/,
      serviceSpecification: { id: /^SIM-CHANGE-B2B$/ },
      relatedParty: [{ id: /^380\d{9}$/, '@referredType': /^MSISDN$/ }],
      serviceCharacteristic: [{ name: /^(iccid|otp\.id|otp\.value)$/, value: 'text' }],
    },
    // Unlike the product order, this changes the card of the call's subscriber, who need not be
    // the owner. The number in the body must still be that subscriber's, in international form.
    answer: (call) => {
      const { subscriber, body } = call;
      if (body.relatedParty[0].id !== international(subscriber.number)) {
        throw new Refusal(403, 'error.accessDenied');
      }
      // The values are taken by position, so the list has to hold the card, the id of the code and
      // the code in this order.
      const [iccid, id, code] = body.serviceCharacteristic.map(({ value }) => value);
      exchange(call, subscriber, { iccid, id, code });
      return {};
    },
  }),
  operation({
    method: 'POST',
    path: orders,
    profile: 'DDS-SYNC-ACTIVATION',
    caller: 'subscriber',
    headers: { 'channel.id': /^ZUZUDUDURI-APP$/ },
    body: {
      relatedParty: orderedNumber,
      serviceCharacteristic: [{ name: /^(ICCID|SCHEMA)$/, value: /^\d{12}$|^PRP$|^POP$/ }],
      serviceSpecification: { id: /^DDS-SYNC-ACTIVATION$/ },
      state: /^active$/,
    },
    // The checks go from the card number itself to the subscriber and then to the other
    // subscribers, and the first that fails decides the error key. They throw PlainRefusal, not
    // Refusal as the exchange of cards does.
    answer: (call) => {
      const { subscriber, operator, body } = call;
      const [{ value: iccid }] = body.serviceCharacteristic;
      if (neverMade.test(iccid)) throw new PlainRefusal(400, 'error.ddsact.iccid.not.valid');
      if (subscriber.secondSim) throw new PlainRefusal(400, 'error.ddsact.service.already.act');
      if (operator.subscribers.hasCard(iccid)) throw new PlainRefusal(400, 'error.ddsact.iccid.not.free');
      // The add-on is looked up before the order is accepted, so a schema without this service is
      // refused and nothing has changed.
      const addon = secondSimOf(subscriber);
      // The add-on comes first: if switchOn throws, secondSim stays unset and a later order is not
      // refused as a repeated activation.
      const carryOut = () => {
        switchOn(subscriber, addon);
        subscriber.secondSim = iccid;
      };
      return accept(call, { code: addon.code, id: body.relatedParty[0].id, carryOut, isQuick: true });
    },
  }),
  operation({
    method: 'POST',
    path: orders,
    profile: 'DDS-SYNC-DEACTIVATION',
    caller: 'subscriber',
    headers: { 'channel.id': /^ZUZUDUDURI-APP$/ },
    body: {
      relatedParty: orderedNumber,
      serviceCharacteristic: [{ name: /^SCHEMA$/, value: /^(PRP|POP)$/ }],
      serviceSpecification: { id: /^DDS-SYNC-DEACTIVATION$/ },
      state: /^inactive$/,
    },
    // The secondSim field decides whether the service is on. It is cleared in carryOut after the
    // add-on is switched off, and from then on another deactivation is refused.
    answer: (call) => {
      const { subscriber, body } = call;
      if (!subscriber.secondSim) throw new PlainRefusal(400, 'error.ddsdeact.service.not.act');
      const { code } = secondSimOf(subscriber);
      const carryOut = () => {
        switchOff(subscriber, code);
        subscriber.secondSim = undefined;
      };
      return accept(call, { code, id: body.relatedParty[0].id, carryOut, isQuick: true });
    },
  }),
];

interface Exchange {
  readonly iccid: string;
  readonly id: string;
  readonly code: string;
}

/** Replaces a SIM card. The code is checked first, as the old card stops working. */
function exchange({ operator }: Pick<Call, 'operator'>, subscriber: Subscriber, order: Exchange): void {
  // The code is used before the card number is looked at, so an order with a wrong code learns
  // nothing about the card.
  if (!operator.codes.use(order.id, order.code)) throw new Refusal(400, 'error.order.otp.check.failure');
  // isFree repeats these two tests. They stand here on their own so that an impossible number gets
  // another error key than a card in use.
  if (!serial.test(order.iccid) || neverMade.test(order.iccid)) {
    throw new Refusal(400, 'error.order.find.sim.card.request.failure');
  }
  // After the tests above, only a card that a subscriber already has can fail here.
  if (!isFree(operator, order.iccid)) {
    throw new Refusal(400, 'error.order.replace.sim.card.iccid.not.valid');
  }
  subscriber.iccid = order.iccid;
}

function isFree({ subscribers }: Call['operator'], iccid: string): boolean {
  return serial.test(iccid) && !neverMade.test(iccid) && !subscribers.hasCard(iccid);
}

/**
 * The code of the add-on depends on the schema: for POP it is POPDDSSERV. Activation and
 * deactivation both use this function, so they switch the same add-on as long as the schema stays
 * the same.
 */
function secondSimOf({ schema }: Subscriber) {
  const addon = addonOf(`${schema}DDSSERV`);
  if (!addon) throw new PlainRefusal(400, 'error.ddsact.service.not.available');
  return addon;
}
