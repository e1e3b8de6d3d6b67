import { Component, inject, signal } from '@angular/core';
import { delay, of } from 'rxjs';
import { Question, QuestionDrawerService } from '../../src/app/core/common/question-drawer.service';
import { ConfirmationStep } from '../../src/app/core/tables/confirmation-step';
import { ConfirmationKind } from '../../src/app/core/tables/modal-role';
import { RkButtonComponent } from '../../src/app/kit/button/rk-button.component';
import { DrawerOptions } from '../../src/app/kit/drawer/drawer-options';

const question: ConfirmationStep = {
  icon: 'info_hi_light',
  title: 'Майже готово',
  description: 'Підключити послугу «Більше гігабайтів» до номера <span>067 123 45 67</span>?',
  primaryBtn: 'buttons.ok',
  secondaryBtn: 'buttons.cancel',
  isStepper: true,
};
const success: ConfirmationStep = {
  icon: 'assets/jsons/check_light.json',
  isJson: true,
  title: 'Послугу підключено',
  description: 'Гігабайти вже на номері.',
  secondaryBtn: 'buttons.ok',
  isProcessing: true,
  processingText: 'Підключаємо послугу',
};

interface Example extends Question {
  readonly name: string;
  readonly drawer?: DrawerOptions;
}

/** `?open=1` asks the second question at once, `&confirm` answers it, for pictures. */
@Component({
  selector: 'gallery-questions',
  imports: [RkButtonComponent],
  template: `
    @for (example of examples; track example.name) {
      <rk-button rk-tertiary (triggerClick)="ask(example)">{{ example.name }}</rk-button>
    }
    <output>{{ answer() }}</output>
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-12);
    }
  `,
})
export class QuestionsPage {
  protected readonly examples: readonly Example[] = [
    {
      name: 'order that goes through',
      confirmationProperties: [question, success],
      type: ConfirmationKind.ADD_ONS,
      isDismissible: true,
      carryOut: () => of(true).pipe(delay(1000)),
    },
    {
      name: 'order that is refused',
      confirmationProperties: [question, success],
      type: ConfirmationKind.ADD_ONS,
      carryOut: () => of(false).pipe(delay(1000)),
    },
    {
      name: 'warning',
      confirmationProperties: [
        {
          icon: 'warning_hi_light',
          title: 'Не вистачає коштів',
          description: 'Поповніть рахунок щонайменше на <span>35 грн</span>.',
          primaryBtn: 'buttons.top-up',
          secondaryBtn: 'buttons.ok',
          linkButton: 'Зателефонувати нам',
        },
      ],
      drawer: { title: 'Послуги', isDismissible: true },
    },
    {
      name: 'full height',
      confirmationProperties: [{ ...question, isStepper: false }],
      isFill: true,
      isDismissible: true,
    },
  ];
  protected readonly answer = signal('');

  private readonly questions = inject(QuestionDrawerService);

  constructor() {
    const query = new URLSearchParams(location.search);
    if (query.has('open')) this.ask(this.examples[Number(query.get('open'))]);
    if (query.has('confirm')) {
      setTimeout(() => document.querySelector<HTMLElement>('#submit-button button')?.click(), 1000);
    }
  }

  protected ask({ name, drawer, ...asked }: Example): void {
    this.questions
      .ask(asked, drawer)
      .subscribe((answer) => this.answer.set(`${name}: ${JSON.stringify(answer)}`));
  }
}
