import { Injector, Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { EMPTY, catchError, filter, mergeMap, timer } from 'rxjs';
import { MessengerService } from '../core/bus/messenger.service';
import { TokenService } from '../core/session/token.service';
import { ResultState } from '../core/tables/process';
import { AnalyticsService } from '../device/analytics/analytics.service';
import { AnalyticsUserProperty } from '../device/analytics/tables/analytics-property';
import { UtmAnalyticsService } from '../device/analytics/utm-analytics.service';
import { NetworkService } from '../device/network.service';
import { PushNotificationService } from '../device/notifications/push-notification.service';
import { BRIDGE } from '../device/plugins/bridge';
import { NetworkStatus } from '../device/tables/network';
import { DRAWER_MODULE_LOADERS } from '../kit/drawer/module-drawer-injector.service';
import { NetworkIssueIcon, NetworkSuccessIcon } from '../kit/icons/first-icons';
import { IconRegistry } from '../kit/icons/icon-registry';

const CAMPAIGN_TAGS_DELAY = 3000;
/** Milliseconds to wait, so that the first page comes first and the files are there when somebody taps. */
const IDLE = 500;

/** The steps of the start that the first screen doesn't wait for: network notices, push tokens and analytics. */
@Service()
export class LateStartService {
  private readonly analytics = inject(AnalyticsService);
  private readonly bridge = inject(BRIDGE);
  private readonly icons = inject(IconRegistry);
  private readonly injector = inject(Injector);
  private readonly messenger = inject(MessengerService);
  private readonly network = inject(NetworkService);
  private readonly push = inject(PushNotificationService);
  private readonly tokens = inject(TokenService);
  private readonly translate = inject(TranslateService);
  private readonly utm = inject(UtmAnalyticsService);

  start(): void {
    this.showNetworkState();
    this.followPush();
    this.startAnalytics();
    if (!this.tokens.isParentTokenExist) return;
    if (this.bridge.isPhone) void this.askWallet();
    this.prepareTopUp();
  }

  private showNetworkState(): void {
    this.icons.registerIcon([NetworkSuccessIcon, NetworkIssueIcon]);
    this.network.getDisconnectionState().subscribe((state) => {
      const isLost = state === NetworkStatus.DISCONNECTED;
      this.messenger.setMessageView(
        this.translate.instant(state),
        isLost ? NetworkIssueIcon.name : NetworkSuccessIcon.name,
        isLost ? ResultState.ERROR : ResultState.SUCCESS,
      );
    });
  }

  private followPush(): void {
    this.push.pushState$
      .pipe(
        filter((state) => !!state?.operation && !!state.token),
        mergeMap((state) =>
          state ? this.push.savePushIdMW(state.operation, state.token).pipe(catchError(() => EMPTY)) : EMPTY,
        ),
      )
      .subscribe();
  }

  /** Loads the top-up ahead: people who run out of money are in a hurry, and often on a bad network. */
  private prepareTopUp(): void {
    timer(IDLE)
      .pipe(
        mergeMap(() => this.injector.get(DRAWER_MODULE_LOADERS).refill?.() ?? EMPTY),
        catchError(() => EMPTY),
      )
      .subscribe();
  }

  /** Asks ahead whether the phone's wallet can pay, so that the top-up knows it at once. */
  private async askWallet(): Promise<void> {
    const { PhoneWalletService } = await import('../payments/services/phone-wallet.service');
    this.injector.get(PhoneWalletService).isReady().subscribe();
  }

  private startAnalytics(): void {
    this.analytics.setEnabled(true);
    this.analytics.routerListener();
    this.network
      .getNetworkType()
      .pipe(mergeMap((type) => this.analytics.setUserProperty(AnalyticsUserProperty.NETWORK_TYPE, type)))
      .subscribe();
    timer(CAMPAIGN_TAGS_DELAY)
      .pipe(mergeMap(() => this.utm.setUserProperties()))
      .subscribe();
  }
}
