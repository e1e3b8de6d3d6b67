import { Component, computed, input, output } from '@angular/core';
import { Plan } from '../../core/account/plan';
import { ProductDescriptionKind } from '../../core/tables/plan';
import { RkAccordionComponent } from '../../kit/accordion/rk-accordion.component';
import { RkCardComponent } from '../../kit/card/rk-card.component';
import { CardListComponent } from '../card-list/card-list.component';
import { PlanView } from '../plan-details-card/plan-details-card.component';

/** The operator's texts about a plan, under its card. Own content stands between services and texts. */
@Component({
  selector: 'app-plan-description',
  imports: [CardListComponent, RkAccordionComponent, RkCardComponent],
  template: `
    @if (services(); as services) {
      <h2>{{ services.title }}</h2>
      <rk-card><app-card-list [list]="services.items" /></rk-card>
    }
    <ng-content />
    @if (description(); as description) {
      <h2>{{ description.title }}</h2>
      <div class="texts">
        @for (item of description.items; track $index) {
          <rk-accordion
            rk-raised
            [headerText]="item.title"
            [paragraphs]="item.paragraphs"
            (isExpandedChange)="triggerToggle.emit(item.title ?? '')"
          />
        }
      </div>
    }
  `,
  styles: `
    :host,
    .texts {
      display: grid;
      gap: var(--space-12);
    }
    h2 {
      margin-top: var(--space-12);
      font: var(--type-heading);
    }
    rk-card {
      padding: var(--space-8) var(--space-16);
    }
  `,
})
export class PlanDescriptionComponent {
  readonly plan = input<Plan | null>();
  /** One of `PlanView`. */
  readonly view = input<number>(PlanView.MONTHLY);
  /** The title of the text that was opened or closed. */
  readonly triggerToggle = output<string>();

  private readonly isDaily = computed(() => this.view() === PlanView.DAILY);

  /** The services of the package. They are left out when the card shows the days without a package. */
  protected readonly services = computed(() => {
    const descriptions = this.isDaily() ? [] : this.plan()?.template?.data?.productDescription;
    return descriptions?.find(({ applicableFor }) => applicableFor?.includes(ProductDescriptionKind.SERVICE));
  });
  protected readonly description = computed(() => {
    const { monthly, daily } = this.plan()?.templateDescription ?? {};
    return this.isDaily() ? daily : monthly;
  });
}
