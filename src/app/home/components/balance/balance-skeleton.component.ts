import { Component } from '@angular/core';
import { SkeletonComponent } from '../../../shell/skeleton/skeleton.component';

/** Has the shape of the money that takes its place. */
@Component({
  selector: 'app-balance-skeleton',
  imports: [SkeletonComponent],
  template: '<app-skeleton withHeader [headerSize]="40" [lines]="[100, 100, 100]" />',
  styles: `
    :host {
      display: block;
      padding: var(--space-12) var(--space-16) var(--space-16);
    }
  `,
})
export class BalanceSkeletonComponent {}
