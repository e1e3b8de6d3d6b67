import {
  afterNextRender,
  booleanAttribute,
  Component,
  contentChildren,
  ElementRef,
  inject,
  input,
  output,
  signal,
} from '@angular/core';
import { RkRippleDirective } from '../button/rk-ripple.directive';
import { RkTabItemComponent } from './rk-tab-item.component';

/**
 * A bar of titles with a moving underline, over the content of the selected tab:
 * `<rk-tabs [(selectedIndex)]="index"><rk-tab-item title="…">…</rk-tab-item></rk-tabs>`.
 */
@Component({
  selector: 'rk-tabs',
  imports: [RkRippleDirective],
  templateUrl: './rk-tabs.component.html',
  styleUrl: './rk-tabs.component.scss',
})
export class RkTabsComponent {
  /** The tabs share the whole width; otherwise all are as wide as the widest of them. */
  readonly isFullWidth = input(true, { transform: booleanAttribute });
  /** The tab to start with. Later only taps select. */
  readonly selectedIndex = input(0);
  readonly selectedIndexChange = output<number>();

  protected readonly tabs = contentChildren(RkTabItemComponent);
  protected readonly selected = signal<number | undefined>(undefined);

  private readonly host: HTMLElement = inject(ElementRef).nativeElement;

  constructor() {
    afterNextRender(() => this.select(this.selectedIndex()));
  }

  protected onClick(index: number): void {
    const hasScrolled = this.areTitlesStuck();
    this.selectedIndexChange.emit(index);
    for (const tab of this.tabs()) tab.setActive(false);
    this.select(index);
    // a new tab starts at its top: without this it would be scrolled as far down as the one before
    if (hasScrolled) this.host.scrollIntoView();
  }

  /** The arrow keys lead from one title to the next, as in any tab bar. */
  protected moveFocus(event: Event, step: number): void {
    if (!(event.target instanceof HTMLElement)) return;
    const titles = Array.from(event.target.parentElement?.querySelectorAll('button') ?? []);
    const index = titles.findIndex((title) => title === event.target) + step;
    titles[(index + titles.length) % titles.length]?.focus();
  }

  private areTitlesStuck(): boolean {
    const { top = 0 } = this.host.firstElementChild?.getBoundingClientRect() ?? {};
    return top > this.host.getBoundingClientRect().top;
  }

  private select(index: number): void {
    const tab = this.tabs().find((_tab, position) => position === index);
    if (!tab) return;
    tab.setActive(true);
    this.selected.set(index);
  }
}
