import { Service, inject } from '@angular/core';
import { Observable, catchError, defer, map, of, take, tap, throwError } from 'rxjs';
import { StatisticService } from '../../core/account/statistic.service';
import { afterDone } from '../../core/common/after-done';
import { Environment } from '../../core/common/environment';
import { readFailure } from '../../core/common/failure-reader';
import { phoneWithCountryCode } from '../../core/common/phone-number';
import { MwFailure } from '../../core/middleware/mw-request';
import { TransporterService } from '../../core/middleware/transporter.service';
import { SessionService } from '../../core/session/session.service';
import { ChannelId, HttpMethod } from '../../core/tables/http';
import { MwProfile } from '../../core/tables/mw-profile';
import { StatisticOperation } from '../../core/tables/statistic-operation';
import { MoneyTransferEvent } from '../../device/analytics/tables/payments-event';
import { BRIDGE } from '../../device/plugins/bridge';
import { MoneyTransferAction } from '../tables/money-transfer';
import { MoneyTransferAnalyticsService } from './money-transfer-analytics.service';
import { MoneyTransferDataService } from './money-transfer-data.service';

const TRANSFERS = `${Environment.rkUrl}/prepaybalance/tmf-api/prepayBalanceManagement/v4/transferBalance`;
const LOGGED_LENGTH = 99;

/** Sends transfers the way the keypad does: a first command names receiver and amount, a second one the code of the SMS. */
@Service()
export class MoneyTransferApiService {
  private readonly analytics = inject(MoneyTransferAnalyticsService);
  private readonly bridge = inject(BRIDGE);
  private readonly data = inject(MoneyTransferDataService);
  private readonly session = inject(SessionService);
  private readonly statistic = inject(StatisticService);
  private readonly transporter = inject(TransporterService);

  /**
   * Without a code it starts the transfer; "RESEND" asks for another code. Null when the operator has refused: the data
   * hold the reason then. Fails when the answer is not known.
   */
  sendRequest(code?: string): Observable<unknown> {
    return defer(() => {
      this.data.clearRequestData();
      const { account, amount } = this.data;
      return this.transporter
        .of(HttpMethod.POST, {
          url: TRANSFERS,
          headers: {},
          body: {
            reason: code ? `*150*${code}#` : `*150*0${account}*${amount}#`,
            channel: { id: this.bridge.platform === 'ios' ? MwProfile.MYTL_IOS : MwProfile.MYTL_ANDROID },
            logicalResource: { id: phoneWithCountryCode(this.session.getParentSession()) },
            usageType: 'monetary',
          },
          isParentRequest: true,
        })
        .pipe(
          take(1),
          map((answer) => {
            // nothing is sent by a call that has not left
            if (answer === null) throw Object.assign(new Error('The transfer was not sent'), notSent);
            return answer;
          }),
          tap((answer) => this.accept(answer, code)),
          catchError((failure: unknown) => this.refuse(failure)),
          afterDone(() => this.report(code, amount)),
        );
    });
  }

  private accept(answer: unknown, code?: string): void {
    this.data.response = answer;
    const { RESEND } = MoneyTransferAction;
    this.analytics.logEvent(MoneyTransferEvent.TRANSFER_SUCCESS, {
      error_code: code === RESEND ? RESEND : undefined,
    });
  }

  private refuse(failure: unknown): Observable<null> {
    const { status, body } = readFailure(failure);
    if (status !== 400) return throwError(() => failure);
    const reason = body['error_description'];
    // a refusal stays one, also when nobody can read it
    const error = { error_description: typeof reason === 'string' ? reason : '' };
    this.data.error = error;
    this.analytics.logEvent(MoneyTransferEvent.TRANSFER_ERROR, {
      error_code: error.error_description.slice(0, LOGGED_LENGTH),
    });
    return of(null);
  }

  private report(code: string | undefined, amount: number): Observable<boolean> {
    const isOrder = !!code && code !== MoneyTransferAction.RESEND;
    return this.statistic.set([
      {
        operationId: isOrder
          ? StatisticOperation.MONEY_TRANSFER_RESUME
          : StatisticOperation.MONEY_TRANSFER_INITIATE,
        imei: Environment.version,
        pageId: ChannelId.CHANNEL_ID,
        serviceCode: this.data.error?.error_description ?? '',
        status: this.data.response ? 'Success' : 'Error',
        uuid: String(amount),
      },
    ]);
  }
}

const notSent: MwFailure = { status: 400 };
