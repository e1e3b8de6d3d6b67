import { Service, inject, signal } from '@angular/core';
import { momentInKyiv } from '../common/kyiv-time';
import { SessionService } from '../session/session.service';
import { StorageService } from '../storage/storage.service';
import { LinkKey } from '../tables/link-key';
import {
  MigrationFlowData,
  MigrationResumptionInfo,
  PrpToPopMigrationStep,
  ResumptionInfoCard,
} from '../tables/migration';
import { StorageKey } from '../tables/storage-key';

const { CREATE_ACCOUNT_NUMBER, EMAIL, PERSON_VERIFICATION, REFILL, SIGNATURE } = PrpToPopMigrationStep;
const STORABLE: readonly unknown[] = [PERSON_VERIFICATION, EMAIL, SIGNATURE, CREATE_ACCOUNT_NUMBER, REFILL];

const UPDATED_PLANS = StorageKey.PRP_TO_POP_AVAILABLE_PLANS_IN_UPDATE_INFO;
const NEW_PLAN = StorageKey.PRP_TO_POP_CHANGE_PLAN_IN_PROGRESS_INFO;
const NOTIFY_CARD = StorageKey.PRP_TO_POP_RESUMPTION_NOTIFY_CARD;
type CardKey = typeof UPDATED_PLANS | typeof NEW_PLAN | typeof NOTIFY_CARD;

/** Hours of the next day, in Kyiv, until which a card or notice is shown. */
const EVENING = 17;
const MORNING = 9;

/** During these steps the operator already works on the order: nothing can be taken back any more. */
export function isAfterSubmitStep(step: PrpToPopMigrationStep | null | undefined): boolean {
  return step === CREATE_ACCOUNT_NUMBER || step === REFILL;
}

/**
 * Whether the owner's number is on its way to a contract, and how far: read from the storage alone, for whoever holds
 * something back meanwhile. What belongs to another owner of the phone counts as nothing.
 */
@Service()
export class MigrationMemoryService {
  private readonly session = inject(SessionService);
  private readonly storage = inject(StorageService);

  private readonly changes = signal(0);
  /** Grows with every change, so that signals can follow the storage, which has none of its own. */
  readonly revision = this.changes.asReadonly();

  /** An unfinished way to a contract. */
  get info(): MigrationResumptionInfo | null {
    const info = this.storage.get<MigrationResumptionInfo>(StorageKey.MIGRATION_RESUMPTION) ?? this.keptInfo;
    if (!info || !this.isOwners(info) || !STORABLE.includes(info.step)) return null;
    return this.isBelieved(info.flowData) ? null : info;
  }

  /** The assistant may ask whether to go on. */
  get isResumptionInfo(): boolean {
    return !!this.info && !this.info.isReacted;
  }

  get isAfterSubmitStepResumptionInfo(): boolean {
    return isAfterSubmitStep(this.info?.step);
  }

  /** Other plans wait for a contract that was submitted, but not for ever: its account may never be paid. */
  get isWaitedFor(): boolean {
    return this.isAfterSubmitStepResumptionInfo && this.isValid(this.card(NOTIFY_CARD));
  }

  /** The operator has an order to make a contract of the number, and the new plan does not show yet. */
  get isOrderSubmitted(): boolean {
    return this.isWaitedFor || !!this.getNotificationKey(this.storage.get(StorageKey.CURRENT_PLAN));
  }

  /** The order that the owner has submitted. */
  get submittedOrderId(): string | undefined {
    return this.card(NOTIFY_CARD)?.orderId ?? this.card(NEW_PLAN)?.orderId;
  }

  /** Lets all readers look again, as some notes end at a certain hour. */
  lookAgain(): void {
    this.changes.update((count) => count + 1);
  }

  saveStepInfo(step: PrpToPopMigrationStep, flowData: MigrationFlowData): void {
    if (!STORABLE.includes(step)) return;
    const info = { ...this.info, session: this.owner, isReacted: false, step, flowData };
    this.write(StorageKey.MIGRATION_RESUMPTION, info);
    if (isAfterSubmitStep(step)) this.keepOrder(flowData);
  }

  /** Keeps a submitted order, so that its owner finds it again after a sign-out. */
  keepOrder(flowData: MigrationFlowData, owner = this.owner): void {
    if (!owner) return;
    const { isPageOpened, orderId, payments, planCost, planId, planName } = flowData;
    const kept = { isPageOpened, orderId, payments, planCost, planId, planName };
    this.write(keyOf(NOTIFY_CARD, owner), { ...newCard(EVENING, owner), orderId, flowData: kept });
  }

