import { Component, inject, input, signal } from '@angular/core';
import { RkButtonComponent } from '../../src/app/kit/button/rk-button.component';
import { DrawerDismissResult, DrawerOptions } from '../../src/app/kit/drawer/drawer-options';
import { DrawerRef } from '../../src/app/kit/drawer/drawer-ref';
import { DrawerService } from '../../src/app/kit/drawer/drawer.service';
import { RkOutlinedInputComponent } from '../../src/app/kit/outlined-input/rk-outlined-input.component';
import { ToasterService } from '../../src/app/kit/toaster/toaster.service';

@Component({
  selector: 'gallery-drawer-content',
  imports: [RkButtonComponent, RkOutlinedInputComponent],
  template: `
    <h3>Підключити послугу?</h3>
    <rk-outlined-input label="Ваш коментар" />
    @for (line of lines(); track $index) {
      <p>{{ line }}</p>
    }
    <rk-button rk-tertiary (triggerClick)="more.set(more() + 1)">Докладніше</rk-button>
    <rk-button rk-tertiary (triggerClick)="toggleKeyboard()">Клавіатура</rk-button>
    <rk-button rk-secondary (triggerClick)="openNext()">Ще одна шторка</rk-button>
    <rk-button rk-primary (triggerClick)="drawer.dismiss({ event: 'submit' })">Підключити</rk-button>
  `,
  styles: `
    :host {
      display: grid;
      align-content: space-between;
      gap: var(--space-12);
      min-height: 100%;
      padding: var(--space-16) var(--space-16) calc(var(--sab) + var(--space-16));
    }
    h3 {
      font: var(--type-heading);
      text-align: center;
    }
  `,
})
class DrawerContentComponent {
  readonly length = input(1);

  protected readonly more = signal(0);
  protected readonly drawer: DrawerRef = inject(DrawerRef);
  private readonly drawers = inject(DrawerService);
  private keyboardHeight = 0;

  protected lines(): string[] {
    const text = 'Вартість спишемо з основного рахунку. Вимкнути послугу можна будь-коли.';
    return Array.from({ length: this.length() + this.more() }, () => text);
  }

  protected toggleKeyboard(): void {
    this.keyboardHeight = this.keyboardHeight ? 0 : 280;
    this.drawers.setKeyboardHeight(this.keyboardHeight);
  }

  protected openNext(): void {
    this.drawers.init(DrawerContentComponent, { title: 'Друга шторка', isDismissible: true });
  }
}

interface Example {
  readonly name: string;
  readonly options: DrawerOptions;
}

/** `?open=3` shows the fourth example at once, for pictures; `&keyboard=300` lifts it. */
@Component({
  selector: 'gallery-drawers',
  imports: [RkButtonComponent],
  template: `
    @for (example of examples; track example.name) {
      <rk-button rk-tertiary (triggerClick)="open(example)">{{ example.name }}</rk-button>
    }
    <rk-button rk-tertiary (triggerClick)="tell()">a notice</rk-button>
    <output>{{ result() }}</output>
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-12);
    }
  `,
})
export class DrawersPage {
  protected readonly examples: readonly Example[] = [
    { name: 'plain', options: {} },
    { name: 'title and close control', options: { title: 'Умови послуги', isDismissible: true } },
    { name: 'long content', options: { title: 'Умови послуги', bindings: { length: 20 } } },
    {
      name: 'full height',
      options: { title: 'Дуже довгий заголовок шторки, що не вміщується', isDismissible: true, isFill: true },
    },
    { name: 'no backdrop', options: { isBackdropHidden: true, isDismissible: true } },
    { name: 'backdrop does not close', options: { isBackdropDismissible: false } },
    { name: 'follows its content', options: { title: 'Зростає', isAdaptiveHeightAvailable: true } },
  ];
  protected readonly result = signal('');
  private readonly drawers = inject(DrawerService);
  private readonly toasters = inject(ToasterService);

  constructor() {
    const query = new URLSearchParams(location.search);
    if (query.has('open')) this.open(this.examples[Number(query.get('open'))]);
    this.drawers.setKeyboardHeight(Number(query.get('keyboard')));
  }

  protected tell(): void {
    this.toasters.init({ content: 'Рахунок поповнено на 150 грн. Гроші вже на ньому.' });
  }

  protected open({ name, options }: Example): void {
    this.drawers
      .init(DrawerContentComponent, options)
      .subscribe((result?: DrawerDismissResult) => this.result.set(`${name}: ${JSON.stringify(result)}`));
  }
}
