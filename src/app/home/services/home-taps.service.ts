import { Service, inject } from '@angular/core';
import { AuthService } from '../../auth/services/auth.service';
import { RefillService } from '../../core/account/refill.service';
import { SplashService } from '../../core/account/splash.service';
import { SharedService } from '../../core/bus/shared.service';
import { ErrorToasterService } from '../../core/middleware/error-toaster.service';
import { WordingService } from '../../core/settings/wording.service';
import { CounterZoneGroup } from '../../core/tables/counters';
import { LinkKey } from '../../core/tables/link-key';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { CountersEvent } from '../../device/analytics/tables/home-event';
import { PushNotificationService } from '../../device/notifications/push-notification.service';

/** What taps on the dashboard's blocks do. */
@Service()
export class HomeTapsService {
  private readonly analytics = inject(AnalyticsService);
  private readonly auth = inject(AuthService);
  private readonly errors = inject(ErrorToasterService);
  private readonly push = inject(PushNotificationService);
  private readonly refill = inject(RefillService);
  private readonly shared = inject(SharedService);
  private readonly splash = inject(SplashService);
  private readonly wording = inject(WordingService);

  readonly isTopUpOpening = this.refill.isOpening.asReadonly();

  handleTopUp(): void {
    this.refill.setTopUpState();
  }

  /** Signs the owner out behind the splash, with which the app starts anew. */
  handleLogout(): void {
    this.splash.setSplashAnimationState(true);
    this.push.removeAllListeners();
    this.auth.logout().subscribe({
      error: (failure: unknown) => {
        this.splash.setSplashAnimationState(false);
        this.errors.explain(failure, this.wording.getWording(LinkKey.MW_SERVER_ERROR).link);
      },
    });
  }

  /** `SharedService.otherSessionsEnded$` tells how it went. */
  handleKillSessions(): void {
    this.shared.setEndSession();
  }

  /** Whether the zones can be sorted: one alone has no order. */
  handleOpenCountersSorting(zones: readonly CounterZoneGroup[] | null): boolean {
    if (!zones || zones.length < 2) return false;
    this.analytics.logEvent(CountersEvent.SORT_OPEN);
    return true;
  }
}
