/*
 * Ties the drawing service to one canvas for the life of the component. The observer's first
 * report hands the canvas over and paints it, and later ones repaint it at its new size. A change
 * of the input animates the notch, while a new theme or a return to the app repaints it at its
 * present depth.
 */
import {
  Component,
  DestroyRef,
  ElementRef,
  afterNextRender,
  effect,
  inject,
  input,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter, merge } from 'rxjs';
import { SharedService } from '../../../core/bus/shared.service';
import { ThemeService } from '../../../device/appearance/theme.service';
import { NavigationPanelService } from './navigation-panel.service';

/** The drawn background of the bottom panel. */
@Component({
  selector: 'app-panel-band',
  template: '<canvas #canvas></canvas>',
  styles: `
    :host {
      display: flex;
      flex-direction: column;
    }
    canvas {
      flex: none;
      width: 100%;
      height: 80px;
    }
    /* what is never drawn on costs no memory */
    :host::after {
      content: '';
      flex: 1;
      margin-top: -1px;
      background: currentColor;
    }
  `,
  host: { 'aria-hidden': 'true' },
})
export class PanelBandComponent {
  /** The notch is gone while a menu is open. */
  readonly isFlat = input.required<boolean>();

  private readonly canvas = viewChild.required<ElementRef<HTMLCanvasElement>>('canvas');

  constructor() {
    const drawing = inject(NavigationPanelService);
    const destroyRef = inject(DestroyRef);
    afterNextRender(() => {
      const canvas = this.canvas().nativeElement;
      const observer = new ResizeObserver(() => drawing.drawPanel(canvas, this.isFlat()));
      // The styles fix the CSS size, so the bitmap size that drawPanel sets does not set off the
      // observer again.
      observer.observe(canvas);
      destroyRef.onDestroy(() => observer.disconnect());
    });
    // Before the canvas is handed over this paints nothing, and drawPanel then sets the depth
    // outright.
    effect(() => drawing.animatePanel(this.isFlat()));

    // some phones clear the canvas while the app is in the background
    const return$ = inject(SharedService)
      .getAppState()
      .pipe(filter(({ isActive }) => isActive));
    // The text colour is read anew on each redraw, so a changed colour needs no new drawPanel.
    merge(inject(ThemeService).themeChanging$, return$)
      .pipe(takeUntilDestroyed())
      .subscribe(() => drawing.redraw());
  }
}
