import { Component } from '@angular/core';
import { ProductDescriptionItem, TemplateItem } from '../../src/app/core/settings/product-template';
import { CardListComponent } from '../../src/app/shell/card-list/card-list.component';
import { PlanCostPipe } from '../../src/app/shell/plan-card/plan-cost.pipe';
import { RkPlanCardComponent } from '../../src/app/shell/plan-card/rk-plan-card.component';

const unit = (shortTitle: string, amount?: string, measure?: string): TemplateItem => ({
  shortTitle,
  value: amount ? { amount, unit: measure } : undefined,
  isDarkTheme: false,
});

/** Plans as lists show them, and the parts that the operator describes. */
@Component({
  selector: 'gallery-plans',
  imports: [CardListComponent, PlanCostPipe, RkPlanCardComponent],
  template: `
    <rk-plan-card
      title="Разом"
      subtitle="Для всієї родини"
      period="на 4 тижні"
      [cost]="225 | planCost"
      [additionalInformation]="units"
    />
    <rk-plan-card
      title="Безліміт Максимум для великої родини"
      period="на 4 тижні"
      badgeContent="Перші 8 тижнів"
      [cost]="175 | planCost"
      [discount]="350 | planCost"
      [additionalInformation]="manyUnits"
    />
    <rk-plan-card
      title="Ваша пропозиція"
      subtitle="Лише до кінця тижня"
      period="на 4 тижні"
      type="primary-image"
      badgeContent="−50 %"
      badgeType="rk-new"
      [cost]="120 | planCost"
      [additionalInformation]="units"
    />
    <rk-plan-card
      title="Контракт"
      period="на місяць"
      type="secondary-image"
      [cost]="300 | planCost"
      [additionalInformation]="units"
    />
    <rk-plan-card
      isSelected
      title="Обраний тариф"
      period="на 4 тижні"
      [cost]="90 | planCost"
      [additionalInformation]="[]"
    />
    <rk-plan-card [title]="undefined" [additionalInformation]="null" />
    <div class="card"><app-card-list [list]="cards" /></div>
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--space-12);
    }
    .card {
      padding: var(--space-4) var(--space-16);
      border-radius: var(--radius);
      background: var(--color-surface);
    }
  `,
})
export class PlansPage {
  protected readonly units = [
    unit('Інтернет', '20', 'ГБ'),
    unit('Дзвінки по Україні', '800', 'хв'),
    unit('На Tarnello'),
  ];
  protected readonly manyUnits = [...this.units, unit('SMS', '500', 'SMS'), unit('Соцмережі', 'unlimited')];
  protected readonly cards: readonly ProductDescriptionItem[] = [
    {
      iconLight: '/assets/images/others/gift-box.png',
      iconDark: '/assets/images/others/gift-box.png',
      title: 'Інтернет у Європі',
      description: 'Діє в 40 країнах',
      value: { amount: 5, unit: 'ГБ' },
      price: { unit: 'на місяць' },
    },
    {
      iconLight: '/assets/images/others/gift-box.png',
      title: 'Музика',
      value: { amount: 'unlimited' },
    },
    {
      iconLight: '/assets/images/others/gift-box.png',
      paragraphs: [{ title: 'Без <b>реклами</b>', content: 'Усі фільми та серіали в одному місці' }],
    },
  ];
}
