import { Component } from '@angular/core';

@Component({
  selector: 'gallery-tokens',
  template: `
    @for (color of colors; track color) {
      <div class="swatch"><span [style.background]="'var(--color-' + color + ')'"></span>{{ color }}</div>
    }
    @for (type of types; track type) {
      <p [style.font]="'var(--type-' + type + ')'">{{ type }}: Баланс 128,40 ₴</p>
    }
  `,
  styles: `
    .swatch {
      display: flex;
      align-items: center;
      gap: var(--space-8);
      font: var(--type-small);
    }
    .swatch span {
      width: 40px;
      height: 24px;
      border: 1px solid var(--color-line);
    }
  `,
})
export class TokensPage {
  protected readonly colors = [
    'ground',
    'surface',
    'surface-muted',
    'text',
    'text-muted',
    'line',
    'line-strong',
    'brand',
    'secondary',
    'chosen',
    'accent',
    'accent-soft',
    'error',
    'success',
    'warning',
    'info',
  ];
  protected readonly types = [
    'display',
    'title',
    'title-light',
    'heading',
    'subheading',
    'body',
    'small',
    'caption',
  ];
}
