/*
 * Drives the page that opens a sale: it supplies the content, reacts to taps on the plans and
 * links, and leads on to the sale itself. Taps are logged with the initializer of the sale and
 * then navigate or open something. The way on first checks the permission for notifications, may
 * ask for it, and carries the outcome as true, false, null or undefined to the one step that
 * navigates. No state is held here; whether a plan was chosen is read from the storage at each
 * tap.
 */
import { Service, inject } from '@angular/core';
import { NavController } from '@ionic/angular/common';
import { Observable, catchError, map, of, switchMap, tap } from 'rxjs';
import { TermsAndConditionsService } from '../../../core/account/terms-and-conditions.service';
import { StorageService } from '../../../core/storage/storage.service';
import { ModalRole } from '../../../core/tables/modal-role';
import { SimType } from '../../../core/tables/product-order';
import { Routes } from '../../../core/tables/routes';
import { StorageKey } from '../../../core/tables/storage-key';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { NewSaleEvent } from '../../../device/analytics/tables/sales-event';
import { PushNotificationService } from '../../../device/notifications/push-notification.service';
import { WhatUNeedAction } from '../../../shell/step-list/step-list-item';
import { TermsLinkTarget, WhatUNeedConfig, WhatUNeedView } from '../../../shell/what-u-need/what-u-need';
import { DiiaAppService } from '../../../verification/services/diia-app.service';
import { NewSaleModalService } from '../order/new-sale-modal.service';
import { NewSalePresentationService } from '../order/new-sale-presentation.service';
import { NewSaleWUNConfigService } from './new-sale-wun-config.service';

const GRANTED = 'granted';
/**
 * The one state that leads to the question. Any other state, and a failed check, goes straight on
 * to the sale.
 */
const NEVER_ASKED = 'prompt';

/** The first page of a sale: what it takes, and the way on. */
@Service()
export class WhatUNeedPresentationService implements WhatUNeedView {
  private readonly analytics = inject(AnalyticsService);
  private readonly configs = inject(NewSaleWUNConfigService);
  private readonly diia = inject(DiiaAppService);
  private readonly modals = inject(NewSaleModalService);
  private readonly navigation = inject(NavController);
  private readonly push = inject(PushNotificationService);
  private readonly sale = inject(NewSalePresentationService);
  private readonly storage = inject(StorageService);
  private readonly terms = inject(TermsAndConditionsService);

  readonly isCloseShow = false;

  get config(): WhatUNeedConfig {
    return this.configs.config;
  }

  /**
   * Other actions are ignored. The stored plan name decides whether the tap is logged as a change
   * of plan or as a first choice; the list opens in both cases.
   */
  open(action: WhatUNeedAction | undefined): void {
    if (action !== WhatUNeedAction.PLANS) return;
    const isChosen = !!this.storage.get(StorageKey.NEW_SALE_PLAN_NAME);
    this.logEvent(isChosen ? NewSaleEvent.RULES_PLANS_CHANGE : NewSaleEvent.RULES_PLANS);
    void this.navigation.navigateForward(Routes.connections.pages.availablePlans.url, {
      queryParams: { initializer: 'rules' },
    });
  }

  follow(target: string): void {
    if (target === TermsLinkTarget.DIIA) {
      this.logEvent(NewSaleEvent.RULES_DIIA);
      this.diia.openDiia().subscribe();
    }
    if (target !== TermsLinkTarget.TERMS) return;
    this.logEvent(NewSaleEvent.RULES_TERMS);
    this.terms.initUserAgreement().subscribe();
  }

  /** Asks once whether reminders may be shown, and goes on whatever the answer is. */
  next(): Observable<unknown> {
    // The later steps, navigation included, run inside the stream, so the caller has to subscribe.
    // A failed check becomes an empty text, which differs from `NEVER_ASKED`, and so does not hold
    // up the sale.
    return this.push.checkPushNotificationPermissions().pipe(
      catchError(() => of('')),
      switchMap((permission) => (permission === NEVER_ASKED ? this.askForReminders() : of(null))),
      tap((isAllowed) => {
        // Undefined means that the question ended without SUBMIT: the buyer stays on this page,
        // and nothing is logged. A further call of `next()` can ask again.
        if (isAllowed === undefined) return;
        this.logEvent(NewSaleEvent.RULES_NEXT);
        void this.navigation.navigateForward(Routes.connections.pages.newSale.url);
        // Null means that no question was asked, so there is no answer to confirm. For example,
        // 'prompt', SUBMIT and then 'granted' give true and a toaster, while a permission that is
        // already 'granted' gives null and none.
        if (isAllowed !== null) this.modals.handleNotificationToaster(isAllowed);
      }),
    );
  }

  private logEvent(name: string): void {
    this.analytics.logEvent(name, { initializer: this.sale.initializer, index: SimType.DEFAULT });
  }

  /** Asks for the permission. Undefined if the question was closed. */
  private askForReminders(): Observable<boolean | undefined> {
    return this.modals.handlePushNotificationPermissionModal().pipe(
      switchMap((answer) => {
        if (answer?.event !== ModalRole.SUBMIT) return of(undefined);
        // The outcome is read with a second check and not taken from the request. A failure in
        // either counts as a refusal, so the buyer still gets on to the sale.
        return this.push.getPushNotificationPermissions().pipe(
          switchMap(() => this.push.checkPushNotificationPermissions()),
          map((permission) => permission === GRANTED),
          catchError(() => of(false)),
        );
      }),
    );
  }
}
