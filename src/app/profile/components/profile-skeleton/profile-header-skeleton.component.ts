import { Component } from '@angular/core';
import { RkSkeletonComponent } from '../../../kit/layout/rk-skeleton.component';

/** Stands in place of name, number and picture while they load. */
@Component({
  selector: 'app-profile-header-skeleton',
  imports: [RkSkeletonComponent],
  template: `
    <div>
      <rk-skeleton class="title" />
      <rk-skeleton class="number" />
      <rk-skeleton class="status" />
    </div>
    <rk-skeleton class="picture" />
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      justify-content: space-between;
      gap: var(--space-16);
    }

    div {
      display: grid;
      flex: 1;
      gap: var(--space-8);
    }

    rk-skeleton {
      border-radius: var(--radius-small);
    }

    .title {
      width: 70%;
      height: 28px;
    }

    .number {
      width: 50%;
      height: 20px;
    }

    .status {
      width: 30%;
      height: 16px;
    }

    .picture {
      width: 84px;
      height: 84px;
      border-radius: 50%;
    }
  `,
})
export class ProfileHeaderSkeletonComponent {}
