import { Component, booleanAttribute, computed, input } from '@angular/core';
import { RkSkeletonComponent } from '../../../kit/layout/rk-skeleton.component';

/** Stands in place of the rows of a number and its buttons while they load. */
@Component({
  selector: 'app-profile-details-skeleton',
  imports: [RkSkeletonComponent],
  template: `
    @for (row of rows(); track row) {
      <div><rk-skeleton class="title" /><rk-skeleton class="value" /></div>
    }
    @for (button of buttons(); track button) {
      <rk-skeleton class="button" />
    }
  `,
  styles: `
    :host {
      display: grid;
    }

    div {
      display: grid;
      align-content: center;
      gap: var(--space-8);
      height: 60px;
    }

    rk-skeleton {
      border-radius: var(--radius-small);
    }

    .title {
      width: 40%;
      height: 14px;
    }

    .value {
      width: 60%;
      height: 18px;
    }

    .button {
      height: 48px;
      margin-top: var(--space-12);
      border-radius: var(--radius);
    }
  `,
})
export class ProfileDetailsSkeletonComponent {
  readonly isPOP = input(false, { transform: booleanAttribute });
  readonly isParent = input(false, { transform: booleanAttribute });

  protected readonly rows = computed(() => (this.isPOP() ? [1, 2, 3, 4] : [1, 2, 3]));
  protected readonly buttons = computed(() => (this.isParent() ? [1] : [1, 2, 3]));
}
