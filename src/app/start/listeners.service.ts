/*
 * Wires app-wide streams to the services that react to them: ended sessions, network changes, the
 * app going aside, failed navigation, orders without a known end and scrolling. One call of
 * start() makes all the subscriptions, and nothing here ends them. Work left over from an earlier
 * run is found through keys in the storage, which finishLastSession and awaitContract read once.
 * Services that are seldom needed are imported on demand and then taken from the injector. Where a
 * failure is caught inside an inner stream, the outer one stays alive for the next event.
 */
import { DOCUMENT, Injector, Service, inject } from '@angular/core';
import { NavigationError, Router } from '@angular/router';
import {
  EMPTY,
  catchError,
  distinctUntilChanged,
  exhaustMap,
  filter,
  from,
  map,
  merge,
  mergeMap,
  of,
  switchMap,
  take,
  tap,
} from 'rxjs';
import { AuthService } from '../auth/services/auth.service';
import { SplashService } from '../core/account/splash.service';
import { StatisticService } from '../core/account/statistic.service';
import { SharedService } from '../core/bus/shared.service';
import { Environment } from '../core/common/environment';
import { ErrorHandlerService } from '../core/middleware/error-handler.service';
import { ErrorToasterService } from '../core/middleware/error-toaster.service';
import { OpenOrdersService } from '../core/orders/open-orders.service';
import { SessionService } from '../core/session/session.service';
import { TokenService } from '../core/session/token.service';
import { AdmissionService } from '../core/settings/admission.service';
import { CatalogService } from '../core/settings/catalog.service';
import { OwnWordingsService } from '../core/settings/own-wordings.service';
import { WordingService } from '../core/settings/wording.service';
import { StorageService } from '../core/storage/storage.service';
import { ChannelId } from '../core/tables/http';
import { LinkKey } from '../core/tables/link-key';
import { SettingKey } from '../core/tables/setting-key';
import { StatisticOperation } from '../core/tables/statistic-operation';
import { StorageKey } from '../core/tables/storage-key';
import { AnalyticsService } from '../device/analytics/analytics.service';
import { EvamFacadeService } from '../device/analytics/evam-facade.service';
import { ThemeService } from '../device/appearance/theme.service';
import { DynamicIconService } from '../device/dynamic-icon.service';
import { NavigatorService } from '../device/links/navigator.service';
import { RedirectionService } from '../device/links/redirection.service';
import { NetworkService } from '../device/network.service';
import { NewStartService } from '../device/new-start.service';
import { LocalNotificationService } from '../device/notifications/local-notification.service';
import { PushNotificationService } from '../device/notifications/push-notification.service';
import { APP } from '../device/plugins/app';
import { BRIDGE } from '../device/plugins/bridge';
import { STATUS_BAR } from '../device/plugins/status-bar';
import { NetworkStatus } from '../device/tables/network';
import { WidgetsService } from '../device/widgets/widgets.service';
import { FocusKeeperService } from '../kit/focus/focus-keeper.service';
import { followMouse } from '../kit/gesture/mouse';
import { askForMissingPictures, replaceMissingPictures } from '../kit/image/missing-pictures';
import { NumberPurchaseService } from '../sales/services/begin/number-purchase.service';
import { CatalogRetryService } from './catalog-retry.service';
import { OtherTabsService } from './other-tabs.service';

/** What the app listens to for its whole run, from the moment when the first screen is on its way. */
@Service()
export class ListenersService {
  private readonly admission = inject(AdmissionService);
  private readonly analytics = inject(AnalyticsService);
  private readonly app = inject(APP);
  private readonly auth = inject(AuthService);
  private readonly bridge = inject(BRIDGE);
  private readonly campaigns = inject(EvamFacadeService);
  private readonly catalog = inject(CatalogService);
  private readonly catalogRetry = inject(CatalogRetryService);
  private readonly document = inject(DOCUMENT);
  private readonly errors = inject(ErrorHandlerService);
  private readonly focus = inject(FocusKeeperService);
  private readonly icon = inject(DynamicIconService);
  private readonly injector = inject(Injector);
  private readonly navigator = inject(NavigatorService);
  private readonly network = inject(NetworkService);
  private readonly newStart = inject(NewStartService);
  private readonly openOrders = inject(OpenOrdersService);
  private readonly otherTabs = inject(OtherTabsService);
  private readonly ownWordings = inject(OwnWordingsService);
  private readonly purchase = inject(NumberPurchaseService);
  private readonly push = inject(PushNotificationService);
  private readonly redirection = inject(RedirectionService);
  private readonly reminders = inject(LocalNotificationService);
  private readonly router = inject(Router);
  private readonly session = inject(SessionService);
  private readonly shared = inject(SharedService);
  private readonly splash = inject(SplashService);
  private readonly statistic = inject(StatisticService);
  private readonly statusBar = inject(STATUS_BAR);
  private readonly storage = inject(StorageService);
  private readonly theme = inject(ThemeService);
  private readonly toaster = inject(ErrorToasterService);
  private readonly tokens = inject(TokenService);
  private readonly widgets = inject(WidgetsService);
  private readonly wording = inject(WordingService);
  /**
   * Kept by changeState and read by dressIcon, which may run much later, when the catalogue has
   * loaded and the app may be in use again.
   */
  private isAside = false;

