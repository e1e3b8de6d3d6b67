import { Service, inject } from '@angular/core';
import { Observable, defer, of, tap } from 'rxjs';
import { StorageService } from '../../core/storage/storage.service';
import { StorageKey } from '../../core/tables/storage-key';
import { APPLE_PAY, ApplePayResult, ApplePayStatus } from '../../device/plugins/apple-pay';

/** The name of the receiver on the wallet's sheet. */
const PAYEE = 'Tarnello';

/** The wallet of iPhones. */
@Service()
export class ApplePayService {
  private readonly storage = inject(StorageService);
  private readonly wallet = inject(APPLE_PAY);

  /** Asks the phone once per sign-in. */
  getPaymentAvailability(): Observable<ApplePayStatus> {
    return defer(() => {
      const known = this.storage.get<ApplePayStatus>(StorageKey.PLATFORM_PAYMENT_AVAILABILITY);
      if (known) return of(known);
      return defer(() => this.wallet.getPaymentStatus()).pipe(
        tap((answer) => this.storage.set(StorageKey.PLATFORM_PAYMENT_AVAILABILITY, answer)),
      );
    });
  }

  /** Shows the wallet's sheet; fails when the payer closes it. */
  handlePaymentRequest(amount: string | number): Observable<ApplePayResult> {
    return defer(() => this.wallet.makePaymentRequest({ label: PAYEE, amount }));
  }
}
