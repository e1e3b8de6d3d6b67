import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectorRef,
  Component,
  TemplateRef,
  contentChild,
  inject,
  input,
  signal,
} from '@angular/core';

let count = 0;

/**
 * One tab of `rk-tabs`: its title, and content that is shown while the tab is selected.
 * What stands in an `<ng-template #lazy>` inside exists only then.
 */
@Component({
  selector: 'rk-tab-item',
  imports: [NgTemplateOutlet],
  template: `
    @if (isActive()) {
      <ng-content />
      <ng-container [ngTemplateOutlet]="lazyContent() ?? null" />
    }
  `,
  styles: ':host { display: block; }',
  host: {
    role: 'tabpanel',
    '[attr.aria-labelledby]': 'id',
    '[hidden]': '!isActive()',
  },
})
export class RkTabItemComponent {
  /** Text or HTML. */
  readonly title = input.required<string>();

  readonly id = `rk-tab-${count++}`;
  protected readonly isActive = signal(false);
  // found by its name, as every `@if` in the content is a template too
  protected readonly lazyContent = contentChild('lazy', { read: TemplateRef });

  private readonly changeDetector = inject(ChangeDetectorRef);

  /** Draws the change at once: a tab that is switched off and on again is created anew. */
  setActive(isActive: boolean): void {
    this.isActive.set(isActive);
    this.changeDetector.detectChanges();
  }
}
