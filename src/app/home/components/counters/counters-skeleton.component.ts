import { Component } from '@angular/core';
import { SkeletonComponent } from '../../../shell/skeleton/skeleton.component';

/** The placeholder for the counters, in the same shape. */
@Component({
  selector: 'app-counters-skeleton',
  imports: [SkeletonComponent],
  template: '<app-skeleton withHeader [headerSize]="60" [lines]="[100, 100, 100, 50]" />',
  styles: `
    :host {
      display: block;
      padding: var(--space-12) var(--space-16) var(--space-16);
    }
  `,
})
export class CountersSkeletonComponent {}
