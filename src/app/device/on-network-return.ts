import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { distinctUntilChanged, filter, skip } from 'rxjs';
import { NetworkService } from './network.service';

/** For what is missing for want of a connection: acts each time when there is one again, as long as the component lives. */
export function onNetworkReturn(act: () => void): void {
  inject(NetworkService)
    .isNetworkConnected$.pipe(distinctUntilChanged(), skip(1), filter(Boolean), takeUntilDestroyed())
    .subscribe(() => act());
}
