/*
 * Checks when the first payment of a new contract is asked for, counted or refused, both in the
 * app and through the web page. The flow is a fake built on two signals, so the service reads back
 * the changes it makes, while the services for payment news and migration payments are not
 * replaced. The other fakes read variables of the suite at the moment of the call, which lets a
 * test change them after the module is set up. `beforeEach` gives most of this shared state its
 * starting values.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular/common';
import { Subject, of } from 'rxjs';
import { MigrationMemoryService } from '../../core/account/migration-memory.service';
import { RefillService } from '../../core/account/refill.service';
import { TopUpWorksService } from '../../core/account/top-up-works.service';
import { QuestionDrawerService } from '../../core/common/question-drawer.service';
import { ErrorToasterService } from '../../core/middleware/error-toaster.service';
import { SessionService } from '../../core/session/session.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { WordingService } from '../../core/settings/wording.service';
import { MigrationFlowData, PrpToPopMigrationStep } from '../../core/tables/migration';
import { ModalRole } from '../../core/tables/modal-role';
import { PaymentMethodType, PaymentStatus } from '../../core/tables/payment';
import { ThemeService } from '../../device/appearance/theme.service';
import { BrowserService } from '../../device/browser.service';
import { ModuleDrawerInjectorService } from '../../kit/drawer/module-drawer-injector.service';
import { PaymentNews, PaymentWatchService } from '../../payments/services/payment-watch.service';
import { PaymentRecord, PaymentReference, PaymentService } from '../../payments/services/payment.service';
import { MigrationFlowService } from './migration-flow.service';
import { MigrationProgress, MigrationProgressService } from './migration-progress.service';
import { MigrationTopUpService } from './migration-top-up.service';

const { ERROR, REFILL, SUCCESS } = PrpToPopMigrationStep;
const { DONE, FAILED, RUNNING, UNKNOWN } = MigrationProgress;
const purchaseType = PaymentMethodType.NEW_WALLET;

describe('MigrationTopUpService', () => {
  const step = signal(REFILL);
  const data = signal<MigrationFlowData>({});
  const flow = {
    step,
    data,
    isAfterSubmitStep: true,
    // The step passed in is ignored and only the changes are merged into `data`. Here the step
    // moves through `finish` and `lose` alone.
    setStep: (_: unknown, changes: MigrationFlowData) => data.update((known) => ({ ...known, ...changes })),
    restore: vi.fn(),
    finish: () => step.set(SUCCESS),
    lose: () => step.set(ERROR),
    believe: vi.fn(),
  };
  const ask = vi.fn();
  const openBrowser = vi.fn(() => of(true));
  const works = { isOn: false, explain: vi.fn(() => of(true)) };
  // `follow` reads `isPageOpened` from this stored copy, whereas `pay` reads it from `data`. A
  // test has to set the one that its method uses.
  let info: { step: PrpToPopMigrationStep; flowData: { orderId: string; isPageOpened?: boolean } };
  let progress: MigrationProgress;
  let status: PaymentStatus;
  let isPaidOnWeb: boolean;
  let news$: Subject<PaymentNews>;
  let topUp: MigrationTopUpService;

  beforeEach(() => {
    // Clears the recorded calls but keeps the implementations, so `openBrowser` still emits true.
    vi.clearAllMocks();
    works.isOn = false;
    // RUNNING makes the order check call neither `finish` nor `lose`, so by default the order
    // itself never ends the step.
    progress = RUNNING;
    info = { step: REFILL, flowData: { orderId: 'A' } };
    step.set(REFILL);
    data.set({ orderId: 'A', accountNumber: '300' });
    isPaidOnWeb = false;
    const readPayment = ({ id }: PaymentReference) => {
      const record: PaymentRecord = { status };
      // Sent before the record is returned, so listeners of the news know the status first.
      // `news$` is assigned further down, which works because this runs only when a payment is
      // read.
      news$.next({ type: 'read', id, record });
      return of(record);
    };
    TestBed.configureTestingModule({
      providers: [
        {
          provide: BrowserService,
          useValue: { browserCloseSubject$: new Subject(), close: () => of(true), openBrowser },
        },
        {
          provide: CatalogService,
          useValue: { isFeatureAvailable: () => isPaidOnWeb, whenLoaded: () => of(true) },
        },
        { provide: MigrationFlowService, useValue: flow },
        {
          provide: MigrationMemoryService,
          useValue: {
            // A getter, so payments stored in `data` during a test appear in the memory at the
            // next read. Each read builds a new object; changes have to be made on `info` itself.
            get info() {
              return { ...info, flowData: { ...info.flowData, payments: data().payments } };
            },
          },
        },
        { provide: MigrationProgressService, useValue: { ask: () => of(progress) } },
        { provide: ModuleDrawerInjectorService, useValue: {} },
        { provide: NavController, useValue: { navigateRoot: vi.fn() } },
        { provide: PaymentService, useValue: { readPayment } },
        { provide: QuestionDrawerService, useValue: { ask } },
        { provide: RefillService, useValue: {} },
        { provide: SessionService, useValue: { getParentSession: () => '970000001' } },
        { provide: ThemeService, useValue: {} },
        { provide: TopUpWorksService, useValue: works },
        { provide: WordingService, useValue: { getWording: () => ({ link: 'https://pay.example' }) } },
        { provide: ErrorToasterService, useValue: { show: vi.fn() } },
      ],
    });
    // Injecting builds the module, so the providers must be configured before this line.
    news$ = TestBed.inject(PaymentWatchService).news$;
    // Built before a test sends news, because a `Subject` does not repeat old values for those who
    // subscribe later.
    topUp = TestBed.inject(MigrationTopUpService);
  });

  // The new account is 300 and 970000001 is the number of the session. A successful payment to 300
  // ends the step, a pending one does not, and a successful payment to the session's number leaves
  // the account unpaid.
  it.each([
    ['300', PaymentStatus.SUCCESS, SUCCESS],
    ['300', PaymentStatus.PENDING, REFILL],
    ['970000001', PaymentStatus.SUCCESS, REFILL],
  ])('a payment to %s that is later a %s leads to %s', (receiver, later, end) => {
    const order = { receiver, isAccountPayment: true, purchaseType };
    news$.next({ type: 'named', order, id: 'P', hasPage: true });
    // Set after the payment is named and before the check, which is what reads it.
    status = later;
    // the operator does not know of the money yet
    topUp.checkPayment().subscribe();
    expect(step()).toBe(end);
  });

  // `pages` counts openings of the web page and `questions` counts requests to confirm another
  // payment. For DONE, `finish` moves the step away from REFILL, so neither follows. UNKNOWN moves
  // nothing, and without an earlier page the payment opens at once.
  it.each([
    { name: 'nothing was paid before', isPageOpened: false, pages: 1, questions: 0 },
    {
      name: 'nobody knows yet, and the payer has seen no money go',
      isPageOpened: true,
      pages: 1,
      questions: 1,
    },
    { name: 'nobody knows yet', isPageOpened: true, isSure: false, pages: 0, questions: 1 },
    { name: 'the operator has the money', isPageOpened: true, found: DONE, pages: 0, questions: 0 },
    { name: 'the operator has ended the order', found: FAILED, pages: 0, questions: 0 },
    { name: 'nobody can read the order', found: UNKNOWN, pages: 1, questions: 0 },
    { name: 'nobody can pay', isOnWorks: true, pages: 0, questions: 0 },
  ])(
    'on the web: $name',
    ({ isPageOpened, isSure = true, found = RUNNING, isOnWorks = false, pages, questions }) => {
      isPaidOnWeb = true;
      progress = found;
      works.isOn = isOnWorks;
      ask.mockReturnValue(of({ event: isSure ? ModalRole.SUBMIT : ModalRole.CANCEL }));
      data.update((known) => ({ ...known, isPageOpened }));
      // The expectations follow directly, as the fakes answer synchronously through `of`.
      topUp.pay().subscribe();
      expect(openBrowser).toHaveBeenCalledTimes(pages);
      expect(ask).toHaveBeenCalledTimes(questions);
      // The first row starts with false, so true here shows that the flag was stored when the page
      // was opened.
      if (pages) expect(data().isPageOpened).toBe(true);
      expect(works.explain).toHaveBeenCalledTimes(isOnWorks ? 1 : 0);
    },
  );

  // The first link fails because payment on the web is off, the second because no page was opened.
  // Only the two links after that have an effect.
  it('a link counts only for who was sent to the web to pay', async () => {
    await topUp.follow('status=success');
    isPaidOnWeb = true;
    await topUp.follow('status=success');
    expect(step()).toBe(REFILL);
    info.flowData.isPageOpened = true;
    await topUp.follow('status=failure');
    // A refusal takes the flag back, so the next payment needs no question. The matcher treats the
    // undefined `payments` as absent.
    expect(flow.restore).toHaveBeenLastCalledWith({ orderId: 'A', isPageOpened: false }, REFILL);
    // `restore` is a spy and leaves `info` unchanged, so the flag is still true and this link
    // counts too.
    await topUp.follow('status=success');
    // Exactly one call also proves that the two early success links were ignored; their unchanged
    // step alone would not, since this `believe` moves nothing.
    expect(flow.believe).toHaveBeenCalledExactlyOnceWith(info.flowData);
    expect(flow.restore).toHaveBeenCalledOnce();
  });
});
