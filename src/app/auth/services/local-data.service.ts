import { Service, inject } from '@angular/core';
import { Observable, catchError, defer, from, lastValueFrom, map, of, timeout } from 'rxjs';
import { ChatStoreService } from '../../core/bus/chat-store.service';
import { TokenService } from '../../core/session/token.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { DbService } from '../../core/storage/db.service';
import { StorageService } from '../../core/storage/storage.service';
import { StorageKey } from '../../core/tables/storage-key';
import { LocalNotificationService } from '../../device/notifications/local-notification.service';
import { PushNotificationService } from '../../device/notifications/push-notification.service';
import { WidgetsService } from '../../device/widgets/widgets.service';

/** Milliseconds to wait for the phone's own stores. What takes longer is deleted by the next run. */
const PATIENCE = 3000;
/** The pictures of numbers stay in the cache, to show at once when their owner signs in again. */
const PICTURES = '.avatar';

/** What is still to be deleted: all data, or only the cache, which another tab may have kept open. */
const [ALL, CACHE] = ['all', 'cache'];

/** What the phone holds of the subscriber who is signed in. */
@Service()
export class LocalDataService {
  private readonly catalog = inject(CatalogService);
  private readonly chat = inject(ChatStoreService);
  private readonly db = inject(DbService);
  private readonly notifications = inject(LocalNotificationService);
  private readonly push = inject(PushNotificationService);
  private readonly storage = inject(StorageService);
  private readonly tokens = inject(TokenService);
  private readonly widgets = inject(WidgetsService);

  /**
   * Forgets the subscriber: the storage at once, the phone's own stores before this answers. It never fails; what takes
   * too long is finished by the next run.
   */
  wipe(): Observable<void> {
    return defer(() => {
      // an open support chat has to end first, or it would store its messages again
      this.chat.ownerLeft$.next();
      this.push.unregister();
      this.widgets.logout();
      const stores = this.storage.clearStorage();
      this.storage.set(StorageKey.UNFINISHED_WIPE, ALL);
      // the operator's settings hold nothing personal, and the next sign-in needs them
      this.catalog.storeSettings();
      return from(this.empty([stores, this.cancelReminders()]));
    }).pipe(
      timeout(PATIENCE),
      catchError((error: unknown) => of(console.warn('The phone may still hold old data', error))),
      map(() => undefined),
    );
  }

  /** Deletes what the last sign-out has left behind. */
  async finishWipe(): Promise<void> {
    const left = this.storage.get(StorageKey.UNFINISHED_WIPE);
    if (!left) return;
    // if somebody has signed in since, the phone's stores hold that subscriber's data and must stay
    const isNobodys = left !== CACHE && !this.tokens.isParentTokenExist;
    await this.empty(isNobodys ? [this.storage.clearPhoneStores(), this.cancelReminders()] : []);
  }

  private async empty(others: readonly Promise<unknown>[]): Promise<void> {
    const [isCacheEmpty] = await Promise.all([lastValueFrom(this.db.deleteAllBut(PICTURES)), ...others]);
    if (isCacheEmpty) this.storage.remove(StorageKey.UNFINISHED_WIPE);
    else this.storage.set(StorageKey.UNFINISHED_WIPE, CACHE);
  }

  private cancelReminders(): Promise<unknown> {
    return lastValueFrom(this.notifications.cancelScheduledNotification());
  }
}
