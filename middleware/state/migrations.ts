import { randomInt, randomUUID } from 'node:crypto';
import { plans } from '../content/plans.ts';
import type { Course, NumberOrder } from '../tables/number-order.ts';
import { noMoney } from './barrings.ts';
import type { Codes } from './codes.ts';
import type { Identity, Source } from './identity.ts';
import type { Payments } from './payments.ts';
import { documentValues } from './person-values.ts';
import type { Signatures } from './signatures.ts';
import { international, type Subscriber } from './subscriber.ts';

/** The key of an error, where a step was refused. */
type Refused = string | undefined;

const outOfOrder = 'error.product.order.illegal.state';

/** Prepaid numbers on their way to a contract. The plan itself changes in the night after the first payment. */
export class Migrations {
  private readonly orders: NumberOrder[] = [];
  private readonly codes: Codes;
  private readonly identity: Identity;
  private readonly payments: Payments;
  private readonly signatures: Signatures;

  constructor(known: {
    readonly codes: Codes;
    readonly identity: Identity;
    readonly payments: Payments;
    readonly signatures: Signatures;
  }) {
    this.codes = known.codes;
    this.identity = known.identity;
    this.payments = known.payments;
    this.signatures = known.signatures;
  }

  /** Begins an order for whoever has proved his identity, or answers the key of an error. */
  open(
    subscriber: Subscriber,
    wanted: { request: string; source: Source; plan: string },
  ): NumberOrder | string {
    const person = this.identity.personOf(wanted.request, wanted.source);
    const plan = plans.find(({ code }) => code === wanted.plan);
    const debt = subscriber.barrings.some(({ code }) => code === noMoney.code);
    if (!person) return 'error.order.retrieve.document.request';
    if (subscriber.schema !== 'PRP' || plan?.schema !== 'POP')
      return 'error.order.migration.possibility.error';
    if (this.of(subscriber, 'inProgress')) return 'error.order.customer.open.request.exists.error';
    if (subscriber.barrings.length && !debt) return 'error.order.blocking.service.exist';
    const order: NumberOrder = {
      id: randomUUID(),
      itemId: randomUUID(),
      type: 'PRP-TO-POP-MIGRATION',
      externalId: randomUUID(),
      creator: subscriber.number,
      date: new Date().toISOString(),
      state: 'acknowledged',
      values: {
        MSISDN: international(subscriber.number),
        RATE_PLAN_CODE: plan.code,
        FINANCIAL_BARRING: String(debt),
        ...documentValues(person),
      },
      looks: 0,
    };
    this.orders.push(order);
    return order;
  }

  find(id: string): NumberOrder | undefined {
    return this.orders.find((order) => order.id === id);
  }

  /** Signs the contract; a code from an SMS confirms the signature. */
  sign(order: NumberOrder, changes: Readonly<Record<string, string>>): Refused {
    const { SIGNATURE_OTP_ID: code, SIGNATURE_OTP_VALUE: digits, ...values } = changes;
    if (order.state !== 'acknowledged') return outOfOrder;
    if (!this.signatures.isOf(order.id, values['MYTL-PRP-TO-POP-SIGN-PATH'])) {
      return 'error.order.asset.base64.find';
    }
    if (!this.codes.use(code, digits)) return 'error.order.otp.check.failure';
    Object.assign(order.values, values);
    return undefined;
  }

  submit(order: NumberOrder): Refused {
    const isReady = order.state === 'acknowledged' && order.values['MYTL-PRP-TO-POP-SIGN-PATH'];
    if (!isReady) return outOfOrder;
    order.state = 'inProgress';
    return undefined;
  }

  /** A look at the order, or for its account; a submitted one moves on with it. */
  look(order: NumberOrder, { isFailing, questions }: Course): NumberOrder {
    if (order.state !== 'inProgress') return order;
    order.looks += 1;
    if (order.looks <= questions) return order;
    if (isFailing) {
      order.state = 'failed';
      return order;
    }
    const account = (order.values['ACCOUNT_NUMBER'] ??= `30000${randomInt(1e6, 1e7)}`);
    if (this.payments.isPaidInto(account, Date.parse(order.date))) order.state = 'completed';
    return order;
  }

  private of({ number }: Subscriber, state: NumberOrder['state']): NumberOrder | undefined {
    return this.orders.find((order) => order.creator === number && order.state === state);
  }
}
