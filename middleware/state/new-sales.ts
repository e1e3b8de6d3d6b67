/*
 * Leads the sale of a number from the first choice to a working subscriber. `change` writes the
 * buyer's data step by step, each checked by its entry in `steps`, `submit` closes the data, and
 * `proceed` completes the sale, for a contract only after its account is paid. The payment's
 * status is asked afresh each time, and while money may come, the order can be neither cancelled
 * nor given another number or plan. Orders that are running keep their number and card from other
 * buyers.
 */
import { allowances, planOf, plans } from '../content/plans.ts';
import type { NumberOrder } from '../tables/number-order.ts';
import { inDays } from './dates.ts';
import { isTooYoung, type Identity, type Source } from './identity.ts';
import { NumberOrders, outOfOrder, type Refused } from './number-orders.ts';
import type { Payments } from './payments.ts';
import { documentValues } from './person-values.ts';
import type { Signatures } from './signatures.ts';
import type { Subscribers } from './subscribers.ts';

const hour = 3_600_000;

/** Sells new numbers, with a SIM card or an eSIM, until their buyers can use them. */
export class NewSales extends NumberOrders {
  private readonly subscribers: Subscribers;
  private readonly payments: Payments;
  private readonly identity: Identity;
  private readonly signatures: Signatures;

  constructor(known: {
    readonly subscribers: Subscribers;
    readonly payments: Payments;
    readonly identity: Identity;
    readonly signatures: Signatures;
  }) {
    super();
    this.subscribers = known.subscribers;
    this.payments = known.payments;
    this.identity = known.identity;
    this.signatures = known.signatures;
  }

  open(start: Pick<NumberOrder, 'externalId' | 'creator' | 'values'>): NumberOrder {
    return this.begin({ ...start, type: 'MYTL-NEW-SALE' });
  }

  /** The open order with this external id, which names the phone and its SIM card or eSIM. */
  running(externalId: string): NumberOrder | undefined {
    return this.orders.find((order) => order.externalId === externalId && isRunning(order));
  }

  /**
   * A card counts as taken from the moment a running order names it, not only when a subscriber
   * has it.
   */
  isCardTaken(iccid: string): boolean {
    return (
      this.subscribers.hasCard(iccid) ||
      this.orders.some((order) => isRunning(order) && order.values['ICCID'] === iccid)
    );
  }

  /**
   * `by` is the order that asks. It is left out, so that a buyer can choose the number he already
   * holds once more.
   */
  isNumberTaken(number: string, by?: NumberOrder): boolean {
    return (
      this.subscribers.isTaken(number) ||
      this.orders.some((order) => order !== by && isRunning(order) && order.values['PHONE_NUMBER'] === number)
    );
  }

  /** Writes one step into an order. `reservation` is for how many hours a number is kept. */
  change(order: NumberOrder, changes: Readonly<Record<string, string>>, reservation: number): Refused {
    // One check runs for each call, and the order of `steps` decides which. If the path of a
    // signature comes together with `email_to`, the signature's check runs, and it looks at the
    // e-mail address itself.
    const step = Object.keys(this.steps).find((name) => name in changes);
    if (order.state !== 'acknowledged' || !step || this.isOver(order, reservation)) return outOfOrder;
    const refused = this.steps[step](order, changes[step], changes);
    // The values are written only after the check, so a refused step leaves the order as it was.
    if (!refused) Object.assign(order.values, changes);
    return refused;
  }

  submit(order: NumberOrder, reservation: number): Refused {
    const { values, state } = order;
    // A prepaid sale is ready when the transaction of its payment is known, a contract when it is
    // signed.
    const isReady = values['PAYMENT_TRANSACTION_ID'] ?? values['MYTL-NEW-SALE-SIGN-PATH'];
    if (state !== 'acknowledged' || !isReady || this.isOver(order, reservation)) return outOfOrder;
    order.state = 'inProgress';
    return undefined;
  }

  /** Cancels an order, unless it was paid or may have been. */
  reject(order: NumberOrder): Refused {
    if (order.state !== 'acknowledged' || this.mayBePaid(order)) return outOfOrder;
    order.state = 'rejected';
    return undefined;
  }

  protected proceed(order: NumberOrder): void {
    // A contract stays in progress until its account is paid into, and `accountOf` is called for
    // its effect alone. A prepaid sale has named its payment before `submit`, so it is completed
    // at once.
    if (isContract(order.values) && !this.isAccountPaid(order)) this.accountOf(order);
    else this.complete(order);
  }

