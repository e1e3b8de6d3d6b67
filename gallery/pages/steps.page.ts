import { Component, inject, signal } from '@angular/core';
import { RkButtonComponent } from '../../src/app/kit/button/rk-button.component';
import { LoanIcon, NumbersIcon, SimIcon } from '../../src/app/kit/icons/app-icons';
import { IconRegistry } from '../../src/app/kit/icons/icon-registry';
import { PlansIcon } from '../../src/app/kit/icons/kit-icons';
import { InfoItemComponent } from '../../src/app/shell/info-item/info-item.component';
import { EmailStepComponent } from '../../src/app/shell/select-email/email-step.component';
import { SignatureStepComponent } from '../../src/app/shell/signature-step/signature-step.component';
import { SimSerialEntryComponent } from '../../src/app/shell/sim-serial/sim-serial-entry.component';
import { ProcessingStatusComponent } from '../../src/app/shell/status/processing-status.component';
import { StatusComponent } from '../../src/app/shell/status/status.component';
import { WhatUNeedBlockType } from '../../src/app/shell/step-list/step-list-item';
import { StepListComponent } from '../../src/app/shell/step-list/step-list.component';

/** What the long flows have in common: a new number, another SIM, a contract. */
@Component({
  selector: 'gallery-steps',
  imports: [
    EmailStepComponent,
    InfoItemComponent,
    ProcessingStatusComponent,
    RkButtonComponent,
    SignatureStepComponent,
    SimSerialEntryComponent,
    StatusComponent,
    StepListComponent,
  ],
  template: `
    <app-status
      isContent
      icon="clock_hi_light"
      title="Майже готово"
      description="Залишилося сплатити <b>150 грн</b>, і номер ваш."
    >
      <rk-button rk-tertiary size="small">Докладніше</rk-button>
    </app-status>
    <app-processing-status
      #wait
      title="Готуємо ваш номер"
      [descriptionArray]="texts"
      [descriptionPeriodTime]="9"
    />
    <rk-button rk-quaternary size="small" (triggerClick)="wait.initInterval()">Спочатку</rk-button>
    <app-info-item text="Важливо повторити підпис <b>якомога точніше</b>, як у документі." />
    <app-step-list
      [items]="[plan]"
      [type]="types.ACTION"
      [isRippleDisabled]="false"
      (triggerClick)="last.set('plan')"
    />
    <app-step-list
      [items]="[{ iconName: 'plans', title: 'Rivoz Max', description: plan.description, cost: 250 }]"
      [type]="types.ACTION"
      (triggerClick)="last.set('another plan')"
    />
    <app-step-list [items]="steps" (triggerExternalNavigation)="last.set($event)" />
    <app-sim-serial-entry
      icon="sim_card_hi_light"
      description="Введіть серійний номер нової SIM-карти або відскануйте його камерою."
      (valueChange)="last.set($event)"
    />
    <app-email-step title="Куди надіслати договір?" (triggerEmailValue)="last.set($event)" />
    <app-signature-step
      (triggerContractInfo)="last.set('contract')"
      (triggerSignContent)="last.set($event.slice(0, 30))"
      (triggerSignError)="last.set('too short')"
    />
    <output>{{ last() }}</output>
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--space-24);
    }
  `,
})
export class StepsPage {
  protected readonly types = WhatUNeedBlockType;
  protected readonly last = signal('');
  protected readonly texts = ['Перевіряємо дані', 'Створюємо договір', 'Бронюємо номер'];
  protected readonly plan = {
    iconName: 'plans',
    title: 'Дізнайтеся про тарифи',
    description: 'Обрати тариф можна й під час оформлення.',
  };
  protected readonly steps = [
    { iconName: 'sim', title: 'Купіть eSIM або замовте стартовий пакет' },
    { iconName: 'numbers', title: 'Оберіть тариф і номер телефону', isTitleBold: true },
    {
      imageUrl: '/assets/images/others/diia-white.svg',
      title: 'Застосунок <a class="diia-external">Дія</a> з вашою ID-карткою або паспортом',
      targetClass: 'diia-external',
    },
  ];

  constructor() {
    inject(IconRegistry).registerIcon([LoanIcon, NumbersIcon, PlansIcon, SimIcon]);
  }
}
