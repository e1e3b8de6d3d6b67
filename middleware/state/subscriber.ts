import type { AutoPayment } from '../tables/auto-payment.ts';
import type { BonusChange, PromoCode } from '../tables/bonus.ts';
import type { Counter } from '../tables/counter.ts';
import type { HistoryItem } from '../tables/history-item.ts';
import type { SavedCard } from '../tables/saved-card.ts';
import type { TelevisionSubscription } from '../tables/television.ts';
import type { Text } from '../tables/text.ts';

/** What the operator knows about one phone number. */
export interface Subscriber {
  /** Nine digits, without the country code. */
  readonly number: string;
  name: string;
  readonly puk: string;
  /** Serial number of the SIM card. */
  iccid: string;
  /** The last twelve digits of a card that uses the internet of the number in another device. */
  secondSim?: string;
  email: string;
  /** When the number was first used. */
  since: string;
  /** Prepaid or postpaid. */
  schema: 'PRP' | 'POP';
  category: { readonly key: string; readonly name: string };
  role: Role;
  /** Code of the plan. */
  plan: string;
  /** Those that it had before, each with its last moment. */
  earlierPlans?: { readonly code: string; readonly until: string }[];
  /** The plan that the number changed to: discounts are for new numbers and new contracts. */
  fullPricePlan?: string;
  /** Code of a plan that is offered to this number alone. */
  offeredPlan?: string;
  /** Codes of what else is offered to it. */
  offers: string[];
  /** What its owner did with them, the last at the end. */
  offerAnswers: OfferAnswer[];
  /** The monthly package of the plan: in use, to be had by hand, or only by itself on its day. */
  package: 'active' | 'available' | 'unavailable';
  /** When a package in use is paid for again. */
  packageEnd: string;
  /** What was ordered on top of the plan. */
  addons: ActiveAddon[];
  /** TV tariffs that it has or had. */
  television: TelevisionSubscription[];
  /** Calls, messages and the like that fill the history; with 0 it holds only what is listed here. */
  eventsADay: number;
  charges: HistoryItem[];
  topUps: HistoryItem[];
  mainMoney: number;
  extraMoney: number;
  creditLimit: number;
  /** What a contract number has agreed to on top of the contract. */
  agreement?: { readonly name: string; readonly end: string };
  /** Null for whoever has not joined the bonus programme. */
  bonuses: number | null;
  /** How many of them end soon. */
  endingBonuses?: number;
  bonusChanges: BonusChange[];
  promoCodes: PromoCode[];
  counters: Counter[];
  barrings: Barring[];
  /** Whether the number is registered in somebody's name. */
  isRegistered: boolean;
  /** Nobody can top the number up. */
  isTopUpBarred?: boolean;
  /** Hryvnias of another top-up that a gift is offered for. */
  topUpGift?: number;
  /** Saved with the payment provider. */
  cards: SavedCard[];
  /** Paid from these cards again and again. */
  autoPayments: AutoPayment[];
  /** The other numbers that this subscriber manages from the app. */
  linked: LinkedNumber[];
  /** The contracts that this subscriber pays for, each with its numbers. */
  accounts: PersonalAccount[];
  /** SHA3-256 of the PIN of the app, when one is set. */
  pin?: string;
  /** A PIN that was removed with a code may be set anew without another one. */
  isPinForgotten?: boolean;
  /** Pictures by key, as base64 text. */
  readonly pictures: Record<string, string>;
  /** What he has said of the app, the last at the end. */
  readonly appOpinions: { readonly name: string; readonly value: string }[];
  /** "true", in any letters, for whoever was rude to the agents. */
  hooliganCheck?: string;
  /** What he has answered after his chats, each a list of questions with their answers. */
  chatSurveys?: string[][];
  /** Push tokens by device. */
  readonly pushTokens: Record<string, string>;
}

export interface OfferAnswer {
  readonly offer: string;
  readonly result: string;
  /** The friend's number, for a gift that goes to one. */
  readonly about: string;
}

export interface ActiveAddon {
  readonly code: string;
  /** When it ends by itself. */
  until?: string;
  /** When it is paid for again. */
  nextPayment?: string;
  /** There was no money for it on that day. */
  isSuspended?: boolean;
}

export type Role =
  | 'Holding Administrator'
  | 'Contract Administrator'
  | 'PA Administrator'
  | 'Number Administrator'
  | 'User'
  | 'No access to My Tarnello';

export interface LinkedNumber {
  readonly number: string;
  text: string;
  imageUrl: string;
  readonly access: 'MA' | 'PA' | 'CORP';
}

export interface PersonalAccount {
  /** Twelve digits. */
  readonly id: string;
  readonly numbers: readonly string[];
}

/** Something that keeps a number from calling, paying or signing in. */
export interface Barring {
  readonly code: string;
  readonly name: Text;
  readonly description: Text;
  readonly isGrace: boolean;
  readonly stopsSignIn: boolean;
  readonly since: string;
}

/** The last nine digits, however the number is written. */
export function national(number: string): string {
  return number.replace(/\D/g, '').slice(-9);
}

/** The number as it travels between the app and the middleware. */
export function international(number: string): string {
  return `380${national(number)}`;
}

/** Every number that opens with the owner's token. */
export function ownNumbers({ number, linked, accounts }: Subscriber): string[] {
  return [number, ...linked.map((other) => other.number), ...accounts.flatMap((account) => account.numbers)];
}
