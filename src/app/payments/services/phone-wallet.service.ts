import { Service, inject } from '@angular/core';
import { Observable, catchError, defer, map, of, timeout } from 'rxjs';
import { MINUTE_MS } from '../../core/common/times';
import { PaymentCard, PaymentMethodType, PaymentSourceType } from '../../core/tables/payment';
import { BRIDGE } from '../../device/plugins/bridge';
import { ApplePayService } from './apple-pay.service';
import { GPayService } from './g-pay.service';
import { PaymentEncodingTokenService } from './payment-encoding-token.service';

/** The phone has no wallet that could open its sheet. */
export class MissingWalletError extends Error {
  /** Holds the key of the text, as a refusal of the operator does. */
  readonly error: { readonly code: string };

  constructor(isPhone: boolean) {
    super();
    this.error = { code: isPhone ? 'walletMissing' : 'walletNeedsPhone' };
  }
}

/** Milliseconds to wait for the wallet. One that never answers must not prevent later payments. */
const PATIENCE = 5 * MINUTE_MS;

/** The wallet of this phone, from Apple or Google. */
@Service()
export class PhoneWalletService {
  private readonly applePay = inject(ApplePayService);
  private readonly bridge = inject(BRIDGE);
  private readonly encoding = inject(PaymentEncodingTokenService);
  private readonly googlePay = inject(GPayService);

  private readonly isApple = this.bridge.platform === 'ios';

  /** The wallet's entry among the payment methods. */
  readonly card: PaymentCard = {
    type: this.isApple ? PaymentSourceType.APPLE_PAY : PaymentSourceType.GOOGLE_PAY,
    purchaseType: this.isApple ? PaymentMethodType.APPLE_PAY : PaymentMethodType.G_PAY,
    name: this.isApple ? PaymentSourceType.APPLE_PAY : PaymentSourceType.GOOGLE_PAY,
    lastFourDigits: '',
    token: '',
  };

  /** Whether the wallet can pay. False if it does not answer. */
  isReady(): Observable<boolean> {
    const isReady$: Observable<boolean> = this.isApple
      ? this.applePay
          .getPaymentAvailability()
          .pipe(map(({ success, canMakePayments }) => !!(success || canMakePayments)))
      : this.googlePay.isReadyToPay().pipe(map((answer) => !!answer?.success));
    return isReady$.pipe(catchError(() => of(false)));
  }

  /**
   * Opens the wallet's sheet, and emits the token to pay with. Fails if the payer does not confirm, and with
   * a `MissingWalletError` without a wallet. For repeated payments Android shows another receiver.
   */
  confirm(amount: string | number, isRepeated = false): Observable<string> {
    return defer(() => (this.isApple ? this.askApple(amount) : this.askGoogle(amount, isRepeated))).pipe(
      catchError((failure: unknown) =>
        this.isReady().pipe(
          map((isReady) => {
            throw isReady ? failure : new MissingWalletError(this.bridge.isPhone);
          }),
        ),
      ),
      timeout({ first: PATIENCE }),
    );
  }

  private askApple(amount: string | number): Observable<string> {
    return this.applePay
      .handlePaymentRequest(amount)
      .pipe(
        map(({ success, paymentInfo, token }) =>
          this.encoding.encodedTransactionToken(success ? paymentInfo : token),
        ),
      );
  }

  private askGoogle(amount: string | number, isRepeated: boolean): Observable<string> {
    return this.googlePay.requestPayment(amount, isRepeated ? 'true' : undefined).pipe(
      map((answer) => {
        if (!answer?.success) throw answer?.error ?? new Error('The wallet has not paid');
        return this.encoding.encodedTransactionToken(answer.paymentInfo);
      }),
    );
  }
}
