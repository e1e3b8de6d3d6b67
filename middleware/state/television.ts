import { inDays } from './dates.ts';
import { canPay, pay } from './orders.ts';
import type { Subscriber } from './subscriber.ts';
import { televisionAddon, televisionTariffs } from '../content/television-tariffs.ts';
import type { Prices } from '../tables/prices.ts';
import type { TelevisionSubscription, TelevisionTariff } from '../tables/television.ts';

const month = 30;

/** Updates the TV subscriptions: a new period is paid for, or the tariff is suspended. */
export function renewTelevision(subscriber: Subscriber, prices: Prices): TelevisionSubscription[] {
  for (const subscription of subscriber.television) {
    const isRunning = subscription.state === 'TRIAL' || subscription.state === 'ACTIVE';
    if (!isRunning || !isOver(subscription)) continue;
    if (!payFor(subscriber, subscription, prices)) subscription.state = 'SUSPENDED';
  }
  return subscriber.television;
}

/** Switches a tariff on in place of the one before. Null if there is not enough money. */
export function switchTelevisionOn(
  subscriber: Subscriber,
  { id, trial }: TelevisionTariff,
  prices: Prices,
): TelevisionSubscription | null {
  const known = subscriber.television.find(({ tariff }) => tariff === id);
  const subscription = known ?? { tariff: id, state: 'DEACTIVATED', end: inDays(trial ?? 0) };
  if (!known && trial) {
    subscription.state = 'TRIAL';
  } else if (known && !isOver(known)) {
    subscription.state = 'ACTIVE';
  } else if (!payFor(subscriber, subscription, prices)) {
    return null;
  }
  for (const other of subscriber.television) if (other !== subscription) other.state = 'DEACTIVATED';
  if (!known) subscriber.television.push(subscription);
  return subscription;
}

function payFor(subscriber: Subscriber, subscription: TelevisionSubscription, prices: Prices): boolean {
  const { tariff } = subscription;
  const price = prices[tariff] ?? televisionTariffs.find(({ id }) => id === tariff)?.price ?? 0;
  if (!canPay(subscriber, price, true)) return false;
  pay(subscriber, televisionAddon, price, true);
  subscription.state = 'ACTIVE';
  subscription.end = inDays(month);
  return true;
}

function isOver({ end }: TelevisionSubscription): boolean {
  return Date.parse(end) <= Date.now();
}
