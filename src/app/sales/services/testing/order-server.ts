import { map, timer } from 'rxjs';
import { MwRequest } from '../../../core/middleware/mw-request';
import { FakeTransporter, refuse } from '../../../core/middleware/testing/fake-transporter';
import { HttpMethod } from '../../../core/tables/http';
import { OrderEntry, ProductOrder } from '../../../core/tables/product-order';
import { orderEntries } from '../order/order-values';

type Values = Parameters<typeof orderEntries>[0];

/** Plays the middleware with one order, and the payment provider. */
export class OrderServer extends FakeTransporter {
  order: ProductOrder = { id: 'order', externalId: 'phone:893800123456789012', state: 'acknowledged' };
  /** The payments by their ids. The provider does not know any others. */
  readonly payments: Record<string, { status: string; transactionId?: string }> = {};
  /** Milliseconds before each answer. */
  delay = 0;
  /** Called before and after a call has its effect. Both may throw a failure instead of an answer. */
  before: (what: string) => void = () => undefined;
  after: (what: string) => void = () => undefined;

  override answer = ({ method, request }: { method: HttpMethod; request: MwRequest }): unknown => {
    const what = nameOf(method, request);
    const answer = () => {
      this.before(what);
      const result = this.carryOut(what, request);
      this.after(what);
      return result;
    };
    return this.delay ? timer(this.delay).pipe(map(answer)) : answer();
  };

  /** The calls in short, such as "PATCH PHONE_NUMBER", "submit" or "payment p1". */
  get asked(): string[] {
    return this.calls.map(({ method, request }) => nameOf(method, request));
  }

  hold(values: Values, state: ProductOrder['state'] = 'acknowledged'): void {
    const characteristic = [...(this.order.characteristic ?? []), ...orderEntries(values)];
    this.order = { ...this.order, state, orderDate: new Date().toISOString(), characteristic };
  }

  private carryOut(what: string, { body }: MwRequest): unknown {
    if (what === 'upload') return { key: 'sign' };
    if (what.startsWith('payment')) return this.payments[what.slice(8)] ?? refuse(404);
    if (what === 'submit') {
      if (this.order.state !== 'acknowledged') refuse(400, { error: 'error.product.order.illegal.state' });
      this.order = { ...this.order, state: 'inProgress' };
    }
    if (what === 'reject') this.order = { ...this.order, state: 'rejected' };
    if (what.startsWith('PATCH')) {
      const characteristic = [...(this.order.characteristic ?? []), ...entriesOf(body)];
      this.order = { ...this.order, characteristic };
    }
    return this.order;
  }
}

function entriesOf(body: unknown): readonly OrderEntry[] {
  const { characteristic = [], productOrderItem = [] } = body as ProductOrder;
  return [...characteristic, ...(productOrderItem[0]?.characteristic ?? [])];
}

function nameOf(method: HttpMethod, { url, body }: MwRequest): string {
  const [, payment] = /\/payment\/([^/?]+)\?/.exec(url) ?? [];
  if (payment) return `payment ${payment}`;
  if (url.includes('/asset/')) return 'upload';
  const [, operation] = /\/operations\/(\w+)/.exec(url) ?? [];
  return operation ?? [method, ...(body ? entriesOf(body).map(({ name }) => name) : [])].join(' ');
}
