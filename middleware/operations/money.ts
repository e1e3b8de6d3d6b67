/*
 * Turns a subscriber's money, allowances and bonuses into the buckets that the app shows. Three
 * operations share one path and differ in their profile. isData splits the counters: those for
 * talk are sent together with the money, those for data in an answer of their own. toTalkBucket
 * and toDataBucket take the subscriber and the language and return the function for map, and both
 * start from toBucket.
 */
import { operation } from '../operation.ts';
import { inDays } from '../state/dates.ts';
import type { Subscriber } from '../state/subscriber.ts';
import type { Counter } from '../tables/counter.ts';
import type { Language, Text } from '../tables/text.ts';

const buckets = '/prepaybalance/tmf-api/prepayBalanceManagement/v4/bucket';
/** From this amount on, the app shows data as unlimited. */
const unlimited = 100_000;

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
    // The filter runs before map, so the index counts only the counters in this answer. The first
    // talk counter and the first data counter thus both have priority 1 and are primary.
    answer: ({ subscriber, language }) => [
      ...money(subscriber),
      ...subscriber.counters.filter((counter) => !isData(counter)).map(toTalkBucket(subscriber, language)),
    ],
  }),
  operation({
    method: 'GET',
    path: buckets,
    profile: 'COUNTERS-DATA',
    caller: 'subscriber',
    answer: ({ subscriber, language }) =>
      subscriber.counters.filter(isData).map(toDataBucket(subscriber, language)),
  }),
  operation({
    method: 'GET',
    path: `${buckets}/self`,
    profile: 'BONUS',
    caller: 'subscriber',
    answer: ({ subscriber: { bonuses, endingBonuses = 0, schema } }) => {
      // null gives no bucket at all, whereas 0 bonuses still give one with the amount 0.
      if (bonuses === null) return [];
      const relatedParty = [{ name: schema === 'POP' ? 'PA' : 'MSISDN' }];
      const ending = {
        name: 'Sremain-Coldest',
        remainingValue: { amount: endingBonuses },
        relatedParty,
        validFor: { startDateTime: inDays(10) },
      };
      // The ending bonuses are part of the total, so they are taken off the second bucket. Of 100
      // bonuses with 30 ending, the buckets hold 30 and 70. If none are ending, there is only the
      // second one.
      return [
        ...(endingBonuses ? [ending] : []),
        {
          remainingValue: { amount: bonuses - endingBonuses },
          relatedParty,
          validFor: { startDateTime: inDays(-30), endDateTime: inDays(60) },
        },
      ];
    },
  }),
];

function money({ mainMoney, extraMoney }: Subscriber) {
  return [
    { bucketType: 'MMA', categoryType: 'BALANCE', remainingValue: { amount: mainMoney, units: 'UAH' } },
    {
      bucketType: 'AMA',
      categoryType: 'BALANCE',
      remainingValue: { amount: extraMoney, units: 'UAH' },
      validFor: { endDateTime: inDays(20) },
    },
  ];
}

function isData({ kind }: Counter): boolean {
  return kind === 'INTERNET' || kind === 'SHAPING';
}

/** The unit of speed is a text to show. Those of allowances are codes. */
const speedUnit: Text = { ua: '\u00a0Мбіт/с', en: '\u00a0Mbps' };

function toDataBucket(subscriber: Subscriber, language: Language) {
  return (counter: Counter, index: number) => {
    const zones = counter.zones.map((zone) => zone.toLowerCase());
    const name = counter.name[language];
    // Order matters: toBucket sets remainingValue with the counter's unit, and for SHAPING the
    // later spread replaces it with the speed text.
    return {
      ...toBucket(subscriber, counter, index),
      ...(counter.kind === 'SHAPING' && {
        remainingValue: { amount: counter.left, units: speedUnit[language] },
      }),
      name,
      zone: zones[0],
      zoneList: zones,
      displayMaximum: true,
    };
  };
}

function toTalkBucket(subscriber: Subscriber, language: Language) {
  // Unlike a data bucket, this one has its name in description and all its zones, unchanged, in
  // zone.
  return (counter: Counter, index: number) => ({
    ...toBucket(subscriber, counter, index),
    description: counter.name[language],
    zone: counter.zones,
  });
}

function toBucket({ addons, packageEnd }: Subscriber, counter: Counter, index: number) {
  const { kind, zones, unit, left, of, addon } = counter;
  // A counter from an add-on ends with it. If no add-on matches, or it has no end, the end of the
  // package applies. The empty object keeps the destructuring from failing when find returns
  // undefined.
  const { until = packageEnd } = addons.find(({ code }) => code === addon) ?? {};
  // Without an add-on the type is made from kind and position, such as INTERNET-1. The share left
  // is rounded, so 5 of 8 gives 63. Unlimited on either side counts as 100, since a text cannot be
  // divided. One zone abroad is enough to set the direction.
  return {
    bucketType: addon ?? `${kind}-${index + 1}`,
    categoryType: kind,
    priority: index + 1,
    isPrimary: index === 0,
    remainingValue: { amount: left, units: unit },
    maximumAmount: of === 'Unlimited' ? unlimited : of,
    unusedPercent: left === 'Unlimited' || of === 'Unlimited' ? 100 : Math.round((left / of) * 100),
    validFor: { endDateTime: until },
    direction: zones.some((zone) => zone === 'ABROAD' || zone === 'ROAMING') ? ['EU', 'NA'] : [],
  };
}
