import { Component, input, linkedSignal } from '@angular/core';
import { firstKitAnimations } from '../motion/first-kit-animations';
import { RkMotionDirective } from '../motion/rk-motion.directive';

let messages = 0;

/** The hint under a field, or in its place what is wrong with the text. Screen readers say it with the field. */
@Component({
  selector: 'rk-field-message',
  imports: [RkMotionDirective],
  host: { '[id]': 'id', 'aria-live': 'polite', '[class.kept]': 'isExchanged()' },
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

    // while one text replaces the other, this height keeps what stands below from jumping
    :host(.kept) {
      min-height: calc(1lh + var(--space-4));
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

  /** One text has replaced another: an error the hint, or the other way round. */
  protected readonly isExchanged = linkedSignal<string, boolean>({
    source: () => this.error() || this.hint(),
    computation: (text, previous) => !!text && !!previous?.source,
  });
  protected readonly motion = firstKitAnimations.heightWithOpacity;
}
