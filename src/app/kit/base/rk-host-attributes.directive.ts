import { Directive, ElementRef, inject } from '@angular/core';

/** Bare attributes by which a template picks the variant of a kit component. */
export const RK_HOST_ATTRIBUTES = [
  'rk-basic',
  'rk-primary',
  'rk-secondary',
  'rk-tertiary',
  'rk-quaternary',
  'rk-quinary',
  'rk-fab',
  'rk-icon',
  'rk-flat',
  'rk-raised',
  'rk-circle',
  'rk-accent',
  'rk-recommended',
  'rk-square',
  'rk-promotional',
  'rk-warning',
  'rk-error',
] as const;

/** Turns the variant attributes of its host into classes, so that a component styles itself by `:host(.rk-primary)`. */
@Directive()
export class RkHostAttributesDirective {
  readonly hasHostAttributes: boolean;

  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const variants = RK_HOST_ATTRIBUTES.filter((name) => host.hasAttribute(name));
    host.classList.add(...variants);
    this.hasHostAttributes = variants.length > 0;
  }
}
