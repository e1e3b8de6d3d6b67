import { Service, inject } from '@angular/core';
import { Observable, Subject, catchError, defer, map, of, switchMap, tap, throwError } from 'rxjs';
import { StatisticRecord, StatisticService } from '../../core/account/statistic.service';
import { afterDone } from '../../core/common/after-done';
import { Environment } from '../../core/common/environment';
import { readFailure } from '../../core/common/failure-reader';
import { MwRequest } from '../../core/middleware/mw-request';
import { TransporterService } from '../../core/middleware/transporter.service';
import { RefusedError, beforeOrder } from '../../core/orders/refusal.service';
import { ChannelId, HttpMethod } from '../../core/tables/http';
import { MwProfile } from '../../core/tables/mw-profile';
import { Currency, PaymentMethodName, PaymentMethodType, ReferredType } from '../../core/tables/payment';
import { StatisticOperation } from '../../core/tables/statistic-operation';
import { AutoPaymentDataService } from '../../payments/services/auto-payment-data.service';
import { PaymentAnswer } from '../../payments/services/payment.service';
import { AutoPaymentParam, AutoPaymentRule, AutoPaymentStatus } from '../../payments/tables/auto-payment';
import { AutoPaymentAnalyticsService } from './auto-payment-analytics.service';
import { AutoPaymentOrder, findEqual, mergeRule, mergeSetup, withoutTexts } from './auto-payment-order';

const AUTO_PAYMENT = `${Environment.rkUrl}/autopayment/api/v1/autopayment`;
const PAYMENTS = `${Environment.rkUrl}/payment/tmf-api/paymentManagement/v4/payment`;
const NOT_FOUND = 404;

/** The answer to the payment that lets a wallet be charged again and again. */
export interface WalletPaymentAnswer extends PaymentAnswer {
  /** Its `id` is what the wallet is charged with from now on. */
  readonly paymentMethod?: { readonly id?: string };
}

/** One order that changes the automatic top-ups, and what the statistic says of it. */
interface Change {
  readonly method: HttpMethod;
  readonly request: Omit<MwRequest, 'headers'>;
  readonly operation: StatisticOperation;
  readonly rule: AutoPaymentRule;
  readonly receiver: string;
}

/** The automatic top-ups as the middleware knows them. Nothing of them is kept here. */
@Service()
export class AutoPaymentApiService {
  private readonly analytics = inject(AutoPaymentAnalyticsService);
  private readonly data = inject(AutoPaymentDataService);
  private readonly statistic = inject(StatisticService);
  private readonly transporter = inject(TransporterService);

  private readonly updates$ = new Subject<true>();

  /** Emits after every change that the middleware has accepted, or may have. */
  observeOnUpdates(): Observable<true> {
    return this.updates$.asObservable();
  }

  announceUpdate(): void {
    this.updates$.next(true);
  }

  /** What tops up the number or, with `ownerWide`, all that the owner has set up; null when there is nothing. */
  getAutoPayment(
    ownerWide = false,
    number = this.data.receiver || this.data.session,
  ): Observable<readonly AutoPaymentParam[] | null> {
    return defer(() => {
      const receiver = ownerWide && this.data.isParentSession ? '' : number;
      return this.send<AutoPaymentParam[]>(HttpMethod.GET, {
        url: AUTO_PAYMENT + this.queryFor(receiver),
        headers: { profile: MwProfile.AUTO_PAYMENT },
        phone: receiver || undefined,
      });
    }).pipe(
      map((list) => (Array.isArray(list) ? list : [])),
      catchError((failure: unknown) =>
        readFailure(failure).status === NOT_FOUND ? of(null) : throwError(() => failure),
      ),
      this.analytics.logApiErrorEvent(),
    );
  }

  /** Stores the rule; `existing` is what the middleware has for that number and payer already. */
  createAutoPayment(
    order: AutoPaymentOrder,
    existing?: AutoPaymentParam,
  ): Observable<Partial<AutoPaymentParam>> {
    return defer(() => this.carryOut(existing ? toChange(order, existing) : toNewSetup(order))).pipe(
      this.analytics.logCreateEvent(),
      this.analytics.logEditEvent(),
    );
  }

  /** Removes the rule or, with `all` and when it is the last one, everything that goes with it. */
  deleteAutoPayment(
    all: boolean,
    param: AutoPaymentParam | undefined,
    rule: AutoPaymentRule | undefined,
  ): Observable<Partial<AutoPaymentParam>> {
    return defer(() => {
      if (!param || !rule) return throwError(() => new Error('No rule is selected'));
      if (all) return this.removeAll(param, rule);
      // loaded again, as all rules are sent back, and must not undo what was changed meanwhile
      return beforeOrder(this.getAutoPayment(false, param.receiverMsisdn)).pipe(
        switchMap((list) => {
          const stored = list?.find(({ id }) => id === param.id);
          const isLast = !stored || stored.rules.every(({ id }) => id === rule.id);
          return isLast ? this.removeAll(param, rule) : this.removeRule(stored, rule);
        }),
      );
    });
  }

