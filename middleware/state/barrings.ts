import { inDays } from './dates.ts';
import type { Barring, Subscriber } from './subscriber.ts';

/** By this subscribers block a number themselves, such as one of a company. */
export const ownBlock: Barring = {
  code: 'POPFRBLKUSER',
  name: 'Номер заблоковано',
  description: 'Номер заблоковано на ваше прохання.',
  isGrace: false,
  stopsSignIn: false,
  since: inDays(0),
};

export const lostPhone: Barring = {
  code: 'FRLOST',
  name: 'Номер заблоковано',
  description: 'Ви повідомили, що загубили телефон.',
  isGrace: false,
  stopsSignIn: true,
  since: inDays(-2),
};

/** Goes by itself as soon as there is money. */
export const noMoney: Barring = {
  code: 'FRBLKFIN',
  name: 'Вихідні дзвінки призупинено',
  description: 'Поповніть рахунок на {{cost}} грн, і все знову запрацює.',
  isGrace: true,
  stopsSignIn: false,
  since: inDays(-3),
};

/** The number was not paid for a long time, and waits to be taken into use again. */
export const unused: Barring = {
  code: 'FRPGRACE',
  name: 'Номер заблоковано',
  description: 'Ви давно не поповнювали рахунок. Розблокуйте номер, поки він ваш.',
  isGrace: true,
  stopsSignIn: false,
  since: inDays(-10),
};

export function isLiftable(code: string): boolean {
  return code === ownBlock.code || code === unused.code;
}

/** What blocks a number now. */
export function openBarrings(subscriber: Subscriber): readonly Barring[] {
  if (subscriber.mainMoney > 0) {
    subscriber.barrings = subscriber.barrings.filter(({ code }) => code !== noMoney.code);
  }
  return subscriber.barrings;
}
