import { Component, booleanAttribute, computed, input } from '@angular/core';
import { RkSkeletonComponent } from '../../kit/layout/rk-skeleton.component';

const places = (count: number) => Array.from({ length: count }, (_, index) => index);

/** Stands in place of what the operator writes about a product, while that loads. */
@Component({
  selector: 'app-skeleton-template',
  imports: [RkSkeletonComponent],
  templateUrl: './skeleton-template.component.html',
  styleUrl: './skeleton-template.component.scss',
  host: { 'aria-hidden': 'true' },
})
export class SkeletonTemplateComponent {
  /** Has the shape of an app or a subscription to contents, else that of an add-on or a gift. */
  readonly _isContent = input(false, { transform: booleanAttribute });

  protected readonly lines = places(4);
  protected readonly rows = computed(() => places(this._isContent() ? 5 : 2));
}
