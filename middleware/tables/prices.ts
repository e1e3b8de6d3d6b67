/**
 * What costs another amount than it did: by the code of an add-on, a TV tariff, a gift, or a plan. Whoever has that plan pays
 * as much for its package, and everybody else for the change to it.
 */
export type Prices = Readonly<Record<string, number>>;
