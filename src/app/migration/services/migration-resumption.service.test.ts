/*
 * Takes a contract that waits for its payment through a month and one `checkOrder`. The memory,
 * flow and payments services are real, while the operator, the payment provider and the navigation
 * are stubs. The stubs for the order and the payment answer synchronously, so the outcome can be
 * read right after `subscribe`. A row sets what they answer, and expects whether the card stays
 * and how many questions are asked.
 */
import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular/common';
import { provideTranslateService } from '@ngx-translate/core';
import { of } from 'rxjs';
import { MigrationMemoryService } from '../../core/account/migration-memory.service';
import { StatisticService } from '../../core/account/statistic.service';
import { QuestionDrawerService } from '../../core/common/question-drawer.service';
import { DAY_MS } from '../../core/common/times';
import { SessionService } from '../../core/session/session.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { WordingService } from '../../core/settings/wording.service';
import { provideMemoryStorage } from '../../core/storage/testing/memory-storage';
import { PrpToPopMigrationStep } from '../../core/tables/migration';
import { PaymentMethodType, PaymentStatus } from '../../core/tables/payment';
import { Routes } from '../../core/tables/routes';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { PaymentWatchService } from '../../payments/services/payment-watch.service';
import { PaymentReference, PaymentService } from '../../payments/services/payment.service';
import { DiiaLinkService } from '../../verification/services/diia-link.service';
import { DiiaRequestsService } from '../../verification/services/diia-requests.service';
import { MigrationProgress, MigrationProgressService } from './migration-progress.service';
import { MigrationReminderService } from './migration-reminder.service';
import { MigrationResumptionService } from './migration-resumption.service';

const { DONE, FAILED, OPEN, RUNNING, UNKNOWN } = MigrationProgress;

describe('a submitted contract that nobody has paid for', () => {
  afterEach(() => void vi.useRealTimers());

  // An order that runs, is open or cannot be loaded keeps its card. A payment ends it although the
  // operator still reports it as running. `DONE` ends it silently, and only `FAILED` opens a
  // question.
  it.each([
    { progress: RUNNING, isThere: true, questions: 0 },
    { progress: OPEN, isThere: true, questions: 0 },
    { progress: UNKNOWN, isThere: true, questions: 0 },
    { progress: RUNNING, isPaid: true, isThere: false, questions: 0 },
    { progress: DONE, isThere: false, questions: 0 },
    { progress: FAILED, isThere: false, questions: 1 },
  ])('is found again after a month ($progress, $isPaid): $isThere', (situation) => {
    const { progress, isPaid, isThere, questions } = situation;
    // Months count from 0, so this is noon on 2 March 2027, and 30 days later it is 1 April.
    vi.useFakeTimers({ now: new Date(2027, 2, 2, 12) });
    // An undefined answer is enough, as the message about the failure ignores what the drawer
    // returns.
    const ask = vi.fn(() => of(undefined));
    const navigateForward = vi.fn(() => Promise.resolve(true));
    // the provider knows of the payment before the operator does
    const readPayment = ({ id }: PaymentReference) => {
      // Rows without `isPaid` count as pending, which changes nothing.
      const record = { status: isPaid ? PaymentStatus.SUCCESS : PaymentStatus.PENDING };
      // `MigrationPaymentsService` learns of a payment from this stream and not from the returned
      // record, so the stub has to send the news itself. The id must match a stored payment, here
      // 'P', or the news is ignored.
      TestBed.inject(PaymentWatchService).news$.next({ type: 'read', id, record });
      return of(record);
    };
    // Without a parent session there would be no card, and `checkOrder` would stop before asking
    // anybody.
    const account = {
      isParentSession: true,
      getParentSession: () => '970000001',
      selectedAccount$: of(null),
    };
    TestBed.configureTestingModule({
      providers: [
        provideMemoryStorage(new Map()),
        provideTranslateService(),
        { provide: AnalyticsService, useValue: { logEvent: vi.fn() } },
        { provide: CatalogService, useValue: {} },
        { provide: DiiaLinkService, useValue: { withdraw: () => of(null) } },
        { provide: DiiaRequestsService, useValue: {} },
        { provide: MigrationProgressService, useValue: { ask: () => of(progress) } },
        { provide: MigrationReminderService, useValue: { cancel: vi.fn() } },
        { provide: NavController, useValue: { navigateForward } },
        { provide: PaymentService, useValue: { readPayment } },
        { provide: QuestionDrawerService, useValue: { ask } },
        { provide: SessionService, useValue: account },
        { provide: StatisticService, useValue: {} },
        { provide: WordingService, useValue: { getWording: (name: string) => ({ name, link: '' }) } },
      ],
    });
    // Also creates the payments service, which subscribes to the news in its constructor. It has
    // to exist before a payment is read, as the news would be missed otherwise.
    const resumption = TestBed.inject(MigrationResumptionService);
    // Written straight to the memory, as if left by an earlier start of the app, so the step in
    // the flow service is still null.
    TestBed.inject(MigrationMemoryService).saveStepInfo(PrpToPopMigrationStep.REFILL, {
      orderId: 'A',
      payments: [{ id: 'P', purchaseType: PaymentMethodType.NEW_WALLET }],
    });
    expect(resumption.card()?.isFirst).toBe(true);
    // Moving the clock changes no signal, so the card is computed anew only because `checkOrder`
    // tells the memory to look again.
    vi.setSystemTime(Date.now() + 30 * DAY_MS);
    resumption.checkOrder().subscribe();
    // `false` means that the card is there but no longer holds back other plans; `undefined` means
    // that there is no card.
    expect(resumption.card()?.isFirst).toBe(isThere ? false : undefined);
    expect(ask).toHaveBeenCalledTimes(questions);
    if (isThere) return;
    // the assistant may still offer to go on after the contract has ended
    resumption.resumeStep().subscribe();
    // With the stored contract gone, `resumeStep` goes to the plans before it asks for settings or
    // progress. Exactly one call also shows that `checkOrder` itself does not navigate.
    expect(navigateForward).toHaveBeenCalledExactlyOnceWith(Routes.main.pages.plans.url);
  });
});
