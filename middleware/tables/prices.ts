/**
 * Prices that a test has changed: the codes of add-ons, TV tariffs, gifts or plans. For a plan, its
 * subscribers pay this price for the package, and all others for the change to it.
 */
export type Prices = Readonly<Record<string, number>>;
