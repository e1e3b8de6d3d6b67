import { Component, input, linkedSignal } from '@angular/core';

export enum BannerPosition {
  CENTER = 'center',
  LEFT_BOTTOM = 'left bottom',
  LEFT_TOP = 'left top',
  RIGHT_BOTTOM = 'right bottom',
  RIGHT_TOP = 'right top',
}

/** A picture from the internet that fills its box. If it cannot be loaded, another one shows. */
@Component({
  selector: 'rk-banner',
  template: `
    <img
      loading="lazy"
      [alt]="alt()"
      [src]="isMissing() ? defaultSrc() : src()"
      [style.object-position]="isMissing() ? center : position()"
      (error)="isMissing.set(true)"
    />
  `,
  styles: `
    :host {
      display: block;
      background: var(--color-skeleton);
    }
    img {
      display: block;
      width: 100%;
      height: 100%;
      object-fit: cover;
      /* until the picture tells its own */
      aspect-ratio: auto 16 / 9;
    }
  `,
})
export class RkBannerComponent {
  readonly src = input.required<string>();
  readonly position = input<`${BannerPosition}`>(BannerPosition.CENTER);
  readonly alt = input('image');
  readonly defaultSrc = input('assets/backgrounds/default-image.webp');

  protected readonly center = BannerPosition.CENTER;
  protected readonly isMissing = linkedSignal({ source: this.src, computation: () => false });
}
