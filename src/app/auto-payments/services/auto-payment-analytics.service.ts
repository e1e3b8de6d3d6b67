import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { MonoTypeOperatorFunction, tap } from 'rxjs';
import { afterDone } from '../../core/common/after-done';
import { readFailure } from '../../core/common/failure-reader';
import { LinkKey } from '../../core/tables/link-key';
import { PaymentSourceType } from '../../core/tables/payment';
import { TopUpInitializer } from '../../core/tables/top-up-initializer';
import { AnalyticsService, EventParams } from '../../device/analytics/analytics.service';
import { EntityDetailsType } from '../../device/analytics/tables/common-event';
import { AutoTopUpEvent, TopUpEvent } from '../../device/analytics/tables/payments-event';
import { AD_ATTRIBUTION } from '../../device/plugins/ad-attribution';
import { AutoPaymentDataService } from '../../payments/services/auto-payment-data.service';
import {
  AutoPaymentAmountType,
  AutoPaymentDrawerStep as Step,
  AutoPaymentModalType as Kind,
  AutoPaymentParam,
  AutoPaymentRule,
} from '../../payments/tables/auto-payment';
import { AutoPaymentConfirmationService } from './auto-payment-confirmation.service';

const LAST_DAY = 28;
const NONE = 'none';

const ERROR_CODES: Readonly<Partial<Record<Kind, string>>> = {
  [Kind.PPD]: LinkKey.AUTO_PAYMENT_TARIFF_PPD,
  [Kind.GBA]: LinkKey.AUTO_PAYMENT_TARIFF_GBA,
  [Kind.RULES_LIMIT_DIRECT_DEBIT]: LinkKey.AUTO_PAYMENT_RULES_LIMIT_DIRECT_DEBIT,
};

/** Tells the analytics how automatic top-ups are set up, changed and deleted. */
@Service()
export class AutoPaymentAnalyticsService {
  private readonly ads = inject(AD_ATTRIBUTION);
  private readonly analytics = inject(AnalyticsService);
  private readonly confirmation = inject(AutoPaymentConfirmationService);
  private readonly data = inject(AutoPaymentDataService);
  private readonly translate = inject(TranslateService);

  /** The kind of card that was chosen on the wizard's settings page. */
  selectedPaymentCardType?: PaymentSourceType;

  logEvent({ key, params = {} }: { key: string; params?: EventParams }): void {
    this.analytics.logEvent(key, params);
  }

  /** The buttons that follow a top-up: set up an automatic one, or not. */
  logAfterSuccessTopUpEvent(toHome: boolean): void {
    this.analytics.logEvent(TopUpEvent.TOP_UP_SUCCESS_ACTION, {
      action: toHome ? 'home' : 'activate',
      initializer: TopUpInitializer.AUTO_PAYMENT,
    });
  }

  logRenewStatusEvent(params: readonly AutoPaymentParam[]): void {
    for (const { receiverMsisdn, rules } of params) {
      for (const { status, id } of rules) {
        const values = { number_type: this.numberType(receiverMsisdn), status, id: toText(id) };
        this.analytics.logEvent(AutoTopUpEvent.STATUS_RENEW, values, true);
      }
    }
  }

  /** Reports the opening of the selected rule. */
  logGoToDetailsEvent(): void {
    const { id, template } = this.data.selectedAutoPaymentRule ?? {};
    if (!template?.length) return;
    this.analytics.logEntityDetailsEvent({
      title: this.translate.instant(template[0].value || ' '),
      code: toText(id),
      type: EntityDetailsType.AUTO_PAYMENT,
    });
  }

  logNextStepEvent(step: Step, toHome = false, name: string = AutoTopUpEvent.SUCCESS_ACTION): void {
    const { type, flow, index } = this;
    switch (step) {
      case Step.NUMBER_SELECTION:
        return this.analytics.logEvent(AutoTopUpEvent.NUMBER_ACTION, {
          number_type: this.receiverType,
          action: 'next',
        });
      case Step.AMOUNT_TYPE_SELECTION:
        return this.analytics.logEvent(AutoTopUpEvent.METHOD_ACTION, { action: 'method', type });
      case Step.SETTINGS:
        return this.analytics.logEvent(AutoTopUpEvent.METHOD_NEXT, { type, index, ...this.choice, flow });
      case Step.CONFIRMATION:
        return this.analytics.logEvent(name, {
          action: toHome ? 'home' : 'settings',
          type,
          number_type: this.receiverType,
          flow,
          index,
        });
    }
  }

