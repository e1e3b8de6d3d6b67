import { Service, inject } from '@angular/core';
import { Observable, defer, of, tap } from 'rxjs';
import { StorageService } from '../../core/storage/storage.service';
import { StorageKey } from '../../core/tables/storage-key';
import { BRIDGE } from '../../device/plugins/bridge';
import { GOOGLE_PAY, GooglePayResult } from '../../device/plugins/google-pay';

/** The wallet of Android phones. */
@Service()
export class GPayService {
  private readonly bridge = inject(BRIDGE);
  private readonly storage = inject(StorageService);
  private readonly wallet = inject(GOOGLE_PAY);

  /** Asks the phone once per sign-in; null where there is no phone. */
  isReadyToPay(): Observable<{ readonly success: boolean } | null> {
    return defer(() => {
      if (!this.bridge.isPhone) return of(null);
      const known = this.storage.get<{ success: boolean }>(StorageKey.PLATFORM_PAYMENT_AVAILABILITY);
      if (known) return of(known);
      return defer(() => this.wallet.isReadyToPay()).pipe(
        tap((answer) => this.storage.set(StorageKey.PLATFORM_PAYMENT_AVAILABILITY, answer)),
      );
    });
  }

  /** Shows the wallet's sheet; null where there is no phone. */
  requestPayment(amount: string | number, isGPayMerchantId?: string): Observable<GooglePayResult | null> {
    return defer(() =>
      this.bridge.isPhone ? this.wallet.requestPayment({ amount, isGPayMerchantId }) : of(null),
    );
  }
}
