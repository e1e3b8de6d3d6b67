import { addons } from '../content/addons.ts';
import { gifts } from '../content/gifts.ts';
import { plans } from '../content/plans.ts';
import { Refusal, type Call } from '../operation.ts';
import { sendMessage } from '../state/messages.ts';
import { international } from '../state/subscriber.ts';

/** The address for all changes of a number's services. The profile tells which one is meant. */
export const orders = '/activation/tmf-api/ServiceActivationAndConfiguration/v4/service';

export const orderedNumber = [{ id: /^380\d{9}$/, '@referredType': /^msisdn$/ }] as const;

/** Orders of these kinds get no id, so nobody can ask how they have ended. */
const namelessOrders = ['SERVICE-PACKAGE', 'PPMRCNNCTN', 'PRPDDSSERV', 'POPDDSSERV'];

interface Order {
  /** The code of what is ordered. */
  readonly code: string;
  readonly id: string;
  /** Takes the money, and does what was ordered. */
  readonly carryOut: () => void;
  /** The order is carried out before the app gets its answer. */
  readonly isQuick?: boolean;
  /** The price in bonuses, for gifts. */
  readonly bonuses?: number;
}

/** Accepts an order, which then goes on as the journey wants. Answers the id of its event, if it has one. */
export function accept(
  { subscriber, owner, operator, journey }: Pick<Call, 'subscriber' | 'owner' | 'operator' | 'journey'>,
  { code, id, carryOut, isQuick, bonuses }: Order,
): { readonly id?: string } {
  if (id !== international(subscriber.number)) throw new Refusal(403, 'error.accessDenied');
  // for plain users of an account, only its administrator may order
  if (owner.role === 'User') throw new Refusal(403, 'error.accessDenied');
  const questions = journey.orderQuestions;
  const isFailing = journey.failingOrders.includes(code);
  const seconds = journey.orderSeconds ?? (isQuick && !questions ? 0 : undefined);
  const name = [...addons, ...gifts, ...plans].find((sold) => sold.code === code)?.name.en ?? 'your order';
  const event = operator.events.start({
    number: subscriber.number,
    carryOut: () => {
      carryOut();
      sendMessage(id, `done: ${name}`);
    },
    giveUp: () => sendMessage(id, `we could not carry this out: ${name}`),
    isFailing,
    questions,
    seconds,
    bonuses,
  });
  // an order that takes long or fails always has an id, or the app could not find out
  const isNameless = journey.hasNamelessOrders ?? (namelessOrders.includes(code) && !isFailing && !questions);
  return isNameless ? {} : { id: event };
}
