/*
 * Lists the countries with roaming, their prices and the packages that can be had there. Most
 * entries point to shared constants, so one change to `european` or `europe` reaches all the
 * countries that use it. Moldova has prices of its own with the European packages. Order carries
 * meaning: after the first three the countries follow the Ukrainian alphabet, so a new one goes in
 * by its `ua` name, below those three unless it is to count as popular.
 */
import type { Text } from '../tables/text.ts';

export interface Country {
  readonly code: string;
  readonly name: Text;
  /** Hryvnias for a megabyte, a minute and a message. */
  readonly prices: readonly [data: number, call: number, message: number];
  /** Roaming packages that work there. */
  readonly addons: readonly string[];
  /**
   * Only Poland and Germany have one here, so readers have to cope with its absence.
   */
  readonly embassy?: { readonly phoneNumber: string; readonly location: Text };
}

/**
 * Poland spreads this list into its own after `ROAMPL10GB`; the other entries that name it share
 * this very array, so changing it in place at run time would show in all of them.
 */
const europe = ['ROAMEU5GB', 'ROAMEU1GB', 'ROAMTALK60'];
const world = ['ROAMWORLD', 'ROAMTALK60'];
/**
 * In the order data, call, message: 10 MB and a call of 2 minutes cost 10 × 0.5 + 2 × 3 = 11
 * hryvnias. `as const` keeps the three places; a plain array would be `number[]`, which does not
 * fit `prices`.
 */
const european = [0.5, 3, 1.5] as const;
const distant = [9.9, 45, 12] as const;

/** Where roaming works; the first three are the most popular. */
export const countries: readonly Country[] = [
  {
    code: 'PL',
    name: { ua: 'Польща', en: 'Poland' },
    prices: european,
    addons: ['ROAMPL10GB', ...europe],
    embassy: {
      phoneNumber: '+48 22 622 47 97',
      location: { ua: 'Варшава, алея Шуха, 7', en: 'Warsaw, 7 Szucha Avenue' },
    },
  },
  {
    code: 'DE',
    name: { ua: 'Німеччина', en: 'Germany' },
    prices: european,
    addons: europe,
    embassy: {
      phoneNumber: '+49 30 288 87 128',
      location: { ua: 'Берлін, Альбрехтштрассе, 26', en: 'Berlin, Albrechtstraße 26' },
    },
  },
  {
    code: 'CZ',
    name: { ua: 'Чехія', en: 'Czechia' },
    prices: european,
    addons: europe,
  },
  { code: 'AT', name: { ua: 'Австрія', en: 'Austria' }, prices: european, addons: europe },
  { code: 'BE', name: { ua: 'Бельгія', en: 'Belgium' }, prices: european, addons: europe },
  { code: 'BG', name: { ua: 'Болгарія', en: 'Bulgaria' }, prices: european, addons: europe },
  { code: 'DK', name: { ua: 'Данія', en: 'Denmark' }, prices: european, addons: europe },
  { code: 'EE', name: { ua: 'Естонія', en: 'Estonia' }, prices: european, addons: europe },
  { code: 'EG', name: { ua: 'Єгипет', en: 'Egypt' }, prices: distant, addons: world },
  { code: 'IE', name: { ua: 'Ірландія', en: 'Ireland' }, prices: european, addons: europe },
  { code: 'ES', name: { ua: 'Іспанія', en: 'Spain' }, prices: european, addons: europe },
  { code: 'IT', name: { ua: 'Італія', en: 'Italy' }, prices: european, addons: europe },
  { code: 'LV', name: { ua: 'Латвія', en: 'Latvia' }, prices: european, addons: europe },
  { code: 'LT', name: { ua: 'Литва', en: 'Lithuania' }, prices: european, addons: europe },
  { code: 'MD', name: { ua: 'Молдова', en: 'Moldova' }, prices: [2, 9, 4], addons: europe },
  { code: 'NL', name: { ua: 'Нідерланди', en: 'Netherlands' }, prices: european, addons: europe },
  { code: 'NO', name: { ua: 'Норвегія', en: 'Norway' }, prices: european, addons: europe },
  { code: 'RO', name: { ua: 'Румунія', en: 'Romania' }, prices: european, addons: europe },
  { code: 'HU', name: { ua: 'Угорщина', en: 'Hungary' }, prices: european, addons: europe },
  { code: 'FI', name: { ua: 'Фінляндія', en: 'Finland' }, prices: european, addons: europe },
  { code: 'FR', name: { ua: 'Франція', en: 'France' }, prices: european, addons: europe },
  { code: 'SE', name: { ua: 'Швеція', en: 'Sweden' }, prices: european, addons: europe },
  { code: 'JP', name: { ua: 'Японія', en: 'Japan' }, prices: distant, addons: world },
];
