import { inject } from '@angular/core';
import { Observable, filter } from 'rxjs';
import { PaymentCard, PaymentSourceType } from '../../core/tables/payment';
import { NetworkService } from '../../device/network.service';
import { NetworkStatus } from '../../device/tables/network';

/** Emits when the phone is online again and shows no saved card: there may be some that could not be read. */
export function injectMissingCards(shown: () => readonly PaymentCard[]): Observable<unknown> {
  return inject(NetworkService)
    .getDisconnectionState()
    .pipe(
      filter((state) => state === NetworkStatus.CONNECTED),
      filter(() => shown().every(({ type }) => type !== PaymentSourceType.TOKENIZED)),
    );
}
