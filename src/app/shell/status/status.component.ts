import { Component, booleanAttribute, input } from '@angular/core';
import { RkImageComponent } from '../../kit/image/rk-image.component';

/** What a step has come to, in the middle of its screen: a picture, a title and a text. */
@Component({
  selector: 'app-status',
  imports: [RkImageComponent],
  template: `
    @if (icon(); as icon) {
      <rk-image [name]="icon" />
    }
    @if (title()) {
      <h2 [innerHTML]="title()"></h2>
    }
    @if (description()) {
      <div class="description" [innerHTML]="description()"></div>
    }
    @if (isContent()) {
      <ng-content />
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      gap: var(--space-16);
      align-items: center;
      width: 100%;
      text-align: center;
      text-wrap: balance;
      overflow-wrap: anywhere;
    }

    h2 {
      font: var(--type-title);
    }

    .description {
      color: var(--color-text-muted);
      font: var(--type-lead);
    }
  `,
  host: { '[attr.title]': 'null' },
})
export class StatusComponent {
  readonly icon = input<string>();
  /** Title and text may hold markup. */
  readonly title = input<string>();
  readonly description = input<string>();
  /** Shows what the screen has put inside, below the text. */
  readonly isContent = input(false, { transform: booleanAttribute });
}
