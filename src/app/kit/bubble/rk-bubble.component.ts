import {
  afterNextRender,
  booleanAttribute,
  Component,
  ElementRef,
  inject,
  Injector,
  input,
  output,
} from '@angular/core';
import { RkHostAttributesDirective } from '../base/rk-host-attributes.directive';
import { IconRegistry } from '../icons/icon-registry';
import { ChevronRightIcon } from '../icons/kit-icons';
import { RkIconComponent } from '../icons/rk-icon.component';
import { RkWheelScrollDirective, SCROLL_STEP } from '../wheel-scroll/rk-wheel-scroll.directive';

/** A bubble sets `isActive` on the screen's own record, so the screen can read the choice there too. */
export interface BubbleItem {
  readonly name: string;
  isActive?: boolean;
}

/** A row of choices, such as the categories of a list. */
@Component({
  selector: 'rk-bubble[rk-primary], rk-bubble[rk-secondary], rk-bubble[rk-tertiary]',
  imports: [RkIconComponent, RkWheelScrollDirective],
  hostDirectives: [RkHostAttributesDirective],
  host: {
    '[class.multiple]': 'multiple()',
    '[class.rows]': 'multipleRows()',
    '[class.divider]': 'divider()',
  },
  templateUrl: './rk-bubble.component.html',
  styleUrl: './rk-bubble.component.scss',
})
export class RkBubbleComponent<Item extends BubbleItem> {
  readonly inputItems = input<readonly Item[]>([]);
  readonly multiple = input(false, { transform: booleanAttribute });
  /** Puts the choices on as many lines as they need, instead of one that scrolls. */
  readonly multipleRows = input(false, { transform: booleanAttribute });
  readonly scrollIntoView = input(false, { transform: booleanAttribute });
  readonly divider = input(true, { transform: booleanAttribute });
  readonly arrows = input(false, { transform: booleanAttribute });

  readonly triggerSelection = output<Item>();

  protected readonly step = SCROLL_STEP;

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);

  constructor() {
    inject(IconRegistry).registerIcon([ChevronRightIcon]);
    this.showActive();
  }

  protected select(item: Item): void {
    if (this.multiple()) {
      item.isActive = !item.isActive;
    } else {
      for (const other of this.inputItems()) other.isActive = other === item;
      this.showActive();
    }
    this.triggerSelection.emit(item);
  }

  private showActive(): void {
    afterNextRender(
      () => {
        if (!this.scrollIntoView()) return;
        const active = this.host.querySelectorAll('[aria-pressed=true]');
        active.forEach((bubble) =>
          bubble.scrollIntoView({ behavior: 'smooth', inline: 'center', block: 'nearest' }),
        );
      },
      { injector: this.injector },
    );
  }
}
