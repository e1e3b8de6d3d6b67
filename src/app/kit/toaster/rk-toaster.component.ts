import { Component, computed, inject, input } from '@angular/core';
import { DrawerRef } from '../drawer/drawer-ref';
import { ToasterHeaderPosition, ToasterType } from './toaster-options';

/** A notice with an icon band. `ToasterService` slides it in from the top; in a page it is a plain card. */
@Component({
  selector: 'rk-toaster',
  template: `
    <div class="band"></div>
    <div class="content" [innerHTML]="content()"></div>
  `,
  styleUrl: './rk-toaster.component.scss',
  host: {
    '[class]': 'type()',
    '[class.floating]': 'isAnimated()',
    '[class.top]': 'headerPosition() === "top"',
    '[style.max-width]': 'maxWidth()',
    '[attr.role]': 'role()',
    '[animate.leave]': 'isAnimated() ? "leaving" : ""',
    '(click)': 'handle?.dismiss()',
  },
})
export class RkToasterComponent {
  readonly type = input<ToasterType>();
  readonly content = input.required<string>();
  readonly headerPosition = input<ToasterHeaderPosition>();
  readonly isAnimated = input(false);
  readonly maxWidth = input<string>();

  protected readonly handle = inject(DrawerRef, { optional: true });
  protected readonly role = computed(() => {
    if (!this.isAnimated()) return null;
    return this.type() === ToasterType.ERROR ? 'alert' : 'status';
  });
}
