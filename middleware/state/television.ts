import { inDays } from './dates.ts';
import { canPay, pay } from './orders.ts';
import type { Text } from './plans.ts';
import type { Subscriber } from './subscriber.ts';

export const televisionAddon = 'TARNELLOTV';

/** A TV tariff, paid for by the month. */
export interface TelevisionTariff {
  readonly id: string;
  readonly name: string;
  readonly price: number;
  /** Days that a new subscriber does not pay for. */
  readonly trial?: number;
  readonly label?: Text;
  readonly channels: number;
  readonly films: number;
  readonly screens: number;
  readonly hasLibrary?: boolean;
}

/** The cheapest first. */
export const televisionTariffs: readonly TelevisionTariff[] = [
  { id: '30042', name: 'Start', price: 99, trial: 7, channels: 120, films: 1200, screens: 1 },
  {
    id: '30094',
    name: 'Pro',
    price: 149,
    trial: 7,
    label: { ua: 'Обирають найчастіше', en: 'Most popular' },
    channels: 240,
    films: 8000,
    screens: 3,
    hasLibrary: true,
  },
  { id: '30096', name: 'Max', price: 249, channels: 310, films: 14000, screens: 5, hasLibrary: true },
];

export type TelevisionState = 'TRIAL' | 'ACTIVE' | 'SUSPENDED' | 'DEACTIVATED';

export interface TelevisionSubscription {
  readonly tariff: string;
  state: TelevisionState;
  /** Until then it is paid for, or free. */
  end: string;
}

const month = 30;

/** What became of the subscriptions by now: a period that is over is paid for again, or the tariff is suspended. */
export function renewTelevision(subscriber: Subscriber): TelevisionSubscription[] {
  for (const subscription of subscriber.television) {
    const isRunning = subscription.state === 'TRIAL' || subscription.state === 'ACTIVE';
    if (!isRunning || !isOver(subscription)) continue;
    if (!payFor(subscriber, subscription)) subscription.state = 'SUSPENDED';
  }
  return subscriber.television;
}

/** Takes the place of whatever ran before. Null when there is no money for it. */
export function switchTelevisionOn(
  subscriber: Subscriber,
  { id, trial }: TelevisionTariff,
): TelevisionSubscription | null {
  const known = subscriber.television.find(({ tariff }) => tariff === id);
  const subscription = known ?? { tariff: id, state: 'DEACTIVATED', end: inDays(trial ?? 0) };
  if (!known && trial) {
    subscription.state = 'TRIAL';
  } else if (known && !isOver(known)) {
    subscription.state = 'ACTIVE';
  } else if (!payFor(subscriber, subscription)) {
    return null;
  }
  for (const other of subscriber.television) if (other !== subscription) other.state = 'DEACTIVATED';
  if (!known) subscriber.television.push(subscription);
  return subscription;
}

function payFor(subscriber: Subscriber, subscription: TelevisionSubscription): boolean {
  const price = televisionTariffs.find(({ id }) => id === subscription.tariff)?.price ?? 0;
  if (!canPay(subscriber, price, true)) return false;
  pay(subscriber, televisionAddon, price, true);
  subscription.state = 'ACTIVE';
  subscription.end = inDays(month);
  return true;
}

function isOver({ end }: TelevisionSubscription): boolean {
  return Date.parse(end) <= Date.now();
}
