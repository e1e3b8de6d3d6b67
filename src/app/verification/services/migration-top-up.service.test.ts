import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular/common';
import { Subject, of } from 'rxjs';
import { RefillService } from '../../core/account/refill.service';
import { SessionService } from '../../core/session/session.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { WordingService } from '../../core/settings/wording.service';
import { ThemeService } from '../../device/appearance/theme.service';
import { BrowserService } from '../../device/browser.service';
import { ModuleDrawerInjectorService } from '../../kit/drawer/module-drawer-injector.service';
import { PaymentNews, PaymentWatchService } from '../../payments/services/payment-watch.service';
import { PaymentRecord, PaymentReference, PaymentService } from '../../payments/services/payment.service';
import { PaymentMethodType, PaymentStatus } from '../../payments/tables/payment';
import { MigrationFlowData, PrpToPopMigrationStep } from '../tables/migration';
import { MigrationFlowService } from './migration-flow.service';
import { MigrationMemoryService } from './migration-memory.service';
import { MigrationOrderService } from './migration-order.service';
import { MigrationTopUpService } from './migration-top-up.service';

const { REFILL, SUCCESS } = PrpToPopMigrationStep;
const purchaseType = PaymentMethodType.NEW_WALLET;

describe('MigrationTopUpService', () => {
  const step = signal(REFILL);
  const data = signal<MigrationFlowData>({});
  const flow = {
    step,
    data,
    // The step argument is ignored, but the changes are merged as the service expects: adding
    // payments must keep orderId and accountNumber, or the later check has no account to compare
    // with.
    setStep: (_: unknown, changes: MigrationFlowData) => data.update((known) => ({ ...known, ...changes })),
    restore: vi.fn(),
    finish: () => step.set(SUCCESS),
  };
  let status: PaymentStatus;
  let isPaidOnWeb: boolean;
  let news$: Subject<PaymentNews>;
  let topUp: MigrationTopUpService;

  beforeEach(() => {
    step.set(REFILL);
    // Replaces the whole object, so payments named in an earlier test are gone.
    data.set({ orderId: 'A', accountNumber: '300' });
    isPaidOnWeb = false;
    // Sends the news before it returns the record. The service ignores the returned record and
    // finishes on the news, so without this emission no payment here could lead to SUCCESS.
    const readPayment = ({ id }: PaymentReference) => {
      const record: PaymentRecord = { status };
      news$.next({ type: 'read', id, record });
      return of(record);
    };
    // What follow reads: a remembered step of REFILL with an order id. Lacking either, the link
    // would be ignored even where contracts are paid on the web.
    const info = { step: REFILL, flowData: { orderId: 'A' } };
    TestBed.configureTestingModule({
      providers: [
        { provide: BrowserService, useValue: { browserCloseSubject$: new Subject(), close: () => of(true) } },
        { provide: CatalogService, useValue: { isFeatureAvailable: () => isPaidOnWeb } },
        { provide: MigrationFlowService, useValue: flow },
        { provide: MigrationMemoryService, useValue: { info } },
        { provide: MigrationOrderService, useValue: { getOrder: () => of({ state: 'inProgress' }) } },
        { provide: ModuleDrawerInjectorService, useValue: {} },
        { provide: NavController, useValue: { navigateRoot: vi.fn() } },
        { provide: PaymentService, useValue: { readPayment } },
        { provide: RefillService, useValue: {} },
        { provide: SessionService, useValue: {} },
        { provide: ThemeService, useValue: {} },
        { provide: WordingService, useValue: {} },
      ],
    });
    news$ = TestBed.inject(PaymentWatchService).news$;
    // The service subscribes to the news in its constructor, so it has to exist before a test
    // emits; a Subject does not repeat what was sent earlier.
    topUp = TestBed.inject(MigrationTopUpService);
  });

  // Account 300 is the awaited one. In the first row payment P is stored, read as paid, and ends
  // the step. In the second it is stored, but still pending. In the third the receiver differs, so
  // nothing is stored or read, and a successful status has no effect.
  it.each([
    ['300', PaymentStatus.SUCCESS, SUCCESS],
    ['300', PaymentStatus.PENDING, REFILL],
    ['970000001', PaymentStatus.SUCCESS, REFILL],
  ])('a payment to %s that is later a %s leads to %s', (receiver, later, end) => {
    const order = { receiver, isAccountPayment: true, purchaseType };
    news$.next({ type: 'named', order, id: 'P', hasPage: true });
    status = later;
    // the operator does not see the money yet
    topUp.checkPayment().subscribe();
    expect(step()).toBe(end);
  });

  it('a link counts only where contracts are paid on the web', async () => {
    await topUp.follow('status=success');
    // The first call returns before it touches the flow. The second passes the same query, so the
    // changed setting alone makes the difference.
    expect(step()).toBe(REFILL);
    isPaidOnWeb = true;
    await topUp.follow('status=success');
    expect(step()).toBe(SUCCESS);
  });
});
