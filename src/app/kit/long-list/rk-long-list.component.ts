import { NgTemplateOutlet } from '@angular/common';
import {
  Component,
  ElementRef,
  TemplateRef,
  computed,
  contentChild,
  inject,
  input,
  output,
  signal,
} from '@angular/core';

/** Rows on each side of the screen that are drawn ahead of the finger. */
const AHEAD = 10;

/**
 * A list of hundreds of rows of one height: only those near the screen exist. A row that scrolls out at one
 * end is reused at the other, which a cheap phone does much faster than creating a new one.
 */
@Component({
  selector: 'rk-long-list',
  imports: [NgTemplateOutlet],
  template: `
    <div [style.height.px]="items().length * itemHeight()">
      <div [style.transform]="'translateY(' + first() * itemHeight() + 'px)'">
        @for (item of drawn(); track slot($index)) {
          <ng-container *ngTemplateOutlet="row(); context: { $implicit: item }" />
        }
      </div>
    </div>
  `,
  styles: `
    :host {
      display: block;
      overflow: hidden auto;
      /* its rows give it no height: the page does */
      contain: strict;
    }
  `,
  host: { '(scroll)': 'look()' },
})
export class RkLongListComponent<T> {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly items = input.required<readonly T[]>();
  readonly itemHeight = input.required<number>();

  /** Fires while somebody scrolls near the last row: of a longer list, the next page is needed soon. */
  readonly nearEnd = output();

  protected readonly row = contentChild.required<TemplateRef<{ $implicit: T }>>(TemplateRef);
  /** The first visible row, rounded down to steps of five: most frames of a scroll then draw nothing new. */
  private readonly top = signal(0);
  protected readonly first = computed(() => Math.max(0, Math.min(this.top(), this.items().length) - AHEAD));
  private readonly inSight = computed(() =>
    Math.ceil((globalThis.screen?.height || 1000) / this.itemHeight()),
  );
  private readonly end = computed(() => this.top() + this.inSight() + 2 * AHEAD);
  protected readonly drawn = computed(() => this.items().slice(this.first(), this.end()));

  protected slot(index: number): number {
    return (this.first() + index) % (this.inSight() + 3 * AHEAD);
  }

  protected look(): void {
    const row = Math.floor(this.host.scrollTop / this.itemHeight());
    this.top.set(row - (row % (AHEAD / 2)));
    if (this.end() >= this.items().length) this.nearEnd.emit();
  }
}
