import { Service, inject } from '@angular/core';
import { NavController } from '@ionic/angular/common';
import type { AnimationBuilder } from '@ionic/core/components';
import { StorageService } from '../../core/storage/storage.service';
import { Routes } from '../../core/tables/routes';
import { StorageKey } from '../../core/tables/storage-key';

const { newSale, whatUNeed } = Routes.connections.pages;

/** The way into the purchase of a new number, wherever it begins. */
@Service()
export class NumberPurchaseService {
  private readonly navigation = inject(NavController);
  private readonly storage = inject(StorageService);

  /** There are no pages to buy a number in yet; what leads to them is hidden until then. */
  readonly isAvailable: boolean = false;

  /** A new number was ordered and waits to be finished. */
  get isUnderWay(): boolean {
    return !!this.storage.get(StorageKey.NEW_SALE_EXTERNAL_ID);
  }

  /** Goes on with the order that is under way, else starts one. */
  open(animation?: AnimationBuilder): void {
    if (!this.isUnderWay) void this.navigation.navigateForward(whatUNeed.url, { animation });
    else void this.navigation.navigateForward(newSale.url, { queryParams: { state: 'return' }, animation });
  }
}
