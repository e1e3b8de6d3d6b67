/*
 * Tests the paging, searching and refreshing of AccountNumbersService against a simulated
 * operator. `account` is the operator's data, `asked` records the offset and search of each
 * request, and `answer` decides how a reply arrives: at once by default, as an error or late. As
 * the default replies are synchronous, the tests check results without waiting.
 */
import { TestBed } from '@angular/core/testing';
import { Observable, Subject, of, throwError } from 'rxjs';
import { AccountPhone, PersonalAccountService } from '../../core/account/personal-account.service';
import { StorageService } from '../../core/storage/storage.service';
import { AccountNumbersService } from './account-numbers.service';

describe('AccountNumbersService', () => {
  /** The numbers of the account, as the operator has them. */
  let account: AccountPhone[];
  let asked: unknown[][];
  let answer: (phones: AccountPhone[]) => Observable<AccountPhone[]>;
  let numbers: AccountNumbersService;

  // The first 300 numbers begin with 050, the rest with 067. An account of 400 therefore has three
  // full pages for "50" and one for "67".
  const phone = (index: number): AccountPhone => ({
    msisdn: `0${index < 300 ? 50 : 67}${String(index).padStart(7, '0')}`,
    relDescr: `Driver ${index}`,
    iccId: `893800${index}`,
    roleLIC: '',
    offset: 0,
  });
  const open = (quantity: number) => {
    // Has to be filled first, because the simulated operator answers from it during `open`.
    account = Array.from({ length: quantity }, (_, index) => phone(index));
    numbers.open('300000000017');
  };
  const type = (text: string) => {
    numbers.text.set(text);
    return shown();
  };
  const shown = () => numbers.shown()?.length;

  beforeEach(() => {
    asked = [];
    answer = of;
    const getPhonesByPA = (_: string, offset: number, search: string) => {
      asked.push([offset, search]);
      // The service sends the beginning without the zero, so it is added here; an empty search
      // matches all numbers.
      const found = account.filter(({ msisdn }) => msisdn.startsWith(`0${search}`));
      // All entries of a page carry the offset of that page, from which `refresh` works out which
      // page to replace.
      return answer(found.slice(offset, offset + 100).map((entry) => ({ ...entry, offset })));
    };
    TestBed.configureTestingModule({
      providers: [
        AccountNumbersService,
        { provide: PersonalAccountService, useValue: { getPhonesByPA } },
        { provide: StorageService, useValue: { get: () => String(account.length) } },
      ],
    });
    numbers = TestBed.inject(AccountNumbersService);
  });

  it('searches up to 100 numbers by name, number and SIM card without asking anybody', () => {
    open(100);
    // "driver 7" matches the names with 7 and with 70 to 79, which makes 11.
    expect([type('driver 7'), type('050 000 00 42'), type('89380099'), type('nobody')]).toEqual([
      11, 1, 1, 0,
    ]);
    numbers.submit();
    expect(asked).toHaveLength(1);
    numbers.reset();
    expect(shown()).toBe(100);
  });

  it('asks the operator for numbers of a long account, page by page, and returns to the whole list', () => {
    open(400);
    numbers.loadMore();
    // In a long account typing alone filters nothing: both loaded pages stay until `submit`.
    expect(type('50')).toBe(200);
    numbers.submit();
    // The third page is full, so one more has to be asked for. It comes back empty, and that ends
    // the list at 300.
    [1, 2, 3].forEach(() => numbers.loadMore());
    expect([shown(), numbers.hasMore()]).toEqual([300, false]);
    expect(asked.slice(2, 5)).toEqual([
      [0, '50'],
      [100, '50'],
      [200, '50'],
    ]);
    // a search with an empty field shows all numbers again
    type('');
    numbers.submit();
    expect([shown(), numbers.hasMore()]).toEqual([200, true]);
  });

  it.each([
    ['0670000399', '670000399'],
    ['+380 67 000 03 99', '670000399'],
    ['67', '67'],
    ['Anna', undefined],
    ['0', undefined],
    ['8938001502112233000', undefined],
  ])('asks for "%s" as %s', (text, beginning) => {
    open(400);
    type(text);
    numbers.submit();
    // The first request is the page from `open`; a text that cannot begin a number causes no
    // second one.
    expect(asked[1]?.[1]).toBe(beginning);
  });

  it('shows a new name, also of a number that was searched for', () => {
    open(400);
    type('67');
    numbers.submit();
    const [opened] = numbers.shown() ?? [];
    account = account.map((entry) =>
      entry.msisdn === opened.msisdn ? { ...entry, relDescr: 'Anna' } : entry,
    );
    numbers.refresh(opened);
    expect(numbers.shown()?.[0].relDescr).toBe('Anna');
    // Still 100, as the refreshed page replaces the old one and is not added to it.
    expect(shown()).toBe(100);
  });

  it('a page that does not come can be asked for again', () => {
    answer = () => throwError(() => ({ status: 500 }));
    open(30);
    expect([numbers.isFailed(), shown()]).toEqual([true, undefined]);
    answer = of;
    // The failed request has added no page, so this asks for offset 0 again.
    numbers.loadMore();
    expect([numbers.isFailed(), shown()]).toEqual([false, 30]);
  });

  it('shows what was asked for last, whatever is answered first', () => {
    open(400);
    const late = new Subject<AccountPhone[]>();
    answer = () => late;
    type('67');
    numbers.submit();
    answer = of;
    numbers.reset();
    // `reset` has already unsubscribed from this answer, so it arrives nowhere.
    late.next([phone(399)]);
    expect(shown()).toBe(100);
  });
});
