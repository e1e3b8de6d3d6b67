import { Service, inject } from '@angular/core';
import { RelatedPartyEntry } from '../../core/account/related-party';
import { phoneWithCountryCode } from '../../core/common/phone-number';
import { Segment, segment } from '../../core/session/session-account';
import { SessionService } from '../../core/session/session.service';
import { ConfirmationCost } from '../../core/tables/confirmation-step';
import { PaymentCard } from '../../core/tables/payment';
import { AutoPaymentAmountType, AutoPaymentParam, AutoPaymentRule } from '../tables/auto-payment';

/** The choices for an automatic top-up so far, and the rule that is open. */
@Service()
export class AutoPaymentDataService {
  private readonly sessions = inject(SessionService);

  static readonly RuleSignatureDirectDebit = 'DIRECT_DEBITDAY_OF_MONTH';
  static readonly RuleSignatureRegularFixed = 'REGULARDAY_OF_MONTHFIXED';
  static readonly RuleSignatureRegularRatePlan = 'REGULARDAY_BEFORE_PAYMENTRATE_PLAN';

  /** The number to top up. Its `id` has the country code. */
  selectedPhone?: RelatedPartyEntry;
  /** The number to top up is prepaid. */
  isPRP?: boolean;
  amountType: AutoPaymentAmountType = AutoPaymentAmountType.RATE_PLAN;
  /** The amount in digits, as it was typed. */
  amountValue?: string;
  paymentCard?: PaymentCard;
  /** The token of a card that was just added. */
  newPaymentCardToken?: string;
  dayOfMonth?: number;
  /** Hryvnias of the top-up that was just paid. */
  topUpAmount?: number;
  topUpReceiver: readonly ConfirmationCost[] = [];
  /** The payment method of the wallet that has just paid for its consent. */
  serviceCode?: string;
  selectedAutoPaymentParam?: AutoPaymentParam;
  selectedAutoPaymentRule?: AutoPaymentRule;

  /** Tells the kind of a rule. */
  static getRuleSignature({ ruleType, cycle, amount }: AutoPaymentRule): string {
    return `${ruleType}${cycle.cycleType}${amount?.amountType ?? ''}`;
  }

  /** The number to top up, with its country code; empty until one is chosen. */
  get receiver(): string {
    return this.selectedPhone?.id || this.selectedAutoPaymentParam?.receiverMsisdn || '';
  }

  get parentSession(): string {
    return phoneWithCountryCode(this.sessions.getParentSession());
  }

  get session(): string {
    return phoneWithCountryCode(this.sessions.getSession());
  }

  get isParentSession(): boolean {
    return this.sessions.isParentSession;
  }

  get accountNumber(): string | null {
    return this.sessions.accountNumber;
  }

  get sessionMarketingCategoryKey(): string | null {
    return this.sessions.getSessionMarketingCategoryKey();
  }

  get isRatePlan(): boolean {
    const amountType = this.amountType || this.selectedAutoPaymentRule?.amount?.amountType;
    return amountType === AutoPaymentAmountType.RATE_PLAN;
  }

  setSegmentByKey(schema: Segment): void {
    this.isPRP = schema === segment.PRP;
  }

  setSegmentByRuleSignature(rule: AutoPaymentRule): void {
    const signature = AutoPaymentDataService.getRuleSignature(rule);
    this.isPRP = signature !== AutoPaymentDataService.RuleSignatureDirectDebit;
  }

  isParentPhone(phone: string): boolean {
    return phone === this.parentSession;
  }

  isSessionPhone(phone: string): boolean {
    return phone === this.session;
  }

  resetData(): void {
    this.topUpAmount = undefined;
    this.topUpReceiver = [];
    this.selectedPhone = undefined;
    this.isPRP = undefined;
    this.amountType = AutoPaymentAmountType.RATE_PLAN;
    this.amountValue = undefined;
    this.newPaymentCardToken = undefined;
    this.paymentCard = undefined;
    this.dayOfMonth = undefined;
    this.serviceCode = undefined;
    this.selectedAutoPaymentParam = undefined;
    this.selectedAutoPaymentRule = undefined;
  }
}
