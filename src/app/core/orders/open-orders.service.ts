import { Service, inject, signal } from '@angular/core';
import { isAhead, timeSince } from '../common/dates';
import { MINUTE_MS } from '../common/times';
import { TokenService } from '../session/token.service';
import { StorageService } from '../storage/storage.service';
import { OpenOrder, OrderDetails, OrderKind } from '../tables/orders';
import { StorageKey } from '../tables/storage-key';
import { bringsPackage, isUnderWay } from './accepted-work';

/** Until the balance shows what was paid, and what was spent. */
export const BOOKING_TIME = 2 * MINUTE_MS;
/** Until the operator's other answers show what came of it. */
export const EFFECT_TIME = 15 * MINUTE_MS;

/**
 * By these details a feature recognises later that its order was carried out. They name no money and nobody, and outlive a
 * sign-out: whoever comes back hears of the end.
 */
const KEPT_DETAILS: Readonly<Partial<Record<OrderKind, readonly ('item' | 'before')[]>>> = {
  [OrderKind.ADDON]: ['item', 'before'],
  [OrderKind.BLOCK]: ['item'],
  [OrderKind.DOUBLE_SIM]: ['item'],
  [OrderKind.FRIEND_GIFT]: ['before'],
  [OrderKind.OFFER]: ['before'],
  [OrderKind.PACKAGE]: ['before'],
  [OrderKind.PLAN]: ['item'],
  [OrderKind.SIM]: ['item'],
  [OrderKind.TV]: ['item'],
};

/** Which orders have no end yet: one look into the storage. Whoever draws a button to order asks here. */
@Service()
export class OpenOrdersService {
  private readonly storage = inject(StorageService);
  private readonly tokens = inject(TokenService);

  /** The storage tells nobody of its changes. */
  private readonly revision = signal(0);

  /** Those of the subscriber who is signed in, or of a guest. */
  list(): readonly OpenOrder[] {
    return this.own.filter(({ isDone }) => !isDone);
  }

  /** What is done, and may not show everywhere yet; it keeps nobody from ordering or paying again. */
  get done(): readonly OpenOrder[] {
    return this.own.filter((order) => order.isDone && isRecent(order));
  }

  find(kind: OrderKind, number: string | null, subject = ''): OpenOrder | undefined {
    return number === null
      ? undefined
      : this.list().find((order) => isForSame(order, { kind, number, subject }));
  }

  /** Whose it is, whoever has signed in since; nothing while it is not written down. */
  ownerOf({ id }: Pick<OpenOrder, 'id'>): string | undefined {
    return this.stored.find((order) => order.id === id)?.owner;
  }

  /** By which the package of the number is on its way: nobody must be asked to order or to pay it meanwhile. */
  findPackage(number: string | null): OpenOrder | undefined {
    return this.list().find(
      (order) => order.number === number && bringsPackage(order.kind) && isUnderWay(order),
    );
  }

  put(order: OpenOrder): void {
    this.write([...this.read().filter(({ id }) => id !== order.id), order]);
    // the answer may come after a sign-out
    if (order.owner === this.tokens.owner) this.keepDetails(order);
  }

  remove({ id }: Pick<OpenOrder, 'id'>): void {
    this.keepDetails({ id });
    this.write(this.read().filter((order) => order.id !== id));
  }

  /** It was carried out. What has moved money or bonuses stays until all must show it. */
  complete({ id }: Pick<OpenOrder, 'id'>): void {
    const order = this.read().find((one) => one.id === id);
    if (!order || !hasMoved(order)) this.remove({ id });
    // whoever learns it later makes it no newer
    else if (!order.isDone) this.put({ ...order, isDone: true, endedAt: Date.now() });
  }

  /** What a guest has ordered belongs to whom he turns out to be. */
  adopt(): void {
    const { owner } = this.tokens;
    const orders = this.read();
    if (!orders.some((order) => !order.owner)) return;
    this.write(
      orders.map((order) => (order.owner ? order : { ...order, owner, number: order.number || owner })),
    );
  }

  private get own(): readonly OpenOrder[] {
    this.revision();
    const { owner } = this.tokens;
    return this.read().filter((order) => order.owner === owner);
  }

  private read(): readonly OpenOrder[] {
    const { details } = this;
    return this.stored.map((order) => ({ ...order, details: details[order.id] ?? order.details }));
  }

  private get stored(): readonly OpenOrder[] {
    const orders = this.storage.get<readonly OpenOrder[]>(StorageKey.OPEN_ORDERS) ?? [];
    const isAfterNow = ({ startedAt, endedAt = 0 }: OpenOrder) => isAhead(Math.max(startedAt, endedAt));
    if (!orders.some(isAfterNow)) return orders;
    const now = Date.now();
    const current = orders.map((order) => (isAfterNow(order) ? withClock(order, now) : order));
    this.storage.set(StorageKey.OPEN_ORDERS, current);
    return current;
  }

  /** They lie apart, as most of them do not outlive a sign-out. */
  private get details(): Readonly<Record<string, OrderDetails | undefined>> {
    return this.storage.get(StorageKey.OPEN_ORDER_DETAILS) ?? {};
  }

  /** Those of orders that are gone by themselves go with them. */
  private keepDetails({ id, details }: Pick<OpenOrder, 'id' | 'details'>): void {
    const others = this.stored.filter((order) => order.id !== id).map((order) => order.id);
    const kept = others.map((other) => [other, this.details[other]]);
    this.storage.set(StorageKey.OPEN_ORDER_DETAILS, Object.fromEntries([...kept, [id, details]]));
  }

  private write(orders: readonly OpenOrder[]): void {
    const current = orders.filter((order) => !order.isDone || isRecent(order));
    this.storage.set(
      StorageKey.OPEN_ORDERS,
      current.map((order) => ({ ...order, details: keptDetails(order) })),
    );
    this.revision.update((revision) => revision + 1);
  }
}

function hasMoved({ kind, details }: OpenOrder): boolean {
  return kind === OrderKind.TOP_UP || kind === OrderKind.BONUS_GIFT || !!details?.price;
}

function isRecent({ endedAt = 0 }: OpenOrder): boolean {
  return timeSince(endedAt) < EFFECT_TIME;
}

/** The clock was put back: what had begun, or ended, did so now. */
function withClock(order: OpenOrder, now: number): OpenOrder {
  const { startedAt, endedAt } = order;
  return {
    ...order,
    startedAt: Math.min(startedAt, now),
    ...(endedAt !== undefined && { endedAt: Math.min(endedAt, now) }),
  };
}

function keptDetails({ kind, details }: OpenOrder): OrderDetails | undefined {
  const kept = (KEPT_DETAILS[kind] ?? []).map((name) => [name, details?.[name]]);
  return kept.some(([, value]) => value !== undefined) ? Object.fromEntries(kept) : undefined;
}

/** Whether the one must not be ordered while the other is open. */
export function isForSame(
  one: Pick<OpenOrder, 'kind' | 'number' | 'subject'>,
  other: Pick<OpenOrder, 'kind' | 'number' | 'subject'>,
): boolean {
  return one.kind === other.kind && one.number === other.number && one.subject === other.subject;
}
