import type { FastifyRequest } from 'fastify';
import type { Payment, ProviderWord } from './state/payments.ts';
import type { Prices } from './tables/prices.ts';

/** How the next calls of one operation go wrong. */
export interface Trouble {
  readonly method: string;
  readonly path: string;
  readonly profile?: string;
  readonly status?: number;
  readonly body?: unknown;
  /** Milliseconds before the answer. */
  readonly delay?: number;
  /** The request gets no answer, so the app gives up after a while. */
  readonly isSilent?: boolean;
  /** How many requests go wrong; one by default. */
  times?: number;
}

/**
 * What one test has changed and caused, apart from the others that run beside it. Requests without a
 * journey's name share one journey.
 */
export interface Journey {
  readonly name: string;
  /** Requests that do not fit the contract. */
  readonly breaches: string[];
  /** How often each operation was requested. */
  readonly counts: Record<string, number>;
  readonly troubles: Trouble[];
  readonly settings: Record<string, string | null>;
  readonly wordings: Record<string, { name: string; link: string }>;
  prices: Prices;
  /** For how many seconds a new token is valid. */
  tokenLife: number;
  refreshLife: number;
  /** Codes of plans and add-ons whose orders are accepted, but fail later. */
  failingOrders: string[];
  /** How many questions about an order are answered with "still running". */
  orderQuestions: number;
  /** After how many seconds orders are carried out even if nobody asks. Overrides the time of their kind. */
  orderSeconds?: number;
  /** Whether orders are accepted without an id. Overrides what is usual for their kind. */
  hasNamelessOrders?: boolean;
  /**
   * By how many seconds an operation's answers are out of date. The keys are profiles in small letters, `tv`
   * for the list of TV subscriptions, and `*` for all others.
   */
  bookLags?: Record<string, number>;
  /** How many questions about a payment are answered with "pending" after the payer has agreed. */
  paymentQuestions: number;
  /**
   * What the provider says about each payment, whatever is true, in the order in which they began: one word
   * for each question. The last one is repeated.
   */
  paymentWords?: ProviderWord[][];
  /** The support chat is closed for everybody. */
  isChatClosed?: boolean;
  /** The test itself plays the agent of the support chat. */
  isAgentSteered?: boolean;
  /** Milliseconds before each answer, instead of the server's own delay. */
  delay?: number;
}

const hour = 3600;
/** Delays for all journeys of a run, as JSON. */
const bookLags: Journey['bookLags'] = JSON.parse(process.env['BOOK_LAGS'] || '{}');

export class Journeys {
  private readonly byName = new Map<string, Journey>();

  find(name = 'everybody'): Journey {
    const journey = this.byName.get(name) ?? {
      name,
      breaches: [],
      counts: {},
      troubles: [],
      settings: {},
      wordings: {},
      prices: {},
      tokenLife: hour,
      refreshLife: 30 * 24 * hour,
      failingOrders: [],
      orderQuestions: 0,
      bookLags,
      paymentQuestions: 0,
    };
    this.byName.set(name, journey);
    return journey;
  }

  of(request: Pick<FastifyRequest, 'headers'>): Journey {
    const name = request.headers[journeyHeader];
    return this.find(typeof name === 'string' ? name : undefined);
  }
}

/** The header with which a test marks its requests, and those of its page. */
export const journeyHeader = 'x-journey';

/** Operations that read from systems of their own, each of which can be out of date. */
const lateReaders = [
  'balance-history-details',
  'bonus',
  'counters',
  'counters-data',
  'dua',
  'gifts',
  'mma-and-ama',
  'payment-history',
  'product-based-data',
  'product-inventory.rate-plan',
  'promo-codes',
  'services',
  'tv',
];

interface ReadingOperation {
  readonly method: string;
  readonly profile?: string;
  readonly name?: string;
}

/** By how many seconds the answer of an operation is out of date. */
export function lagOf(
  { bookLags = {} }: Journey,
  { method, profile, name = profile?.toLowerCase() ?? '' }: ReadingOperation,
): number {
  return method === 'GET' && lateReaders.includes(name) ? (bookLags[name] ?? bookLags['*'] ?? 0) : 0;
}

/** What the provider answers to this question about a payment. */
export function wordOn(
  payment: Payment,
  { paymentWords = [] }: Journey,
  all: readonly Payment[],
): ProviderWord {
  const words = paymentWords[all.indexOf(payment)] ?? [];
  return (words.length > 1 ? words.shift() : words[0]) ?? 'truth';
}

/** Finds the trouble that a test has planned for this request, and counts it. */
export function meetTrouble(
  journey: Journey,
  call: { method: string; path: string; profile: string },
): Trouble | undefined {
  const index = journey.troubles.findIndex(
    (trouble) =>
      trouble.method === call.method &&
      trouble.path === call.path &&
      (trouble.profile === undefined || trouble.profile.toLowerCase() === call.profile),
  );
  const trouble = journey.troubles[index];
  if (!trouble) return undefined;
  trouble.times = (trouble.times ?? 1) - 1;
  if (trouble.times === 0) journey.troubles.splice(index, 1);
  return trouble;
}
