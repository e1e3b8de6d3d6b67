import { Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { LanguageService } from '../../device/appearance/language.service';
import { RkThemeService } from '../../kit/theme/rk-theme.service';

/** Shows where the serial number stands on the plastic card that a SIM card comes in. */
@Component({
  selector: 'app-sim-holder',
  imports: [TranslatePipe],
  template: `
    <img alt="sim-card-holder" [src]="picture()" />
    <span aria-hidden="true">1234 5678 9012</span>
    <span class="caption">{{ 'barcode.hint' | translate }}</span>
  `,
  styles: `
    :host {
      display: block;
      position: relative;
      width: 100%;
      container-type: inline-size;
      aspect-ratio: 328 / 184;
      color: var(--color-text);
    }
    img {
      width: 100%;
      height: 100%;
    }
    /* the digits are text over the picture, as a picture cannot use the fonts of the app */
    span {
      position: absolute;
      top: 48%;
      left: 46%;
      width: 50%;
      font-size: 4.2cqw;
      line-height: 1.4;
      text-align: center;
      white-space: nowrap;
    }
    .caption {
      top: 68%;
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
