import { randomUUID } from 'node:crypto';
import { liftByPayment } from './barrings.ts';
import { toppedUp } from './history.ts';
import { sendMessage } from './messages.ts';
import { inHryvnias } from './orders.ts';
import { international, national, type Subscriber } from './subscriber.ts';
import type { Subscribers } from './subscribers.ts';
import type { SavedCard } from '../tables/saved-card.ts';

export interface Payment {
  readonly id: string;
  /** In which it was begun; none on the web. */
  readonly journey?: string;
  /** A phone number, or the number of an account. */
  readonly receiver: string;
  readonly amount: number;
  /** Milliseconds since 1970. */
  readonly at: number;
  /** How many questions find it still on its way, although its payer has agreed. */
  questions: number;
  /** "init" until the subscriber has answered on the provider's page. */
  status: 'init' | 'pending' | 'success' | 'failure';
  isAgreed?: boolean;
  /** Names the text that explains a failure. */
  statusCode?: string;
  /** The transaction of a finished payment. */
  transactionId?: string;
  /** What the payer's wallet can be charged with from now on. */
  walletId?: string;
}

/** What a subscriber, or his bank, says on the provider's page. */
export type ProviderAnswer = 'yes' | 'no' | 'poor' | 'later';

/** An answer to a question about a payment: how it stands, a status and no more, or the status code of an error. */
export type ProviderWord = 'truth' | Payment['status'] | number;

interface Beginning {
  readonly questions?: number;
  readonly journey?: string;
}

const outcomes = {
  yes: { status: 'success' },
  no: { status: 'failure', statusCode: 'DECLINED' },
  poor: { status: 'failure', statusCode: 'INSUFFICIENT_FUNDS' },
  later: { status: 'pending' },
} as const;

/** The payment provider's books: money reaches a number only by a payment that has succeeded, and only once. */
export class Payments {
  private readonly payments = new Map<string, Payment>();
  private readonly cards = new Map<string, SavedCard>();
  private readonly subscribers: Subscribers;

  constructor(subscribers: Subscribers) {
    this.subscribers = subscribers;
  }

  start(receiver: string, amount: number, { questions = 0, journey }: Beginning = {}): Payment {
    const payment: Payment = {
      id: randomUUID(),
      journey,
      receiver,
      amount,
      at: Date.now(),
      questions,
      status: 'init',
    };
    this.payments.set(payment.id, payment);
    return payment;
  }

  find(id: string): Payment | undefined {
    return this.payments.get(id);
  }

  /** Those of one journey, in the order in which they began. */
  of(journey: string): Payment[] {
    return [...this.payments.values()].filter((payment) => payment.journey === journey);
  }

  /** A question about the payment; one that its payer has agreed to moves on with it. */
  look(payment: Payment): Payment {
    if (!payment.isAgreed || payment.status !== 'pending') return payment;
    payment.questions -= 1;
    if (payment.questions < 0) this.answer(payment, 'yes');
    return payment;
  }

  /** Whether money has come to an account since then. */
  isPaidInto(account: string, since: number): boolean {
    return [...this.payments.values()].some(
      ({ receiver, at, status }) => receiver === account && at >= since && status === 'success',
    );
  }

  /** Who has said yes or no cannot change his mind; "later" may still become either. */
  answer(payment: Payment, answer: ProviderAnswer): void {
    if (payment.status === 'success' || payment.status === 'failure') return;
    if (answer === 'yes' && payment.questions > 0) {
      payment.isAgreed = true;
      payment.status = 'pending';
      return;
    }
    Object.assign(payment, outcomes[answer]);
    if (answer !== 'yes') return;
    payment.transactionId = randomUUID();
    this.credit(payment);
  }

  addCard(owner: Subscriber, mask: string): SavedCard {
    const card: SavedCard = { token: randomUUID(), name: mask, mask, isConfirmed: false };
    this.cards.set(card.token, card);
    owner.cards.push(card);
    return card;
  }

  findCard(token: string): SavedCard | undefined {
    return this.cards.get(token);
  }

  /** An account of nine digits stands for the number itself; the money of others is kept elsewhere. */
  private credit({ receiver, amount }: Payment): void {
    const isNumber = receiver.length === 9 || receiver.startsWith('380');
    const subscriber = isNumber ? this.subscribers.find(national(receiver)) : undefined;
    if (!subscriber) return;
    subscriber.mainMoney = inHryvnias(subscriber.mainMoney + amount);
    subscriber.topUps.push(toppedUp(amount));
    liftByPayment(subscriber);
    sendMessage(international(subscriber.number), `your account was topped up by ${amount} UAH`);
  }
}
