/*
 * Keeps the record of a subscriber's bonuses: a set of first entries, the exchange for a gift, and
 * the wait before that gift can be had again. `exchange` marks its entry in `bonusChanges` with
 * the code of the gift, and `restEnd` counts from the latest entry with that code. Without the
 * mark, there would be no wait.
 */
import type { Gift } from '../content/gifts.ts';
import { inDays } from './dates.ts';
import { sendMessage } from './messages.ts';
import { international, type Subscriber } from './subscriber.ts';
import type { BonusChange } from '../tables/bonus.ts';

/** The add-on with which a subscriber joins the bonus programme. */
export const bonusProgramme = 'BONUSPROGRAM';

const codeLife = 30;

export function startingBonusChanges(): BonusChange[] {
  const topUp = { ua: 'Бонуси за поповнення', en: 'Bonuses for a top-up' };
  const loyalty = { ua: 'Дякуємо, що ви з нами', en: 'Thank you for staying with us' };
  return [
    { at: inDays(-60), amount: 200, name: { ua: 'Вітальні бонуси', en: 'Welcome bonuses' } },
    { at: inDays(-33), amount: 25, name: topUp, about: { ua: 'За 250 грн', en: 'For 250 UAH' } },
    { at: inDays(-4), amount: 15, name: topUp, about: { ua: 'За 150 грн', en: 'For 150 UAH' } },
    { at: inDays(-4), amount: 1000, name: loyalty },
  ];
}

/** When the gift can be had again; undefined if it can be had now. */
export function restEnd({ code, restDays = 0 }: Gift, { bonusChanges }: Subscriber): string | undefined {
  const last = bonusChanges.findLast(({ gift }) => gift === code);
  if (!last || !restDays) return undefined;
  // A gift taken on 20 March with 30 rest days is free on 19 April: `setDate` runs on into the
  // next month.
  const end = new Date(last.at);
  end.setDate(end.getDate() + restDays);
  return end > new Date() ? end.toISOString() : undefined;
}

/**
 * Takes the price without looking at the balance or at `restEnd`, so both must be settled before
 * the call.
 */
export function exchange(subscriber: Subscriber, { code, name, about, price, promoCode }: Gift): void {
  subscriber.bonuses = (subscriber.bonuses ?? 0) - price;
  subscriber.bonusChanges.push({ at: inDays(0), amount: -price, name, about, gift: code });
  if (!promoCode) return;
  subscriber.promoCodes.push({ gift: code, code: promoCode, until: inDays(codeLife) });
  sendMessage(international(subscriber.number), `${promoCode} is your code: ${name.en}`);
}
