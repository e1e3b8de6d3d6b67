import { Service, inject } from '@angular/core';
import { Observable, catchError, defer, from, lastValueFrom, map, of, switchMap, tap, timeout } from 'rxjs';
import { EOkService } from '../../core/account/e-ok.service';
import { PersonalAccountService } from '../../core/account/personal-account.service';
import { PinPresentationService } from '../../core/account/pin-presentation.service';
import { RefillService } from '../../core/account/refill.service';
import { RelatedPartyService } from '../../core/account/related-party.service';
import { ChatStoreService } from '../../core/bus/chat-store.service';
import { SharedService } from '../../core/bus/shared.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { DbRow } from '../../core/storage/db-entry';
import { DbService } from '../../core/storage/db.service';
import { StorageService } from '../../core/storage/storage.service';
import { ThemeService } from '../../device/appearance/theme.service';
import { LocalNotificationService } from '../../device/notifications/local-notification.service';
import { PushNotificationService } from '../../device/notifications/push-notification.service';
import { WidgetsService } from '../../device/widgets/widgets.service';

/** The phone's own stores may take their time, but they keep nobody from signing in again. */
const PATIENCE = 3000;
const PICTURE = /\.avatar/i;

/** What the phone holds of the subscriber who is signed in. */
@Service()
export class LocalDataService {
  private readonly accounts = inject(PersonalAccountService);
  private readonly catalog = inject(CatalogService);
  private readonly chat = inject(ChatStoreService);
  private readonly db = inject(DbService);
  private readonly diagnostics = inject(EOkService);
  private readonly notifications = inject(LocalNotificationService);
  private readonly pin = inject(PinPresentationService);
  private readonly push = inject(PushNotificationService);
  private readonly refill = inject(RefillService);
  private readonly relatedParty = inject(RelatedPartyService);
  private readonly shared = inject(SharedService);
  private readonly storage = inject(StorageService);
  private readonly theme = inject(ThemeService);
  private readonly widgets = inject(WidgetsService);

  /** Forgets the subscriber: the storage at once, the phone's own stores before this answers. It never fails. */
  wipe(): Observable<void> {
    return defer(() => {
      // a conversation would write into the empty storage
      this.chat.ownerLeft$.next();
      this.notifications.cancelScheduledNotification().subscribe();
      this.push.unregister();
      this.widgets.logout();
      // not bound to who waits for it: what has begun is seen through
      const stores = Promise.all([this.storage.clearStorage(), lastValueFrom(this.rebuildCache())]);
      // the operator's settings belong to nobody, and the next subscriber's calls go by them
      this.catalog.storeSettings();
      this.accounts.reset();
      this.relatedParty.resetMemory();
      this.pin.reset();
      this.diagnostics.resetEOkData(false);
      this.forgetWishes();
      this.theme.setStatusBarStyle(this.theme.isDarkTheme);
      this.theme.setLogo(this.theme.isDarkTheme);
      return from(stores);
    }).pipe(
      timeout(PATIENCE),
      catchError((error: unknown) => of(console.warn('The phone may still hold old data', error))),
      map(() => undefined),
    );
  }

  /** What was to be opened or paid, and has not been yet, is nothing for whoever signs in next. */
  private forgetWishes(): void {
    this.shared.setWebsiteRedirection(null);
    this.shared.setStoryFromPush(null);
    this.shared.setRedirectUrlData(null);
    this.shared.setProductsTabData(null);
    this.refill.clearTopUpValue();
  }

  /** The pictures of numbers stay, to be there at once when their owner comes back. */
  private rebuildCache(): Observable<void> {
    return this.db.getAllRows().pipe(
      map((rows) => rows.filter(({ key }) => PICTURE.test(key))),
      switchMap((pictures) =>
        this.db.dropTable().pipe(
          switchMap(() => this.db.createTable()),
          tap(() => pictures.forEach((picture) => this.putBack(picture))),
        ),
      ),
    );
  }

  private putBack({ key, value }: DbRow): void {
    if (!value) return;
    this.db.insert(key, value.data, undefined, value.expireTime).subscribe({ error: () => undefined });
  }
}
