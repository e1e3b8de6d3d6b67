/*
 * Offers up to two cards, one for buying a number and one for bringing one's own, each shown only
 * if its setting allows it. With neither, nothing is rendered, not even the heading. Whether a
 * purchase is under way is copied from the purchase service into a signal, which chooses the texts
 * and the accent. That copy is renewed after each navigation while the component is on view.
 */
import { Component, computed, inject, injectAsync, signal } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { filter } from 'rxjs';
import { Environment } from '../../../core/common/environment';
import { whileOnView } from '../../../core/common/on-view';
import { CatalogConstants } from '../../../core/settings/catalog-constants';
import { StorageService } from '../../../core/storage/storage.service';
import { SettingValue } from '../../../core/tables/setting-key';
import { StorageKey } from '../../../core/tables/storage-key';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { MnpLoginEvent } from '../../../device/analytics/tables/auth-event';
import { NewSaleEvent } from '../../../device/analytics/tables/sales-event';
import { AD_ATTRIBUTION } from '../../../device/plugins/ad-attribution';
import { SimChangeIcon } from '../../../kit/icons/app-icons';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { AddUserIcon } from '../../../kit/icons/kit-icons';
import { RkActionCardComponent } from '../../../kit/layout/rk-action-card.component';
import { NumberPurchaseService } from '../../../sales/services/begin/number-purchase.service';

/** For people who are not with the operator yet: buy a number, or bring one's own. */
@Component({
  selector: 'app-new-customer',
  imports: [RkActionCardComponent, TranslatePipe],
  template: `
    @if (canBuy() || canBringNumber()) {
      <h2>{{ wording().name | translate }}</h2>
      <div class="cards">
        @if (canBuy()) {
          <rk-action-card
            rk-fill
            iconName="add_user"
            [title]="wording().link | translate"
            [isVertical]="canBringNumber()"
            [isAccent]="isOrderPending()"
            (triggerClick)="buyNumber()"
          />
        }
        @if (canBringNumber()) {
          <rk-action-card
            rk-fill
            iconName="sim_change"
            [title]="portingWording().name | translate"
            [isVertical]="canBuy()"
            (triggerClick)="bringNumber()"
          />
        }
      </div>
    }
  `,
  styles: `
    :host {
      display: block;
    }

    h2 {
      margin-bottom: var(--space-12);
      font: var(--type-subheading);
    }

    /* room for two lines, or three on narrow phones, or the heading would move when the texts come */
    .cards {
      display: flex;
      gap: var(--space-12);
      min-height: 110px;
    }

    @media (width < 375px) {
      .cards {
        min-height: 134px;
      }
    }
  `,
})
export class NewCustomerComponent {
  private readonly ads = inject(AD_ATTRIBUTION);
  private readonly analytics = inject(AnalyticsService);
  /**
   * The browser service is loaded on the first call, so people who never tap the second card do
   * not download it.
   */
  private readonly browser = injectAsync(() =>
    import('../../../device/browser.service').then((file) => file.BrowserService),
  );
  private readonly constants = inject(CatalogConstants);
  private readonly purchase = inject(NumberPurchaseService);
  private readonly storage = inject(StorageService);

  protected readonly portingWording = this.constants.newCustomerLoginScreenCardMnpText;
  /**
   * Compared with the one value that means yes, so a setting that is missing or has any other
   * value hides the card.
   */
  protected readonly canBuy = computed(() => this.constants.newSaleAvailability() === SettingValue.TRUE);
  protected readonly canBringNumber = computed(() => this.constants.mnpAvailability() === SettingValue.TRUE);
  /** Somebody on this phone has begun to buy a number, and can go on with that. */
  protected readonly isOrderPending = signal(this.purchase.isUnderWay);
  /**
   * Switches between an invitation to start and one to continue; the card's title and the heading
   * both come from it.
   */
  protected readonly wording = computed(() =>
    this.isOrderPending()
      ? this.constants.newCustomerLoginScreenCardContinueText()
      : this.constants.newCustomerLoginScreenCardText(),
  );

  constructor() {
    // The cards name their icons by text, so the icons have to be registered before the template
    // is rendered.
    inject(IconRegistry).registerIcon([AddUserIcon, SimChangeIcon]);
    // The service's property is no signal, so a purchase begun or finished on another page would
    // go unnoticed here. The end of a navigation is the moment to read it again.
    inject(Router)
      .events.pipe(
        filter((event) => event instanceof NavigationEnd),
        whileOnView(),
      )
      .subscribe(() => this.isOrderPending.set(this.purchase.isUnderWay));
  }

  /**
   * Opens the purchase whether it is new or continued. The start event is logged both times and
   * tells the eSIM flow from the default one.
   */
  protected buyNumber(): void {
    const index = this.storage.get(StorageKey.NEW_SALE_IS_ESIM_FLOW) ? 'esim' : 'default';
    this.analytics.logEvent(NewSaleEvent.START, { initializer: 'new-sale', index });
    // Asks the service and not the signal, so the answer is that of the moment of the tap.
    // Advertising events count new purchases only, hence the check before the purchase is opened.
    if (!this.purchase.isUnderWay) {
      // Not awaited, and a rejection is swallowed: advertising must neither delay nor stop a
      // purchase.
      this.ads.logEvent({ eventName: NewSaleEvent.ADV_START }).catch(() => undefined);
      this.analytics.logEvent(NewSaleEvent.ADV_START);
    }
    this.purchase.open();
  }

  /**
   * The tap is logged before the browser service is loaded, so it counts even if loading takes
   * long.
   */
  protected async bringNumber(): Promise<void> {
    this.analytics.logEvent(MnpLoginEvent.START);
    const browser = await this.browser();
    // The fallback address serves both when the setting is missing and when its name is empty.
    browser.openBrowser(this.constants.newCustomerMNPUrls()?.name || Environment.portingUrl).subscribe();
  }
}
