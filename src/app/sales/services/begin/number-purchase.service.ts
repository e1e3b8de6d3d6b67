import { Service, inject } from '@angular/core';
import { NavController } from '@ionic/angular/common';
import type { AnimationBuilder } from '@ionic/core/components';
import type { OrderReference } from '../../../core/account/order.service';
import { TokenService } from '../../../core/session/token.service';
import { StorageService } from '../../../core/storage/storage.service';
import { Routes } from '../../../core/tables/routes';
import { StorageKey } from '../../../core/tables/storage-key';

const { newSale, whatUNeed } = Routes.connections.pages;
/** If one of these entries is stored, money may have been paid. */
const PAYMENT_KEYS: readonly StorageKey[] = [
  StorageKey.NEW_SALE_PAYMENTS,
  // earlier versions stored only one payment
  StorageKey.NEW_SALE_PAYMENT_START,
  StorageKey.NEW_SALE_PAYMENT_CORRELATOR_ID,
  StorageKey.NEW_SALE_PAYMENT,
];

/** The stored data of a sale that somebody else has begun on this phone. */
interface SaleOfAnother {
  /** The owners who have opened the sale, and to whom it does not belong. A guest is an empty text. */
  readonly strangers: readonly string[];
  readonly values: Readonly<Record<string, unknown>>;
}

/**
 * Opens the purchase of a new number from anywhere. It only reads the storage, and does not load the sale.
 */
@Service()
export class NumberPurchaseService {
  private readonly navigation = inject(NavController);
  private readonly storage = inject(StorageService);
  private readonly tokens = inject(TokenService);

  /** A sale was begun on this phone that may belong to its present user. */
  get isUnderWay(): boolean {
    return this.isRemembered || !!this.saleAside;
  }

  /** The number was paid for, or may have been. */
  get isPaidFor(): boolean {
    return PAYMENT_KEYS.some((key) => !!this.read(key));
  }

  /**
   * The order of a sale that was set aside. Only the operator knows whether it belongs to the present user.
   */
  get orderAside(): OrderReference | null {
    if (this.isRemembered || !this.saleAside) return null;
    return {
      orderId: String(this.read(StorageKey.NEW_SALE_ORDER_ID)),
      externalId: String(this.read(StorageKey.NEW_SALE_EXTERNAL_ID)),
    };
  }

  /** Goes on with the sale, or begins one. The back key leads to the present page. */
  open(animation?: AnimationBuilder): void {
    if (!this.isUnderWay) return void this.navigation.navigateForward(whatUNeed.url, { animation });
    this.takeBack();
    void this.navigation.navigateForward(newSale.url, { queryParams: { state: 'return' }, animation });
  }

  /** Sets aside a sale that belongs to somebody else, so that the present user can begin one of his own. */
  setAside(keys: readonly StorageKey[]): void {
    const values = Object.fromEntries(keys.map((key) => [key, this.storage.get(key)]));
    const id = values[StorageKey.NEW_SALE_EXTERNAL_ID];
    const others = this.salesOfOthers;
    const met = others.find((sale) => sale.values[StorageKey.NEW_SALE_EXTERNAL_ID] === id);
    const strangers = [...(met?.strangers ?? []), this.buyer];
    this.salesOfOthers = [...others.filter((sale) => sale !== met), { strangers, values }];
    for (const key of keys) this.storage.remove(key);
  }

  /** Brings back a sale that was set aside, if it may belong to the present user. */
  takeBack(): void {
    const others = this.salesOfOthers;
    const sale = others.find((other) => this.mayBeMine(other));
    if (this.isRemembered || !sale) return;
    this.salesOfOthers = others.filter((other) => other !== sale);
    for (const [key, value] of Object.entries(sale.values)) if (value !== null) this.storage.set(key, value);
  }

  private get isRemembered(): boolean {
    return !!this.storage.get(StorageKey.NEW_SALE_EXTERNAL_ID);
  }

  private get saleAside(): SaleOfAnother | undefined {
    return this.salesOfOthers.find((sale) => this.mayBeMine(sale));
  }

  private read(key: StorageKey): unknown {
    return this.isRemembered ? this.storage.get(key) : this.saleAside?.values[key];
  }

  private get salesOfOthers(): readonly SaleOfAnother[] {
    return this.storage.get<SaleOfAnother[]>(StorageKey.NEW_SALES_OF_OTHERS) ?? [];
  }

  private set salesOfOthers(sales: readonly SaleOfAnother[]) {
    this.storage.set(StorageKey.NEW_SALES_OF_OTHERS, sales);
  }

  private mayBeMine({ strangers }: SaleOfAnother): boolean {
    return !strangers.includes(this.buyer);
  }

  /** The signed-in number; empty for a guest. */
  private get buyer(): string {
    return this.tokens.owner;
  }
}
