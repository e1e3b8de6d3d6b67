import { Component, inject, signal } from '@angular/core';
import { of } from 'rxjs';
import { RelatedPartyRecord } from '../../src/app/core/account/related-party';
import { RelatedPartyService } from '../../src/app/core/account/related-party.service';
import { RkButtonComponent } from '../../src/app/kit/button/rk-button.component';
import { OtherNumberComponent } from '../../src/app/shell/other-number/other-number.component';
import {
  PhoneDirectoryConfig,
  PhoneDirectoryInitializer,
} from '../../src/app/shell/phone-directory/phone-directory';
import { PhoneDirectoryPresentationService } from '../../src/app/shell/phone-directory/phone-directory-presentation.service';

const account: RelatedPartyRecord = {
  id: '380671111111',
  relatedParty: [
    { id: '380671111111', text: 'Мій номер' },
    { id: '380672222222', text: 'Мама' },
    { id: '380673333333' },
  ],
};

/** `?open` shows the phone directory at once, for pictures. */
@Component({
  selector: 'gallery-number-pickers',
  imports: [OtherNumberComponent, RkButtonComponent],
  template: `
    <app-other-number (sendContact)="show($event)" (triggerCancel)="show('cancel')" />
    <app-other-number value="111234567" [isCancelAllow]="false" />
    <rk-button rk-tertiary (triggerClick)="open(types.RECOMMENDATION)">Подарунок другу</rk-button>
    <rk-button rk-tertiary (triggerClick)="open(types.MONEY_TRANSFER)">Переказ</rk-button>
    <output>{{ answer() }}</output>
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-24);
      padding-top: var(--space-8);
    }
  `,
})
export class NumberPickersPage {
  protected readonly types = PhoneDirectoryInitializer;
  protected readonly answer = signal('');
  private readonly directory = inject(PhoneDirectoryPresentationService);

  constructor() {
    // nobody is signed in here, so the account has to be made up
    Object.assign(inject(RelatedPartyService), { getParentData: () => of(account) });
    if (new URLSearchParams(location.search).has('open')) this.open(PhoneDirectoryInitializer.RECOMMENDATION);
  }

  protected open(type: PhoneDirectoryInitializer): void {
    const config: PhoneDirectoryConfig = {
      title: 'tabs.menu.numbers-subtitle',
      searchBarPlaceholder: 'Ім’я або номер',
      submitButtonText: 'Вибрати',
      emptyPageConfig: {
        icon: 'contacts_hi_light',
        chooseNumberText: 'Вибрати номер <b>{number}</b>?',
        notFullNumberEnteredText: 'Номер {number} ще не повний',
        notFoundNumberText: 'Не знайшли «{number}». Спробуйте ввести номер',
      },
      selectedNumberStateConfig: {
        icon: 'admin_hi_light',
        description: 'Надіслати подарунок на номер {name} {phone}?',
        primaryButtonText: 'buttons.send',
        secondaryButtonText: 'Вибрати інший номер',
      },
      isPhonesGroupExist: true,
      isCurrentSessionInPhones: false,
      initializer: { type, title: 'Подарунок', id: '1' },
    };
    this.directory.init(config).subscribe((chosen) => this.show(chosen));
  }

  protected show(answer: unknown): void {
    this.answer.set(JSON.stringify(answer));
  }
}
