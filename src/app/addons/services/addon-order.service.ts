/*
 * Sends an add-on to the flow that fits it: submit tests the cases in a fixed order and the first
 * match wins. Flows, links and package steps map their outcome to false, while a real order goes
 * through change, which passes on isOrdered from AddonChangeService. The eSIM path can end either
 * way, as it may lead to the page of an open order instead. Errors are not caught here, so they
 * reach the subscriber.
 */
import { Service, inject } from '@angular/core';
import { NavController } from '@ionic/angular/common';
import { Observable, map, of, switchMap, tap } from 'rxjs';
import { ESimMemoryService } from '../../core/account/e-sim-memory.service';
import { OperationServiceGroup, QualificationItemType, ServiceCode } from '../../core/tables/addon';
import { AddonItem } from '../../core/tables/addon-item';
import { Routes } from '../../core/tables/routes';
import { StorageKey } from '../../core/tables/storage-key';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { AddonsEvent } from '../../device/analytics/tables/addons-event';
import { EsimEvent } from '../../device/analytics/tables/sim-event';
import { BrowserService } from '../../device/browser.service';
import { NetworkService } from '../../device/network.service';
import {
  ID_LOCAL_NOTIFICATION_E_SIM,
  LocalNotificationService,
} from '../../device/notifications/local-notification.service';
import { ConnectionType } from '../../device/tables/network';
import { AdditionalPPMService } from '../../diagnostics/services/additional-ppm.service';
import { SimChangeStartService } from '../../sim/services/sim-change-start.service';
import { isESimAddon } from '../../sim/tables/sim-product-code';
import { MoneyTransferPresentationService } from '../../transfers/services/money-transfer-presentation.service';
import { AddonChange, ServiceAdditions } from '../tables/addon-change';
import { AddonChangeService } from './addon-change.service';
import { AddonInclusionService } from './addon-inclusion.service';
import { PackageStep } from './package-step';

const { MONEY_TRANSFER, CONTENT } = OperationServiceGroup;
const eSimPage = Routes.main.pages.addons.pages.esim.url;

/** Orders an add-on, or opens the flow, app or page that it stands for. True once it is ordered. */
@Service()
export class AddonOrderService {
  private readonly analytics = inject(AnalyticsService);
  private readonly browser = inject(BrowserService);
  private readonly changes = inject(AddonChangeService);
  private readonly inclusions = inject(AddonInclusionService);
  private readonly navigation = inject(NavController);
  private readonly network = inject(NetworkService);
  private readonly notifications = inject(LocalNotificationService);
  private readonly reconnection = inject(AdditionalPPMService);
  private readonly simStart = inject(SimChangeStartService);
  private readonly eSim = inject(ESimMemoryService);
  private readonly transfers = inject(MoneyTransferPresentationService);

  submit(
    addon: AddonItem,
    additions: ServiceAdditions,
    packageStep: PackageStep | null,
  ): Observable<boolean> {
    const { id, href, hrefText, productCharacteristics } = addon;
    const isOperation = addon['@type'] === QualificationItemType.OPERATION_PRODUCT_OFFERING;
    if (id === ServiceCode.PRP_PPM) {
      this.confirm(addon);
      // handleStartFlow takes no argument, so the add-on has to be set on the service before the
      // call.
      this.reconnection.addon = addon;
      return this.reconnection.handleStartFlow().pipe(map(() => false));
    }
    if (additions.specificService === MONEY_TRANSFER) {
      this.confirm(addon);
      return this.transfers.initPhoneDirectory(addon).pipe(map(() => false));
    }
    // Stands before the link test, so that an eSIM add-on takes its own path even if it has href
    // and hrefText.
    if (isESimAddon(id)) return this.startESim(addon, additions);
    // All three conditions are needed: with href but no hrefText, the add-on falls through to the
    // cases below.
    if (href && hrefText && isOperation) return this.openLink(addon, href);
    if (additions.specificService === CONTENT) {
      // For content the target is appLink, even if the add-on has an href that was passed over
      // above.
      return this.openLink(addon, productCharacteristics['appLink'] ?? '');
    }
    // Only 'activate' and 'top-up' lead away from the order. With null or another step, such as
    // 'late' or 'night', control reaches the plain change at the end.
    if (packageStep?.step === 'activate') {
      return this.inclusions.activatePackage(addon).pipe(map(() => false));
    }
    if (packageStep?.step === 'top-up') {
      return this.inclusions.handlePayment(addon, packageStep.cost).pipe(map(() => false));
    }
    return this.change({ addon }, additions);
  }

  change(change: AddonChange, additions: Partial<ServiceAdditions>): Observable<boolean> {
    // The tap has to come before the map, which drops isESim. The navigation is not awaited, so
    // isOrdered is emitted without waiting for the page to open.
    return this.changes.change(change, additions).pipe(
      tap(({ isESim }) => isESim && void this.navigation.navigateForward(eSimPage)),
      map(({ isOrdered }) => isOrdered),
    );
  }

  /**
   * Warns subscribers without Wi-Fi: the phone loses its connection during the change. They decide
   * themselves.
   */
  private startESim(addon: AddonItem, additions: ServiceAdditions): Observable<boolean> {
    // On Wi-Fi the stream goes on at once with true. Otherwise the answer to the warning becomes
    // isRead.
    return this.network.getNetworkType().pipe(
      switchMap((type) => (type === ConnectionType.WIFI ? of(true) : this.simStart.showWarningOfNetwork())),
      switchMap((isRead) => {
        // A false answer adds one event but does not end the flow; the activation event below is
        // logged in both cases.
        if (!isRead) this.analytics.logEvent(EsimEvent.E_SIM_MODAL_CHANGE_WIFI_X);
        this.analytics.logEvent(EsimEvent.E_SIM_ACTIVATION);
        // Subscribed on its own, so the order does not wait until the reminder is cancelled.
        this.notifications.cancelScheduledNotification(ID_LOCAL_NOTIFICATION_E_SIM).subscribe();
        // An order that is open has to be finished: the old SIM may not work any more.
        if (this.eSim.get(StorageKey.E_SIM_RESERVE_ID)) {
          void this.navigation.navigateForward(eSimPage);
          return of(false);
        }
        // The spread comes first, so E_SIM replaces whatever specificService the caller gave, and
        // the caller's object stays as it was.
        return this.change({ addon }, { ...additions, specificService: OperationServiceGroup.E_SIM });
      }),
    );
  }

  private openLink(addon: AddonItem, link: string): Observable<boolean> {
    // Logged when the method is called, not when its result is subscribed to.
    this.confirm(addon);
    return this.browser.openBrowser(link).pipe(map(() => false));
  }

  private confirm({ id, name, href }: AddonItem): void {
    // The action follows href alone: a money transfer without href is logged as 'confirm'. Package
    // steps, eSIM and plain orders do not pass through here.
    this.analytics.logEvent(AddonsEvent.CONFIRM_BUTTON_ADDONS_ACTIVATION, {
      addons_name: name,
      code: id,
      action: href ? 'link' : 'confirm',
    });
  }
}
