/*
 * Checks which steps the wizard offers, how it loads accounts and which months it begins with and
 * lists. One set of fakes is shared by the tests: plain objects for the session and the accounts,
 * and subjects that let a test decide when an answer arrives. start() puts the case into these
 * fakes before it creates the wizard, because the wizard reads much of it while its fields are
 * initialised.
 */
import { TestBed } from '@angular/core/testing';
import { Observable, Subject, of, take, throwError } from 'rxjs';
import { RolesService } from '../../auth/services/roles.service';
import { MarketingCategoryService } from '../../core/account/marketing-category.service';
import { PersonalAccountService } from '../../core/account/personal-account.service';
import { NavigationDataService } from '../../core/common/navigation-data.service';
import { SessionService } from '../../core/session/session.service';
import { ReportKind } from '../../core/tables/report';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { UserService } from '../../profile/services/user.service';
import { DocumentSenderService } from './document-sender.service';
import { EmailWizardService } from './email-wizard.service';

const REPORT = ['month', 'format', 'email'];
const BILL = ['category', 'account', 'month', 'email'];

describe('EmailWizardService', () => {
  const session = {
    segment: null as string | null,
    isParentSession: true,
    getSegment: () => session.segment,
    // A getter, so it follows the segment when the faked category service fills it in later.
    get isPOP() {
      return session.segment === 'POP';
    },
  };
  // Silent until a test emits, so the wizard first works with its initial assumption that the
  // number is not new.
  const isNew$ = new Subject<boolean>();
  const pages = new Subject<void>();
  const accounts = {
    billingAccounts: [] as readonly unknown[],
    hasMoreAccounts: false,
    getKnownAccounts: (): Observable<unknown> => of([]),
    // Each call waits for one emission of pages and completes, so one pages.next() stands for one
    // loaded page.
    getBillingList: () => pages.pipe(take(1)),
  };

  function start(
    segment: string | null,
    role: Observable<unknown> = of(undefined),
    isMonthEmpty?: boolean,
  ): EmailWizardService {
    // With null the wizard has to ask the category service, whose fake sets the segment to 'POP'
    // as it is called. That is how the unknown number ends up with the steps of a bill.
    session.segment = segment;
    TestBed.configureTestingModule({
      providers: [
        EmailWizardService,
        { provide: AnalyticsService, useValue: { logEvent: () => undefined } },
        { provide: DocumentSenderService, useValue: {} },
        {
          provide: MarketingCategoryService,
          useValue: { get: () => of((session.segment = 'POP')) },
        },
        { provide: PersonalAccountService, useValue: accounts },
        { provide: RolesService, useValue: { getRoleByMSISDN: () => role } },
        { provide: SessionService, useValue: session },
        { provide: UserService, useValue: { checkIsLessMonthsPassedFromActivationDate: () => isNew$ } },
      ],
    });
    // Must come before the wizard is injected, as it takes this value in a field initialiser.
    // Undefined makes it look at the day of the month instead.
    TestBed.inject(NavigationDataService).set('/primary/main/email', isMonthEmpty);
    return TestBed.inject(EmailWizardService);
  }

  beforeEach(() => {
    localStorage.clear();
    // The session object outlives a test and the table below sets this to false, so it is put back
    // here. The segment needs no reset, since start() sets it.
    session.isParentSession = true;
  });
  // Otherwise the faked date of one test would still hold in the next.
  afterEach(() => vi.useRealTimers());

  // A role that fails to load means a report only, while one that is merely absent still allows
  // bills. In the last row the subject never emits: hasBills stays undefined, there are no steps,
  // and the wizard can't go on.
  it.each<[string, string | null, boolean, Observable<unknown>, string[]]>([
    ['a prepaid number', 'PRP', true, of(undefined), REPORT],
    ['a postpaid owner', 'POP', true, of({ role: 'Contract Administrator' }), BILL],
    ['an owner without a role', 'POP', true, of(undefined), BILL],
    ['a plain user', 'POP', true, of({ role: 'User' }), REPORT],
    ['a role that cannot be read', 'POP', true, throwError(() => ({ status: 500 })), REPORT],
    ['another number of the owner', 'POP', false, of({ role: 'Contract Administrator' }), REPORT],
    ['a number that the app does not know yet', null, true, of(undefined), BILL],
    ['a role that is still on its way', 'POP', true, new Subject(), []],
  ])('asks %s only for what it can get', (_, segment, isOwn, role, steps) => {
    session.isParentSession = isOwn;
    const wizard = start(segment, role);
    expect(wizard.steps()).toEqual(steps);
    expect(wizard.canGoOn()).toBe(steps.length > 0);
  });

  it('goes on loading accounts until the last page', () => {
    accounts.hasMoreAccounts = true;
    const wizard = start('POP');
    // Lets the resource start its stream. A Subject doesn't replay, so a page emitted before the
    // subscription would be lost.
    TestBed.tick();
    pages.next();
    expect(wizard.accounts.isLoading()).toBe(true);
    // Has to change before the next emission, because the wizard reads the flag as each page
    // arrives to decide whether to ask for another. Now it stops, and the last value ends the
    // loading.
    accounts.hasMoreAccounts = false;
    pages.next();
    expect(wizard.accounts.isLoading()).toBe(false);
    expect(wizard.accounts.error()).toBeUndefined();
  });

  // An explicit false beats the calendar: on 1 February undefined selects January, but false keeps
  // February. On the 5th only an explicit true goes back to January.
  it.each([
    ['on the first of a month', '2027-02-01T09:00:00+02:00', undefined, '01.01.2027'],
    ['on the first, if something was spent already', '2027-02-01T09:00:00+02:00', false, '01.02.2027'],
    ['when nothing was spent for days', '2027-02-05T09:00:00+02:00', true, '01.01.2027'],
    ['on any other day', '2027-02-05T09:00:00+02:00', undefined, '01.02.2027'],
  ])('begins with a month that has expenses %s', (_, now, isMonthEmpty, month) => {
    // Fakes only Date and leaves timers real; the offset in the text fixes the same instant on any
    // machine.
    vi.useFakeTimers({ toFake: ['Date'], now: new Date(now) });
    const wizard = start('PRP', of(undefined), isMonthEmpty);
    expect(wizard.month().fullDate).toBe(month);
    // A new number normally loses the month before. When the current month is empty the wizard
    // keeps both, so the preselected January must still be on the list.
    isNew$.next(true);
    expect(wizard.months().map(({ fullDate }) => fullDate)).toContain(month);
  });

  it('offers the months that have a document, across the turn of the year', () => {
    vi.useFakeTimers({ toFake: ['Date'] });
    // From the 31st, naive month arithmetic slips: 31 November turns into 1 December. The list
    // must still run from December back to January 2026.
    vi.setSystemTime(new Date(2027, 0, 31));
    const wizard = start('POP');
    const days = () => wizard.months().map(({ fullDate }) => fullDate);
    expect(days()).toHaveLength(12);
    expect([days()[0], days()[11]]).toEqual(['01.12.2026', '01.01.2026']);

    // Another kind of document restarts the choice of month. As it is not the first day, the
    // report begins with the current month.
    wizard.choose(ReportKind.CHART);
    expect(days()).toEqual(['01.01.2027', '01.12.2026']);
    expect(wizard.month().fullDate).toBe('01.01.2027');
    wizard.month.set(wizard.months()[1]);
    // The age of the number arrives after the user chose December. The list shrinks to January,
    // but the choice stays, because it restarts only with the kind of document.
    isNew$.next(true);
    expect(days()).toEqual(['01.01.2027']);
    expect(wizard.month().fullDate).toBe('01.12.2026');
  });
});
