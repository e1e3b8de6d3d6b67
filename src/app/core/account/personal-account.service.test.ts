/*
 * Checks how the owner's accounts are paged, searched and kept, and how the numbers of one account
 * are asked for and sorted. A fake transporter records each request and answers with whatever
 * function a test has put in, while a plain map stands in for the storage that holds the total
 * number of accounts. The next page depends on that total and on the last page received, so the
 * order of calls within a test matters.
 */
import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { NEVER } from 'rxjs';
import { FakeTransporter, refuse } from '../middleware/testing/fake-transporter';
import { SessionService } from '../session/session.service';
import { StorageService } from '../storage/storage.service';
import { AccountPhone, PersonalAccountService } from './personal-account.service';

describe('PersonalAccountService', () => {
  const transporter = new FakeTransporter();
  const session = {
    getParentSession: () => '671111111',
  };
  let stored: Map<string, unknown>;
  let service: PersonalAccountService;

  const ids = () => service.billingAccounts.map(({ id }) => id);
  // Errors are swallowed here because some tests let a page fail, and RxJS would report an error
  // without a handler as uncaught.
  const next = () => service.getBillingList().subscribe({ error: () => undefined });
  const asked = () =>
    transporter.calls.map(({ request }) => [
      Number(request.params?.['offset']),
      Number(request.params?.['limit']),
    ]);

  beforeEach(() => {
    // The transporter is shared by all tests, so its calls are emptied and its answer is put back;
    // the service and the map are new each time.
    transporter.calls.length = 0;
    transporter.answer = ({ request }) => ({ account: [{ id: `page ${request.params?.['offset']}` }] });
    stored = new Map();
    const storage = {
      // Null for a missing key matters: the service then takes the total as unknown and asks for
      // the first page.
      get: (key: string) => stored.get(key) ?? null,
      set: (key: string, value: unknown) => stored.set(key, value),
    };
    TestBed.configureTestingModule({
      providers: [
        transporter.provider,
        { provide: SessionService, useValue: session },
        { provide: StorageService, useValue: storage },
        { provide: TranslateService, useValue: { instant: (key: string) => key } },
      ],
    });
    service = TestBed.inject(PersonalAccountService);
  });

  // Without a total the first request is for 0 to 100. With 250 the offset moves to 100 and 200,
  // but 300 would be past the end, so the last page is asked for again. Its account is the same as
  // before and is not listed twice.
  it('goes through many accounts page by page, each listed once', () => {
    next();
    stored.set('personalAccountLength', '250');
    [1, 2, 3].forEach(next);
    expect(asked()).toEqual([
      [0, 100],
      [100, 100],
      [200, 100],
      [200, 100],
    ]);
    expect(ids()).toEqual(['page 0', 'page 100', 'page 200']);
  });

  it('knows after a search, too, how many accounts there are', () => {
    stored.set('personalAccountLength', '250');
    // The answer overwrites the stored total, as a search does. The service has read 250 before
    // sending and puts it back afterwards.
    transporter.answer = () => {
      stored.set('personalAccountLength', '1');
      return { account: [{ id: '300000000017' }] };
    };
    service.searchBillingNumber('300000000017').subscribe();
    expect(service.hasMoreAccounts).toBe(true);
  });

  it('says that it failed when nothing was sent, instead of listing nothing', () => {
    transporter.answer = () => null;
    const error = vi.fn();
    service.getBillingList().subscribe({ error });
    service.getPhonesByPA('500').subscribe({ error });
    expect(error).toHaveBeenCalledTimes(2);
  });

  // Up to 100 accounts fit on one page, so the total itself becomes the limit and the offset stays
  // 0 on each call.
  it('asks for few accounts at once', () => {
    stored.set('personalAccountLength', '80');
    [1, 2].forEach(next);
    expect(asked()).toEqual([
      [0, 80],
      [0, 80],
    ]);
  });

  // The page is remembered only when its answer arrives. The abandoned request and the refused one
  // leave it untouched, so the offset is 0 three times, and 100 only after the third call has
  // succeeded.
  it('asks again for a page that did not come, or that nobody waited for', () => {
    stored.set('personalAccountLength', '250');
    const { answer } = transporter;
    transporter.answer = () => NEVER;
    service.getBillingList().subscribe().unsubscribe();
    transporter.answer = () => refuse(500);
    next();
    transporter.answer = answer;
    next();
    next();
    expect(asked().map(([offset]) => offset)).toEqual([0, 0, 0, 100]);
  });

  // A total of 0 must not become the limit, or no account could come; the full page size is used
  // instead.
  it('finds the first account of an owner who had none', () => {
    stored.set('personalAccountLength', '0');
    next();
    expect(asked()).toEqual([[0, 100]]);
  });

  // Fewer than nine digits get a star to match what begins with them, while a full number is
  // searched exactly. Only the list without a search has a cache key, made of the account and the
  // offset.
  it.each([
    ['', undefined, 'GET-FILTERED-BILLING-ACCOUNT-TAGS.500.100'],
    ['67', '38067*', undefined],
    ['671234567', '380671234567', undefined],
  ])('searches the numbers of an account for %j', (search, msisdn, row) => {
    service.getPhonesByPA('500', 100, search).subscribe();
    const { request, cache } = transporter.last;
    expect(request.params?.['msisdn']).toBe(msisdn);
    expect(cache?.key).toBe(row);
  });

  it('lists the own number first and names it', () => {
    const party = (id: string) => ({
      relatedParty: [
        {
          id,
          characterictics: [{ name: 'subscriberName', value: `Name of ${id}` }],
          partyRole: { characteristic: [{ name: 'order', value: '2' }] },
        },
      ],
    });
    // The own number comes last in the answer and must move to the front, while the others keep
    // their order. The empty object has no related party and adds no row.
    transporter.answer = () => [party('380672222222'), party('380673333333'), party('380671111111'), {}];
    let phones: AccountPhone[] = [];
    service.getPhonesByPA('500').subscribe((list) => (phones = list));
    expect(phones.map(({ msisdn, relDescr, roleOrder }) => [msisdn, relDescr, roleOrder])).toEqual([
      ['0671111111', 'additional-numbers.my-number', '2'],
      ['0672222222', 'Name of 380672222222', '2'],
      ['0673333333', 'Name of 380673333333', '2'],
    ]);
  });
});