  /** Pays one hryvnia from the phone's wallet, which may be charged again and again from then on. */
  createAutoPaymentGPayApplePay(
    walletToken: string,
    purchaseType: PaymentMethodType,
    receiver: string,
  ): Observable<WalletPaymentAnswer> {
    return defer(() =>
      this.send<WalletPaymentAnswer>(HttpMethod.POST, {
        url: PAYMENTS,
        headers: { profile: MwProfile.AUTO_PAYMENT },
        body: {
          paymentMethod: {
            id: walletToken,
            name: PaymentMethodName.CREATE,
            '@type': `new_${purchaseType}`,
          },
          totalAmount: { unit: Currency.UAH, value: '1' },
          account: { id: this.data.parentSession, '@referredType': ReferredType.EVOPAY },
          relatedParty: [{ id: receiver, '@referredType': ReferredType.CUSTOMER }],
          channel: { id: ChannelId.CHANNEL_ID },
        },
        isParentRequest: true,
      }),
    );
  }

  private removeRule(param: AutoPaymentParam, rule: AutoPaymentRule): Observable<Partial<AutoPaymentParam>> {
    const rules = param.rules
      .map(withoutTexts)
      .map((known) => (known.id === rule.id ? { ...known, status: AutoPaymentStatus.REMOVED } : known));
    return this.carryOut({
      method: HttpMethod.PUT,
      request: { url: AUTO_PAYMENT, params: { ...param, rules }, phone: param.receiverMsisdn },
      operation: StatisticOperation.AUTO_PAYMENT_DELETE_NOT_LAST,
      rule,
      receiver: param.receiverMsisdn,
    }).pipe(this.analytics.logEditEvent(true));
  }

  private removeAll(param: AutoPaymentParam, rule: AutoPaymentRule): Observable<Partial<AutoPaymentParam>> {
    const { receiverMsisdn: receiver } = param;
    const url = `${AUTO_PAYMENT}/${param.id}${this.queryFor(receiver)}`;
    const operation = StatisticOperation.AUTO_PAYMENT_DELETE_LAST;
    return this.carryOut({ method: HttpMethod.DELETE, request: { url }, operation, rule, receiver }, () => {
      of(null).pipe(this.analytics.logEditEvent(true)).subscribe();
      // not if the subscriber has selected another rule meanwhile
      if (this.data.selectedAutoPaymentParam?.id === param.id) this.data.resetData();
    });
  }

  private carryOut(
    { method, request, ...details }: Change,
    onDone?: () => void,
  ): Observable<Partial<AutoPaymentParam>> {
    const record = this.toRecord(details);
    return this.send<Partial<AutoPaymentParam>>(method, { ...request, headers: {} }).pipe(
      // an earlier order whose answer was lost has removed it
      catchError((failure: unknown) =>
        method === HttpMethod.DELETE && readFailure(failure).status === NOT_FOUND
          ? of({})
          : throwError(() => failure),
      ),
      tap(() => onDone?.()),
      afterDone(() => this.statistic.set([record])),
      this.analytics.logApiErrorEvent(),
    );
  }

  private toRecord({
    operation,
    rule,
    receiver,
  }: Pick<Change, 'operation' | 'rule' | 'receiver'>): StatisticRecord {
    const { serviceCode = '', parentSession } = this.data;
    const { ruleType, cycle, amount } = rule;
    return {
      operationId: operation,
      imei: Environment.version,
      pageId: ChannelId.CHANNEL_ID,
      serviceCode: [serviceCode, ruleType, cycle.cycleType, amount?.amountType ?? ''].join('/'),
      status: 'Success',
      uuid: `${parentSession}/${receiver}`,
    };
  }

  private queryFor(receiver: string): string {
    return `?portalAccountId=${this.data.parentSession}${receiver && `&receiverMsisdn=${receiver}`}`;
  }

  /** Fails on an empty answer, which means that nothing was sent. */
  private send<T>(method: HttpMethod, request: MwRequest): Observable<T> {
    return this.transporter.of<T>(method, request).pipe(
      map((answer) => {
        if (answer === null) throw new RefusedError('The call for automatic top-ups was not sent');
        return answer;
      }),
    );
  }
}

function toNewSetup({ receiver, setup, rule }: AutoPaymentOrder): Change {
  return {
    method: HttpMethod.POST,
    request: { url: AUTO_PAYMENT, body: { ...setup, rules: [rule] }, phone: receiver },
    operation: StatisticOperation.AUTO_PAYMENT_CREATE,
    rule,
    receiver,
  };
}

function toChange({ receiver, setup, rule, selected }: AutoPaymentOrder, existing: AutoPaymentParam): Change {
  const changed =
    (selected && existing.rules.find(({ id }) => id === selected.rule.id)) ?? findEqual(existing.rules, rule);
  const rules = changed
    ? existing.rules
        .map(withoutTexts)
        .map((stored) => (stored.id === changed.id ? mergeRule(stored, rule) : stored))
    : [...existing.rules, rule];
  return {
    method: HttpMethod.PUT,
    request: {
      url: AUTO_PAYMENT,
      params: { ...mergeSetup(existing, setup), rules },
      phone: receiver,
    },
    operation: selected ? StatisticOperation.AUTO_PAYMENT_UPDATE : StatisticOperation.AUTO_PAYMENT_CREATE,
    rule: selected?.rule ?? rule,
    receiver,
  };
}
