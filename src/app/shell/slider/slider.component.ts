import { Component, ElementRef, ViewEncapsulation, effect, inject, model } from '@angular/core';

/**
 * A row of slides to swipe through, one at a time. The browser moves them, so that they follow the finger on any phone:
 * `<app-slider [(selectedIndex)]="index"><div>…</div><div>…</div></app-slider>`.
 */
@Component({
  selector: 'app-slider',
  template: '<ng-content />',
  // the slides belong to the template around
  encapsulation: ViewEncapsulation.None,
  styles: `
    app-slider {
      display: grid;
      grid-auto-columns: 100%;
      grid-auto-flow: column;
      overflow: auto hidden;
      overscroll-behavior-x: contain;
      scroll-behavior: smooth;
      scroll-snap-type: x mandatory;
      scrollbar-width: none;
    }
    app-slider::-webkit-scrollbar {
      display: none;
    }
    app-slider > * {
      min-width: 0;
      scroll-snap-align: start;
      scroll-snap-stop: always;
    }
  `,
  host: { '(scroll)': 'follow()', '(pointerdown)': 'aim = undefined' },
})
export class SliderComponent {
  /** Of the slide that fills most of the row. */
  readonly selectedIndex = model(0);

  private readonly row = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  /** Asking the browser for it would cost a layout of the whole page. */
  private shownIndex = 0;

  /** The slide on its way in; those that pass before it don't count. */
  protected aim?: number;

  constructor() {
    let isFirst = true;
    effect(() => {
      const index = this.selectedIndex();
      // the row begins with its slide, and moves only when another one is chosen
      const behavior = isFirst ? 'instant' : 'auto';
      isFirst = false;
      if (index === (this.aim ?? this.shownIndex)) return;
      this.aim = index;
      this.row.scrollTo({ left: index * this.step, behavior });
    });
  }

  protected follow(): void {
    this.shownIndex = Math.round(this.row.scrollLeft / this.step) || 0;
    if (this.aim !== undefined && this.aim !== this.shownIndex) return;
    this.aim = undefined;
    this.selectedIndex.set(this.shownIndex);
  }

  /** From one slide to the next; they may be narrower than the row, so that the next one peeks in. */
  private get step(): number {
    return this.row.scrollWidth / this.row.childElementCount;
  }
}
