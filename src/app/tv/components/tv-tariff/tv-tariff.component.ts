/*
 * Shows one TV tariff as a card and passes taps on it up to the parent, which decides what to do
 * with them. The inputs carry the plan and, where there is one, the template with its features;
 * the computed fields turn them into a date title, a formatted end date and two ordered lists. The
 * component loads nothing and changes no tariff, so a new look comes only with new input values.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, booleanAttribute, computed, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import {
  TarnelloTvLabelType,
  TarnelloTvPlan,
  TarnelloTvSubscriptionState,
  TarnelloTvTemplateFeature,
} from '../../../addons/tables/tarnello-tv';
import { formatInKyiv } from '../../../core/common/kyiv-time';
import { sortByOrder } from '../../../core/common/readers';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { RkCardComponent } from '../../../kit/card/rk-card.component';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { CheckIcon, CloseIcon } from '../../../kit/icons/kit-icons';
import { RkIconComponent } from '../../../kit/icons/rk-icon.component';
import { RkLabelComponent } from '../../../kit/label/rk-label.component';
import { AmountPipe } from '../../../shell/money/amount.pipe';
import { RkUnitInfoComponent } from '../../../shell/plan-card/rk-unit-info.component';

/** One TV tariff: in short, or with all that it includes. */
@Component({
  selector: 'app-tv-tariff',
  imports: [
    AmountPipe,
    NgTemplateOutlet,
    RkButtonComponent,
    RkCardComponent,
    RkIconComponent,
    RkLabelComponent,
    RkUnitInfoComponent,
    TranslatePipe,
  ],
  templateUrl: './tv-tariff.component.html',
  styleUrl: './tv-tariff.component.scss',
})
export class TvTariffComponent {
  /**
   * May be missing or null; the computed fields below read it with ?. and then fall back to the
   * payment title and an empty date.
   */
  readonly tariff = input<TarnelloTvPlan | null>();
  /** Translation keys; a button without a text is left out. */
  readonly primaryButtonText = input('');
  readonly secondaryButtonText = input('');
  readonly labelType = input<TarnelloTvLabelType>(TarnelloTvLabelType.ACCENT);
  /** Shown in place of the summary. */
  readonly characteristics = input<readonly TarnelloTvTemplateFeature[]>([]);
  readonly additionalFeatures = input<readonly TarnelloTvTemplateFeature[]>([]);
  /** There is nothing to order: only the details can be opened. */
  readonly isActiveItem = input(false, { transform: booleanAttribute });
  /**
   * With booleanAttribute the parent can write the bare attribute: an empty string counts as true,
   * the text "false" as false.
   */
  readonly isDisabled = input(false, { transform: booleanAttribute });
  readonly isWorking = input(false, { transform: booleanAttribute });

  readonly tariffDetailsClickTrigger = output<TarnelloTvPlan>();
  readonly tariffActionClickTrigger = output<TarnelloTvPlan>();

  protected readonly labels = TarnelloTvLabelType;
  /**
   * Only a trial gets the trial title. Other states, and no tariff at all, get the title of the
   * next payment.
   */
  protected readonly dateTitle = computed(() =>
    this.tariff()?.state === TarnelloTvSubscriptionState.TRIAL
      ? 'products.add-ons.tarnello-tv.trial-duration-title'
      : 'products.add-ons.tarnello-tv.next-payment-date',
  );
  /** When the tariff ends, such as "24.01.27 18:30". */
  protected readonly end = computed(() =>
    formatInKyiv(this.tariff()?.activatedTo ?? '', 'dd.MM.yyyy HH:mm').replace(/\d\d(?=\d\d )/, ''),
  );
  /**
   * toTariffTemplate keeps the features in the order in which they came, so the sorting by their
   * order field is done here.
   */
  protected readonly rows = computed(() => sortByOrder(this.characteristics(), ({ order }) => order));
  protected readonly features = computed(() => sortByOrder(this.additionalFeatures(), ({ order }) => order));

  /**
   * The icons are registered in the constructor, which runs before the template is first drawn.
   */
  constructor() {
    inject(IconRegistry).registerIcon([CheckIcon, CloseIcon]);
  }
}
