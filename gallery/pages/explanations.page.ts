import { Component, Type, inject, signal } from '@angular/core';
import { RkButtonComponent } from '../../src/app/kit/button/rk-button.component';
import { DrawerOptions } from '../../src/app/kit/drawer/drawer-options';
import { DrawerService } from '../../src/app/kit/drawer/drawer.service';
import { GalleryIcon, LoanIcon } from '../../src/app/kit/icons/app-icons';
import { IconRegistry } from '../../src/app/kit/icons/icon-registry';
import { CameraIcon, CloseIcon } from '../../src/app/kit/icons/kit-icons';
import { ActionSheetComponent } from '../../src/app/shell/action-sheet/action-sheet.component';
import { InfoDrawerComponent } from '../../src/app/shell/info/info-drawer.component';
import { InfoComponent } from '../../src/app/shell/info/info.component';
import { TemplateListComponent } from '../../src/app/shell/template-list/template-list.component';
import { TermsAndConditionsComponent } from '../../src/app/shell/terms/terms-and-conditions.component';

interface Example extends DrawerOptions {
  readonly name: string;
  readonly component: Type<unknown>;
}

const picture = 'assets/icons/webp/sim_card_hi_light.webp';
const text = 'Перші 30 днів безкоштовно, далі 150 грн на місяць. Вимкнути послугу можна будь-коли.';

/** `?open=1` shows the second drawer at once, for pictures. */
@Component({
  selector: 'gallery-explanations',
  imports: [RkButtonComponent, TemplateListComponent],
  template: `
    @for (example of examples; track example.name) {
      <rk-button rk-tertiary (triggerClick)="open(example)">{{ example.name }}</rk-button>
    }
    <output>{{ answer() }}</output>
    <app-template-list withBorder [template]="template" />
    <app-template-list service [template]="template" />
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-12);
    }
  `,
})
export class ExplanationsPage {
  protected readonly examples: readonly Example[] = [
    {
      name: 'info drawer',
      component: InfoDrawerComponent,
      title: 'Як це працює',
      isDismissible: true,
      bindings: {
        isShowButton: true,
        items: [
          { iconName: 'loan', name: 'Гроші наперед', link: text },
          { imageUrl: picture, name: 'Номер залишається вашим', link: text },
        ],
      },
    },
    {
      name: 'action sheet',
      component: ActionSheetComponent,
      title: 'Фото профілю',
      isDismissible: true,
      bindings: {
        buttons: [
          { icon: 'camera', name: 'buttons.take-photo', type: 'CAMERA' },
          { icon: 'gallery', name: 'buttons.gallery-photo', type: 'PHOTOS' },
          { icon: 'close', name: 'buttons.cancel', type: 'close' },
        ],
      },
    },
    {
      name: 'info',
      component: InfoComponent,
      isDismissible: true,
      bindings: {
        icon: 'savings_hi_light',
        infoTitle: 'Додатковий рахунок',
        infoDescription: text,
        primaryButtonText: 'buttons.ok',
        isFullHeight: true,
      },
    },
    {
      name: 'terms',
      component: TermsAndConditionsComponent,
      title: 'Умови',
      isDismissible: true,
      bindings: { terms: `<p>${text}</p>`.repeat(14), isShowButton: true },
    },
  ];
  protected readonly template = [
    {
      data: [
        { icon: picture, title: 'Інтернет', valueIcon: 'unlimited_light', order: 1 },
        {
          icon: picture,
          title: 'Хвилини на інші мережі',
          description: 'По Україні',
          costValue: '500',
          costUnit: 'хв',
        },
        {
          icon: picture,
          title: 'SMS',
          costValue: '50',
          costUnit: 'шт',
          priceData: { amount: '1,5', unit: 'грн/шт' },
        },
      ].map((row) => ({ ...row, iconLight: picture, isDarkTheme: false })),
    },
  ];
  protected readonly answer = signal('');
  private readonly drawers = inject(DrawerService);

  constructor() {
    inject(IconRegistry).registerIcon([CameraIcon, CloseIcon, GalleryIcon, LoanIcon]);
    const query = new URLSearchParams(location.search);
    if (query.has('open')) setTimeout(() => this.open(this.examples[Number(query.get('open'))]), 300);
  }

  protected open({ name, component, ...options }: Example): void {
    this.drawers
      .init(component, options)
      .subscribe((answer) => this.answer.set(`${name}: ${JSON.stringify(answer)}`));
  }
}
