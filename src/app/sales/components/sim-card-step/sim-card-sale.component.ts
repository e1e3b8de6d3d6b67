/*
 * Waits for the offers, logs the opening once, and then leads the buyer on by one of three ways:
 * an eSIM offer opens a page of the app, another offer opens in the browser, and a buyer with a
 * card is reported to the parent through triggerSimExist. The offers and the log both belong to
 * SimCardSaleService, so this component keeps no state of its own.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, effect, inject, output } from '@angular/core';
import { NavController } from '@ionic/angular/common';
import { TranslatePipe } from '@ngx-translate/core';
import { NewSaleEvent } from '../../../device/analytics/tables/sales-event';
import { BrowserService } from '../../../device/browser.service';
import { RkActionItemComponent } from '../../../kit/action-item/rk-action-item.component';
import { RkTappableDirective } from '../../../kit/base/rk-tappable.directive';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { RkRippleDirective } from '../../../kit/button/rk-ripple.directive';
import { RkCardComponent } from '../../../kit/card/rk-card.component';
import { ESimIcon, SimIcon } from '../../../kit/icons/app-icons';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { ChevronRightIcon } from '../../../kit/icons/kit-icons';
import { RkIconComponent } from '../../../kit/icons/rk-icon.component';
import { RkImageComponent } from '../../../kit/image/rk-image.component';
import { RkLabelComponent } from '../../../kit/label/rk-label.component';
import { RkStickyWrapperComponent } from '../../../kit/layout/rk-sticky-wrapper.component';
import { PriceComponent } from '../../../shell/money/price.component';
import { SimCardSaleService, SimOffer, SimOfferType } from '../../services/begin/sim-card-sale.service';

/** Offers the ways to get a SIM. */
@Component({
  selector: 'app-sim-card-sale',
  imports: [
    NgTemplateOutlet,
    PriceComponent,
    RkActionItemComponent,
    RkButtonComponent,
    RkCardComponent,
    RkIconComponent,
    RkImageComponent,
    RkLabelComponent,
    RkRippleDirective,
    RkStickyWrapperComponent,
    RkTappableDirective,
    TranslatePipe,
  ],
  templateUrl: './sim-card-sale.component.html',
  styleUrl: './sim-card-sale.component.scss',
})
export class SimCardSaleComponent {
  /** The buyer has a SIM card already. */
  readonly triggerSimExist = output();

  private readonly browser = inject(BrowserService);
  private readonly navigation = inject(NavController);

  protected readonly offers = inject(SimCardSaleService);

  constructor() {
    inject(IconRegistry).registerIcon([ChevronRightIcon, ESimIcon, SimIcon]);
    // The effect first runs after the constructor has finished, so opening is already assigned
    // when the callback uses it.
    const opening = effect(() => {
      const count = this.offers.simCards()?.length;
      // The count is undefined while there is no list and 0 for an empty one. Both keep the effect
      // waiting for the next change.
      if (!count) return;
      this.offers.logEvent(NewSaleEvent.SIM_OPEN, { count });
      // Ends the effect after the first event, so a list that later grows from 3 to 4 offers is
      // not logged as another opening.
      opening.destroy();
    });
  }

  /**
   * Each type except ESIM takes the browser branch, so a new type would go there too unless it
   * gets a case of its own.
   */
  protected open({ type, url }: SimOffer): void {
    if (type === SimOfferType.ESIM) {
      this.offers.logEvent(NewSaleEvent.SIM_ESIM);
      // For an eSIM the url has to be a route of the app, as it goes to the navigation and not to
      // the browser.
      void this.navigation.navigateForward(url);
    } else {
      this.offers.logEvent(NewSaleEvent.SIM_REGULAR);
      this.browser.openBrowser(url).subscribe();
    }
  }

  protected confirmSim(): void {
    this.offers.logEvent(NewSaleEvent.SIM_EXIST);
    this.triggerSimExist.emit();
  }
}