  update(
    changes: Pick<MigrationResumptionInfo, 'isReacted'> | Pick<MigrationResumptionInfo, 'pushId'>,
  ): void {
    if (this.info) this.write(StorageKey.MIGRATION_RESUMPTION, { ...this.info, ...changes });
  }

  /** Forgets the way to a contract: nothing of it is left to go on with. */
  clear(): void {
    this.storage.remove(StorageKey.MIGRATION_RESUMPTION);
    this.removeCard(NOTIFY_CARD);
  }

  /** Called when everything is done. The new plan should show by the evening of the next day. */
  finish({ planId, orderId }: MigrationFlowData): void {
    this.write(keyOf(NEW_PLAN, this.owner), { ...newCard(EVENING, this.owner), planId, orderId });
  }

  /** Called when the order has failed. */
  forgetOrder(): void {
    this.removeCard(NEW_PLAN);
    this.removeCard(UPDATED_PLANS);
  }

  /**
   * The key of the notice on the plans page: first that the new plan will come, later that other plans will.
   */
  getNotificationKey(currentPlan: string | null | undefined): LinkKey | null {
    if (!this.session.isParentSession) return null;
    const coming = this.card(NEW_PLAN);
    if (coming && this.isValid(coming) && coming.planId !== currentPlan) {
      return LinkKey.PRP_TO_POP_MIGRATION_IN_PROGRESS;
    }
    if (coming) {
      // who has the new plan has nothing left to pay for it
      if (this.hasCome(coming)) this.clear();
      this.removeCard(NEW_PLAN);
      if (this.isValid(coming)) {
        this.storage.set(keyOf(UPDATED_PLANS, this.owner), newCard(MORNING, this.owner));
      }
    }
    const updated = this.card(UPDATED_PLANS);
    if (updated && !this.isValid(updated)) this.storage.remove(keyOf(UPDATED_PLANS, this.owner));
    return this.isValid(updated) ? LinkKey.PRP_TO_POP_NOT_AVAILABLE_TP : null;
  }

  /**
   * The subscriber says that he has paid. If the plan has not come by the next evening, he is asked to pay
   * again.
   */
  private isBelieved({ orderId }: MigrationFlowData): boolean {
    const coming = this.card(NEW_PLAN);
    if (!orderId || coming?.orderId !== orderId) return false;
    return this.isValid(coming) || this.hasCome(coming);
  }

  private hasCome({ planId }: ResumptionInfoCard): boolean {
    return !!planId && planId === this.session.getTariffPlan(true);
  }

  /** What is kept of a submitted order after a sign-out. With it, the account is looked for again. */
  private get keptInfo(): MigrationResumptionInfo | null {
    const { flowData, session } = this.card(NOTIFY_CARD) ?? {};
    return session && flowData ? { session, step: CREATE_ACCOUNT_NUMBER, flowData } : null;
  }

  private card(key: CardKey): ResumptionInfoCard | null {
    // earlier versions kept one for the whole phone
    const common = this.storage.get<ResumptionInfoCard>(key);
    if (common && this.isOwners(common)) {
      this.storage.set(keyOf(key, this.owner), common);
      this.storage.remove(key);
    }
    return this.storage.get(keyOf(key, this.owner));
  }

  private removeCard(key: CardKey): void {
    if (this.card(key)) this.storage.remove(keyOf(key, this.owner));
    this.lookAgain();
  }

  private write(key: string, value: unknown): void {
    this.storage.set(key, value);
    this.lookAgain();
  }

  private isValid(card: ResumptionInfoCard | null): boolean {
    return !!card && Date.now() < card.validFor;
  }

  private isOwners({ session }: { readonly session: string }): boolean {
    return !!session && session === this.owner;
  }

  private get owner(): string | null {
    return this.session.getParentSession();
  }
}

/** Several owners may use one phone, one after the other. */
function keyOf(key: CardKey, owner: string | null): string {
  return `${owner}.${key}`;
}

function newCard(hour: number, owner: string | null): ResumptionInfoCard {
  const now = new Date();
  return { validFor: momentInKyiv(now, 1, hour, now.getMinutes()).getTime(), session: owner ?? '' };
}
