import { Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { EMPTY, catchError, filter, finalize, map, startWith, switchMap, take } from 'rxjs';
import { VoiceService } from '../../../assistant/services/voice.service';
import { injectOnView } from '../../../core/common/on-view';
import { WordingService } from '../../../core/settings/wording.service';
import { LinkKey } from '../../../core/tables/link-key';
import { StatisticOperation } from '../../../core/tables/statistic-operation';
import { DiiaEvent } from '../../../device/analytics/tables/verification-event';
import { RkBadgeComponent } from '../../../kit/button/rk-badge.component';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { InfoCircleIcon } from '../../../kit/icons/common-icons';
import { RkIconComponent } from '../../../kit/icons/rk-icon.component';
import { NumberRegistrationService } from '../../../verification/services/number-registration.service';
import { RegistrationDrawersService } from '../../../verification/services/registration-drawers.service';
import { RegistrationStatus } from '../../../verification/tables/diia';
import { DetailedItemComponent } from '../detailed-item/detailed-item.component';

/** Whether the owner's number is registered in their name, and the way to that. */
@Component({
  selector: 'app-registration-row',
  imports: [DetailedItemComponent, RkBadgeComponent, RkButtonComponent, RkIconComponent, TranslatePipe],
  templateUrl: './registration-row.component.html',
  styleUrl: './registration-row.component.scss',
})
export class RegistrationRowComponent {
  private readonly drawers = inject(RegistrationDrawersService);
  private readonly registration = inject(NumberRegistrationService);
  private readonly voices = inject(VoiceService);

  protected readonly statuses = RegistrationStatus;
  protected readonly icon = InfoCircleIcon.name;
  /** How far the registration is; null until that is known. */
  protected readonly status = signal<RegistrationStatus | null>(null);
  protected readonly isBusy = signal(false);
  private readonly wording = inject(WordingService);
  protected readonly reminder = computed(() => this.wording.getWording(LinkKey.NUBO_PERSON_CONFIRM).link);

  constructor() {
    const isOnView = injectOnView();
    // asks again when the subscriber comes back from the registration, which may be done by then
    inject(Router)
      .events.pipe(
        filter((event) => event instanceof NavigationEnd),
        startWith(null),
        filter(() => isOnView()),
        switchMap(() =>
          this.registration.checkCustomerRegistration().pipe(
            take(1),
            catchError(() => EMPTY),
          ),
        ),
        map((record) => record?.status as RegistrationStatus | undefined),
        takeUntilDestroyed(),
      )
      .subscribe((status) => this.status.set(status ? this.statusNow(status) : null));
  }

  protected explain(): void {
    this.drawers.logEvent(DiiaEvent.PROFILE_REGISTER_INFO, { number_status: this.status() });
    this.drawers.handlePersonConfirmationInfoModal().subscribe();
  }

  protected register(): void {
    if (this.isBusy()) return;
    this.isBusy.set(true);
    this.drawers
      .offerRegistration(StatisticOperation.DIIA_START_PAGE_PROFILE, DiiaEvent.PROFILE_REGISTER_NUMBER)
      .pipe(finalize(() => this.isBusy.set(false)))
      .subscribe();
  }

  protected goOn(): void {
    this.drawers.logEvent(DiiaEvent.PROFILE_REGISTER_CONTINUE);
    this.registration.goToPersonRegistrationPage();
  }

  protected cancel(): void {
    this.drawers.logEvent(DiiaEvent.PROFILE_REGISTER_CANCEL);
    this.voices.close();
    this.registration.leave('confirmed');
  }

  private statusNow(status: RegistrationStatus): RegistrationStatus {
    const isGoingOn =
      status !== RegistrationStatus.REGISTERED && this.registration.isNumberRegistrationFlowCanBeContinued;
    return isGoingOn ? RegistrationStatus.CONTINUE_REGISTER : status;
  }
}
