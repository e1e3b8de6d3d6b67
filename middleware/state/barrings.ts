import { inDays } from './dates.ts';
import type { Barring, Subscriber } from './subscriber.ts';

const blocked = { ua: 'Номер заблоковано', en: 'The number is blocked' };

/** The block that subscribers set themselves, such as for a number of their company. */
export const ownBlock: Barring = {
  code: 'POPFRBLKUSER',
  name: blocked,
  description: { ua: 'Номер заблоковано на ваше прохання.', en: 'The number is blocked at your request.' },
  isGrace: false,
  stopsSignIn: false,
  since: inDays(0),
};

export const lostPhone: Barring = {
  code: 'FRLOST',
  name: blocked,
  description: { ua: 'Ви повідомили, що загубили телефон.', en: 'You told us that the phone is lost.' },
  isGrace: false,
  stopsSignIn: true,
  since: inDays(-2),
};

/** Blocks that end as soon as there is money on the number. */
const forWantOfMoney = ['BLKPAY', 'FRFULLBL', 'FRBLKFIN'];
/** A block that ends with the next payment, whatever the balance is. */
const forWantOfPayment = 'FRGRACE';

export const noMoney: Barring = {
  code: 'FRBLKFIN',
  name: { ua: 'Вихідні дзвінки призупинено', en: 'Outgoing calls are on hold' },
  description: {
    ua: 'Поповніть рахунок на {{cost}} грн, і все знову запрацює.',
    en: 'Top up by {{cost}} UAH, and everything works again.',
  },
  isGrace: true,
  stopsSignIn: false,
  since: inDays(-3),
};

/** Nobody has paid for the number for a long time. The owner can have it unblocked. */
export const unused: Barring = {
  code: 'FRPGRACE',
  name: blocked,
  description: {
    ua: 'Ви давно не поповнювали рахунок. Розблокуйте номер, поки він ваш.',
    en: 'You haven’t topped up for a long time. Unblock the number while it is still yours.',
  },
  isGrace: true,
  stopsSignIn: false,
  since: inDays(-10),
};

export function isLiftable(code: string): boolean {
  return code === ownBlock.code || code === unused.code;
}

/** The blocks of a number, without those that have ended by now. */
export function openBarrings(subscriber: Subscriber): readonly Barring[] {
  if (subscriber.mainMoney > 0) lift(subscriber, forWantOfMoney);
  return subscriber.barrings;
}

/** Ends the block that waits for a payment. */
export function liftByPayment(subscriber: Subscriber): void {
  lift(subscriber, [forWantOfPayment]);
}

function lift(subscriber: Subscriber, codes: readonly string[]): void {
  const others = subscriber.barrings.filter(({ code }) => !codes.includes(code));
  if (others.length < subscriber.barrings.length) subscriber.barrings = others;
}
