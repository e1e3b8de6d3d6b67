import { Component, booleanAttribute, input } from '@angular/core';
import { RkSkeletonComponent } from '../../../kit/layout/rk-skeleton.component';

/** A row that is still loading: an account, or else a number with its name and its SIM card. */
@Component({
  selector: 'app-account-item-skeleton',
  imports: [RkSkeletonComponent],
  template: `
    @if (isBilling()) {
      <rk-skeleton class="account" />
      <rk-skeleton class="icon" />
    } @else {
      <rk-skeleton class="avatar" />
      <div>
        <rk-skeleton class="name" />
        <rk-skeleton class="number" />
        <rk-skeleton class="sim" />
      </div>
    }
  `,
  styleUrl: './account-item-skeleton.component.scss',
  host: { 'aria-hidden': 'true' },
})
export class AccountItemSkeletonComponent {
  readonly isBilling = input(false, { transform: booleanAttribute });
}
