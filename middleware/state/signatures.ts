import { randomUUID } from 'node:crypto';

interface Signature {
  readonly order: string;
  readonly at: number;
}

/** Signatures, each stored under the order that it belongs to. */
export class Signatures {
  private readonly byPath = new Map<string, Signature>();

  keep(order: string): string {
    const path = `signatures/${randomUUID()}/sign.png`;
    this.byPath.set(path, { order, at: Date.now() });
    return path;
  }

  isOf(order: string, path: string): boolean {
    return this.byPath.get(path)?.order === order;
  }

  /** When the order was last signed. */
  dateOf(order: string): number {
    return Math.max(
      0,
      ...[...this.byPath.values()].filter((sign) => sign.order === order).map(({ at }) => at),
    );
  }
}
