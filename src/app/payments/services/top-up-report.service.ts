import { Service, inject } from '@angular/core';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular/common';
import { SharedService } from '../../core/bus/shared.service';
import { SessionService } from '../../core/session/session.service';
import { Routes } from '../../core/tables/routes';
import { TopUpEvent } from '../../device/analytics/tables/payments-event';
import { PackageActionsService } from '../../diagnostics/services/package-actions.service';
import { TopUpEventsService } from './top-up-events.service';

/** The results of one top-up drawer. */
export interface TopUpReport {
  /** The last payment has succeeded. */
  readonly isPaid: boolean;
  /** Pages show an older balance than the app knows. */
  readonly isReadAnew: boolean;
  /** Hryvnias that the number on view has got. */
  readonly received: number;
  /** An automatic top-up is offered next. */
  readonly isRepeatable: boolean;
}

/** Tells the rest of the app what came of a top-up, once its drawer is gone. */
@Service()
export class TopUpReportService {
  private readonly actions = inject(PackageActionsService);
  private readonly events = inject(TopUpEventsService);
  private readonly navigation = inject(NavController);
  private readonly router = inject(Router);
  private readonly session = inject(SessionService);
  private readonly shared = inject(SharedService);

  tell({ isPaid, isReadAnew, received, isRepeatable }: TopUpReport): void {
    if (received) {
      if (!isRepeatable) this.events.log(TopUpEvent.TOP_UP_SUCCESS_ACTION, { action: 'ok' });
      this.shared.setTopUpValue(received);
    }
    const isDiagnosed = this.router.url.includes(Routes.main.pages.eOk.url);
    if (isPaid && isDiagnosed && !this.actions.isPPMTopUpToOneOrTwoDays) {
      void this.navigation.navigateRoot(Routes.main.pages.home.url, { animationDirection: 'back' });
    }
    this.shared.setPaymentStatus(isPaid);
    // without a number this makes the home page load again
    if (isReadAnew) this.session.changeSessionTrigger$.next(null);
  }
}
