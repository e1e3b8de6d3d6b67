/*
 * Lists the TV tariffs and lets a subscriber see, start and stop subscriptions. The operations on
 * subscriptions first compare the number in the request with the caller's. Then they renew what is
 * due, so that they judge the state after renewal and not before it. Subscriptions leave through
 * toAnswer, which builds their id and moves the end to the clock of the TV service.
 */
import { operation, Refusal, type Call } from '../operation.ts';
import { international, type Subscriber } from '../state/subscriber.ts';
import { renewTelevision, switchTelevisionOn } from '../state/television.ts';
import { televisionTariffs } from '../content/television-tariffs.ts';
import type { Prices } from '../tables/prices.ts';
import type { TelevisionSubscription } from '../tables/television.ts';

const subscriptions = '/subscription/api/subscriptions';
/** The TV service has a clock of its own, which is three hours behind. */
const clockLag = 3 * 60 * 60 * 1000;
/**
 * Activation and deactivation take the same body. The const assertion keeps number as a literal
 * kind, from which the type of serviceId follows.
 */
const change = { msisdn: /^380\d{9}$/, serviceId: 'number', source: /^sweettv$/ } as const;

/** TV, which the operator buys from another service. */
export const televisionOperations = [
  operation({
    method: 'GET',
    path: '/subscription/api/offerings',
    caller: 'subscriber',
    query: { sortBy: /^price$/, sortOrder: /^asc$/ },
    // A tariff without a trial has no trial field at all, because spreading a falsy value adds
    // nothing.
    answer: () =>
      televisionTariffs.map(({ id, trial }) => ({
        id: Number(id),
        ...(trial && { trial: { duration: { amount: trial } } }),
      })),
  }),
  operation({
    method: 'GET',
    path: subscriptions,
    name: 'tv',
    caller: 'subscriber',
    query: { msisdn: /^380\d{9}$/ },
    // The renewal works on the subscriber found in the operator's state, while the list is read
    // from the subscriber of the call. The two may differ, and then the answer does not show the
    // new period.
    answer: ({ subscriber, query, operator, journey }) => {
      checkNumber(subscriber, query.msisdn);
      // the real subscriber pays for a new period, even if this answer is out of date
      const payer = operator.subscribers.find(subscriber.number);
      if (payer) renewTelevision(payer, journey.prices);
      return subscriber.television.map((subscription) => ({
        ...toAnswer(subscriber, subscription),
        moShortNumber: subscription.tariff,
      }));
    },
  }),
  operation({
    method: 'POST',
    path: `${subscriptions}/activation`,
    caller: 'subscriber',
    body: change,
    // A suspended tariff may be activated again, and any other running state is refused. If
    // switchTelevisionOn gives nothing back, a suspended subscription is returned as it is, and
    // only a tariff that was not there before ends in the refusal for lack of money.
    answer: ({ subscriber, body, journey }) => {
      checkNumber(subscriber, body.msisdn);
      const tariff = televisionTariffs.find(({ id }) => id === String(body.serviceId));
      if (!tariff) throw new Refusal(400, '', 'There is no such tariff');
      const running = findRunning(subscriber, body.serviceId, journey.prices);
      if (running && running.state !== 'SUSPENDED') throw new Refusal(400, '', 'The tariff is on already');
      const subscription = switchTelevisionOn(subscriber, tariff, journey.prices);
      if (subscription) return toResult(subscriber, subscription);
      // without money for a new period, the suspended tariff keeps waiting
      if (running) return toResult(subscriber, running);
      throw new Refusal(400, 'error.activation.balance.insufficient', 'Not enough money');
    },
  }),
  operation({
    method: 'POST',
    path: `${subscriptions}/deactivation`,
    caller: 'subscriber',
    body: change,
    // A suspended subscription can be stopped too. The entry is kept and only marked as
    // DEACTIVATED, which findRunning skips, so a second request is refused.
    answer: ({ subscriber, body, journey }) => {
      checkNumber(subscriber, body.msisdn);
      const running = findRunning(subscriber, body.serviceId, journey.prices);
      if (!running) throw new Refusal(400, '', 'The tariff is off already');
      running.state = 'DEACTIVATED';
      return toResult(subscriber, running);
    },
  }),
];

/**
 * Running means any state but DEACTIVATED. Tariffs are kept as texts and the request has a number,
 * so 7 is compared as the text 7.
 */
function findRunning(subscriber: Subscriber, id: number, prices: Prices): TelevisionSubscription | undefined {
  return renewTelevision(subscriber, prices).find(
    ({ tariff, state }) => tariff === String(id) && state !== 'DEACTIVATED',
  );
}

/**
 * The request has the number in international form, so the stored one is converted before the
 * comparison.
 */
function checkNumber({ number }: Call['subscriber'], msisdn: string): void {
  if (msisdn !== international(number)) throw new Refusal(403, 'error.accessDenied');
}

/**
 * An end at 12:00 UTC is shown as 09:00 UTC. The end must be a date that can be parsed, as
 * toISOString throws on an invalid one.
 */
function toAnswer({ number }: Subscriber, { tariff, state, end }: TelevisionSubscription) {
  return { id: `${number}-${tariff}`, state, end: new Date(Date.parse(end) - clockLag).toISOString() };
}

/**
 * The results of a change also name the service, as a number like the serviceId of the request.
 */
function toResult(subscriber: Subscriber, subscription: TelevisionSubscription) {
  return { ...toAnswer(subscriber, subscription), service: { id: Number(subscription.tariff) } };
}