  logCloseEvent(step: Step): void {
    const { type, flow } = this;
    switch (step) {
      case Step.NUMBER_SELECTION:
        return this.analytics.logEvent(AutoTopUpEvent.NUMBER_ACTION, { action: 'x' });
      case Step.AMOUNT_TYPE_SELECTION:
        return this.analytics.logEvent(AutoTopUpEvent.METHOD_ACTION, { action: 'x' });
      case Step.SETTINGS:
        return this.analytics.logEvent(AutoTopUpEvent.METHOD_X, { type });
      case Step.CONFIRMATION: {
        const page = this.confirmation.params?.page;
        if (page === Kind.ACTIVATE) this.logAfterSuccessTopUpEvent(true);
        if (page !== Kind.ORDER_ACCEPTED) return;
        const values = { action: 'home', type, number_type: this.receiverType, flow };
        this.analytics.logEvent(AutoTopUpEvent.SUCCESS_ACTION, values);
      }
    }
  }

  logErrorEvent(step: Step, kind: Kind): void {
    const code = step === Step.CONFIRMATION ? ERROR_CODES[kind] : undefined;
    if (code) this.logError(code);
  }

  /** Reports a rule that was created, unless one was selected to be changed. */
  logCreateEvent<T extends Partial<AutoPaymentParam>>(): MonoTypeOperatorFunction<T> {
    return afterDone(({ rules }) => {
      if (this.data.selectedAutoPaymentParam) return;
      const { status, id }: Partial<AutoPaymentRule> = rules?.at(-1) ?? {};
      this.analytics.logEvent(AutoTopUpEvent.ACTIVATION_STATUS, {
        type: this.type,
        number_type: this.receiverType,
        ...this.choice,
        status,
        id: toText(id),
        index: this.index,
      });
      return this.ads.logEvent({ eventName: AutoTopUpEvent.ACTIVATION_STATUS });
    });
  }

  /** Reports that the selected rule was changed or, with `isDeactivation`, removed. */
  logEditEvent<T>(isDeactivation = false): MonoTypeOperatorFunction<T> {
    return afterDone(() => {
      const { selectedAutoPaymentParam: param, selectedAutoPaymentRule: rule, isPRP } = this.data;
      if (!param || !rule) return;
      this.analytics.logEvent(AutoTopUpEvent.EDIT_SUCCESS, {
        type: toType(isPRP, rule.amount?.amountType),
        action: isDeactivation ? 'deactivate_RK' : 'edit',
        number_type: this.numberType(param.receiverMsisdn),
        index: isDeactivation ? NONE : this.changesOf(rule),
      });
    });
  }

  logApiErrorEvent<T>(): MonoTypeOperatorFunction<T> {
    return tap({
      error: (failure: unknown) => {
        const { error, errorKey, code } = readFailure(failure).body;
        const found = [error, errorKey, code].find(Boolean);
        if (found) this.logError(String(found));
      },
    });
  }

  private logError(code: string): void {
    this.analytics.logEvent(AutoTopUpEvent.ERROR, { type: this.type, error_code: code });
  }

  private get type(): string {
    return this.data.selectedPhone ? toType(this.data.isPRP, this.data.amountType) : NONE;
  }

  private get receiverType(): string {
    return this.numberType(this.data.selectedPhone?.id);
  }

  private get flow(): string {
    return this.data.selectedAutoPaymentParam ? 'edit' : 'activate';
  }

  private get index(): string | undefined {
    return this.selectedPaymentCardType ?? this.data.paymentCard?.type;
  }

  /** How much and when. */
  private get choice(): { count?: string; data: string } {
    const { amountType, amountValue, dayOfMonth } = this.data;
    if (amountType !== AutoPaymentAmountType.FIXED) return { count: NONE, data: NONE };
    return { count: amountValue, data: dayOfMonth === LAST_DAY ? '28days' : 'day' };
  }

  private numberType(phone: string | undefined): string {
    return phone && this.data.isParentPhone(phone) ? 'parent' : 'subnumber';
  }

  private changesOf({ cycle, amount }: AutoPaymentRule): string {
    const { dayOfMonth, amountValue } = this.data;
    const isDayNew = dayOfMonth !== undefined && dayOfMonth !== cycle.dayOfTheMonth;
    const before = Number(amount?.fixedValue ?? 0);
    const isAmountNew = Number(amountValue ?? before) !== before;
    return `data=${Number(isDayNew)},count=${Number(isAmountNew)}`;
  }
}

function toType(isPRP: boolean | undefined, amountType: AutoPaymentAmountType | undefined): string {
  if (!isPRP) return 'pop';
  return amountType === AutoPaymentAmountType.FIXED ? 'amount' : 'tariff';
}

function toText(id: string | number | undefined): string | undefined {
  return id === undefined ? undefined : String(id);
}
