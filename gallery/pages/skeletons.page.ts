import { Component } from '@angular/core';
import { SkeletonType } from '../../src/app/shell/skeleton/skeleton-type';
import { SkeletonComponent } from '../../src/app/shell/skeleton/skeleton.component';

@Component({
  selector: 'gallery-skeletons',
  imports: [SkeletonComponent],
  template: `
    @for (type of types; track type) {
      <h2>{{ type }}</h2>
      <div [class]="type">
        <app-skeleton withHeader [type]="type" [headerSize]="60" [lines]="[100, 60]" />
      </div>
    }
  `,
  styles: `
    h2 {
      margin: var(--space-24) 0 var(--space-8);
      font: var(--type-small-bold);
    }
    .default {
      height: 96px;
    }
    .balance-header {
      height: 130px;
      background: var(--color-surface);
    }
  `,
})
export class SkeletonsPage {
  protected readonly types = Object.values(SkeletonType).filter(
    (type) => type !== SkeletonType.PRODUCT && type !== SkeletonType.PROFILE_HEADER,
  );
}
