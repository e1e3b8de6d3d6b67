import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { Observable, of, throwError } from 'rxjs';
import { RelatedPartyService } from '../../core/account/related-party.service';
import { SessionService } from '../../core/session/session.service';
import { WordingService } from '../../core/settings/wording.service';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { DrawerService } from '../../kit/drawer/drawer.service';
import { PhonebookContact } from '../phone-book/phonebook-contact';
import { PhonebookService } from '../phone-book/phonebook.service';
import { PhoneDirectoryConfig, PhoneDirectoryInitializer } from './phone-directory';
import { PhoneDirectoryPresentationService } from './phone-directory-presentation.service';

const config: PhoneDirectoryConfig = {
  title: 'Numbers',
  searchBarPlaceholder: 'Search',
  submitButtonText: 'Choose',
  emptyPageConfig: {
    icon: 'contacts_hi_light',
    chooseNumberText: 'Choose {number}?',
    notFullNumberEnteredText: '{number} is not complete',
    notFoundNumberText: 'Nobody like {number}',
  },
  selectedNumberStateConfig: {
    icon: 'admin_hi_light',
    description: 'Send to {name} {phone}?',
    primaryButtonText: 'Send',
    secondaryButtonText: 'Other',
  },
  isPhonesGroupExist: true,
  isCurrentSessionInPhones: false,
  initializer: { type: PhoneDirectoryInitializer.MONEY_TRANSFER },
};
const recommendation = { ...config, initializer: { type: PhoneDirectoryInitializer.RECOMMENDATION } };
const contact = (displayName: string, phoneNumber: string): PhonebookContact => ({
  displayName,
  phoneNumber,
  avatar: '',
  letter: '',
});

describe('phone directory', () => {
  let isAccessGranted: boolean;
  let accounts: Observable<unknown>;
  let answers: string[];
  const logged: string[] = [];

  const open = (asked: PhoneDirectoryConfig = config) => {
    TestBed.inject(PhoneDirectoryPresentationService)
      .init(asked)
      .subscribe(({ data }) => answers.push(data));
    vi.advanceTimersByTime(200);
    settle();
  };
  const settle = () => {
    TestBed.tick();
    TestBed.tick();
  };
  const drawer = () => document.querySelector('rk-drawer')!;
  const rows = () =>
    [...drawer().querySelectorAll('rk-list-item .texts')].map((row) =>
      [...row.children].map((text) => text.textContent).join(' | '),
    );
  const tap = (text: string) => {
    const button = [...drawer().querySelectorAll('button')].find((one) => one.textContent.includes(text));
    button!.click();
    settle();
  };
  const search = (text: string) => {
    const field = drawer().querySelector('input')!;
    field.value = text;
    field.dispatchEvent(new InputEvent('input'));
    settle();
  };

  beforeEach(() => {
    vi.useFakeTimers();
    isAccessGranted = true;
    answers = [];
    logged.length = 0;
    accounts = of({
      id: '380671111111',
      relatedParty: [
        { id: '380671111111', text: 'My number' },
        { id: '380672222222', text: '<i>Mom</i>' },
        { id: '380673333333' },
      ],
    });
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: RelatedPartyService, useValue: { getParentData: () => accounts } },
        { provide: SessionService, useValue: { getSession: () => '671111111' } },
        { provide: WordingService, useValue: { getWording: () => ({ name: 'No access', link: '' }) } },
        { provide: AnalyticsService, useValue: { logEvent: (name: string) => logged.push(name) } },
        {
          provide: PhonebookService,
          useValue: {
            requestAccess: () => of(isAccessGranted),
            getData: () => of([contact('Bob Ray', '0501112233'), contact('', '0991112233')]),
            phonesToPay: (contacts: unknown) => contacts,
          },
        },
      ],
    });
  });
  afterEach(() => {
    while (document.querySelector('rk-drawer')) TestBed.inject(DrawerService).dismiss();
    vi.useRealTimers();
  });

  it('offers the other numbers of the account and the phone book; names stay text', () => {
    open();
    expect(rows()).toEqual([
      '<i>Mom</i> | 067 222 22 22',
      '067 333 33 33',
      'Bob Ray | 050 111 22 33',
      '099 111 22 33',
    ]);
    tap('067 333 33 33');
    expect(answers).toEqual(['0673333333']);
  });

  it.each([
    ['bob r', ['Bob Ray | 050 111 22 33']],
    ['050 111', ['Bob Ray | 050 111 22 33']],
    ['mom,099', ['<i>Mom</i> | 067 222 22 22', '099 111 22 33']],
  ])('finds "%s"', (query, found) => {
    open();
    search(query);
    expect(rows()).toEqual(found);
  });

  it.each([
    ['+38', 'Nobody like +38', false],
    ['+380', '+380 is not complete', false],
    ['06712', '06712 is not complete', false],
    ['067 123 45 67', 'Choose 0671234567?', true],
    ['<b>x</b>', 'Nobody like <b>x</b>', false],
  ])('says of the typed "%s": %s', (typed, text, canBeChosen) => {
    open({ ...config, isPhonesGroupExist: false });
    search(typed);
    expect(drawer().querySelector('rk-empty-page')!.textContent.trim()).toBe(text);
    expect(drawer().querySelector('.actions') !== null).toBe(canBeChosen);
  });

  it('takes a typed number with its country code', () => {
    open();
    search('+380661234567');
    tap('Choose');
    expect(answers).toEqual(['0661234567']);
  });

  it('asks once more before a number gets a present', () => {
    open(recommendation);
    tap('Mom');
    expect(drawer().querySelector('rk-empty-page b')!.textContent).toBe('<i>Mom</i> 067 222 22 22');
    tap('Other');
    expect(rows()).toHaveLength(4);
    tap('Bob');
    tap('Send');
    expect(answers).toEqual(['0501112233']);
    expect(logged).toEqual([
      'number_choosed_open',
      'number_choosed_choose_other_number',
      'number_choosed_open',
      'number_choosed_next',
      'flow_number_choose_other',
    ]);
  });

  it('shows the contacts as soon as access is granted, also when the own numbers are not known', () => {
    isAccessGranted = false;
    accounts = throwError(() => ({ status: 500 }));
    open();
    expect(rows()).toEqual([]);
    isAccessGranted = true;
    tap('buttons.grant-access');
    expect(rows()).toHaveLength(2);
    TestBed.inject(DrawerService).dismiss();
    expect(answers).toEqual(['']);
  });
});
