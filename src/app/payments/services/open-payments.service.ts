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

/** A bank that has heard nothing by then has let the payment go. */
const ANSWERING_TIME = 30 * MINUTE_MS;

/** A payment whose outcome nobody knows yet. It outlives the app, and holds nothing of the card. */
export interface OpenPayment extends PaymentReference {
  /** Its name on this phone; the `id` is empty while the provider has not answered. */
  readonly key: string;
  /** Who had signed in when it began. */
  readonly owner: string;
  readonly receiver: string;
  readonly isAccountPayment: boolean;
  /** Nothing is paid before the payer has answered on the provider's page. */
  readonly hasPage: boolean;
  /** The payer has got past its first page, or looked elsewhere: he may have agreed, although the provider still waits. */
  readonly hasGoneOn: boolean;
  /** The payer knows of it, and has paid again. */
  readonly isRepeated: boolean;
  /** Milliseconds since 1970. */
  readonly startedAt: number;
  /** Hryvnias; both are gone after a sign-out. */
  readonly amount?: number;
  /** Of the receiver, where it is known: tells of money of which nobody else does. */
  readonly balanceBefore?: number;
}

/** The payments of the subscriber that have no end yet, in the same book as all other orders. */
@Service()
export class OpenPaymentsService {
  private readonly constants = inject(CatalogConstants);
  private readonly followUp = inject(OrderFollowUpService);
  private readonly orders = inject(OpenOrdersService);
  private readonly tokens = inject(TokenService);
  private readonly translate = inject(TranslateService);

  /** What was paid last in this run: whoever has asked for money learns whether this is it. */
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
      // the late money of an earlier payment would pass for this one
      balanceBefore: others.length ? undefined : balanceBefore,
    };
  }

  /** The last payment to the same receiver, unless the payer has decided not to wait for it. */
  find(receiver: string, isAccountPayment: boolean): OpenPayment | undefined {
    return this.list(receiver, isAccountPayment).findLast(({ isRepeated }) => !isRepeated);
  }

  /** A clock that was put back since has moved its beginning. */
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

  /** Somebody else tells of the money that this receiver may get. */
  release(receiver: string, isAccountPayment: boolean): void {
    for (const payment of this.list(receiver, isAccountPayment)) this.remove(payment);
  }

  /** An account is paid for more than one thing: only these payments may stand in the way of the next one. */
  setOthersAside(account: string, ids: readonly string[]): void {
    for (const payment of this.list(account, true)) {
      if (!ids.includes(payment.id)) this.put({ ...payment, isRepeated: true });
    }
  }

  /** It is paid, however that was learnt: from now on it stands in nobody's way. */
  complete(payment: OpenPayment): void {
    this.lastPaid = payment;
    this.orders.complete({ id: payment.key });
  }

  /** From now on it is asked about until its end is known; a toaster tells that, unless somebody watches. */
  follow(payment: OpenPayment): void {
    this.followUp.follow(this.toOrder(payment));
  }

  watch({ key: id }: OpenPayment): Observable<OrderEnd> {
    return this.followUp.watch({ id });
  }

  /** The same for whoever goes on with something then; the toaster tells it all the same. */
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
    // its answer may come after a sign-out, and a guest may have signed in since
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

/** Its payer has not got past the first page of the provider: most likely no money has moved. */
export function isLeft({ hasPage, hasGoneOn }: Pick<OpenPayment, 'hasPage' | 'hasGoneOn'>): boolean {
  return hasPage && !hasGoneOn;
}

/** Its payer may still say yes, on the page of the bank or in the bank's own app. */
export function isAnswerable({ startedAt }: Pick<OpenPayment, 'startedAt'>): boolean {
  return timeSince(startedAt) < ANSWERING_TIME;
}

/** Its money can still be booked. */
export function isFresh({ startedAt }: Pick<OpenPayment, 'startedAt'>): boolean {
  return timeSince(startedAt) < BOOKING_TIME;
}

/** The provider does not know of it. Other refusals tell nothing: the session is over, or too many have asked. */
export function isUnheardOf(failure: unknown): boolean {
  return [400, 404].includes(readFailure(failure).status);
}
