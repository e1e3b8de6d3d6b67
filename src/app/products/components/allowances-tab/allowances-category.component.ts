import { Component, computed, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { sortByOrder } from '../../../core/common/readers';
import { AllowanceBucket, CounterZone, Shaping } from '../../../core/tables/counters';
import { RkCardComponent } from '../../../kit/card/rk-card.component';
import { AllowancesItemComponent } from './allowances-item.component';
import { AllowancesShapingAlertComponent } from './allowances-shaping-alert.component';

/** The data, the minutes or the messages of one zone; nothing where there are none. */
@Component({
  selector: 'app-allowances-category',
  imports: [AllowancesItemComponent, AllowancesShapingAlertComponent, RkCardComponent, TranslatePipe],
  template: `
    @if (counters().length) {
      <h2>{{ typeEnum() | translate }}</h2>
      <rk-card>
        @if (isSlow()) {
          <app-allowances-shaping-alert [shaping]="shaping()!" />
        }
        @for (counter of counters(); track $index) {
          <app-allowances-item [counter]="counter" (showInfo)="showInfo.emit($event)" />
        }
      </rk-card>
    }
  `,
  styles: `
    :host {
      display: block;
      padding-inline: var(--space-16);
    }
    h2 {
      margin: var(--space-24) 0 var(--space-12);
      font: var(--type-heading);
    }
    app-allowances-item + app-allowances-item {
      border-top: 1px solid var(--color-line);
    }
  `,
})
export class AllowancesCategoryComponent {
  /** The allowances of all zones and categories. */
  readonly allowances = input.required<readonly AllowanceBucket[]>();
  readonly categoryType = input.required<string>();
  /** Translation key of the title. */
  readonly typeEnum = input.required<string>();
  readonly selectedZone = input<string>();
  readonly shaping = input<Shaping | null>();
  /** Asks to show where a counter is valid. Carries the keys of the texts with countries or networks. */
  readonly showInfo = output<readonly string[]>();

  protected readonly counters = computed(() => {
    const own = this.allowances().filter(
      ({ zone, categoryType }) =>
        contains(zone, this.selectedZone()) && contains(categoryType, this.categoryType()),
    );
    const byPriority = sortByOrder(own, ({ priority }) => priority);
    return sortByOrder(byPriority, ({ isPrimary }) => (isPrimary === undefined ? 2 : Number(!isPrimary)));
  });
  /** Whether the internet is slowed down. This only happens at home. */
  protected readonly isSlow = computed(
    () => !!this.shaping()?.isShapingActive && this.selectedZone() === CounterZone.HOME,
  );
}

function contains(text = '', part = ''): boolean {
  return !!part && text.toLowerCase().includes(part.toLowerCase());
}
