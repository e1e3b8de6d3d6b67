import { Component, effect, ElementRef, inject, input } from '@angular/core';
import { RkHostAttributesDirective } from '../base/rk-host-attributes.directive';
import { RkBadgeType } from './rk-badge-type';

const KIT_CLASS = /^rk-[a-z]/;

/** A small coloured label; with `rk-circle` it is a dot for a number. */
@Component({
  selector: 'rk-badge, rk-badge[rk-circle]',
  hostDirectives: [RkHostAttributesDirective],
  template: '<ng-content />',
  styleUrl: './rk-badge.component.scss',
})
export class RkBadgeComponent {
  /** An empty type is the accent one; without any type, the host attributes decide. */
  readonly type = input<`${RkBadgeType}` | '' | null>();

  constructor() {
    const { classList } = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    effect(() => {
      const type = this.type();
      if (type === undefined) return;
      const old = [...classList].filter((name) => KIT_CLASS.test(name) && name !== 'rk-circle');
      classList.remove(...old);
      classList.add(type || RkBadgeType.ACCENT);
    });
  }
}