  /**
   * Meant for one call per run: the subscriptions have no teardown, so a second call would, for
   * example, report the same website redirection twice.
   */
  start(): void {
    this.followPictures();
    this.focus.start();
    followMouse(this.document);
    this.endSessions();
    this.finishLastSession();
    this.ownWordings.start();
    this.awaitContract();
    this.catalogRetry.start();
    this.explainMissingPages();
    // Only a browser has several tabs on one storage, so a phone has no use for this watch.
    if (!this.bridge.isPhone) this.otherTabs.start();
    this.push.handlePushNotificationActionPerformed();
    this.reminders.listenNotifications();
    this.redirection.startListener();
    this.widgets.setLanguage();
    // The catch sits on the inner stream, so an event that fails is dropped alone. On the outer
    // stream it would end the forwarding of all later events.
    this.analytics.event$
      .pipe(mergeMap((event) => this.campaigns.handleEvent(event).pipe(catchError(() => EMPTY))))
      .subscribe();
    // Registration is asynchronous and may fail. The app then runs on, but changeState is not
    // called, so neither the admission check nor the change of icon takes place.
    this.app
      .addListener('appStateChange', ({ isActive }) => this.changeState(isActive))
      .catch((error: unknown) => console.warn('The app does not hear when it is put aside', error));
    this.followOrders();
    this.reportWebsiteRedirections();
    if (this.bridge.platform === 'ios') this.hideStatusBarOnScroll();
  }

  /** Shows a placeholder for pictures that cannot load, and loads them again when the phone is online. */
  private followPictures(): void {
    // The placeholders must be in place first, as the subscription below only asks again for
    // pictures when the network state becomes CONNECTED.
    replaceMissingPictures(this.document);
    this.network
      .getDisconnectionState()
      .pipe(filter((state) => state === NetworkStatus.CONNECTED))
      .subscribe(() => askForMissingPictures(this.document));
  }

  /**
   * Handles two separate signals: logout$ ends the session on this phone, while getEndSession ends
   * the other sessions and reports back whether that worked.
   */
  private endSessions(): void {
    this.errors.logout$
      .pipe(
        // several requests are refused at the same time, but the session ends only once
        exhaustMap(({ page, reason }) => {
          // The splash covers the screen before the logout begins, so that the old data is out of
          // sight while it is being deleted.
          this.splash.setSplashAnimationState(true);
          return this.auth.logout(page, reason).pipe(
            catchError((error: unknown) => {
              console.warn('The phone may still hold old data', error);
              // the code that ends a session could not be loaded: the next run has to finish the deletion
              void this.storage.clearStorage();
              // finishLastSession reads this key at the next start and completes the deletion
              // through LocalDataService. Without it a failed logout would leave no trace.
              this.storage.set(StorageKey.UNFINISHED_WIPE, true);
              return this.newStart.begin(page);
            }),
          );
        }),
      )
      .subscribe();
    // Success and failure both become a plain value, true or false, so whoever waits on
    // otherSessionsEnded$ gets an answer in either case, and a failure does not stop later
    // requests from being handled.
    this.shared
      .getEndSession()
      .pipe(
        mergeMap(() =>
          this.auth.handleKillAll().pipe(
            map(() => true),
            catchError(() => of(false)),
          ),
        ),
      )
      .subscribe((isDone) => this.shared.otherSessionsEnded$.next(isDone));
  }

  /**
   * Completes what a logout began in the run before: it shows the reason once, then finishes the
   * deletion if that was interrupted. The two keys are independent, so either step can happen
   * without the other.
   */
  private finishLastSession(): void {
    const reason = this.storage.get<string>(StorageKey.END_OF_SESSION_REASON);
    // Removed before it is shown, so that the same message does not come up again at the next
    // start.
    this.storage.remove(StorageKey.END_OF_SESSION_REASON);
    if (reason) this.toaster.show(reason);
    if (!this.storage.get(StorageKey.UNFINISHED_WIPE)) return;
    import('../auth/services/local-data.service')
      .then(({ LocalDataService }) => this.injector.get(LocalDataService).finishWipe())
      .catch((error: unknown) => console.warn('The phone may still hold old data', error));
  }

  /** Watches for the payment of a contract that was left unfinished, as its end may be known much later. */
  private awaitContract(): void {
    if (!this.storage.get(StorageKey.MIGRATION_RESUMPTION)) return;
    // Nothing is called on the service: getting it from the injector creates it, and that is all
    // this method needs. The import is skipped when no contract is pending, which spares other
    // starts the download.
    import('../migration/services/migration-payments.service')
      .then(({ MigrationPaymentsService }) => this.injector.get(MigrationPaymentsService))
      .catch((error: unknown) => console.warn('The contract asks for its payments by itself', error));
  }

