import { NgTemplateOutlet } from '@angular/common';
import { Component, DestroyRef, computed, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { distinctUntilChanged, map } from 'rxjs';
import { NavigationDataService } from '../../../core/common/navigation-data.service';
import { whileOnView } from '../../../core/common/on-view';
import { readFlag } from '../../../core/common/readers';
import { ActingNumber } from '../../../core/session/acting-number';
import { ToolbarType } from '../../../core/tables/appearance';
import { MwProfile } from '../../../core/tables/mw-profile';
import { Routes } from '../../../core/tables/routes';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { MyNumbersEvent } from '../../../device/analytics/tables/auth-event';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { RkCardComponent } from '../../../kit/card/rk-card.component';
import { EditIcon, InfoCircleIcon } from '../../../kit/icons/common-icons';
import { maskDigits } from '../../../kit/input/digit-mask';
import { AppAnimations } from '../../../kit/motion/app-animations';
import { RkMotionDirective } from '../../../kit/motion/rk-motion.directive';
import { FormatPersonalAccountPipe } from '../../../kit/pipes/format-personal-account.pipe';
import { FormatSimPipe } from '../../../kit/pipes/format-sim.pipe';
import { RkSpinnerComponent } from '../../../kit/spinner/rk-spinner.component';
import { RkToasterComponent } from '../../../kit/toaster/rk-toaster.component';
import { ContentTechErrorComponent } from '../../../shell/content-tech-error/content-tech-error.component';
import { CurrencyFormatterPipe } from '../../../shell/money/currency-formatter.pipe';
import { PageComponent } from '../../../shell/page/page.component';
import { ToolbarComponent } from '../../../shell/toolbar/toolbar.component';
import { AgreementComponent } from '../../components/agreement/agreement.component';
import { AvatarComponent } from '../../components/avatar/avatar.component';
import { BioComponent } from '../../components/bio/bio.component';
import { DetailedItemComponent } from '../../components/detailed-item/detailed-item.component';
import { ProfileDetailsSkeletonComponent } from '../../components/profile-skeleton/profile-details-skeleton.component';
import { ProfileHeaderSkeletonComponent } from '../../components/profile-skeleton/profile-header-skeleton.component';
import { RegistrationRowComponent } from '../../components/registration-row/registration-row.component';
import { readDay } from '../../services/agreement.service';
import { NumberDetailsActionsService } from '../../services/number-details-actions.service';
import { NumberDetailsState } from '../../services/number-details-state';
import { NumberOrdersService } from '../../services/number-orders.service';
import { NumberDetailsParams } from '../../services/shown-number.service';

const PUK_MASK = '0000 0000';

/** One number, linked or of a personal account: whose it is, what is agreed on it, and what can be done with it. */
@Component({
  selector: 'app-profile',
  imports: [
    AgreementComponent,
    AvatarComponent,
    BioComponent,
    ContentTechErrorComponent,
    CurrencyFormatterPipe,
    DetailedItemComponent,
    FormatPersonalAccountPipe,
    FormatSimPipe,
    NgTemplateOutlet,
    PageComponent,
    ProfileDetailsSkeletonComponent,
    ProfileHeaderSkeletonComponent,
    RegistrationRowComponent,
    RkButtonComponent,
    RkCardComponent,
    RkMotionDirective,
    RkSpinnerComponent,
    RkToasterComponent,
    ToolbarComponent,
    TranslatePipe,
  ],
  providers: [ActingNumber, NumberDetailsActionsService, NumberDetailsState, NumberOrdersService],
  templateUrl: './profile.component.html',
  styleUrl: './profile.component.scss',
})
export class ProfileComponent {
  protected readonly actions = inject(NumberDetailsActionsService);
  protected readonly details = inject(NumberDetailsState);

  protected readonly toolbarType = ToolbarType.ACTIONS;
  protected readonly request = MwProfile.SERVICE_DATES;
  protected readonly motion = AppAnimations.confirmationSpinner;
  protected readonly icons = { edit: EditIcon.name, info: InfoCircleIcon.name };

  protected readonly account = this.details.selectedAccount;
  protected readonly puk = computed(() => maskDigits(this.details.puk()?.['PUK1'] ?? '', PUK_MASK));
  protected readonly dates = computed(() =>
    (this.details.serviceDates() ?? []).map(({ date, ...row }) => ({
      ...row,
      date: date && readDay(date),
    })),
  );
  protected readonly agreement = computed(() => {
    const agreement = this.details.agreementInfo();
    return readFlag(agreement?.additionalAgreementEnabled) ? agreement : null;
  });

  constructor() {
    inject(ActivatedRoute)
      .queryParams.pipe(
        whileOnView(),
        map(({ phone, accountNumber, msisdn, offset }): NumberDetailsParams => ({
          phone,
          accountNumber,
          msisdn,
          offset,
        })),
        distinctUntilChanged((one, other) => JSON.stringify(one) === JSON.stringify(other)),
      )
      .subscribe((params) => this.details.open(params));
    this.reportClose();
  }

  /** Reports that the page was closed, if the list of numbers had opened it. */
  private reportClose(): void {
    const analytics = inject(AnalyticsService);
    const isFromList = !!inject(NavigationDataService).take(Routes.main.pages.profile.url);
    inject(DestroyRef).onDestroy(
      () => isFromList && analytics.logEvent(MyNumbersEvent.CLOSE_ACCOUNT_DETAILS),
    );
  }
}
