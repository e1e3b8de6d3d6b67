import { Service, inject } from '@angular/core';
import { Observable, defer, from, map, of, switchMap, tap } from 'rxjs';
import type { AppUpdateInfo, AppUpdateResult } from '@capawesome/capacitor-app-update';
import { Environment } from '../core/common/environment';
import { StorageService } from '../core/storage/storage.service';
import { StorageKey } from '../core/tables/storage-key';
import { APP_UPDATE } from './plugins/app-update';
import { BRIDGE } from './plugins/bridge';

/** The numbers that the store's plugin answers with. */
const UPDATE_AVAILABLE = 2;
const OK = 0;

/** Newer versions of the app. */
@Service()
export class UpdateService {
  private readonly update = inject(APP_UPDATE);
  private readonly bridge = inject(BRIDGE);
  private readonly storage = inject(StorageService);

  isUpdateAvailable = false;
  isInAppUpdateAvailable = false;

  /** When the subscriber was last asked to update. */
  get updateTime(): Date | null {
    const moment = this.storage.get<string>(StorageKey.UPDATE_TIME);
    return moment ? new Date(moment) : null;
  }

  set updateTime(moment: Date) {
    this.storage.set(StorageKey.UPDATE_TIME, moment);
  }

  /** Whether the subscriber may be asked to update: at most once a day. */
  get isUpdateRequestAvailable(): boolean {
    const nextRequest = this.updateTime;
    if (!nextRequest) return true;
    nextRequest.setDate(nextRequest.getDate() + 1);
    return Date.now() > nextRequest.getTime();
  }

  getAppUpdateInformation(): Observable<AppUpdateInfo | null> {
    if (!this.bridge.isPhone) return of(null);
    return defer(() => this.update.getAppUpdateInfo({ country: 'UA' })).pipe(
      tap((information) => {
        this.isUpdateAvailable = information.updateAvailability === UPDATE_AVAILABLE;
        this.isInAppUpdateAvailable = information.immediateUpdateAllowed ?? false;
      }),
    );
  }

  /** Updates within the app where the store allows it, else opens the app's page in the store. */
  handleInAppUpdate(): Observable<AppUpdateResult> {
    return this.getAppUpdateInformation().pipe(
      switchMap((information) =>
        information?.immediateUpdateAllowed
          ? this.update.performImmediateUpdate()
          : from(this.update.openAppStore({ appId: Environment.iosStoreId || undefined })).pipe(
              map(() => ({ code: OK })),
            ),
      ),
    );
  }
}
