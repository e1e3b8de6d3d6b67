/*
 * Holds the TV tariffs as plain data, from which the TV page, the cards and the full descriptions
 * take their ids, prices and figures.
 */
import type { TelevisionTariff } from '../tables/television.ts';

/**
 * templateOf compares an add-on's code with this to answer with the whole TV page instead of an
 * ordinary add-on's rows.
 */
export const televisionAddon = 'TARNELLOTV';

/** The tariffs, the cheapest one first. */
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
