/*
 * Runs PhonebookService on an in-memory database with a stubbed permission service and contacts
 * plugin. Access is decided twice: `status` is what the permission service reports, `state` what
 * the plugin answers when asked. Both stubs and the plugin's book are read at the time of the
 * call, so a test can change them between two reads.
 */
import { TestBed } from '@angular/core/testing';
import { firstValueFrom, of } from 'rxjs';
import { CatalogConstants } from '../../core/settings/catalog-constants';
import { OPEN_DATABASE } from '../../core/storage/database';
import { DbService } from '../../core/storage/db.service';
import { memoryDatabase } from '../../core/storage/testing/memory-database';
import { LanguageService } from '../../device/appearance/language.service';
import { PermissionAnswer, PermissionService } from '../../device/permissions/permission.service';
import { CONTACTS, PhoneBookContact } from '../../device/plugins/contacts';
import { PhonebookContact } from './phonebook-contact';
import { PhonebookService } from './phonebook.service';

describe('PhonebookService', () => {
  let book: PhoneBookContact[];
  let status: PermissionAnswer;
  let state: string;
  let service: PhonebookService;
  // One mock serves all the tests, so its calls are cleared before each; otherwise the counts
  // below would include those of earlier tests.
  const getContacts = vi.fn(async () => ({ contacts: book }));

  // The name doubles as the contact's id, so two persons of the same name count as one contact.
  const person = (name: string, ...numbers: string[]): PhoneBookContact => ({
    contactId: name,
    name: { display: name },
    phones: numbers.map((number) => ({ number })),
  });
  const read = () => firstValueFrom(service.getData());

  beforeEach(() => {
    localStorage.clear();
    getContacts.mockClear();
    book = [person('Anna', '0671234567')];
    status = 'GRANTED';
    state = 'granted';
    TestBed.configureTestingModule({
      providers: [
        { provide: OPEN_DATABASE, useValue: async () => memoryDatabase() },
        { provide: LanguageService, useValue: { getLanguage: () => 'ua' } },
        { provide: CatalogConstants, useValue: { operators: () => '67;50' } },
        {
          provide: PermissionService,
          useValue: { getContactsAuthorizationStatus: () => of(status) },
        },
        {
          provide: CONTACTS,
          useValue: { getContacts, requestPermissions: async () => ({ contacts: state }) },
        },
      ],
    });
    service = TestBed.inject(PhonebookService);
  });

  // Payable means ten characters with 67 or 50 after the first. "0991234567" has the length but
  // not the operator; "4930123456789" has thirteen characters and "0111" four.
  it.each([
    ['+380 (67) 123-45-67', '0671234567', true],
    ['380671234567', '0671234567', true],
    ['67 123 45 67', '0671234567', true],
    ['0991234567', '0991234567', false],
    ['+49 30 123456789', '4930123456789', false],
    ['111', '0111', false],
  ])('reads the number "%s" as %s', async (written, phoneNumber, isPayable) => {
    book = [person('Anna', written)];
    const contacts = await read();
    expect(contacts?.map((contact) => contact.phoneNumber)).toEqual([phoneNumber]);
    expect(service.phonesToPay(contacts)).toHaveLength(isPayable ? 1 : 0);
  });

  // The avatar pattern has no "І", so that name gets a list letter but no avatar. A "<" makes the
  // whole name count as none, while its numbers stay.
  it.each<[string, Omit<PhonebookContact, 'phoneNumber'>]>([
    [' Anna Koval', { displayName: 'Anna Koval', avatar: 'A', letter: 'a' }],
    ['Іра', { displayName: 'Іра', avatar: '', letter: 'і' }],
    ['<b>Anna</b>', { displayName: '', avatar: '', letter: '' }],
  ])('reads the name "%s"', async (written, contact) => {
    // The second entry repeats the id of the first, so 0670000000 is dropped, while both numbers
    // of the first are kept.
    book = [person(written, '0671234567', '0501234567'), person(written, '0670000000')];
    expect(await read()).toEqual([
      { ...contact, phoneNumber: '0671234567' },
      { ...contact, phoneNumber: '0501234567' },
    ]);
  });

  // The first read stores an empty book, which never counts as fresh, so the second asks the phone
  // again. The third finds one contact stored and does not ask: two calls for three reads.
  it('asks the phone once a day, and again for a book that was empty', async () => {
    book = [];
    await read();
    book = [person('Anna', '0671234567')];
    await read();
    expect(await read()).toHaveLength(1);
    expect(getContacts).toHaveBeenCalledTimes(2);
  });

  // Anything but full access deletes the stored row. Limited access then reads the phone directly,
  // and an empty answer is an empty list, not the null that stands for no access.
  it('shows nothing of the stored book once access was withdrawn, and only what is allowed when it was limited', async () => {
    await read();
    status = 'DENIED_ALWAYS';
    expect(await read()).toBeNull();
    expect(await firstValueFrom(TestBed.inject(DbService).find('phoneBook'))).toBeNull();
    status = 'granted_limited';
    book = [];
    expect(await read()).toEqual([]);
  });

  // The permission service still says granted here. With nothing stored, the service turns to the
  // plugin, whose refusal ends the read before the contacts are fetched.
  it('reads nothing when the phone itself refuses', async () => {
    state = 'denied';
    expect(await read()).toBeNull();
    expect(getContacts).not.toHaveBeenCalled();
  });
});
