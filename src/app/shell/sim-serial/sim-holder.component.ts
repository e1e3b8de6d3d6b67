import { Component, computed, inject } from '@angular/core';
import { LanguageService } from '../../device/appearance/language.service';
import { RkThemeService } from '../../kit/theme/rk-theme.service';

/** Shows where the serial number stands on the plastic card that a SIM card comes in. */
@Component({
  selector: 'app-sim-holder',
  template: '<img alt="sim-card-holder" [src]="picture()" />',
  styles: `
    :host,
    img {
      display: block;
      width: 100%;
      max-height: inherit;
    }
  `,
})
export class SimHolderComponent {
  private readonly theme = inject(RkThemeService);
  private readonly language = inject(LanguageService).getLanguage();

  protected readonly picture = computed(
    () => `assets/images/sim-holder/sim-card-holder-${this.language}-${this.theme.themeName()}.svg`,
  );
}
