/*
 * Turns a transfer into POST requests whose body carries a keypad command, and records how they
 * end. With a code the command holds just that code; without one it names receiver and amount.
 * Successes and refusals with status 400 go to analytics and to the statistic, while the answer or
 * failure itself passes on unchanged to the subscriber. isTransferCode draws the line, here and
 * for the transfer service, between a code that sends the money and a request for another SMS.
 */
import { Service, inject } from '@angular/core';
import { Observable, defer, take, tap } from 'rxjs';
import { StatisticService } from '../../core/account/statistic.service';
import { Environment } from '../../core/common/environment';
import { readFailure } from '../../core/common/failure-reader';
import { phoneWithCountryCode } from '../../core/common/phone-number';
import { TransporterService } from '../../core/middleware/transporter.service';
import { SessionService } from '../../core/session/session.service';
import { ChannelId, HttpMethod } from '../../core/tables/http';
import { MwProfile } from '../../core/tables/mw-profile';
import { StatisticOperation } from '../../core/tables/statistic-operation';
import { MoneyTransferEvent } from '../../device/analytics/tables/payments-event';
import { BRIDGE } from '../../device/plugins/bridge';
import { MoneyTransferAction } from '../tables/money-transfer';
import { MoneyTransferAnalyticsService } from './money-transfer-analytics.service';
import { OrderedTransfer } from './money-transfer-data.service';

const TRANSFERS = `${Environment.rkUrl}/prepaybalance/tmf-api/prepayBalanceManagement/v4/transferBalance`;
/**
 * Longest refusal text, in characters, for an analytics event; the statistic gets the full text.
 */
const LOGGED_LENGTH = 99;

/** Sends transfers the way the keypad does: a first command names receiver and amount, a second one the code of the SMS. */
@Service()
export class MoneyTransferApiService {
  private readonly analytics = inject(MoneyTransferAnalyticsService);
  private readonly bridge = inject(BRIDGE);
  private readonly session = inject(SessionService);
  private readonly statistic = inject(StatisticService);
  private readonly transporter = inject(TransporterService);

  /** Starts the transfer. The code "RESEND" asks for another code, any other one sends the money. */
  sendRequest({ account, amount }: OrderedTransfer, code?: string): Observable<Record<string, never> | null> {
    // Put off until somebody subscribes, so an order can be built before it is sent, and the
    // session's number is read at the moment of sending.
    return defer(() => {
      const owner = phoneWithCountryCode(this.session.getParentSession());
      return this.transporter.of<Record<string, never>>(HttpMethod.POST, {
        url: TRANSFERS,
        headers: {},
        body: {
          reason: code ? `*150*${code}#` : `*150*0${account}*${amount}#`,
          channel: { id: this.bridge.platform === 'ios' ? MwProfile.MYTL_IOS : MwProfile.MYTL_ANDROID },
          logicalResource: { id: owner },
          usageType: 'monetary',
        },
        isParentRequest: true,
      });
    }).pipe(
      take(1),
      tap({
        // An empty answer is no success: the transfer service takes null as a command that was not
        // sent, so nothing is recorded.
        next: (answer) => answer && this.logSuccess(amount, code),
        error: (failure: unknown) => this.logRefusal(amount, failure, code),
      }),
    );
  }

  private logSuccess(amount: number, code?: string): void {
    const { RESEND } = MoneyTransferAction;
    // error_code marks a success that merely brought another SMS; for a start or a real code it is
    // undefined and the analytics service drops it.
    this.analytics.logEvent(MoneyTransferEvent.TRANSFER_SUCCESS, {
      error_code: code === RESEND ? RESEND : undefined,
    });
    this.report(amount, code);
  }

  private logRefusal(amount: number, failure: unknown, code?: string): void {
    const { status, text } = readFailure(failure);
    // Other statuses do not show that the operator refused, so they are not recorded as a refusal.
    if (status !== 400) return;
    this.analytics.logEvent(MoneyTransferEvent.TRANSFER_ERROR, { error_code: text.slice(0, LOGGED_LENGTH) });
    this.report(amount, code, text);
  }

  private report(amount: number, code?: string, refusal?: string): void {
    // A resend counts as part of the start: "RESEND" and no code give INITIATE, "1234" gives
    // RESUME.
    const isOrder = isTransferCode(code);
    this.statistic
      .set([
        {
          operationId: isOrder
            ? StatisticOperation.MONEY_TRANSFER_RESUME
            : StatisticOperation.MONEY_TRANSFER_INITIATE,
          imei: Environment.version,
          pageId: ChannelId.CHANNEL_ID,
          serviceCode: refusal ?? '',
          status: refusal === undefined ? 'Success' : 'Error',
          uuid: String(amount),
        },
      ])
      .subscribe();
  }
}

/** Whether this is the code of an SMS, which sends the money. */
export function isTransferCode(code?: string): boolean {
  return !!code && code !== MoneyTransferAction.RESEND;
}
