import { Component, inject, signal } from '@angular/core';
import { RkAvatarComponent } from '../../src/app/kit/avatar/rk-avatar.component';
import { RkDashboardCardComponent } from '../../src/app/kit/dashboard-card/rk-dashboard-card.component';
import { RkEmptyPageComponent } from '../../src/app/kit/empty-page/rk-empty-page.component';
import { RoamingIcon, SettingsIcon } from '../../src/app/kit/icons/app-icons';
import { IconRegistry } from '../../src/app/kit/icons/icon-registry';
import { RkImageComponent } from '../../src/app/kit/image/rk-image.component';
import { RkLinkCardComponent } from '../../src/app/kit/link-card/rk-link-card.component';
import { RkNotifyCardComponent } from '../../src/app/kit/notify-card/rk-notify-card.component';
import { RkTrayCardComponent } from '../../src/app/kit/tray-card/rk-tray-card.component';

@Component({
  selector: 'gallery-cards',
  imports: [
    RkAvatarComponent,
    RkDashboardCardComponent,
    RkEmptyPageComponent,
    RkImageComponent,
    RkLinkCardComponent,
    RkNotifyCardComponent,
    RkTrayCardComponent,
  ],
  template: `
    <rk-link-card
      title="Роумінг у Європі"
      src="roaming"
      footnote="Активний до 12 березня"
      (click)="tap('link')"
    />
    <rk-link-card
      title="Безлім на соціальні мережі та месенджери"
      src="settings"
      additionalInformation="150 грн / 4 тижні"
      badgeContent="Підключено"
      isAdditionalContent
    >
      <small>Ще 12 ГБ</small>
    </rk-link-card>
    <rk-link-card [title]="late()" src="settings" />
    <button (click)="late.set(late() ? '' : 'Завантажено')">load</button>

    <rk-dashboard-card content="Інтернет працює <b>добре</b>" />
    <rk-dashboard-card
      rk-accent
      iconName="plans"
      content="Послуги призупинено: на рахунку недостатньо коштів"
      buttonText="Поповнити"
      buttonTextSecondary="Докладніше"
      (triggerClick)="tap('dashboard ' + $event)"
    />
    <rk-dashboard-card
      rk-accent
      isAccentGradient
      iconName="plans"
      content="Відновіть пакет послуг"
      buttonText="Відновити"
      buttonTextSecondary="Докладніше"
      isButtonDisabled
    />
    <rk-dashboard-card isRow iconName="plans" content="Є оновлення" buttonText="Оновити" />

    <rk-notify-card
      title="Ваша найкраща пропозиція"
      content="Удвічі більше інтернету за ту саму ціну"
      iconName="plans"
      isClosable
      primaryButtonText="Підключити"
      secondaryButtonText="Не зараз"
      (triggerCard)="tap('card')"
      (triggerClose)="tap('close')"
      (triggerAccept)="tap('accept')"
      (triggerCancel)="tap('cancel')"
    />
    <rk-notify-card
      rk-primary
      title="Подарунок"
      content="Місяць кіно"
      primaryButtonText="Так"
      secondaryButtonText="Ні"
      isButtonsReversed
    />
    <rk-notify-card
      isQuiet
      title="Вихідні без лічильника"
      content="Безлімітний інтернет у суботу й неділю"
      primaryButtonText="Докладніше"
      secondaryButtonText="Не цікаво"
      isButtonsReversed
    />
    <rk-notify-card
      rk-accent
      iconName="roaming"
      title="Ви за кордоном"
      content="Послуги оновляться за 02:15"
      primaryButtonText="Оновити"
    />
    <rk-notify-card
      rk-secondary
      title="Розмову завершено"
      content="Оцініть, будь ласка, відповідь"
      isClosable
    />

    <div class="tray">
      <rk-tray-card title="Робочий" subtitle="067 123 45 67" isSelected
        ><rk-avatar name="Робочий"
      /></rk-tray-card>
      <rk-tray-card title="Бабусин телефон на дачі біля річки" subtitle="097 765 43 21" isTitleScrollable
        ><rk-avatar
      /></rk-tray-card>
      <rk-tray-card title="Налаштування" isMenu
        ><rk-image name="settings_hi_light" [size]="84"
      /></rk-tray-card>
      <rk-tray-card title="Додати номер" isCreation />
      <rk-tray-card title="" />
    </div>
    <rk-empty-page
      title="Нічого не знайдено"
      message="Спробуйте змінити запит або перевірте, чи правильно введено номер"
    />
    <p>{{ taps() }}</p>
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--space-16);
    }
    .tray {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space-16);
    }
  `,
})
export class CardsPage {
  protected readonly taps = signal('');
  protected readonly late = signal('');

  constructor() {
    inject(IconRegistry).registerIcon([RoamingIcon, SettingsIcon]);
  }

  protected tap(what: string): void {
    this.taps.update((taps) => `${taps} ${what}`);
  }
}
