/*
 * Shows one template in four states, one below the other, from fixed data and without any service.
 * The first has rows, descriptions and a card put into its slot; the second is a subscription with
 * a picture and an end date; the last two have no rows or descriptions, one with a bare name as
 * while loading, the other with a category as well. The fields below feed the first two, the
 * others are written in the markup.
 */
import { Component } from '@angular/core';
import { ProductDescription, TemplateSection } from '../../src/app/core/settings/product-template';
import { RkButtonComponent } from '../../src/app/kit/button/rk-button.component';
import { AddonDetailsTemplateComponent } from '../../src/app/shell/addon-details/addon-details-template.component';
import { AddonView } from '../../src/app/shell/addon-details/addon-view';

/**
 * One picture serves for light and dark alike, so the icons here do not show whether the theme is
 * followed.
 */
const picture = '/assets/images/others/gift-box.png';

/** The body of the pages of add-ons, subscriptions and gifts, loaded and on its way. */
@Component({
  selector: 'gallery-addon-details',
  imports: [AddonDetailsTemplateComponent, RkButtonComponent],
  template: `
    <app-addon-details-template [addon]="addon" [addonTemplate]="rows" [addonDescription]="descriptions">
      <div secondary-info-cards class="card">
        Послугу призупинено: на рахунку бракує 35 грн
        <rk-button rk-secondary size="small">Поповнити</rk-button>
      </div>
    </app-addon-details-template>
    <app-addon-details-template
      [addon]="subscription"
      [addonTemplate]="parts"
      [addonDescription]="channels"
    />
    <app-addon-details-template [addon]="{ name: 'Завантажується' }" />
    <app-addon-details-template [addon]="{ name: 'Кіно', category: { type: 'content' } }" />
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--space-40);
    }
    .card {
      display: grid;
      gap: var(--space-12);
      padding: var(--space-16);
      border-radius: var(--radius);
      background: var(--color-surface);
    }
  `,
})
export class AddonDetailsPage {
  /**
   * Carries a process and no end date, the reverse of the subscription below, so that the two show
   * different states of the head.
   */
  protected readonly addon: AddonView = {
    name: 'Роумінг у Європі на 30 днів',
    process: 'activation',
    category: { type: 'ROAMING' },
  };
  /**
   * The end date is a finished text, not a date to be formatted.
   */
  protected readonly subscription: AddonView = {
    name: 'Кіно та серіали',
    endDate: 'Діє до 21.01',
    category: { type: 'CONTENT' },
    productCharacteristics: { imageUrl: '/assets/backgrounds/default-image.webp' },
  };
  /**
   * The first title holds markup and has a description, the second has neither, so both kinds of
   * row can be compared. Amount and unit are apart: '5' and 'ГБ', '150' and 'грн'.
   */
  protected readonly rows: readonly TemplateSection[] = [
    {
      type: 'SERVICE',
      data: [
        {
          isDarkTheme: false,
          iconLight: picture,
          icon: picture,
          title: 'Інтернет у <b>роумінгу</b>',
          description: 'У 40 країнах',
          costValue: '5',
          costUnit: 'ГБ',
          order: 1,
        },
        {
          isDarkTheme: false,
          iconLight: picture,
          icon: picture,
          title: 'Вартість',
          costValue: '150',
          costUnit: 'грн',
          order: 2,
        },
      ],
    },
  ];
  /**
   * Two items under one heading, whose paragraphs have content but no title of their own.
   */
  protected readonly descriptions: readonly ProductDescription[] = [
    {
      title: 'Докладніше',
      items: [
        { title: 'Де діє', paragraphs: [{ content: 'У всіх країнах Європейського Союзу' }] },
        { title: 'Як вимкнути', paragraphs: [{ content: 'Послуга вимкнеться сама через 30 днів' }] },
      ],
    },
  ];
  /**
   * Two sections of different types. The gift gives its amount as value, { amount: '10', unit:
   * 'ГБ' }, where the rows above use costValue and costUnit; both shapes need an example here.
   */
  protected readonly parts: readonly TemplateSection[] = [
    {
      type: 'SERVICE',
      data: [{ isDarkTheme: false, iconLight: picture, title: 'Перший місяць безкоштовно' }],
    },
    {
      type: 'GIFT',
      data: [
        {
          isDarkTheme: false,
          iconLight: picture,
          title: 'Інтернет на кіно',
          value: { amount: '10', unit: 'ГБ' },
        },
      ],
    },
  ];
  /**
   * Here the paragraphs have titles, so each reads as a pair, such as 'Спортивні' and '80' or '12'
   * for its number of channels.
   */
  protected readonly channels: readonly ProductDescription[] = [
    {
      title: 'Що входить',
      items: [
        {
          title: 'Канали',
          iconLight: picture,
          iconDark: picture,
          paragraphs: [
            { title: 'Українські', content: '80' },
            { title: 'Спортивні', content: '12' },
          ],
        },
      ],
    },
  ];
}
