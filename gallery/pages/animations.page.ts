/*
 * Lays out the animations in a grid, each in a button that plays it again. The name in the list is
 * all an entry needs: it gives the path, the caption and the key of the loop, so it must not occur
 * twice.
 */
import { Component } from '@angular/core';
import { RkLottieComponent } from '../../src/app/kit/lottie/rk-lottie.component';

@Component({
  selector: 'gallery-animations',
  imports: [RkLottieComponent],
  template: `
    @for (file of files; track file) {
      <button type="button" [class.dark]="file.endsWith('white')" (click)="animation.play()">
        <rk-lottie #animation [path]="'/assets/' + file + '.json'" />
        {{ file }}
      </button>
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: repeat(auto-fill, minmax(150px, 1fr));
      gap: var(--space-8);
    }
    button {
      overflow: hidden;
      padding: var(--space-8);
      border: 0;
      border-radius: var(--radius);
      background: var(--color-surface);
      font: var(--type-caption);
      overflow-wrap: anywhere;
    }
    .dark {
      background: var(--color-graphite);
      color: var(--color-white);
    }
    rk-lottie {
      height: 150px;
    }
  `,
})
export class AnimationsPage {
  /**
   * 'spinners/red' is loaded from /assets/spinners/red.json. A name that ends in white, such as
   * 'images/bonuses/bonuses_white', gets the dark ground, as it would be lost on a light one;
   * 'jsons/check_dark' stays on the surface colour.
   */
  protected readonly files = [
    'spinners/red',
    'spinners/white',
    'jsons/check_light',
    'jsons/check_dark',
    'jsons/patriotic_check',
    'jsons/confetti',
    'jsons/cake-part-1',
    'jsons/cake-part-2',
    'images/bonuses/bonuses_white',
    'images/bonuses/bonuses_dark',
    'jsons/nubo/nubo4',
    'jsons/on-boarding/preview',
    'jsons/on-boarding/cards',
    'jsons/on-boarding/navigation',
    'jsons/on-boarding/nubo',
    'jsons/on-boarding/troubles',
  ];
}
