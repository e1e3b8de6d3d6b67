import { Component, effect, inject, model, output, signal } from '@angular/core';
import { NewSalePresentationService } from '../../services/order/new-sale-presentation.service';
import { SimCardCheckComponent } from './sim-card-check.component';
import { SimCardSaleComponent } from './sim-card-sale.component';

/** The first step to a new number: a SIM to put it on, to be bought or already at hand. */
@Component({
  selector: 'app-sim-card-step',
  imports: [SimCardCheckComponent, SimCardSaleComponent],
  template: `
    @if (isSimExist()) {
      <app-sim-card-check [(serial)]="serial" (triggerSubmit)="triggerCompletion.emit()" />
    } @else {
      <app-sim-card-sale (triggerSimExist)="isSimExist.set(true)" />
    }
  `,
  styles: `
    :host,
    :host > * {
      display: flex;
      flex: 1;
      flex-direction: column;
    }
  `,
})
export class SimCardStepComponent {
  /** The buyer has a SIM card already, and enters its number. */
  readonly isSimExist = model(false);
  /** The order for the card was created. */
  readonly triggerCompletion = output();

  /** Kept here, so that the typed number is still there after a look at the offers. */
  protected readonly serial = signal('');

  constructor() {
    const { pageTitle } = inject(NewSalePresentationService);
    effect(() => pageTitle.set(this.isSimExist() ? 'new-sale.sim-check.title' : 'new-sale.sim-sale.title'));
  }
}
