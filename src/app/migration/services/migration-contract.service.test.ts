/*
 * Drives `confirm` of the real MigrationContractService against faked order calls. A row decides
 * how the signing and the submitting call fail and what a later look at the order returns. The
 * test then compares the emitted answer, the number of submissions, the step that was set and the
 * counted code attempts.
 */
import { TestBed } from '@angular/core/testing';
import { EMPTY, Observable, of, throwError } from 'rxjs';
import { OtpService } from '../../core/account/otp.service';
import { ErrorToasterService } from '../../core/middleware/error-toaster.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { WordingService } from '../../core/settings/wording.service';
import { PrpToPopMigrationStep } from '../../core/tables/migration';
import { ProductOrder } from '../../core/tables/product-order';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { BRIDGE } from '../../device/plugins/bridge';
import { ToasterService } from '../../kit/toaster/toaster.service';
import { OtpLimiterService } from '../../verification/services/otp-limiter.service';
import { MigrationContractService } from './migration-contract.service';
import { MigrationFlowService } from './migration-flow.service';
import { MigrationOrderService } from './migration-order.service';
import { ProjectOfContractService } from './project-of-contract.service';

const { CREATE_ACCOUNT_NUMBER } = PrpToPopMigrationStep;
/**
 * This status is not in the service's list of refusals, so the outcome counts as unknown and the
 * order is looked up.
 */
const lost = { status: -3 };
const refused = { status: 400, error: JSON.stringify({ errorKey: 'error.order.otp.check.failure' }) };
/**
 * It has the same status as a wrong code, but this key makes the service look at the order instead
 * of giving up at once.
 */
const outdated = { status: 400, error: JSON.stringify({ errorKey: 'error.product.order.illegal.state' }) };
const unsent = { isUnsent: true };
const signature = [{ name: 'MYTL-PRP-TO-POP-SIGN-PATH', value: 'sign.png', valueType: 'string' }];

interface Situation {
  /**
   * If this is left out, the call succeeds.
   */
  readonly name: string;
  /** The failures of the two calls. */
  readonly signing?: object;
  readonly submitting?: object;
  /** The order as the operator answers it. */
  readonly order?: ProductOrder;
  /**
   * Expected calls of submitOrder: 0 if the signature is not confirmed, 2 if the order is still
   * acknowledged after a failed submission.
   */
  readonly submits: number;
  /**
   * The answer expected from `confirm`, which also decides whether the step may change.
   */
  readonly isOn: boolean;
}

describe('MigrationContractService', () => {
  // Only the last row submits twice: the first failure is outdated, the order is found still
  // acknowledged, and the second attempt fails with status 400, which is then final.
  it.each<Situation>([
    { name: 'a signed contract', submits: 1, isOn: true },
    { name: 'a wrong code', signing: refused, submits: 0, isOn: false },
    {
      name: 'a signature of which nothing was heard, and which has arrived',
      signing: lost,
      order: { state: 'acknowledged', characteristic: signature },
      submits: 1,
      isOn: true,
    },
    {
      name: 'a signature that got lost',
      signing: lost,
      order: { state: 'acknowledged' },
      submits: 0,
      isOn: false,
    },
    {
      name: 'an order of which nothing was heard, and which has arrived',
      submitting: lost,
      order: { state: 'inProgress' },
      submits: 1,
      isOn: true,
    },
    { name: 'an order that nobody can look at', submitting: lost, submits: 1, isOn: true },
    {
      name: 'a contract that was signed and handed over before',
      signing: outdated,
      submitting: outdated,
      order: { state: 'inProgress', characteristic: signature },
      submits: 1,
      isOn: true,
    },
    { name: 'a signed contract that could not leave the phone', submitting: unsent, submits: 1, isOn: true },
    {
      name: 'an order that is refused',
      submitting: outdated,
      order: { state: 'acknowledged', characteristic: signature },
      submits: 2,
      isOn: false,
    },
  ])('$name', ({ signing, submitting, order, submits, isOn }) => {
    // Both outcomes arrive synchronously, so the answers are complete as soon as `subscribe`
    // returns.
    const answer = (failure?: object): Observable<ProductOrder> =>
      failure ? throwError(() => failure) : of({});
    const orders = {
      updateMigrationOrder: () => answer(signing),
      submitOrder: vi.fn(() => answer(submitting)),
      // A row without an order makes the lookup itself fail.
      getOrder: () => (order ? of(order) : throwError(() => lost)),
    };
    const flow = {
      // There is no account number here, so a successful submission leads to CREATE_ACCOUNT_NUMBER
      // and not to REFILL.
      data: () => ({ orderId: 'A' }),
      setStep: vi.fn(),
      fail: vi.fn(),
      markSigned: vi.fn(),
      tell: vi.fn(),
      wordingOf: () => '',
    };
    const handleAttempt = vi.fn();
    TestBed.configureTestingModule({
      providers: [
        { provide: AnalyticsService, useValue: { logEvent: vi.fn() } },
        { provide: BRIDGE, useValue: { platform: 'web' } },
        { provide: CatalogService, useValue: { settings: () => ({}) } },
        { provide: ErrorToasterService, useValue: { show: vi.fn(), explain: vi.fn() } },
        { provide: MigrationFlowService, useValue: flow },
        { provide: MigrationOrderService, useValue: orders },
        { provide: OtpLimiterService, useValue: { handleAttempt } },
        { provide: OtpService, useValue: { generateOtp: () => EMPTY } },
        { provide: ProjectOfContractService, useValue: {} },
        { provide: ToasterService, useValue: { destroy: vi.fn() } },
        { provide: WordingService, useValue: { getWording: () => ({ name: '', link: '' }) } },
      ],
    });
    const answers: boolean[] = [];
    TestBed.inject(MigrationContractService)
      .confirm('1234')
      .subscribe((isRight) => answers.push(isRight));
    // Comparing the whole list also proves that exactly one answer was emitted.
    expect(answers).toEqual([isOn]);
    expect(orders.submitOrder).toHaveBeenCalledTimes(submits);
    expect(flow.setStep.mock.calls).toEqual(isOn ? [[CREATE_ACCOUNT_NUMBER]] : []);
    // Only a wrong code may use up an attempt; lost or outdated answers must not.
    expect(handleAttempt).toHaveBeenCalledTimes(signing === refused ? 1 : 0);
  });
});
