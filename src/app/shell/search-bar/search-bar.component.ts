import { Component, inject, input, model } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { SearchIcon } from '../../kit/icons/app-icons';
import { IconRegistry } from '../../kit/icons/icon-registry';
import { DigitMask } from '../../kit/input/digit-mask';
import { RkOutlinedInputComponent } from '../../kit/outlined-input/rk-outlined-input.component';

/** The search field above a list. Its value is the typed text without blanks. */
@Component({
  selector: 'app-search-bar',
  imports: [RkOutlinedInputComponent, TranslatePipe],
  template: `
    <rk-outlined-input
      suffix="search"
      [type]="type()"
      [mask]="mask()"
      [placeholder]="placeholder() | translate"
      (valueChange)="search($event)"
      (triggerClear)="search('')"
    />
  `,
})
export class SearchBarComponent {
  readonly placeholder = input('');
  readonly type = input('tel');
  readonly mask = input<DigitMask>();
  readonly value = model('');

  constructor() {
    inject(IconRegistry).registerIcon([SearchIcon]);
  }

  protected search(text: string): void {
    this.value.set(text.replaceAll(' ', ''));
  }
}
