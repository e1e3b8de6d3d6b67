import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { RkThemeService } from '../theme/rk-theme.service';

const FOLDER = 'assets/icons/webp/';
const FALLBACK = 'info_hi_light';
const THEME = /light|dark/g;

/** An illustration of the app, in the version for the current theme. */
@Component({
  selector: 'rk-image',
  template: `
    <img
      alt="image"
      fetchpriority="high"
      loading="eager"
      [attr.width]="size()"
      [attr.height]="size()"
      [src]="source()"
      [style.visibility]="failures() > 1 ? 'hidden' : null"
      (error)="failures.set(failures() + 1)"
    />
  `,
  styles: `
    :host,
    img {
      display: block;
    }
  `,
})
export class RkImageComponent {
  readonly name = input('');
  readonly size = input(96);
  /** Shown in place of a picture that cannot be loaded. */
  readonly errorPlaceholder = input(`${FOLDER}${FALLBACK}.webp`);

  private readonly theme = inject(RkThemeService);

  /** How often loading has failed: after 1 the placeholder shows, after 2, as when offline, nothing. */
  protected readonly failures = linkedSignal({ source: this.name, computation: () => 0 });
  protected readonly source = computed(() => {
    const path = this.failures() ? this.errorPlaceholder() : `${FOLDER}${this.name() || FALLBACK}.webp`;
    return path.replace(THEME, this.theme.themeName());
  });
}
