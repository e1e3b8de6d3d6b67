/*
 * Puts a copy of a registered SVG into the host element and exchanges it when the name or the
 * theme asks for another. Two paths lead to `draw`: an effect for names that are registered
 * already, and the registry's announcements for names that come later. Both resolve the name
 * against the theme first.
 */
import { Component, effect, ElementRef, inject, input, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter } from 'rxjs';
import { RkThemeService } from '../theme/rk-theme.service';
import { IconRegistry } from './icon-registry';

/**
 * It has no `g` flag, with which `test` would remember its position from one call to the next.
 */
const THEME_PAIRED = /hi_(light|dark)/;

/** Draws a registered icon in the text colour around it; theme-paired icons keep their own colours. */
@Component({
  selector: 'rk-icon',
  template: '<ng-content />',
  styles: `
    :host {
      display: block;
      flex-shrink: 0;
      width: 24px;
      height: 24px;
    }
  `,
  host: {
    'aria-hidden': 'true',
    '[style.width]': 'size()',
    '[style.height]': 'size()',
  },
})
export class RkIconComponent {
  readonly name = input('');
  readonly size = input<string>();
  readonly fill = input<string>();

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly registry = inject(IconRegistry);
  private readonly theme = inject(RkThemeService);
  private drawing?: SVGElement;

  constructor() {
    effect(() => {
      // Read inside the effect, so a new name runs it again, and for paired icons a new theme does
      // too.
      const name = this.themedName();
      if (this.registry.hasIcon(name)) untracked(() => this.draw(name));
    });
    effect(() => {
      const fill = this.fill();
      if (fill !== undefined && this.drawing) this.drawing.style.fill = fill || 'none';
    });
    this.registry.registeredIconNames$
      .pipe(
        filter((names) => names.includes(this.themedName())),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.draw(this.themedName()));
  }

  private themedName(): string {
    const name = this.name();
    return THEME_PAIRED.test(name) ? name.replace(THEME_PAIRED, `hi_${this.theme.themeName()}`) : name;
  }

  private draw(name: string): void {
    // An unknown name gives empty markup and so no drawing; the method then returns before the old
    // one is removed.
    const drawing = copyOf(this.registry.getIcon(name) ?? '');
    if (!drawing) return;
    if (!THEME_PAIRED.test(name)) drawing.setAttribute('stroke', 'currentColor');
    this.drawing?.remove();
    this.drawing = this.host.appendChild(drawing);
  }
}

/** Parsed drawings by their markup: on a cheap phone, copying one takes a quarter of the time. */
const drawings = new Map<string, SVGSVGElement>();

function copyOf(markup: string): SVGSVGElement | undefined {
  const drawing = drawings.get(markup) ?? parse(markup);
  if (!drawing) return undefined;
  drawings.set(markup, drawing);
  // A node can stand in one place only, so every icon gets a deep copy and the parsed one stays
  // untouched in the map.
  return document.importNode(drawing, true);
}

function parse(markup: string): SVGSVGElement | null {
  const template = document.createElement('template');
  template.innerHTML = markup;
  const drawing = template.content.querySelector('svg');
  drawing?.setAttribute('width', '100%');
  drawing?.setAttribute('height', '100%');
  return drawing;
}
