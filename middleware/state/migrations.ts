/*
 * Takes a prepaid number through the steps to a contract. `open` checks the subscriber and begins
 * an order, `sign` stores the path of the signature, `submit` sets the order in progress, and
 * `proceed` completes it once its account has been paid into. `sign` and `submit` work only while
 * the order is acknowledged, and `submit` needs the path that `sign` has stored. A step that
 * succeeds answers undefined, any other the key of an error.
 */
import { randomUUID } from 'node:crypto';
import { plans } from '../content/plans.ts';
import type { NumberOrder } from '../tables/number-order.ts';
import { noMoney } from './barrings.ts';
import type { Codes } from './codes.ts';
import type { Identity, Source } from './identity.ts';
import { NumberOrders, outOfOrder, type Refused } from './number-orders.ts';
import type { Payments } from './payments.ts';
import { documentValues } from './person-values.ts';
import type { Signatures } from './signatures.ts';
import { international, type Subscriber } from './subscriber.ts';

/** Moves prepaid numbers to a contract. The plan changes in the night after the first payment. */
export class Migrations extends NumberOrders {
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
    super();
    this.codes = known.codes;
    this.identity = known.identity;
    this.payments = known.payments;
    this.signatures = known.signatures;
  }

  /** Begins an order, if the subscriber has proved his identity. Else answers the key of an error. */
  open(
    subscriber: Subscriber,
    wanted: { request: string; source: Source; plan: string },
  ): NumberOrder | string {
    const person = this.identity.personOf(wanted.request, wanted.source);
    const plan = plans.find(({ code }) => code === wanted.plan);
    // Want of money does not stop the change to a contract. It lets the number past the check for
    // blocks below and is noted in the order as `FINANCIAL_BARRING`.
    const debt = subscriber.barrings.some(({ code }) => code === noMoney.code);
    if (!person) return 'error.order.retrieve.document.request';
    // An unknown plan ends here too, as its schema is undefined.
    if (subscriber.schema !== 'PRP' || plan?.schema !== 'POP')
      return 'error.order.migration.possibility.error';
    // Only a submitted order stands in the way. One that is still acknowledged does not, so a
    // subscriber can begin again.
    if (this.of(subscriber, 'inProgress')) return 'error.order.customer.open.request.exists.error';
    if (subscriber.barrings.length && !debt) return 'error.order.blocking.service.exist';
    return this.begin({
      type: 'PRP-TO-POP-MIGRATION',
      externalId: randomUUID(),
      creator: subscriber.number,
      values: {
        MSISDN: international(subscriber.number),
        RATE_PLAN_CODE: plan.code,
        FINANCIAL_BARRING: String(debt),
        ...documentValues(person),
      },
    });
  }

  /** Signs the contract. The signature needs the code of an SMS. */
  sign(order: NumberOrder, changes: Readonly<Record<string, string>>): Refused {
    // The code and its digits are taken out here so that they are not stored with the order.
    const { SIGNATURE_OTP_ID: code, SIGNATURE_OTP_VALUE: digits, ...values } = changes;
    if (order.state !== 'acknowledged') return outOfOrder;
    if (!this.signatures.isOf(order.id, values['MYTL-PRP-TO-POP-SIGN-PATH'])) {
      return 'error.order.asset.base64.find';
    }
    // This check comes last because `use` spends the code. After a wrong path, the same SMS still
    // works.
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

  protected proceed(order: NumberOrder): void {
    // The date of the order goes along as milliseconds, so that the payment is looked for in
    // relation to this order.
    if (this.payments.isPaidInto(this.accountOf(order), Date.parse(order.date))) order.state = 'completed';
  }

  private of({ number }: Subscriber, state: NumberOrder['state']): NumberOrder | undefined {
    return this.orders.find((order) => order.creator === number && order.state === state);
  }
}