  /** Says so when the code of a page cannot be loaded, or a tap would seem to do nothing. */
  private explainMissingPages(): void {
    // The router reports a failed lazy import as a NavigationError. The toaster receives the error
    // itself together with the link of the server error wording.
    this.router.events
      .pipe(filter((event) => event instanceof NavigationError))
      .subscribe(({ error }) =>
        this.toaster.explain(error, this.wording.getWording(LinkKey.MW_SERVER_ERROR).link),
      );
  }

  /**
   * Runs each time the app is put aside or comes back. isAside is set before anything else that
   * depends on it, and the admission check comes before setAppState, because listeners of that
   * state start loading at once.
   */
  private changeState(isActive: boolean): void {
    this.theme.setThemeManually(this.theme.theme);
    this.isAside = !isActive;
    // checked first, as the screens load new data as soon as they hear that the app is back
    if (isActive) this.admission.checkAgain();
    this.shared.setAppState({ isActive });
    // The icon's name comes with the catalogue, which may still be loading when the app is put
    // aside. If it did not load, the icon is left alone.
    if (!isActive) this.catalog.whenLoaded().subscribe((isLoaded) => isLoaded && this.dressIcon());
  }

  /** Changes the app's icon only while nobody uses the app, as the phone may close it for that. */
  private dressIcon(): void {
    // Checked again here, since the wait for the catalogue may have outlasted the pause: someone
    // who leaves and returns before it has loaded keeps the app open and the icon unchanged.
    if (!this.isAside) return;
    const name = this.catalog.settings()[SettingKey.ICON_NAME];
    // A missing or empty name brings back the default icon, so clearing the setting is enough to
    // undo a special one.
    const dressed = name ? this.icon.changeAppIcon(String(name)) : this.icon.resetAppIconToDefault();
    dressed.catch((error: unknown) => console.warn('The icon stays as it is', error));
  }

  /**
   * Follows orders whose end was not known when the app was last closed. The owner's orders wait until the
   * owner has signed in and passed the PIN.
   */
  private followOrders(): void {
    // Four occasions to look again: the navigator is ready for the first time, another account is
    // selected, the app comes back, or the network returns. The last filter lets guests through at
    // any time, but holds back an owner until the navigator is ready. The merge is cold, so each
    // of the two subscriptions below runs it separately, adopt() included.
    const occasions$ = merge(
      this.navigator.ready$.pipe(
        take(1),
        tap(() => this.openOrders.adopt()),
      ),
      this.session.selectedAccount$,
      this.shared.getAppState().pipe(filter(({ isActive }) => isActive)),
      this.network.getDisconnectionState().pipe(filter((state) => state === NetworkStatus.CONNECTED)),
    ).pipe(filter(() => this.navigator.isReady || !this.tokens.isParentTokenExist));
    // adopt() has already run when the list is checked, so orders taken over at that moment count
    // too. With an empty list the ledger's code is not fetched. A failed import yields nothing,
    // and the next occasion tries again.
    occasions$
      .pipe(
        filter(() => this.openOrders.list().length > 0),
        switchMap(() => from(import('../core/orders/order-ledger.service')).pipe(catchError(() => EMPTY))),
      )
      .subscribe(({ OrderLedgerService }) => this.injector.get(OrderLedgerService).resume());
    // a number may have been paid for since: its order then still has to be sent, or was cancelled
    occasions$
      .pipe(
        filter(() => this.purchase.isPaidFor),
        switchMap(() =>
          from(import('../sales/services/pay/new-sale-payment-follower.service')).pipe(
            catchError(() => EMPTY),
          ),
        ),
      )
      .subscribe((file) => this.injector.get(file.NewSalePaymentFollowerService).follow(0));
  }

  /**
   * The parameters are read by position: the second must be 'website', the first becomes the
   * status and the third the uuid, with empty text for missing ones. The imei field carries the
   * app's version without its last two characters, so '4.10.0' would be sent as '4.10'. A newer
   * redirection cancels a report that is still under way.
   */
  private reportWebsiteRedirections(): void {
    this.shared
      .getWebsiteRedirection()
      .pipe(
        filter((redirection) => redirection?.params?.[1] === 'website'),
        switchMap((redirection) =>
          this.statistic.set([
            {
              pageId: ChannelId.CHANNEL_ID_WEB,
              operationId: StatisticOperation.WEBSITE_REDIRECT,
              serviceCode: redirection?.baseUrl,
              status: redirection?.params?.[0] ?? '',
              imei: Environment.version.slice(0, -2),
              uuid: redirection?.params?.[2] ?? '',
            },
          ]),
        ),
      )
      .subscribe();
  }

  /**
   * Turns scroll positions into a yes or no and acts only when that changes: 0, 12, 40, 0 gives
   * show, hide, show, with no second call for 40. Positions that arrive while the address lacks
   * 'home' are ignored.
   */
  private hideStatusBarOnScroll(): void {
    this.shared
      .getScrollPosition()
      .pipe(
        filter(() => this.router.url.includes('home')),
        map((position) => position > 0),
        distinctUntilChanged(),
      )
      .subscribe((isScrolled) => {
        const change = isScrolled ? this.statusBar.hide() : this.statusBar.show();
        // A refusal by the status bar changes nothing else, and the catch keeps it from surfacing
        // as an unhandled rejection.
        change.catch(() => undefined);
      });
  }
}
