import { Component, ElementRef, ViewEncapsulation, effect, inject, model } from '@angular/core';

/**
 * A row of slides to swipe through, one at a time. The browser moves them, so that they follow the finger on any phone:
 * `<app-slider [(selectedIndex)]="index"><div>…</div><div>…</div></app-slider>`.
 */
@Component({
  selector: 'app-slider',
  template: '<ng-content />',
  // the slides come from the template around, which the styles would not reach otherwise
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
  /** The index of the slide that fills most of the row. */
  readonly selectedIndex = model(0);

  private readonly row = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  /** Kept here, as reading the position from the browser would make it lay out the whole page. */
  private shownIndex = 0;

  /** The slide that the row is moving to. Those that it passes on the way don't count as selected. */
  protected aim?: number;

  constructor() {
    let isFirst = true;
    effect(() => {
      const index = this.selectedIndex();
      // the first slide shows at once; only a later choice moves the row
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

  /** The distance between two slides. They may be narrower than the row: the next one then shows in part. */
  private get step(): number {
    return this.row.scrollWidth / this.row.childElementCount;
  }
}
