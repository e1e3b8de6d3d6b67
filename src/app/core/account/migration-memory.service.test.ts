/*
 * Runs the migration memory over an in-memory storage, a fake clock and a session whose owner and
 * plan the tests change at will. Steps and cards are written through the service, then time, plan
 * or owner moves on, and the getters are read again. This shows which notes run out, which outlast
 * their date and which stay with one owner.
 */
import { TestBed } from '@angular/core/testing';
import { DAY_MS } from '../common/times';
import { SessionService } from '../session/session.service';
import { StorageService } from '../storage/storage.service';
import { provideMemoryStorage } from '../storage/testing/memory-storage';
import { LinkKey } from '../tables/link-key';
import { PrpToPopMigrationStep } from '../tables/migration';
import { StorageKey } from '../tables/storage-key';
import { MigrationMemoryService } from './migration-memory.service';

const { CREATE_ACCOUNT_NUMBER, EMAIL, ERROR, REFILL, SIGNATURE_OTP } = PrpToPopMigrationStep;

describe('MigrationMemoryService', () => {
  // The arrow functions read owner and plan at each call, so assigning the variables is enough to
  // change the session in the middle of a test.
  const session = { isParentSession: true, getParentSession: () => owner, getTariffPlan: () => plan };
  let plan: string;
  let owner: string;
  let memory: MigrationMemoryService;

  beforeEach(() => {
    // Noon on 2 March, as months count from 0. Cards end at a fixed hour of the next day, so a
    // jump of two days outlasts them.
    vi.useFakeTimers({ now: new Date(2027, 2, 2, 12) });
    owner = '970000001';
    plan = 'OLD';
    session.isParentSession = true;
    TestBed.configureTestingModule({
      providers: [provideMemoryStorage(new Map()), { provide: SessionService, useValue: session }],
    });
    memory = TestBed.inject(MigrationMemoryService);
  });
  afterEach(() => void vi.useRealTimers());

  it('finds the last step that can be gone on with, for its owner alone', () => {
    memory.saveStepInfo(EMAIL, { orderId: 'A' });
    memory.saveStepInfo(SIGNATURE_OTP, { orderId: 'A' });
    // SIGNATURE_OTP and ERROR are not storable, so saving them changes nothing and EMAIL remains
    // the step to return to.
    memory.saveStepInfo(ERROR, { orderId: 'A' });
    expect(memory.info).toMatchObject({ step: EMAIL, flowData: { orderId: 'A' } });
    expect(memory.isResumptionInfo).toBe(true);
    memory.update({ isReacted: true });
    expect(memory.isResumptionInfo).toBe(false);
    owner = '970000002';
    expect(memory.info).toBeNull();
  });

  it('other plans wait for a submitted order until the next evening; the way back to it stays', () => {
    memory.saveStepInfo(EMAIL, { orderId: 'A' });
    expect(memory.isWaitedFor).toBe(false);
    memory.saveStepInfo(REFILL, { orderId: 'A', accountNumber: '300' });
    expect([memory.isWaitedFor, memory.isOrderSubmitted]).toEqual([true, true]);
    // Only the date of the card has passed. The card itself and the saved step are still stored,
    // which is why the order id and the way back survive.
    vi.setSystemTime(Date.now() + 30 * DAY_MS);
    expect([memory.isWaitedFor, memory.isOrderSubmitted]).toEqual([false, false]);
    expect(memory.submittedOrderId).toBe('A');
    expect(memory.info).toMatchObject({ step: REFILL, flowData: { accountNumber: '300' } });
  });

  it('a payment that was only heard of is asked for again, unless the new plan comes', () => {
    memory.saveStepInfo(REFILL, { orderId: 'A', planId: 'NEW' });
    // The new card names the same order, so the payment is believed and the step hidden while that
    // card is valid. After two days the plan is still OLD, and the step appears again.
    memory.finish({ orderId: 'A', planId: 'NEW' });
    expect(memory.info).toBeNull();
    expect(memory.submittedOrderId).toBe('A');
    vi.setSystemTime(Date.now() + 2 * DAY_MS);
    expect(memory.info).toMatchObject({ step: REFILL, flowData: { orderId: 'A' } });
  });

  // With 0 days the valid card hides the step; with 2 days it has run out, and the matching tariff
  // plan hides it instead.
  it.each([0, 2])('nobody pays for a contract whose plan has come, seen after %i more days', (days) => {
    memory.saveStepInfo(REFILL, { orderId: 'A', planId: 'NEW' });
    memory.finish({ orderId: 'A', planId: 'NEW' });
    plan = 'NEW';
    vi.setSystemTime(Date.now() + days * DAY_MS);
    expect(memory.info).toBeNull();
    // This call removes the card that hid the step. It must clear the saved step and the order as
    // well, or the payment would be asked for again.
    memory.getNotificationKey('NEW');
    expect(memory.info).toBeNull();
  });

  it('finds a submitted order again after a sign-out, without the papers of its owner', () => {
    const flowData = { orderId: 'A', planCost: 280, email: 'olena@example.com', accountNumber: '300' };
    memory.saveStepInfo(REFILL, flowData);
    // Stands for the sign-out: the saved step goes, while the card with the reduced order data
    // stays. The step then restarts at CREATE_ACCOUNT_NUMBER instead of REFILL, and email and
    // account number are gone. Fields that are merely undefined do not disturb toEqual.
    TestBed.inject(StorageService).remove(StorageKey.MIGRATION_RESUMPTION);
    expect(memory.info).toEqual({
      session: owner,
      step: CREATE_ACCOUNT_NUMBER,
      flowData: { orderId: 'A', planCost: 280 },
    });
    memory.clear();
    expect(memory.info).toBeNull();
  });

  it('keeps the orders of two owners of one phone apart, and takes over what was kept for the whole phone', () => {
    const storage = TestBed.inject(StorageService);
    const common = {
      session: owner,
      validFor: Date.now() + DAY_MS,
      orderId: 'A',
      flowData: { orderId: 'A' },
    };
    // Stored under the bare key, without an owner in front. It moves to the owner's own key only
    // when the number in its session field reads it, so the other owner must find nothing and
    // leave it in place.
    storage.set(StorageKey.PRP_TO_POP_RESUMPTION_NOTIFY_CARD, common);
    const signIn = (number: string) => {
      owner = number;
      // A saved step of another owner would hide the card of this one, because the card is
      // consulted only when no step is stored.
      storage.remove(StorageKey.MIGRATION_RESUMPTION);
    };
    signIn('970000002');
    expect(memory.info).toBeNull();
    memory.saveStepInfo(REFILL, { orderId: 'B' });
    memory.finish({ orderId: 'B', planId: 'NEW' });
    signIn('970000001');
    expect(memory.info).toMatchObject({ step: CREATE_ACCOUNT_NUMBER, flowData: { orderId: 'A' } });
    memory.clear();
    expect([memory.info, memory.submittedOrderId]).toEqual([null, undefined]);
    signIn('970000002');
    expect(memory.submittedOrderId).toBe('B');
  });

  it('tells of the new plan until it shows, and then of the others that change with it', () => {
    memory.finish({ planId: 'NEW', orderId: 'A' });
    expect(memory.getNotificationKey('OLD')).toBe(LinkKey.PRP_TO_POP_MIGRATION_IN_PROGRESS);
    session.isParentSession = false;
    expect(memory.getNotificationKey('OLD')).toBeNull();
    session.isParentSession = true;
    // Seeing the new plan replaces the first card with one that lasts until the next morning.
    expect(memory.getNotificationKey('NEW')).toBe(LinkKey.PRP_TO_POP_NOT_AVAILABLE_TP);
    // The second call finds only that replacement, so the notice must not depend on the removed
    // card.
    expect(memory.getNotificationKey('NEW')).toBe(LinkKey.PRP_TO_POP_NOT_AVAILABLE_TP);
    vi.setSystemTime(Date.now() + 2 * DAY_MS);
    expect(memory.getNotificationKey('NEW')).toBeNull();
  });
});
