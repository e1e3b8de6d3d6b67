import { Service, inject } from '@angular/core';
import { NavController } from '@ionic/angular/common';
import type { AnimationBuilder } from '@ionic/core/components';
import type { OrderReference } from '../../../core/account/order.service';
import { TokenService } from '../../../core/session/token.service';
import { StorageService } from '../../../core/storage/storage.service';
import { Routes } from '../../../core/tables/routes';
import { StorageKey } from '../../../core/tables/storage-key';

const { newSale, whatUNeed } = Routes.connections.pages;
/** One of them is there once money may have left. */
const PAYMENT_KEYS: readonly StorageKey[] = [
  StorageKey.NEW_SALE_PAYMENTS,
  // earlier versions knew of one payment alone
  StorageKey.NEW_SALE_PAYMENT_START,
  StorageKey.NEW_SALE_PAYMENT_CORRELATOR_ID,
  StorageKey.NEW_SALE_PAYMENT,
];

/** A sale that somebody else has begun on this phone, with all that was remembered of it. */
interface SaleOfAnother {
  /** Who has met it; a guest has no number. */
  readonly strangers: readonly string[];
  readonly values: Readonly<Record<string, unknown>>;
}

/** The way into the purchase of a new number, wherever it begins. All that it knows of a sale is one look away. */
@Service()
export class NumberPurchaseService {
  private readonly navigation = inject(NavController);
  private readonly storage = inject(StorageService);
  private readonly tokens = inject(TokenService);

  /** A new number was ordered and waits to be finished by whoever uses the phone now. */
  get isUnderWay(): boolean {
    return this.isRemembered || !!this.saleAside;
  }

  /** Money has left for it, or may have. */
  get isPaidFor(): boolean {
    return PAYMENT_KEYS.some((key) => !!this.read(key));
  }

  /** What a stranger's visit has set aside; whether it is the order of who uses the phone now, the operator knows. */
  get orderAside(): OrderReference | null {
    if (this.isRemembered || !this.saleAside) return null;
    return {
      orderId: String(this.read(StorageKey.NEW_SALE_ORDER_ID)),
      externalId: String(this.read(StorageKey.NEW_SALE_EXTERNAL_ID)),
    };
  }

  /** Goes on with the order that is under way, else starts one. The back key leads to where the buyer is now. */
  open(animation?: AnimationBuilder): void {
    if (!this.isUnderWay) return void this.navigation.navigateForward(whatUNeed.url, { animation });
    this.takeBack();
    void this.navigation.navigateForward(newSale.url, { queryParams: { state: 'return' }, animation });
  }

  /** The sale is somebody else's: it waits for them, and stands in nobody's way. */
  setAside(keys: readonly StorageKey[]): void {
    const values = Object.fromEntries(keys.map((key) => [key, this.storage.get(key)]));
    const id = values[StorageKey.NEW_SALE_EXTERNAL_ID];
    const others = this.salesOfOthers;
    const met = others.find((sale) => sale.values[StorageKey.NEW_SALE_EXTERNAL_ID] === id);
    const strangers = [...(met?.strangers ?? []), this.buyer];
    this.salesOfOthers = [...others.filter((sale) => sale !== met), { strangers, values }];
    for (const key of keys) this.storage.remove(key);
  }

  /** What was set aside goes on. */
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

  /** Empty for a guest. */
  private get buyer(): string {
    return this.tokens.owner;
  }
}
