import { Component, input } from '@angular/core';
import { firstKitAnimations } from '../motion/first-kit-animations';
import { RkMotionDirective } from '../motion/rk-motion.directive';

let messages = 0;

/** The hint under a field, or in its place what is wrong with the text. Screen readers say it with the field. */
@Component({
  selector: 'rk-field-message',
  imports: [RkMotionDirective],
  host: { '[id]': 'id', 'aria-live': 'polite' },
  template: `
    @if (error()) {
      <div class="error" [id]="name() + '-error'" [innerHTML]="error()" [rkMotion]="motion"></div>
    } @else if (hint()) {
      <div [id]="name() + '-hint'" [rkMotion]="motion">{{ hint() }}</div>
    }
  `,
  styles: `
    :host {
      display: block;
      color: var(--color-text-muted);
      font: var(--type-small);
    }

    div {
      padding-top: var(--space-4);
    }

    .error {
      color: var(--color-error);
    }
  `,
})
export class RkFieldMessageComponent {
  readonly name = input.required<string>();
  readonly error = input('');
  readonly hint = input('');

  /** For `aria-describedby`: its own for every field, also when pages under the current one hold more fields. */
  readonly id = `field-message-${++messages}`;

  protected readonly motion = firstKitAnimations.heightWithOpacity;
}