  /**
   * The checks by the name of the value that a step brings. Undefined means that the step is
   * accepted. They are arrow functions because they need `this` of the sale.
   */
  private readonly steps: Readonly<
    Record<string, (order: NumberOrder, value: string, changes: Readonly<Record<string, string>>) => Refused>
  > = {
    PHONE_NUMBER: (order, number) => {
      // The signature and the payment are for this number, so it is fixed from then on.
      if (order.values['MYTL-NEW-SALE-SIGN-PATH'] || this.mayBePaid(order)) return outOfOrder;
      return this.isNumberTaken(number, order) ? 'error.order.phone.number.not.available' : undefined;
    },
    DIIA_REQUEST_ID: (order, id) => this.identify(order, id, 'DIIA'),
    BANK_ID_REQUEST_ID: (order, id) => this.identify(order, id, 'BANK_ID'),
    'MYTL-NEW-SALE-RATE-PLAN': (order, code, changes) => {
      const { values, creator = '' } = order;
      const plan = plans.find((offered) => offered.code === code && !offered.isForOwnCustomers);
      const isContract = plan?.schema === 'POP';
      // The number comes before the plan, and a contract also needs the buyer's document.
      const isNext = values['PHONE_NUMBER'] && (!isContract || values['CARD_ID_DOCUMENT_NUMBER']);
      if (!isNext || values['MYTL-NEW-SALE-SIGN-PATH'] || this.mayBePaid(order)) return outOfOrder;
      // The schema must come with the plan and agree with it, as `isContract` later goes by the
      // stored schema alone.
      if (!plan || plan.schema !== changes['MYTL-NEW-SALE-PAYMENT-SCHEMA']) {
        return 'error.activation.product.not.available';
      }
      // a subscriber who has a contract already gets the new number on its first account
      const [account] = this.subscribers.find(creator)?.accounts ?? [];
      if (isContract && account) values['ACCOUNT_NUMBER'] = account.id;
      return undefined;
    },
    'MYTL-NEW-SALE-SIGN-PATH': ({ id, values }, path, changes) => {
      // The address may come with the signature or have been stored by an earlier step.
      if (!isContract(values) || !(changes['email_to'] ?? values['email_to'])) return outOfOrder;
      return this.signatures.isOf(id, path) ? undefined : 'error.order.asset.base64.find';
    },
    email_to: ({ values }) => (isContract(values) ? undefined : outOfOrder),
    PAYMENT_CORRELATOR_ID: (order, id) => {
      const { values } = order;
      if (values['MYTL-NEW-SALE-PAYMENT-SCHEMA'] !== 'PRP') return outOfOrder;
      // A payment that may still bring money cannot be replaced by another, but naming the same
      // one again does no harm.
      if (values['PAYMENT_CORRELATOR_ID'] !== id && this.mayBePaid(order)) return outOfOrder;
      return this.payments.find(id) ? undefined : 'error.order.online.payment.not.found';
    },
    PAYMENT_TRANSACTION_ID: ({ values }, id) => {
      // Without a payment, the transaction id is undefined, which no given id equals.
      const payment = this.payments.find(values['PAYMENT_CORRELATOR_ID'] ?? '');
      return payment?.transactionId === id ? undefined : 'error.order.online.payment.not.found';
    },
  };

  private identify({ values }: NumberOrder, id: string, source: Source): Refused {
    if (!values['PHONE_NUMBER'] || values['MYTL-NEW-SALE-SIGN-PATH']) return outOfOrder;
    const person = this.identity.personOf(id, source);
    if (!person) return 'error.order.retrieve.document.request';
    if (isTooYoung(person)) return 'error.order.user.not.allowed.age';
    // The request brings only its id, so the data of the document is written here, after the last
    // check.
    Object.assign(values, documentValues(person));
    return undefined;
  }

  /** Whether the reservation has ended. It goes on as long as the buyer's money may still come. */
  private isOver(order: NumberOrder, reservation: number): boolean {
    // With a reservation of 2 hours, the order is over 7,200,000 ms after its date, unless a
    // payment is pending or successful. If a pending payment fails after that time, the order is
    // over at once.
    return Date.now() - Date.parse(order.date) >= reservation * hour && !this.mayBePaid(order);
  }

  private mayBePaid({ values }: NumberOrder): boolean {
    const status = this.payments.find(values['PAYMENT_CORRELATOR_ID'] ?? '')?.status;
    return status === 'pending' || status === 'success';
  }

  private isAccountPaid({ id, values }: NumberOrder): boolean {
    const account = values['ACCOUNT_NUMBER'];
    // The account may be an old one of the buyer's, with payments from before, so the date of the
    // signature goes along.
    return !!account && this.payments.isPaidInto(account, this.signatures.dateOf(id));
  }

  private complete(order: NumberOrder): void {
    const { values, creator = '' } = order;
    order.state = 'completed';
    if (values['simType']) values['qrUrl'] = `LPA:1$sim.tarnello.example$${order.itemId}`;
    // The subscriber's number is kept without the country code: 380671112244 becomes 671112244.
    const { number } = this.subscribers.add({
      number: values['PHONE_NUMBER'].slice(3),
      iccid: values['ICCID'],
      plan: values['MYTL-NEW-SALE-RATE-PLAN'],
      email: values['email_to'] ?? '',
      isRegistered: isContract(values),
      mainMoney: 0,
      extraMoney: 0,
      eventsADay: 0,
      // first used today
      since: inDays(0),
      addons: [],
      bonuses: 0,
      bonusChanges: [],
      promoCodes: [],
      counters: allowances(planOf(values['MYTL-NEW-SALE-RATE-PLAN']), 1),
    });
    const owner = this.subscribers.find(creator);
    // The buyer need not be a subscriber. Then there is no account here to add the number to.
    if (!owner) return;
    owner.accounts = owner.accounts.map((account) =>
      account.id === values['ACCOUNT_NUMBER']
        ? { ...account, numbers: [...account.numbers, number] }
        : account,
    );
  }
}

/**
 * A completed or rejected order no longer holds its number and card. After a completed one, they
 * belong to the new subscriber.
 */
function isRunning({ state }: NumberOrder): boolean {
  return state === 'acknowledged' || state === 'inProgress';
}

function isContract(values: NumberOrder['values']): boolean {
  return values['MYTL-NEW-SALE-PAYMENT-SCHEMA'] === 'POP';
}
