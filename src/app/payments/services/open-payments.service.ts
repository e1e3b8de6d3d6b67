import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Observable } from 'rxjs';
import { timeSince } from '../../core/common/dates';
import { readFailure } from '../../core/common/failure-reader';
import { writeAmount } from '../../core/common/numbers';
import { getFormatPhone } from '../../core/common/phone-number';
import { MINUTE_MS } from '../../core/common/times';
import { BOOKING_TIME, OpenOrdersService } from '../../core/orders/open-orders.service';
import { OrderEnd } from '../../core/orders/order';
import { OrderFollowUpService } from '../../core/orders/order-follow-up.service';
import { TokenService } from '../../core/session/token.service';
import { CatalogConstants } from '../../core/settings/catalog-constants';
import { OpenOrder, OrderKind } from '../../core/tables/orders';
import { PaymentOrder, PaymentReference } from './payment.service';

/** Milliseconds after which a bank gives up a payment that nobody has confirmed. */
const ANSWERING_TIME = 30 * MINUTE_MS;

/** A payment whose end is not known. It is kept after a restart, without any data of the card. */
export interface OpenPayment extends PaymentReference {
  /** The payment's id on this phone. The provider's `id` is empty until he has answered. */
  readonly key: string;
  /** The subscriber who had signed in when it began. */
  readonly owner: string;
  readonly receiver: string;
  readonly isAccountPayment: boolean;
  /** The payment has a page of the provider, and nothing is paid before it is answered. */
  readonly hasPage: boolean;
  /** The payer may have agreed: he has gone on from the first page, or has left the app for a moment. */
  readonly hasGoneOn: boolean;
  /** The payer has paid again, although the end of this payment was not known. */
  readonly isRepeated: boolean;
  /** Milliseconds since 1970. */
  readonly startedAt: number;
  /** Hryvnias. After a sign-out this and the balance are deleted. */
  readonly amount?: number;
  /** The receiver's balance before the payment, if it is known. It can show that the money has come. */
  readonly balanceBefore?: number;
}

/** The payments of the subscriber whose end is not known, stored together with all other orders. */
@Service()
export class OpenPaymentsService {
  private readonly constants = inject(CatalogConstants);
  private readonly followUp = inject(OrderFollowUpService);
  private readonly orders = inject(OpenOrdersService);
  private readonly tokens = inject(TokenService);
  private readonly translate = inject(TranslateService);

  /** The last successful payment of this run. Whoever has asked for money looks whether this was it. */
  lastPaid?: OpenPayment;

  create(order: PaymentOrder, balanceBefore?: number): OpenPayment {
    const { receiver, amount, purchaseType, isAccountPayment } = order;
    const others = this.list(receiver, isAccountPayment).filter((payment) => !isLeft(payment));
    return {
      key: crypto.randomUUID(),
      owner: this.tokens.owner,
      id: '',
      purchaseType,
      receiver: isAccountPayment ? receiver : getFormatPhone(receiver),
      isAccountPayment,
      hasPage: false,
      hasGoneOn: false,
      isRepeated: false,
      startedAt: Date.now(),
      amount,
      // not with other open payments, as their money could be taken for this one's
      balanceBefore: others.length ? undefined : balanceBefore,
    };
  }

  /** The last payment to the same receiver, unless the payer has gone on to the next one. */
  find(receiver: string, isAccountPayment: boolean): OpenPayment | undefined {
    return this.list(receiver, isAccountPayment).findLast(({ isRepeated }) => !isRepeated);
  }

  /** The payment as it is stored now. Its time may have changed with the phone's clock. */
  latest(payment: OpenPayment): OpenPayment {
    const order = this.orders.list().find(({ id }) => id === payment.key);
    return order ? toPayment(order) : payment;
  }

  put(payment: OpenPayment): void {
    this.orders.put(this.toOrder(payment));
  }

  remove({ key: id }: OpenPayment): void {
    this.orders.remove({ id });
  }

  /** Forgets the payments to this receiver, because another part of the app tells how they end. */
  release(receiver: string, isAccountPayment: boolean): void {
    for (const payment of this.list(receiver, isAccountPayment)) this.remove(payment);
  }

