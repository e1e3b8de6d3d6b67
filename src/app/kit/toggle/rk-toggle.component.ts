import { booleanAttribute, Component, input, linkedSignal, output } from '@angular/core';

/** A switch. It flips by itself; its name is the text of the `<label>` around it, or its `aria-label`. */
@Component({
  selector: 'rk-toggle',
  host: { '[attr.aria-label]': 'null' },
  template: `
    <button
      type="button"
      role="switch"
      [attr.aria-checked]="isOn()"
      [attr.aria-label]="label()"
      [attr.aria-busy]="isWorking() || null"
      [class.working]="isWorking()"
      [disabled]="isDisabled() || isWorking()"
      (click)="onClick()"
    ></button>
  `,
  styleUrl: './rk-toggle.component.scss',
})
export class RkToggleComponent {
  readonly value = input(false, { transform: booleanAttribute });
  readonly isDisabled = input(false, { transform: booleanAttribute });
  /** The change is on its way to the server. */
  readonly isWorking = input(false, { transform: booleanAttribute });
  readonly label = input<string>(undefined, { alias: 'aria-label' });
  readonly clickTrigger = output<boolean>();

  protected readonly isOn = linkedSignal(() => this.value());

  protected onClick(): void {
    this.isOn.update((isOn) => !isOn);
    this.clickTrigger.emit(this.isOn());
  }
}
