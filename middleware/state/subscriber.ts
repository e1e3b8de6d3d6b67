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
  /** The last twelve digits of a second SIM card, which uses the number's internet in another device. */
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
  /** The plans that the number had before, each with the time of its end. */
  earlierPlans?: { readonly code: string; readonly until: string }[];
  /** The plan that the number has changed to, at its full price: discounts are for new numbers only. */
  fullPricePlan?: string;
  /** The code of a plan that is offered only to this number. */
  offeredPlan?: string;
  /** The codes of its other personal offers. */
  offers: string[];
  /** The responses to its offers, the last one at the end. */
  offerAnswers: OfferAnswer[];
  /** The monthly package: in use, to be ordered by hand, or waiting for its day. */
  package: 'active' | 'available' | 'unavailable';
  /** When the package ends, and has to be paid for again. */
  packageEnd: string;
  /** The add-ons of the number. */
  addons: ActiveAddon[];
  /** The TV tariffs that the number has or had. */
  television: TelevisionSubscription[];
  /** How many calls, messages and the like fill each day of the history. With 0 it holds only `charges`. */
  eventsADay: number;
  charges: HistoryItem[];
  topUps: HistoryItem[];
  mainMoney: number;
  extraMoney: number;
  creditLimit: number;
  /** What a contract number has agreed to on top of the contract. */
  agreement?: { readonly name: string; readonly end: string };
  /** The number of bonuses; null without a place in the bonus programme. */
  bonuses: number | null;
  /** How many bonuses end soon. */
  endingBonuses?: number;
  bonusChanges: BonusChange[];
  promoCodes: PromoCode[];
  counters: Counter[];
  barrings: Barring[];
  /** Whether the number is registered in somebody's name. */
  isRegistered: boolean;
  /** The number cannot be topped up. */
  isTopUpBarred?: boolean;
  /** With a top-up of this many hryvnias, the subscriber gets a gift. */
  topUpGift?: number;
  /** The cards that the subscriber has saved with the payment provider. */
  cards: SavedCard[];
  /** The automatic payments from these cards. */
  autoPayments: AutoPayment[];
  /** The other numbers that this subscriber manages from the app. */
  linked: LinkedNumber[];
  /** The contracts that this subscriber pays for, each with its numbers. */
  accounts: PersonalAccount[];
  /** The SHA3-256 of the app's PIN, if there is one. */
  pin?: string;
  /** The PIN was removed with a code, so a new one can be set without another code. */
  isPinForgotten?: boolean;
  /** Pictures by key, as base64 text. */
  readonly pictures: Record<string, string>;
  /** What the subscriber has said about the app, the latest at the end. */
  readonly appOpinions: { readonly name: string; readonly value: string }[];
  /** "true", in small or capital letters, blocks the support chat for a subscriber who was rude. */
  hooliganCheck?: string;
  /** The answers to the surveys after chats: for each chat a list of questions and answers. */
  chatSurveys?: string[][];
  /** The push token of each device. */
  readonly pushTokens: Record<string, string>;
}

export interface OfferAnswer {
  readonly offer: string;
  readonly result: string;
  /** The number of the friend who gets the gift. */
  readonly about: string;
}

export interface ActiveAddon {
  readonly code: string;
  /** When the add-on ends by itself. */
  until?: string;
  /** When the add-on has to be paid for again. */
  nextPayment?: string;
  /** The add-on is suspended, as there was no money for it. */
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
  /** The number of the account, with twelve digits. */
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

/** The last nine digits of a number, in whatever form it is written. */
export function national(number: string): string {
  return number.replace(/\D/g, '').slice(-9);
}

/** The number with its country code, as the app and the middleware send it. */
export function international(number: string): string {
  return `380${national(number)}`;
}

/** All numbers for which the owner's token is enough. */
export function ownNumbers({ number, linked, accounts }: Subscriber): string[] {
  return [number, ...linked.map((other) => other.number), ...accounts.flatMap((account) => account.numbers)];
}
