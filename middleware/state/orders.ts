import { addonOf, type Addon } from '../content/addons.ts';
import { inDays, startOfNextMonth } from './dates.ts';
import { ordered } from './history.ts';
import type { ActiveAddon, Subscriber } from './subscriber.ts';
import { allowances, planOf } from '../content/plans.ts';
import type { Counter } from '../tables/counter.ts';
import type { Plan } from '../tables/plan.ts';
import type { Prices } from '../tables/prices.ts';

const monthInDays = 30;

export function priceOf(
  { code, price, monthly }: Addon,
  subscriber: Subscriber,
  prices: Prices = {},
): number {
  const usual = price === 'plan' ? ownPlan(subscriber, prices).price : (price ?? monthly ?? 0);
  return prices[code] ?? usual;
}

/** The plan of a number, with the price that its package has in this journey. */
export function ownPlan({ plan: code }: Subscriber, prices: Prices): Plan {
  const plan = planOf(code);
  return { ...plan, price: prices[code] ?? plan.price };
}

/** Whether there is enough money. Postpaid numbers may go below zero, down to their limit. */
export function canPay(subscriber: Subscriber, price: number, isFromExtraMoney = false): boolean {
  const { mainMoney, extraMoney, creditLimit } = subscriber;
  return !price || mainMoney + creditLimit + (isFromExtraMoney ? extraMoney : 0) >= price;
}

/** Takes the money for an add-on or a change of plan, and adds it to the history. */
export function pay(subscriber: Subscriber, code: string, price: number, isFromExtraMoney = false): void {
  if (!price) return;
  const extra = isFromExtraMoney ? Math.min(subscriber.extraMoney, price) : 0;
  subscriber.charges.push(ordered(code, price, extra));
  subscriber.extraMoney = inHryvnias(subscriber.extraMoney - extra);
  subscriber.mainMoney = inHryvnias(subscriber.mainMoney - price + extra);
}

export function inHryvnias(amount: number): number {
  return Math.round(amount * 100) / 100;
}

export function changePlan(subscriber: Subscriber, plan: Plan): void {
  pay(subscriber, plan.code, plan.transferPrice);
  const left = { code: subscriber.plan, until: new Date().toISOString() };
  subscriber.earlierPlans = [...(subscriber.earlierPlans ?? []), left];
  subscriber.plan = plan.code;
  subscriber.schema = plan.schema;
  subscriber.fullPricePlan = plan.code;
  renewPackage(subscriber);
}

/** Fills all allowances of the plan again. Those of add-ons do not change. */
export function renewPackage(subscriber: Subscriber): void {
  const ofAddons = subscriber.counters.filter(({ addon }) => addon);
  subscriber.counters = [...allowances(planOf(subscriber.plan), 1), ...ofAddons];
  subscriber.package = 'active';
  subscriber.packageEnd = subscriber.schema === 'POP' ? startOfNextMonth() : inDays(28);
}

/** The internet abroad needs this add-on, so it comes with all gigabytes for other countries. */
const dataAbroad = 'BGPRSR';

/** Switches an add-on on, or renews it. */
export function switchOn(subscriber: Subscriber, addon: Addon, price = priceOf(addon, subscriber)): void {
  pay(subscriber, addon.code, price, addon.isFromExtraMoney);
  if (addon.renewsPackage) return renewPackage(subscriber);
  switchOff(subscriber, addon.code);
  subscriber.addons.push(activeAddon(addon));
  subscriber.counters.push(...counterOf(addon));
  const isDataAbroad = addon.gives?.kind === 'INTERNET' && addon.gives.zone === 'ROAMING';
  if (isDataAbroad && !subscriber.addons.some(({ code }) => code === dataAbroad)) {
    subscriber.addons.push({ code: dataAbroad });
  }
}

export function switchOff(subscriber: Subscriber, code: string): void {
  subscriber.addons = subscriber.addons.filter((addon) => addon.code !== code);
  subscriber.counters = subscriber.counters.filter(({ addon }) => addon !== code);
}

function activeAddon({ code, days, monthly }: Addon, daysLeft = days ?? monthInDays): ActiveAddon {
  if (days) return { code, until: inDays(daysLeft) };
  return monthly ? { code, nextPayment: inDays(daysLeft) } : { code };
}

/** The allowance that comes with an add-on. */
function counterOf({ code, name, gives }: Addon, leftShare = 1): Counter[] {
  if (!gives) return [];
  const { kind, amount, zone = 'HOME' } = gives;
  return [
    {
      kind,
      name,
      zones: [zone],
      unit: kind === 'INTERNET' ? 'GB' : kind === 'MINUTE' ? 'MINUTE' : 'SMS/MMS',
      left: amount === 'Unlimited' ? amount : Math.round(amount * leftShare * 10) / 10,
      of: amount,
      addon: code,
    },
  ];
}

/** The add-ons that a subscriber has at the start: code, days left and the unused part of the allowance. */
export function startingAddons(...list: readonly [code: string, days?: number, leftShare?: number][]) {
  const found = list.flatMap(([code, days, leftShare]) => {
    const addon = addonOf(code);
    return addon ? { addon, days, leftShare } : [];
  });
  return {
    addons: found.map(({ addon, days }) => activeAddon(addon, days)),
    counters: found.flatMap(({ addon, leftShare }) => counterOf(addon, leftShare)),
  };
}
