import { Service, inject, signal } from '@angular/core';
import { isAhead, timeSince } from '../common/dates';
import { MINUTE_MS } from '../common/times';
import { TokenService } from '../session/token.service';
import { StorageService } from '../storage/storage.service';
import { OpenOrder, OrderDetails, OrderKind } from '../tables/orders';
import { StorageKey } from '../tables/storage-key';
import { bringsPackage, isUnderWay } from './accepted-work';

/** Milliseconds until the balance shows what was paid and what was spent. */
export const BOOKING_TIME = 2 * MINUTE_MS;
/** Milliseconds until all other answers of the operator show the effect of an order. */
export const EFFECT_TIME = 15 * MINUTE_MS;

/**
 * The details that are kept after a sign-out, to find out whether an order was carried out. They contain no
 * amounts and no names.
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

/** The orders without a known end, read from the storage. Pages ask here before they offer an order. */
@Service()
export class OpenOrdersService {
  private readonly storage = inject(StorageService);
  private readonly tokens = inject(TokenService);

  /** Grows with every change, so that signals can follow the storage, which has none of its own. */
  private readonly revision = signal(0);

  /** The open orders of the signed-in subscriber, or of a guest. */
  list(): readonly OpenOrder[] {
    return this.own.filter(({ isDone }) => !isDone);
  }

  /** Finished orders that may not show everywhere yet. They do not prevent new ones. */
  get done(): readonly OpenOrder[] {
    return this.own.filter((order) => order.isDone && isRecent(order));
  }

  find(kind: OrderKind, number: string | null, subject = ''): OpenOrder | undefined {
    return number === null
      ? undefined
      : this.list().find((order) => isForSame(order, { kind, number, subject }));
  }

  /**
   * The subscriber who has placed the order, even if somebody else is signed in; undefined if it is not
   * stored.
   */
  ownerOf({ id }: Pick<OpenOrder, 'id'>): string | undefined {
    return this.stored.find((order) => order.id === id)?.owner;
  }

  /** The order that will bring the number's package. Until then the package must not be offered again. */
  findPackage(number: string | null): OpenOrder | undefined {
    return this.list().find(
      (order) => order.number === number && bringsPackage(order.kind) && isUnderWay(order),
    );
  }

  put(order: OpenOrder): void {
    this.write([...this.read().filter(({ id }) => id !== order.id), order]);
    // not after a sign-out, as the details belong to the last subscriber
    if (order.owner === this.tokens.owner) this.keepDetails(order);
  }

  remove({ id }: Pick<OpenOrder, 'id'>): void {
    this.keepDetails({ id });
    this.write(this.read().filter((order) => order.id !== id));
  }

  /**
   * Marks an order as carried out. If it has cost money or bonuses, it is kept until all answers show that.
   */
  complete({ id }: Pick<OpenOrder, 'id'>): void {
    const order = this.read().find((one) => one.id === id);
    if (!order || !hasMoved(order)) this.remove({ id });
    // only once, as the time of the end must not move
    else if (!order.isDone) this.put({ ...order, isDone: true, endedAt: Date.now() });
  }

  /** Gives the orders of a guest to the owner who has signed in. */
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

  /** The details, stored apart from the orders, as most of them are deleted at a sign-out. */
  private get details(): Readonly<Record<string, OrderDetails | undefined>> {
    return this.storage.get(StorageKey.OPEN_ORDER_DETAILS) ?? {};
  }

  /** Stores the details of an order. Those of orders that do not exist any more are removed. */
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

/** The order with its times moved back to now, if the clock was put back since. */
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

/** Whether two orders are for the same, so that only one can be open at a time. */
export function isForSame(
  one: Pick<OpenOrder, 'kind' | 'number' | 'subject'>,
  other: Pick<OpenOrder, 'kind' | 'number' | 'subject'>,
): boolean {
  return one.kind === other.kind && one.number === other.number && one.subject === other.subject;
}
