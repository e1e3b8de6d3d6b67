import { Component, inject, signal } from '@angular/core';
import { RkActionItemComponent } from '../../src/app/kit/action-item/rk-action-item.component';
import { RkAvatarComponent } from '../../src/app/kit/avatar/rk-avatar.component';
import { RkBadgeType } from '../../src/app/kit/button/rk-badge-type';
import { RkButtonComponent } from '../../src/app/kit/button/rk-button.component';
import { RkCardComponent } from '../../src/app/kit/card/rk-card.component';
import { GroupRecord, RkGroupItemComponent } from '../../src/app/kit/group-item/rk-group-item.component';
import { GiftIcon, RoamingIcon, SettingsIcon } from '../../src/app/kit/icons/app-icons';
import { CallsContactsIcon, CopyIcon } from '../../src/app/kit/icons/common-icons';
import { IconRegistry } from '../../src/app/kit/icons/icon-registry';
import { RkListItemComponent } from '../../src/app/kit/list-item/rk-list-item.component';

@Component({
  selector: 'gallery-list-items',
  imports: [
    RkActionItemComponent,
    RkAvatarComponent,
    RkButtonComponent,
    RkCardComponent,
    RkGroupItemComponent,
    RkListItemComponent,
  ],
  template: `
    <rk-card>
      <rk-list-item title="Роумінг" [iconConfig]="{ name: 'roaming', size: '32px' }" />
      <rk-list-item
        title="Подарунки від партнерів"
        [iconConfig]="{ name: 'gift', size: '32px' }"
        badgeContent="Нове"
        [isBadgeBelow]="false"
        [badgeType]="newBadge"
      />
      <rk-list-item
        title="Налаштування сповіщень і конфіденційності"
        subtitle="Мова, тема, дозволи, біометрія"
        [iconConfig]="{ name: 'settings', size: '32px' }"
        badgeContent="Потрібна увага"
        isSelectedItem
      />
      <rk-list-item
        title="TARNELLO2027"
        [isIconExist]="false"
        clickableIconName="copy"
        actionText="Детальніше"
      />
      <rk-list-item
        [avatarConfig]="{ name: 'Олена Коваль' }"
        title="Олена Коваль"
        isTitleBold
        additionalTitle="067 123 45 67"
        subtitle="SIM: 89380 01234 56789 0123"
        iconPosition="top"
      />
      <rk-list-item
        isOneLine
        [avatarConfig]="{ name: 'Олександра Верхньодніпровська' }"
        title="Олександра Верхньодніпровська-Кам’янецька"
        additionalTitle="067 123 45 67"
      />
      <rk-list-item [avatarConfig]="{}" title="Вийти з облікового запису" allToRed [isShowBorder]="false" />
    </rk-card>
    <rk-card>
      <rk-group-item
        groupTitle="Мої номери"
        [listItems]="numbers"
        (triggerClick)="tapped.set($event.title ?? '')"
      />
      <rk-group-item groupTitle="Контакти">
        <rk-action-item
          iconName="calls_contacts"
          title="Доступ до контактів"
          description="Дозвольте доступ, щоб обирати номер із телефонної книги"
          isBottomContent
        >
          <rk-button bottom-content rk-tertiary size="small">Надати доступ</rk-button>
        </rk-action-item>
      </rk-group-item>
    </rk-card>
    <rk-card class="padded">
      <rk-action-item
        iconName="roaming"
        title="Роумінг у <b>Європейському Союзі</b>"
        description="Дзвінки, SMS та інтернет без доплат протягом 30 днів"
        isTopContent
        isBorderBottom
      >
        <b top-content>150 грн</b>
      </rk-action-item>
    </rk-card>
    <div class="avatars">
      <rk-avatar name="Олена Коваль" />
      <rk-avatar />
      <rk-avatar src="/assets/images/none.png" name="x" />
      <rk-avatar size="sm" name="Мама" class="small" />
      <rk-avatar size="sm" class="small" />
    </div>
    {{ tapped() }}
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--space-16);
    }
    .padded {
      padding: var(--space-16);
    }
    .avatars {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space-8);
    }
    .small {
      width: 36px;
    }
  `,
})
export class ListItemsPage {
  protected readonly newBadge = RkBadgeType.NEW;
  protected readonly tapped = signal('');
  protected readonly numbers: GroupRecord[] = [
    {
      title: 'Робочий',
      subTitle: '067 123 45 67',
      avatarConfig: { name: 'Робочий' },
      value: '128,40 грн',
      noActions: true,
    },
    {
      title: 'Бабусин телефон на дачі',
      subTitle: '097 765 43 21',
      avatarConfig: {},
      value: '+ 20 грн',
      noActions: true,
      valueColor: 'green',
    },
    { title: 'Модем', subTitle: '068 000 00 01', iconConfig: { name: 'settings' } },
  ];

  constructor() {
    inject(IconRegistry).registerIcon([CallsContactsIcon, CopyIcon, GiftIcon, RoamingIcon, SettingsIcon]);
  }
}
