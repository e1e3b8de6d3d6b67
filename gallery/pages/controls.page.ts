import { Component, signal } from '@angular/core';
import { RkAccordionComponent } from '../../src/app/kit/accordion/rk-accordion.component';
import { RkBubbleComponent } from '../../src/app/kit/bubble/rk-bubble.component';
import { RkIconButtonComponent } from '../../src/app/kit/button/rk-icon-button.component';
import { RkLabelComponent } from '../../src/app/kit/label/rk-label.component';
import { RkRadioComponent } from '../../src/app/kit/radio/rk-radio.component';
import { RkSegmentComponent } from '../../src/app/kit/segment/rk-segment.component';
import { RkStepperComponent } from '../../src/app/kit/stepper/rk-stepper.component';
import { RkToggleComponent } from '../../src/app/kit/toggle/rk-toggle.component';

@Component({
  selector: 'gallery-controls',
  imports: [
    RkAccordionComponent,
    RkBubbleComponent,
    RkIconButtonComponent,
    RkLabelComponent,
    RkRadioComponent,
    RkSegmentComponent,
    RkStepperComponent,
    RkToggleComponent,
  ],
  template: `
    <div class="row">
      <label>Нові коди <rk-toggle /></label>
      <rk-toggle value aria-label="Сповіщення" />
      <rk-toggle isDisabled aria-label="Сповіщення" />
      <rk-toggle value isDisabled aria-label="Сповіщення" />
    </div>
    <div role="radiogroup" aria-label="Роль">
      @for (role of roles; track role) {
        <rk-radio
          [isActive]="$index === chosen()"
          [disabled]="$last"
          [description]="$index ? 'Бачить баланс і витрати, але не змінює тариф' : ''"
          (triggerClick)="chosen.set($index)"
          >{{ role }}</rk-radio
        >
      }
    </div>
    <rk-segment rk-primary aria-label="Формат" [segments]="['PDF', 'Excel']" [(selectedIndex)]="format" />
    <rk-segment rk-secondary aria-label="Тема" [segments]="['Світла', 'Темна', 'Як на телефоні']" />
    <rk-stepper [steps]="steps" [selectedStepIndex]="step()" />
    <rk-stepper
      [steps]="steps"
      [selectedStepIndex]="step()"
      [isStepNameVisible]="false"
      [isBorderTop]="false"
    />
    <div class="row">
      <button (click)="step.set(step() - 1)">back</button
      ><button (click)="step.set(step() + 1)">forward</button>
    </div>
    <rk-bubble rk-primary scrollIntoView [inputItems]="categories()" />
    <rk-bubble rk-secondary arrows [divider]="false" [inputItems]="categories()" />
    <rk-bubble rk-tertiary multiple [divider]="false" [inputItems]="categories()" />
    <div class="column">
      <rk-accordion
        rk-raised
        headerIcon="chevron_down"
        headerText="Як працює <b>роумінг</b> за кордоном?"
        [paragraphs]="paragraphs"
        [isExpanded]="true"
      />
      <rk-accordion
        rk-raised
        headerText="Що робити, коли інтернет не з’являється одразу після перетину кордону?"
        [paragraphs]="paragraphs"
      />
    </div>
    <div>
      <rk-accordion rk-flat headerText="Умови послуги" [paragraphs]="paragraphs" />
      <rk-accordion rk-flat headerText="Територія дії" [paragraphs]="paragraphs" />
      <rk-accordion
        ><b header>Власний заголовок</b>
        <p body>Власний вміст</p></rk-accordion
      >
    </div>
    <rk-label rk-recommended title="Рекомендуємо">
      <rk-icon-button rk-icon iconName="close" aria-label="Що це?" />
      <p class="content">Тариф для всієї родини</p>
    </rk-label>
    <rk-label rk-accent title="Контракт" size="full"><p class="content">Тариф для всієї родини</p></rk-label>
    <rk-label rk-promotional title="Вигідно"><p class="content">Тариф для всієї родини</p></rk-label>
    <rk-label rk-warning title="Потрібно поповнити рахунок"
      ><p class="content">Тариф для всієї родини</p></rk-label
    >
    <rk-label rk-error title="Призупинено"><p class="content">Тариф для всієї родини</p></rk-label>
    <rk-label rk-error title="Призупинено" isDisabled><p class="content">Тариф для всієї родини</p></rk-label>
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--space-24);
    }
    rk-stepper {
      margin: 0 calc(-1 * var(--space-16));
    }
    .row,
    label {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space-16);
    }
    .column {
      display: grid;
      gap: var(--space-12);
    }
    .content {
      padding: var(--space-16);
      background: var(--color-surface);
    }
  `,
})
export class ControlsPage {
  protected readonly roles = ['Власник', 'Користувач', 'Гість'];
  protected readonly chosen = signal(1);
  protected readonly format = signal(0);
  protected readonly step = signal(1);
  protected readonly steps = ['Період', 'Формат', 'Електронна пошта', 'Підтвердження'].map((name) => ({
    name,
  }));
  protected readonly paragraphs = [
    { title: 'Перед поїздкою', content: 'Увімкніть послугу за <b>одну добу</b> до виїзду.' },
    { title: 'За кордоном', content: 'Телефон сам обере мережу партнера.' },
  ];

  protected categories() {
    return this.bubbles;
  }

  private readonly bubbles = ['Усі', 'Подорожі', 'Кафе та ресторани', 'Здоров’я', 'Розваги', 'Дім'].map(
    (name, index) => ({
      name,
      isActive: index === 3,
    }),
  );
}
