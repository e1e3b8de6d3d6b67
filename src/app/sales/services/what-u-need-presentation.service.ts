import { Service, inject } from '@angular/core';
import { NavController } from '@ionic/angular/common';
import { Observable, catchError, map, of, switchMap, tap } from 'rxjs';
import { ModalRole } from '../../core/tables/modal-role';
import { Routes } from '../../core/tables/routes';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { NewSaleEvent } from '../../device/analytics/tables/sales-event';
import { PushNotificationService } from '../../device/notifications/push-notification.service';
import { DiiaAppService } from '../../verification/services/diia-app.service';
import { SimType } from '../tables/product-order';
import { NewSaleModalService } from './new-sale-modal.service';
import { NewSalePresentationService } from './new-sale-presentation.service';
import { NewSaleWUNConfigService } from './new-sale-wun-config.service';
import { WhatUNeedConfig } from './what-u-need';

const GRANTED = 'granted';
const NEVER_ASKED = 'prompt';

/** The first page of a sale: what it takes, and the way on. */
@Service()
export class WhatUNeedPresentationService {
  private readonly analytics = inject(AnalyticsService);
  private readonly configs = inject(NewSaleWUNConfigService);
  private readonly diia = inject(DiiaAppService);
  private readonly modals = inject(NewSaleModalService);
  private readonly navigation = inject(NavController);
  private readonly push = inject(PushNotificationService);
  private readonly sale = inject(NewSalePresentationService);

  /** As it stands now: a plan may have been chosen meanwhile. */
  get config(): WhatUNeedConfig {
    return this.configs.config;
  }

  /** Asks once whether the buyer may be reminded, and leads on whatever the phone answers. */
  handleSubmission(): Observable<unknown> {
    return this.push.checkPushNotificationPermissions().pipe(
      catchError(() => of('')),
      switchMap((permission) => (permission === NEVER_ASKED ? this.askForReminders() : of(null))),
      tap((isAllowed) => {
        if (isAllowed === undefined) return;
        this.logEvent(NewSaleEvent.RULES_NEXT);
        void this.navigation.navigateForward(Routes.connections.pages.newSale.url);
        if (isAllowed !== null) this.modals.handleNotificationToaster(isAllowed);
      }),
    );
  }

  handleInstallDiia(): void {
    this.logEvent(NewSaleEvent.RULES_DIIA);
    this.diia.openDiia().subscribe();
  }

  logEvent(name: string): void {
    this.analytics.logEvent(name, { initializer: this.sale.initializer, index: SimType.DEFAULT });
  }

  /** Undefined when the question was closed. */
  private askForReminders(): Observable<boolean | undefined> {
    return this.modals.handlePushNotificationPermissionModal().pipe(
      switchMap((answer) => {
        if (answer?.event !== ModalRole.SUBMIT) return of(undefined);
        return this.push.getPushNotificationPermissions().pipe(
          switchMap(() => this.push.checkPushNotificationPermissions()),
          map((permission) => permission === GRANTED),
          catchError(() => of(false)),
        );
      }),
    );
  }
}