  /**
   * Marks all other payments into this account, which are for something else, so that they do not prevent the
   * next one.
   */
  setOthersAside(account: string, ids: readonly string[]): void {
    for (const payment of this.list(account, true)) {
      if (!ids.includes(payment.id)) this.put({ ...payment, isRepeated: true });
    }
  }

  /** Called when a payment has succeeded, whichever part of the app has found that out. */
  complete(payment: OpenPayment): void {
    this.lastPaid = payment;
    this.orders.complete({ id: payment.key });
  }

  /** Asks about the payment until its end is known. A toaster then tells it, unless a page waits for it. */
  follow(payment: OpenPayment): void {
    this.followUp.follow(this.toOrder(payment));
  }

  watch({ key: id }: OpenPayment): Observable<OrderEnd> {
    return this.followUp.watch({ id });
  }

  /** Emits the end of the payment, for callers that go on with something then. A toaster tells it as well. */
  hear({ key: id }: OpenPayment): Observable<OrderEnd> {
    return this.followUp.hear({ id });
  }

  private list(receiver: string, isAccountPayment: boolean): readonly OpenPayment[] {
    const number = isAccountPayment ? receiver : getFormatPhone(receiver);
    return this.orders
      .list()
      .filter(({ kind }) => kind === OrderKind.TOP_UP)
      .map(toPayment)
      .filter((payment) => payment.receiver === number && payment.isAccountPayment === isAccountPayment);
  }

  private toOrder(payment: OpenPayment): OpenOrder {
    const { key, id, receiver, isAccountPayment, purchaseType, hasPage, hasGoneOn, isRepeated } = payment;
    const { startedAt, amount = 0, balanceBefore } = payment;
    // the stored owner, as the answer may come after a sign-out, or after a guest has signed in
    const owner = this.orders.ownerOf({ id: key }) ?? payment.owner;
    const name: string = this.translate.instant(`money-on-its-way.${this.nameTarget(payment)}`, {
      amount: writeAmount(amount),
      account: receiver,
    });
    return {
      id: key,
      kind: OrderKind.TOP_UP,
      number: isAccountPayment ? owner : receiver,
      owner,
      subject: isAccountPayment ? receiver : '',
      startedAt,
      trace: { id, purchaseType, hasPage, hasGoneOn, isRepeated },
      details: amount ? { name, amount, before: balanceBefore } : undefined,
    };
  }

  private nameTarget({ receiver, isAccountPayment }: OpenPayment): string {
    if (!isAccountPayment) return 'number';
    return receiver === this.constants.newSaleTechnicalPersonalAccount() ? 'new-number' : 'account';
  }
}

export function toPayment(order: OpenOrder): OpenPayment {
  const { id: key, owner, number, subject, startedAt, trace, details } = order;
  const { id, purchaseType, hasPage, hasGoneOn, isRepeated } = trace as Pick<
    OpenPayment,
    'id' | 'purchaseType' | 'hasPage' | 'hasGoneOn' | 'isRepeated'
  >;
  const balanceBefore = typeof details?.before === 'number' ? details.before : undefined;
  return {
    key,
    owner,
    id,
    purchaseType,
    hasPage,
    hasGoneOn,
    isRepeated,
    receiver: subject || number,
    isAccountPayment: subject !== '',
    startedAt,
    amount: details?.amount,
    balanceBefore,
  };
}

/** The payer has not gone on from the provider's first page, so most likely nothing was paid. */
export function isLeft({ hasPage, hasGoneOn }: Pick<OpenPayment, 'hasPage' | 'hasGoneOn'>): boolean {
  return hasPage && !hasGoneOn;
}

/** The payer can still agree, on the bank's page or in its own app. */
export function isAnswerable({ startedAt }: Pick<OpenPayment, 'startedAt'>): boolean {
  return timeSince(startedAt) < ANSWERING_TIME;
}

/** The money may still be on its way to the balance. */
export function isFresh({ startedAt }: Pick<OpenPayment, 'startedAt'>): boolean {
  return timeSince(startedAt) < BOOKING_TIME;
}

/** The provider does not know the payment. Other refusals, such as for an ended session, do not tell that. */
export function isUnheardOf(failure: unknown): boolean {
  return [400, 404].includes(readFailure(failure).status);
}
