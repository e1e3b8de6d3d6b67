import { Service, inject } from '@angular/core';
import { NavController } from '@ionic/angular/common';
import type { AnimationBuilder } from '@ionic/core/components';
import { SessionService } from '../../core/session/session.service';
import { TokenService } from '../../core/session/token.service';
import { StorageService } from '../../core/storage/storage.service';
import { Routes } from '../../core/tables/routes';
import { StorageKey } from '../../core/tables/storage-key';

const { newSale, whatUNeed } = Routes.connections.pages;

/** The way into the purchase of a new number, wherever it begins. All that it knows of a sale is one look away. */
@Service()
export class NumberPurchaseService {
  private readonly navigation = inject(NavController);
  private readonly session = inject(SessionService);
  private readonly storage = inject(StorageService);
  private readonly tokens = inject(TokenService);

  /** Not every step to a new number is there yet; what leads to them is hidden until then. */
  readonly isAvailable: boolean = false;

  /** A new number was ordered and waits to be finished by whoever uses the phone now. */
  get isUnderWay(): boolean {
    const hiddenFrom = this.storage.get<string[]>(StorageKey.NEW_SALE_HIDDEN_FROM) ?? [];
    return !!this.storage.get(StorageKey.NEW_SALE_EXTERNAL_ID) && !hiddenFrom.includes(this.buyer);
  }

  /** Goes on with the order that is under way, else starts one. The back key leads to where the buyer is now. */
  open(animation?: AnimationBuilder): void {
    if (!this.isUnderWay) void this.navigation.navigateForward(whatUNeed.url, { animation });
    else void this.navigation.navigateForward(newSale.url, { queryParams: { state: 'return' }, animation });
  }

  /** The order belongs to somebody else, who will find it again. */
  hide(): void {
    const hiddenFrom = this.storage.get<string[]>(StorageKey.NEW_SALE_HIDDEN_FROM) ?? [];
    this.storage.set(StorageKey.NEW_SALE_HIDDEN_FROM, [...new Set([...hiddenFrom, this.buyer])]);
  }

  /** Empty for a guest. */
  private get buyer(): string {
    return (this.tokens.isParentTokenExist && this.session.getParentSession()) || '';
  }
}
