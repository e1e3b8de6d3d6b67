/*
 * Builds the lists of expenses and top-ups that a number shows, and the single entries for new
 * top-ups, transfers and orders. The usual events are not stored: they are worked out anew on each
 * call from the day's place in the two months, so the same day gives the same events until the
 * month changes. Stored entries are put before them, and whatever lies in the future is cut off.
 * The lists are not sorted by time.
 */
import { addonOf } from '../content/addons.ts';
import { kyivTime } from './dates.ts';
import type { Subscriber } from './subscriber.ts';
import { planOf } from '../content/plans.ts';
import type { HistoryItem } from '../tables/history-item.ts';

import type { Text } from '../tables/text.ts';

const categories = {
  calls: { ua: 'Дзвінки', en: 'Calls' },
  messages: { ua: 'Повідомлення', en: 'Texts' },
  data: { ua: 'Інтернет', en: 'Data' },
  services: { ua: 'Послуги', en: 'Add-ons' },
  plan: { ua: 'Тариф', en: 'Tariff' },
  topUps: { ua: 'Поповнення', en: 'Top-ups' },
  transfers: { ua: 'Перекази', en: 'Transfers' },
} as const;

/** The events that fill everybody's days. Their amounts are what the package does not cover. */
const everyday: readonly Omit<HistoryItem, 'at'>[] = [
  {
    type: 'CALL',
    name: { ua: 'Вихідний дзвінок', en: 'Outgoing call' },
    category: categories.calls,
    amount: 0,
    seconds: 185,
    party: '380671112244',
  },
  {
    type: 'INTERNET',
    name: { ua: 'Мобільний інтернет', en: 'Mobile data' },
    category: categories.data,
    amount: 0,
  },
  {
    type: 'CALL',
    name: { ua: 'Вхідний дзвінок', en: 'Incoming call' },
    category: categories.calls,
    amount: 0,
    seconds: 42,
    party: '380501234567',
  },
  {
    type: 'CALL',
    name: { ua: 'Дзвінок на міський номер', en: 'Call to a landline' },
    category: categories.calls,
    amount: 4.5,
    seconds: 170,
    party: '380442345678',
  },
  {
    type: 'SMS',
    name: { ua: 'Вихідне SMS', en: 'Outgoing text' },
    category: categories.messages,
    amount: 0,
    party: '380931234567',
  },
  {
    type: 'INTERNET',
    name: { ua: 'Інтернет понад пакет', en: 'Data beyond the package' },
    category: categories.data,
    amount: 12,
    extraAmount: 5,
  },
  {
    type: 'SMS',
    name: { ua: 'Вхідне SMS', en: 'Incoming text' },
    category: categories.messages,
    amount: 0,
    party: 'Tarnello',
  },
  {
    type: 'CALL',
    name: { ua: 'Дзвінок за кордон', en: 'Call abroad' },
    category: categories.calls,
    amount: 27.36,
    seconds: 3725,
    party: '48221234567',
  },
];

const minute = 60_000;
const day = 24 * 60 * minute;
const firstCallOfTheDay = 8 * 60 * minute;
const wakingHours = 14 * 60 * minute;

/**
 * Kyiv time without a zone, such as 2024-05-01T08:00:00. All entries made here have this fixed
 * length, so comparing them as text compares them by time.
 */
function written(time: number): string {
  return new Date(time).toISOString().slice(0, 19);
}

/** The days of both months that the app shows, up to today. */
function daysSoFar(): number[] {
  // In January, month -1 makes `Date.UTC` go back to December of the year before.
  const now = kyivTime();
  const start = Date.UTC(now.getUTCFullYear(), now.getUTCMonth() - 1, 1);
  // Rounding up counts the day that has just begun: at noon on 10 May, 39.5 days have passed since
  // 1 April, which gives 40 starts.
  return Array.from({ length: Math.ceil((now.getTime() - start) / day) }, (_, index) => start + index * day);
}

/** The expenses of a number: its orders, its plan and add-ons, and the events of every day. */
export function chargesOf(subscriber: Subscriber): HistoryItem[] {
  const { eventsADay, charges, earlierPlans = [] } = subscriber;
  const usual = daysSoFar().flatMap((start, index) => {
    // The place in `everyday` runs on from one day to the next. With 3 events a day, the first day
    // takes entries 0 to 2, the second 3 to 5, the third 6, 7 and 0. They begin at 8:00, 12:40 and
    // 17:20, and each day moves them by a minute so that the days differ.
    const events = Array.from({ length: eventsADay }, (_, number) => ({
      ...everyday[(index * eventsADay + number) % everyday.length],
      at: written(start + firstCallOfTheDay + (wakingHours / eventsADay) * number + (index % 50) * minute),
    }));
    // The plan is paid on days 3, 31 and 59, so every 28 days, and not at all for a number without
    // usual events.
    if (!eventsADay || index % 28 !== 3) return events;
    const at = written(start + minute);
    // Finds the plan that was in force at the payment: the first one that ended after it. This
    // needs `earlierPlans` with the oldest first. If none fits, the present plan was already in
    // force.
    const inForce = earlierPlans.find(({ until }) => at < written(kyivTime(new Date(until)).getTime()));
    const plan = planOf(inForce?.code ?? subscriber.plan);
    return [...events, { ...paidPlan(plan.name, plan.price), at }];
  });
  // Today's events are made for the whole day, so those still to come have to go.
  return [...charges, ...usual].filter(({ at }) => at <= written(kyivTime().getTime()));
}

function paidPlan(name: Text, amount: number): Omit<HistoryItem, 'at'> {
  return {
    type: 'SERVICE',
    name: { ua: `Тариф «${name.ua}»`, en: `Tariff “${name.en}”` },
    category: categories.plan,
    amount,
  };
}

export function topUpsOf({ eventsADay, topUps }: Subscriber): HistoryItem[] {
  // Top-ups fall on days 2, 16, 30 and so on, at 10:00, with 200 and 100 in turn.
  const usual = daysSoFar().flatMap((start, index) =>
    eventsADay && index % 14 === 2
      ? toppedUp(index % 28 === 2 ? 200 : 100, written(start + 600 * minute))
      : [],
  );
  return [...topUps, ...usual].filter(({ at }) => at <= written(kyivTime().getTime()));
}

export function toppedUp(amount: number, at = written(kyivTime().getTime())): HistoryItem {
  const name = { ua: 'Поповнення карткою', en: 'Top-up by card' };
  return { at, type: 'OTHER', name, category: categories.topUps, amount };
}

/** The entry for money that was sent to another number. */
export function transferred(amount: number, party: string): HistoryItem {
  const at = written(kyivTime().getTime());
  const name = { ua: 'Переказ коштів', en: 'Money transfer' };
  return { at, type: 'OTHER', name, category: categories.transfers, amount, party };
}

/** The entry for an order that was paid. */
export function ordered(code: string, amount: number, extraAmount: number): HistoryItem {
  const at = written(kyivTime().getTime());
  // The code can be that of an add-on or of a plan. Add-ons are tried first, and whatever is not
  // one is looked up as a plan.
  const addon = addonOf(code);
  if (addon)
    return { at, type: 'SERVICE', name: addon.name, category: categories.services, amount, extraAmount };
  const { name } = planOf(code);
  return {
    at,
    type: 'SERVICE',
    name: { ua: `Перехід на тариф «${name.ua}»`, en: `Change to the tariff “${name.en}”` },
    category: categories.plan,
    amount,
    extraAmount,
  };
}
