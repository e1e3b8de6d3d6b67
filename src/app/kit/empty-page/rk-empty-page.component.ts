/*
 * Draws an image, a heading, a message and whatever is projected into it. Title and message are
 * bound as HTML, so markup in them is rendered; without a title the heading is left out, while the
 * paragraph stays even without a message.
 */
import { booleanAttribute, Component, input } from '@angular/core';
import { RkImageComponent } from '../image/rk-image.component';

/** Stands where a list or a page has nothing to show. A button in it leads on. */
@Component({
  selector: 'rk-empty-page',
  imports: [RkImageComponent],
  host: {
    '[class.ground]': 'isBackground()',
    '[class.bordered]': 'isBorderTop()',
    '[class.full-height]': 'isFullHeight()',
  },
  template: `
    <rk-image [name]="icon()" />
    @if (title()) {
      <h2 [innerHTML]="title()"></h2>
    }
    <p [innerHTML]="message()" [style.padding]="messagePadding()"></p>
    <ng-content />
  `,
  styleUrl: './rk-empty-page.component.scss',
})
export class RkEmptyPageComponent {
  readonly icon = input('search_hi_light');
  readonly title = input<string>();
  readonly message = input<string>();
  readonly messagePadding = input('32px');
  /**
   * The transform takes a bare attribute as true; this input starts out true, so only an explicit
   * `false` turns it off.
   */
  readonly isBackground = input(true, { transform: booleanAttribute });
  readonly isBorderTop = input(false, { transform: booleanAttribute });
  readonly isFullHeight = input(false, { transform: booleanAttribute });
}
