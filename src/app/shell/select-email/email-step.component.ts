import { Component, input, linkedSignal, output, signal } from '@angular/core';
import { SelectEmailComponent } from './select-email.component';

/** A step of a longer flow that asks for an e-mail address; the flow has the button that leads on. */
@Component({
  selector: 'app-email-step',
  imports: [SelectEmailComponent],
  template: `
    <app-select-email
      [titleText]="title()"
      [(errorText)]="emailErrorText"
      [value]="emailValue()"
      (valueChange)="change($event)"
      (isDisabled)="triggerBtnDisabled.emit($event)"
    />
  `,
  styles: ':host { display: block; }',
  host: { '[attr.title]': 'null' },
})
export class EmailStepComponent {
  /** Translation key, or the text itself; it may hold markup. */
  readonly title = input.required<string>();
  /** The address to begin with. */
  readonly email = input('');

  /** The address after every change. */
  readonly triggerEmailValue = output<string>();
  /** True while the address in the field is not complete, so that the flow locks its button. */
  readonly triggerBtnDisabled = output<boolean>();

  protected readonly emailValue = linkedSignal(() => this.email());
  protected readonly emailErrorText = signal('');

  protected change(value: string): void {
    this.emailValue.set(value);
    this.triggerEmailValue.emit(value);
  }
}
