import { Component, booleanAttribute, computed, inject, input, output } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { KeyboardService } from '../../device/keyboard.service';
import { RkButtonComponent } from '../../kit/button/rk-button.component';

/** The main button of a form: at the bottom of its column, and above the keyboard while somebody types. */
@Component({
  selector: 'app-float-button',
  imports: [RkButtonComponent],
  // the button keeps this distance to the edge of the screen while the page scrolls its field clear
  host: { '[style.bottom]': "lift() ? 'calc(var(--sab) + ' + lift() + 'px)' : null" },
  template: `
    <div [class.filled]="isBackgroundFill()">
      <rk-button
        rk-primary
        [disabled]="disabled() || isWorking()"
        [isWorking]="isWorking()"
        (triggerClick)="submitForm.emit()"
        >{{ title() }}</rk-button
      >
    </div>
  `,
  styleUrl: './float-button.component.scss',
})
export class FloatButtonComponent {
  readonly title = input.required<string>();
  readonly disabled = input(false, { transform: booleanAttribute });
  /** The request of the button is on its way. */
  readonly isWorking = input(false, { transform: booleanAttribute });
  /** Gives the button a background, so that the page does not show through when it runs under it. */
  readonly isBackgroundFill = input(false, { transform: booleanAttribute });
  /** The button does not rise with the keyboard. */
  readonly isFloatingIgnored = input(false, { transform: booleanAttribute });
  /** Pixels by which something below the button already lifts it above the keyboard. */
  readonly additionalOffset = input(0);
  readonly submitForm = output();

  private readonly keyboardHeight = toSignal(inject(KeyboardService).keyboardHeight$, { requireSync: true });

  protected readonly lift = computed(() =>
    this.isFloatingIgnored() || this.keyboardHeight() === 0
      ? 0
      : this.keyboardHeight() - this.additionalOffset(),
  );
}
