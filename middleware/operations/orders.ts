import { addons } from '../content/addons.ts';
import { gifts } from '../content/gifts.ts';
import { plans } from '../content/plans.ts';
import { Refusal, type Call } from '../operation.ts';
import { sendMessage } from '../state/messages.ts';
import { international } from '../state/subscriber.ts';

/** Where every change of a number's services is ordered; the profile says which. */
export const orders = '/activation/tmf-api/ServiceActivationAndConfiguration/v4/service';

export const orderedNumber = [{ id: /^380\d{9}$/, '@referredType': /^msisdn$/ }] as const;

/** Nobody can ask what became of these: the systems behind them name no work. */
const namelessOrders = ['SERVICE-PACKAGE', 'PPMRCNNCTN', 'PRPDDSSERV', 'POPDDSSERV'];

interface Order {
  /** What is ordered. */
  readonly code: string;
  readonly id: string;
  /** Takes the money and does what was ordered. */
  readonly carryOut: () => void;
  /** Done while the app waits, not in the background. */
  readonly isQuick?: boolean;
  /** What it costs, where that is no money. */
  readonly bonuses?: number;
}

/** Accepts an order and gives the id of its event, where there is one, as a journey wants it to go. */
export function accept(
  { subscriber, owner, operator, journey }: Pick<Call, 'subscriber' | 'owner' | 'operator' | 'journey'>,
  { code, id, carryOut, isQuick, bonuses }: Order,
): { readonly id?: string } {
  if (id !== international(subscriber.number)) throw new Refusal(403, 'error.accessDenied');
  // the administrator of an account orders for its plain users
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
  // whoever is to hear of a long way or a bad end has to ask
  const isNameless = journey.hasNamelessOrders ?? (namelessOrders.includes(code) && !isFailing && !questions);
  return isNameless ? {} : { id: event };
}
