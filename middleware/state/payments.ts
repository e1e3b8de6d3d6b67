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
  /** The journey in which it was begun; none for payments on the web. */
  readonly journey?: string;
  /** The number that gets the money, or the number of an account. */
  readonly receiver: string;
  readonly amount: number;
  /** When it was begun, in milliseconds since 1970. */
  readonly at: number;
  /** How many questions are answered with "pending" after the payer has agreed. */
  questions: number;
  /** "init" until the subscriber has answered on the provider's page. */
  status: 'init' | 'pending' | 'success' | 'failure';
  isAgreed?: boolean;
  /** The key of the text that explains a failure. */
  statusCode?: string;
  /** The id of the transaction, once the payment is finished. */
  transactionId?: string;
  /** The id with which the payer's wallet can be charged again. */
  walletId?: string;
}

/** What the subscriber, or his bank, answers on the provider's page. */
export type ProviderAnswer = 'yes' | 'no' | 'poor' | 'later';

/** What a question about a payment is answered with: the truth, this status, or an error with this code. */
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

/** The provider's payments. Money reaches a number only by one that has succeeded, and only once. */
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

  /** The payments of one journey, in the order in which they began. */
  of(journey: string): Payment[] {
    return [...this.payments.values()].filter((payment) => payment.journey === journey);
  }

  /** Answers a question about the payment. One that the payer has agreed to moves on with each question. */
  look(payment: Payment): Payment {
    if (!payment.isAgreed || payment.status !== 'pending') return payment;
    payment.questions -= 1;
    if (payment.questions < 0) this.answer(payment, 'yes');
    return payment;
  }

  /** Whether the account has received money since then. */
  isPaidInto(account: string, since: number): boolean {
    return [...this.payments.values()].some(
      ({ receiver, at, status }) => receiver === account && at >= since && status === 'success',
    );
  }

  /** Stores the payer's answer. Yes and no are final; "later" can still become either. */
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

  /** Adds the money to the number. An account with nine digits stands for one; others are not kept here. */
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
