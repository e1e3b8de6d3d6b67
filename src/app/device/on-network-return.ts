import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { distinctUntilChanged, filter, skip } from 'rxjs';
import { NetworkService } from './network.service';

/**
 * Runs `act` each time the phone is online again, for as long as the component lives. For data that is
 * missing because there was no connection.
 */
export function onNetworkReturn(act: () => void): void {
  inject(NetworkService)
    .isNetworkConnected$.pipe(distinctUntilChanged(), skip(1), filter(Boolean), takeUntilDestroyed())
    .subscribe(() => act());
}
