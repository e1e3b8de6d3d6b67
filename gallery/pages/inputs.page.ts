import { Component, computed, inject, signal } from '@angular/core';
import { SearchIcon } from '../../src/app/kit/icons/app-icons';
import { CallsContactsIcon } from '../../src/app/kit/icons/common-icons';
import { IconRegistry } from '../../src/app/kit/icons/icon-registry';
import { RkOutlinedInputComponent } from '../../src/app/kit/outlined-input/rk-outlined-input.component';
import { RkRefillInputComponent } from '../../src/app/kit/refill-input/rk-refill-input.component';
import { RkTextAreaComponent } from '../../src/app/kit/text-area/rk-text-area.component';

@Component({
  selector: 'gallery-inputs',
  imports: [RkOutlinedInputComponent, RkRefillInputComponent, RkTextAreaComponent],
  template: `
    <rk-outlined-input
      type="tel"
      label="Введіть номер телефону"
      mask="00 000 00 00"
      prefix="+380 |"
      suffix="calls_contacts"
      [(value)]="phone"
      (triggerClear)="phone.set('')"
    />
    <rk-outlined-input
      type="tel"
      label="Введіть номер телефону"
      mask="00 000 00 00"
      prefix="+380 |"
      value="671234567"
      error="Код оператора введено неправильно. <b>Перевірте номер</b> і спробуйте ще раз"
    />
    <rk-outlined-input
      type="email"
      label="Електронна адреса"
      value="olena@example.com"
      hint="Надішлемо звіт сюди"
    />
    <rk-outlined-input label="Найменування особового рахунку для замовлення звіту" />
    <rk-outlined-input
      label="Найменування особового рахунку для замовлення звіту"
      value="Особовий рахунок із дуже довгою назвою"
    />
    <rk-outlined-input placeholder="Введіть символи" suffix="search" isFilled />
    <rk-outlined-input
      type="tel"
      prefix="+380 |"
      placeholder="Пошук номера"
      submitButtonIcon="search"
      isFilled
      mask="00 000 00 00"
      showMaskTyped
      value="6712"
    />
    <rk-outlined-input label="Номер телефону" value="Заблоковано" isDisabled />
    <rk-text-area placeholder="Розкажіть, що можна покращити" [(value)]="message" />
    <rk-refill-input
      aria-label="Сума"
      label="грн"
      hint="Без комісії від Tarnello"
      [value]="amount()"
      (valueChange)="setAmount($event)"
    />
    <rk-refill-input aria-label="Сума" label="грн" error="Мінімальна сума: 10 грн" value="5" />
    <rk-refill-input aria-label="Сума" label="грн" />
    <rk-refill-input aria-label="Сума" label="грн" value="1 250" isDisabled />
    <p>{{ phone() }} {{ message() }} {{ digits() }}</p>
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-24);
      padding-top: var(--space-8);
    }
  `,
})
export class InputsPage {
  protected readonly phone = signal('');
  protected readonly message = signal('');
  protected readonly digits = signal('1000');
  protected readonly amount = computed(() => this.digits().replace(/(?=(\d{3})+$)(?!^)/g, ' '));

  constructor() {
    inject(IconRegistry).registerIcon([CallsContactsIcon, SearchIcon]);
  }

  protected setAmount(text: string): void {
    this.digits.set(text);
  }
}
