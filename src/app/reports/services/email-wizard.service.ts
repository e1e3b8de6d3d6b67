import { Service, computed, inject, linkedSignal, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { EMPTY, Observable, catchError, expand, finalize, last, map, of, switchMap, take } from 'rxjs';
import { RolesService } from '../../auth/services/roles.service';
import { MarketingCategoryService } from '../../core/account/marketing-category.service';
import { PersonalAccountService } from '../../core/account/personal-account.service';
import { DateParams } from '../../core/common/dates';
import { kyivClock } from '../../core/common/kyiv-time';
import { NavigationDataService } from '../../core/common/navigation-data.service';
import { rxResource } from '../../core/common/rx-resource';
import { SessionService } from '../../core/session/session.service';
import { ROLES_WITHOUT_ACCOUNTS } from '../../core/tables/related-party';
import { FileType, ReportKind } from '../../core/tables/report';
import { Routes } from '../../core/tables/routes';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { SpendingService } from '../../products/services/spending.service';
import { EmailStep, SendingResult } from '../../products/tables/email-report';
import { UserService } from '../../profile/services/user.service';
import { isEmailAddress } from '../../shell/select-email/email-address';
import { DocumentSenderService } from './document-sender.service';
import { monthsToSend } from './months-to-send';
import { stepEvent } from './step-event';

const REPORT: readonly EmailStep[] = ['month', 'format', 'email'];
const BILL_STEPS: readonly EmailStep[] = ['category', 'account', 'month', 'email'];
const REPORT_STEPS: readonly EmailStep[] = ['category', ...REPORT];

/** Numbers in their first two months have no report for the month before. */
const NEW_FOR_MONTHS = 2;
/** For so many milliseconds a new step ignores taps, as a double tap was meant for the step before. */
const DOUBLE_TAP = 400;

/** The way from the first question to the document that was sent, for as long as its page lives. */
@Service({ autoProvided: false })
export class EmailWizardService {
  private readonly analytics = inject(AnalyticsService);
  private readonly categories = inject(MarketingCategoryService);
  private readonly personalAccounts = inject(PersonalAccountService);
  private readonly roles = inject(RolesService);
  private readonly sender = inject(DocumentSenderService);
  private readonly session = inject(SessionService);
  private readonly spending = inject(SpendingService);

  /** Whether bills can be sent; undefined until that is known. Reports can be sent in any case. */
  private readonly hasBills = toSignal(this.readHasBills());
  private readonly isNewNumber = toSignal(
    inject(UserService)
      .checkIsLessMonthsPassedFromActivationDate(NEW_FOR_MONTHS)
      .pipe(catchError(() => of(false))),
    { initialValue: false },
  );

  /** Nothing was spent this month yet: the page before has seen it, or it is the first day. */
  private readonly isMonthEmpty =
    inject(NavigationDataService).take<boolean>(Routes.main.pages.email.url) ??
    kyivClock(new Date()).getDate() === 1;

  readonly kind = linkedSignal(() =>
    this.hasBills() ? (this.spending.getFormatSendEmail() ?? ReportKind.BILL) : ReportKind.CHART,
  );
  readonly isBill = computed(() => this.kind() === ReportKind.BILL);
  /** The steps of the page. Empty until it is known what can be sent. */
  readonly steps = computed<readonly EmailStep[]>(() => {
    const hasBills = this.hasBills();
    if (hasBills === undefined) return [];
    if (!hasBills) return REPORT;
    return this.isBill() ? BILL_STEPS : REPORT_STEPS;
  });
  readonly index = signal(0);
  readonly step = computed<EmailStep | undefined>(() => this.steps()[this.index()]);

  /** The accounts to choose from. Those that are loaded show while others are still coming. */
  readonly billings = computed(() => this.personalAccounts.billingAccounts);
  readonly accounts = rxResource({
    params: () => this.hasBills() || undefined,
    stream: () => this.loadAccounts(),
  });

  // the choice of a month begins anew when another kind of document is chosen
  readonly month = linkedSignal<boolean, DateParams>({
    source: this.isBill,
    // a new number's months begin with the same one, so its age, known later, must not reset the choice
    computation: (isBill) => monthsToSend(isBill, false)[!isBill && this.isMonthEmpty ? 1 : 0],
  });
  readonly account = linkedSignal({ source: this.isBill, computation: () => '' });
  readonly email = linkedSignal({
    source: this.isBill,
    computation: () => this.spending.getLastInvoiceEmail() ?? '',
  });
  readonly format = signal<FileType>(FileType.PDF);
  /** Why nothing can be sent to this address. */
  readonly emailError = signal('');

  readonly isSending = signal(false);
  readonly result = signal<SendingResult | null>(null);
  /** The step has just changed, and ignores taps for a moment. */
  readonly isSettling = signal(false);
  readonly canGoOn = computed(() => {
    switch (this.step()) {
      case undefined:
        return false;
      case 'account':
        return this.account() !== '';
      case 'email':
        return isEmailAddress(this.email()) && !this.emailError();
      default:
        return true;
    }
  });

  /** The months that can be chosen today, the latest first. */
  months(): DateParams[] {
    return monthsToSend(this.isBill(), this.isNewNumber() && !this.isMonthEmpty);
  }

  choose(kind: ReportKind): void {
    this.spending.setFormatSendEmail(kind);
    this.kind.set(kind);
  }

  next(): void {
    if (!this.canGoOn() || this.isSettling() || this.isSending()) return;
    this.log(false);
    if (this.index() < this.steps().length - 1) this.move(1);
    else this.send();
  }

  back(): void {
    if (this.isSettling() || this.isSending()) return;
    this.log(true);
    this.move(-1);
  }

  /** Only owners with a contract who look at their own number can get bills. */
  private readHasBills(): Observable<boolean> {
    // if the app was opened with this page, it is not known yet whether the number has a contract
    const known$ = this.session.getSegment() ? of(null) : this.categories.get();
    return known$.pipe(
      take(1),
      switchMap(() => {
        if (!this.session.isPOP || !this.session.isParentSession) return of(false);
        return this.roles
          .getRoleByMSISDN(true)
          .pipe(map((role) => !ROLES_WITHOUT_ACCOUNTS.includes(role?.role)));
      }),
      catchError(() => of(false)),
    );
  }

  /** Loads the accounts page by page, until all are there. */
  private loadAccounts(): Observable<unknown> {
    const accounts = this.personalAccounts;
    return accounts.getKnownAccounts().pipe(
      expand(() => (accounts.hasMoreAccounts ? accounts.getBillingList() : EMPTY)),
      last(),
    );
  }

  private move(distance: number): void {
    this.isSettling.set(true);
    setTimeout(() => this.isSettling.set(false), DOUBLE_TAP);
    this.index.update((index) => index + distance);
    this.emailError.set('');
    if (this.step() === 'account') this.account.set('');
    if (this.step() === 'format') this.format.set(FileType.PDF);
  }

  private send(): void {
    const email = this.email();
    const date = this.month().fullDate;
    this.isSending.set(true);
    const outcome$ = this.isBill()
      ? this.sender.sendBill({ accountNumber: this.account(), date, email })
      : this.sender.sendReport({ period: date, docType: this.format(), email });
    outcome$.pipe(finalize(() => this.isSending.set(false))).subscribe((outcome) => {
      if ('refusal' in outcome) this.emailError.set(outcome.refusal);
      else this.result.set(outcome);
    });
  }

  private log(isBack: boolean): void {
    const step = this.step();
    if (!step) return;
    const chosen = { isBill: this.isBill(), format: this.format(), period: this.month().fullDate };
    this.analytics.logEvent(...stepEvent(step, isBack, chosen));
  }
}
