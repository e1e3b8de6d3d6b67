import { Component, computed, ElementRef, inject, input, model } from '@angular/core';
import { RkHostAttributesDirective } from '../base/rk-host-attributes.directive';
import { ChevronDownIcon } from '../icons/common-icons';
import { IconRegistry } from '../icons/icon-registry';
import { RkIconComponent } from '../icons/rk-icon.component';
import { KitAnimations } from '../motion/kit-animations';
import { RkMotionDirective } from '../motion/rk-motion.directive';

const SCROLL_DELAY = 100;

/** Its texts may hold markup. */
export interface Paragraph {
  readonly title?: string;
  readonly content?: string;
}

let accordions = 0;

/**
 * A header that opens and closes what stands under it: its paragraphs when it is `rk-raised` or `rk-flat`,
 * else the screen's own elements marked `header` and `body`.
 */
@Component({
  selector: 'rk-accordion',
  imports: [RkIconComponent, RkMotionDirective],
  hostDirectives: [RkHostAttributesDirective],
  templateUrl: './rk-accordion.component.html',
  styleUrl: './rk-accordion.component.scss',
})
export class RkAccordionComponent {
  readonly headerIcon = input<string>();
  readonly headerText = input<string>();
  readonly paragraphs = input<readonly Paragraph[] | null>();
  readonly isExpanded = model(false);

  protected readonly bodyId = `accordion-${++accordions}`;
  protected readonly isBuiltIn = inject(RkHostAttributesDirective).hasHostAttributes;
  protected readonly motion = KitAnimations.bodyExpansion;
  protected readonly state = computed(() => (this.isExpanded() ? 'expanded' : 'collapsed'));

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  constructor() {
    inject(IconRegistry).registerIcon([ChevronDownIcon]);
  }

  protected changeState(): void {
    this.isExpanded.update((isExpanded) => !isExpanded);
    if (!this.isExpanded()) return;
    setTimeout(() => this.host.scrollIntoView({ behavior: 'smooth', block: 'start' }), SCROLL_DELAY);
  }
}
