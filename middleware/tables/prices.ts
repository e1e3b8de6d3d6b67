/** What costs another amount than it did: by the code of a plan, an add-on, a TV tariff or a gift. */
export type Prices = Readonly<Record<string, number>>;
