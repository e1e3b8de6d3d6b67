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
  /** The call hangs until the app gives up. */
  readonly isSilent?: boolean;
  /** How many calls it meets; one, unless it says otherwise. */
  times?: number;
}

/**
 * What one test sees and changes without disturbing the others that run beside it.
 * Whoever names no journey shares one.
 */
export interface Journey {
  readonly name: string;
  /** Requests that the contract does not have. */
  readonly breaches: string[];
  /** Calls by operation. */
  readonly counts: Record<string, number>;
  readonly troubles: Trouble[];
  readonly settings: Record<string, string | null>;
  readonly wordings: Record<string, { name: string; link: string }>;
  prices: Prices;
  /** Seconds that a new token lives. */
  tokenLife: number;
  refreshLife: number;
  /** Codes of plans and add-ons whose orders are accepted and then come to nothing. */
  failingOrders: string[];
  /** How many questions find an order still running. */
  orderQuestions: number;
  /** Seconds after which an order is carried out although nobody asks, where the kind of order is not meant. */
  orderSeconds?: number;
  /** Orders are accepted without an id, or all have one, where the kind of order is not meant. */
  hasNamelessOrders?: boolean;
  /**
   * By how many seconds the answers of a reading operation are behind the books. The keys are the profiles in small letters,
   * `tv` for the list of TV subscriptions, and `*` for all that are not named.
   */
  bookLags?: Record<string, number>;
  /** How many questions find a payment still on its way after its payer has agreed. */
  paymentQuestions: number;
  /**
   * What the provider says of each payment, in the order in which they began, whatever is true: one word for each question, the
   * last one for all that follow.
   */
  paymentWords?: ProviderWord[][];
  /** Nobody can use the support chat. */
  isChatClosed?: boolean;
  /** The test plays the agent of the support chat. */
  isAgentSteered?: boolean;
  /** Milliseconds before every answer, where the server's own delay is not meant. */
  delay?: number;
}

const hour = 3600;
/** For a whole run, as JSON. */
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

/** The header by which a test says whose requests these are. */
export const journeyHeader = 'x-journey';

/** What an operator keeps in systems of their own, each as late as it likes. */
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

/** By how many seconds the answer of an operation is behind the books. */
export function lagOf(
  { bookLags = {} }: Journey,
  { method, profile, name = profile?.toLowerCase() ?? '' }: ReadingOperation,
): number {
  return method === 'GET' && lateReaders.includes(name) ? (bookLags[name] ?? bookLags['*'] ?? 0) : 0;
}

/** What the provider says of a payment this time. */
export function wordOn(
  payment: Payment,
  { paymentWords = [] }: Journey,
  all: readonly Payment[],
): ProviderWord {
  const words = paymentWords[all.indexOf(payment)] ?? [];
  return (words.length > 1 ? words.shift() : words[0]) ?? 'truth';
}

/** Takes the trouble that waits for a call, and counts it. */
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
