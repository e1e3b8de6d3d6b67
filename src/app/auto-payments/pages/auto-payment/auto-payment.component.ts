import { Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { tap } from 'rxjs';
import { rxResource } from '../../../core/common/rx-resource';
import { WordingService } from '../../../core/settings/wording.service';
import { ToolbarType } from '../../../core/tables/appearance';
import { LinkKey } from '../../../core/tables/link-key';
import { MwProfile } from '../../../core/tables/mw-profile';
import { AutoTopUpEvent } from '../../../device/analytics/tables/payments-event';
import { RkBadgeComponent } from '../../../kit/button/rk-badge.component';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { RkCardComponent } from '../../../kit/card/rk-card.component';
import { RkEmptyPageComponent } from '../../../kit/empty-page/rk-empty-page.component';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { ChevronRightIcon } from '../../../kit/icons/kit-icons';
import { RkIconComponent } from '../../../kit/icons/rk-icon.component';
import { RkStickyWrapperComponent } from '../../../kit/layout/rk-sticky-wrapper.component';
import { FormatPhonePipe } from '../../../kit/pipes/format-phone.pipe';
import { AutoPaymentDataService } from '../../../payments/services/auto-payment-data.service';
import { AutoPaymentPresentationService } from '../../../payments/services/auto-payment-presentation.service';
import {
  AutoPaymentDrawerStep,
  AutoPaymentParam,
  AutoPaymentRule,
} from '../../../payments/tables/auto-payment';
import { ContentTechErrorComponent } from '../../../shell/content-tech-error/content-tech-error.component';
import { PageComponent } from '../../../shell/page/page.component';
import { SkeletonComponent } from '../../../shell/skeleton/skeleton.component';
import { ToolbarComponent } from '../../../shell/toolbar/toolbar.component';
import { AutoPaymentAnalyticsService } from '../../services/auto-payment-analytics.service';
import { AutoPaymentDrawerService } from '../../services/auto-payment-drawer.service';
import { AutoPaymentFacadeService } from '../../services/auto-payment-facade.service';
import { AutoPaymentStatusBadges } from './status-badges';

/** The automatic top-ups of the active number, and all that the owner has set up. */
@Component({
  selector: 'app-auto-payment',
  imports: [
    ContentTechErrorComponent,
    FormatPhonePipe,
    PageComponent,
    RkBadgeComponent,
    RkButtonComponent,
    RkCardComponent,
    RkEmptyPageComponent,
    RkIconComponent,
    RkStickyWrapperComponent,
    SkeletonComponent,
    ToolbarComponent,
    TranslatePipe,
  ],
  templateUrl: './auto-payment.component.html',
  styleUrl: './auto-payment.component.scss',
})
export class AutoPaymentComponent {
  private readonly analytics = inject(AutoPaymentAnalyticsService);
  private readonly data = inject(AutoPaymentDataService);
  private readonly drawer = inject(AutoPaymentDrawerService);
  private readonly facade = inject(AutoPaymentFacadeService);
  private readonly presentation = inject(AutoPaymentPresentationService);
  private readonly wording = inject(WordingService);

  protected readonly badges = AutoPaymentStatusBadges;
  protected readonly profile = MwProfile.AUTO_PAYMENT;
  protected readonly toolbarType = ToolbarType.ACTIONS;
  protected readonly isTechScreen = computed(() => this.presentation.isAutoPaymentTechScreen);
  protected readonly notice = computed(() =>
    this.wording.getWording(
      this.isTechScreen() ? LinkKey.AUTO_PAYMENT_TECH_SCREEN : LinkKey.AUTO_PAYMENT_NO_RULES,
    ),
  );

  /** Raised to load the rules anew; a load that still runs is dropped. */
  private readonly version = signal(0);
  protected readonly params = rxResource({
    params: () => (this.isTechScreen() ? undefined : this.version()),
    stream: () =>
      this.facade.getAutoPayment(true).pipe(
        tap((params) => {
          this.presentation.rememberWallet(params);
          this.analytics.logRenewStatusEvent(params);
        }),
      ),
  });

  constructor() {
    inject(IconRegistry).registerIcon([ChevronRightIcon]);
    this.data.resetData();
    this.facade
      .observeOnUpdates()
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.load());
  }

  protected load(): void {
    this.version.update((version) => version + 1);
  }

  protected addAutoPayment(): void {
    this.data.resetData();
    this.analytics.logEvent({ key: AutoTopUpEvent.ADD });
    void this.drawer.open(AutoPaymentDrawerStep.NUMBER_SELECTION);
  }

  protected openDetails(param: AutoPaymentParam, rule: AutoPaymentRule): void {
    this.presentation.redirectToAutoPaymentDetails(param, rule);
    this.analytics.logGoToDetailsEvent();
  }

  protected redirectToHome(): void {
    this.presentation.redirectToHome();
  }
}
