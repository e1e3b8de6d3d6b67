import { Books } from './books.ts';
import { Codes } from './codes.ts';
import { ESimOrders } from './e-sim-orders.ts';
import { Events } from './events.ts';
import { Identity } from './identity.ts';
import { Migrations } from './migrations.ts';
import { NewSales } from './new-sales.ts';
import { Payments } from './payments.ts';
import { Signatures } from './signatures.ts';
import { Subscribers } from './subscribers.ts';
import { Tokens } from './tokens.ts';
import { Transfers } from './transfers.ts';

/** Everything that the middleware remembers while it runs. */
export class Operator {
  readonly books = new Books();
  readonly subscribers = new Subscribers(this.books);
  readonly tokens = new Tokens();
  readonly codes = new Codes();
  readonly events = new Events(this.books);
  readonly eSims = new ESimOrders();
  readonly payments = new Payments(this.subscribers);
  readonly identity = new Identity();
  readonly signatures = new Signatures();
  readonly newSales = new NewSales(this);
  readonly migrations = new Migrations(this);
  readonly transfers = new Transfers(this.codes);
}
