import { operation } from '../operation.ts';
import type { Counter, Subscriber } from '../state/subscriber.ts';

const buckets = '/prepaybalance/tmf-api/prepayBalanceManagement/v4/bucket';
const day = 24 * 60 * 60 * 1000;

export const moneyOperations = [
  operation({
    method: 'GET',
    path: buckets,
    profile: 'MMA-AND-AMA',
    caller: 'subscriber',
    answer: ({ subscriber }) => money(subscriber),
  }),
  operation({
    method: 'GET',
    path: buckets,
    profile: 'COUNTERS',
    caller: 'subscriber',
    answer: ({ subscriber }) => [
      ...money(subscriber),
      ...subscriber.counters.filter((counter) => !isData(counter)).map(toTalkBucket),
    ],
  }),
  operation({
    method: 'GET',
    path: buckets,
    profile: 'COUNTERS-DATA',
    caller: 'subscriber',
    answer: ({ subscriber }) => subscriber.counters.filter(isData).map(toDataBucket),
  }),
];

function money({ mainMoney, extraMoney }: Subscriber) {
  return [
    { bucketType: 'MMA', categoryType: 'BALANCE', remainingValue: { amount: mainMoney, units: 'UAH' } },
    {
      bucketType: 'AMA',
      categoryType: 'BALANCE',
      remainingValue: { amount: extraMoney, units: 'UAH' },
      validFor: endOfMonth(),
    },
  ];
}

function isData({ kind }: Counter): boolean {
  return kind === 'INTERNET' || kind === 'SHAPING';
}

function toDataBucket(counter: Counter, index: number) {
  const zones = counter.zones.map((zone) => zone.toLowerCase());
  return {
    ...toBucket(counter, index),
    name: counter.name,
    zone: zones[0],
    zoneList: zones,
    displayMaximum: true,
  };
}

function toTalkBucket(counter: Counter, index: number) {
  return { ...toBucket(counter, index), description: counter.name, zone: counter.zones };
}

function toBucket({ kind, unit, left, of }: Counter, index: number) {
  return {
    bucketType: `${kind}-${index + 1}`,
    categoryType: kind,
    priority: index + 1,
    isPrimary: index === 0,
    remainingValue: { amount: left, units: unit },
    maximumAmount: of,
    unusedPercent: left === 'Unlimited' || of === 'Unlimited' ? 100 : Math.round((left / of) * 100),
    validFor: endOfMonth(),
    direction: [],
  };
}

function endOfMonth() {
  return { endDateTime: new Date(Date.now() + 20 * day).toISOString() };
}
