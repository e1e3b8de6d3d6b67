/*
 * Presents the add-on for registering a number and starts or continues that registration. Each
 * entry reads two things: whether a registration can be continued, kept in `isBegun`, and the
 * add-on itself. The add-on as shown, the button's text and its blocking are derived from these.
 * Pressing the button either goes straight to the registration page or offers the registration in
 * a drawer, during which the button is blocked.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { finalize } from 'rxjs';
import { NavigationDataService } from '../../../core/common/navigation-data.service';
import { injectOnView } from '../../../core/common/on-view';
import { AddonItem } from '../../../core/tables/addon-item';
import { LinkKey } from '../../../core/tables/link-key';
import { MwProfile } from '../../../core/tables/mw-profile';
import { Routes } from '../../../core/tables/routes';
import { ServiceActionState } from '../../../core/tables/service-order';
import { StatisticOperation } from '../../../core/tables/statistic-operation';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { AddonsEvent } from '../../../device/analytics/tables/addons-event';
import { DiiaEvent } from '../../../device/analytics/tables/verification-event';
import { RedirectionService } from '../../../device/links/redirection.service';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { RkStickyWrapperComponent } from '../../../kit/layout/rk-sticky-wrapper.component';
import { AddonPageComponent } from '../../../shell/addon-details/addon-page.component';
import { NumberRegistrationService } from '../../../verification/services/number-registration.service';
import { RegistrationDrawersService } from '../../../verification/services/registration-drawers.service';
import { DiiaAddon } from '../../../verification/tables/diia';
import { AddonDetailsService } from '../../services/addon-details.service';
import { ServiceAdditionsService } from '../../services/service-additions.service';

/** What the registration of a number is good for, and the way into it. */
@Component({
  selector: 'app-addon-diia-details',
  imports: [AddonPageComponent, RkButtonComponent, RkStickyWrapperComponent, TranslatePipe],
  providers: [AddonDetailsService],
  template: `
    <app-addon-page
      [addon]="addon()"
      [texts]="details.template()"
      [isFailed]="details.isFailed()"
      [requestName]="profile"
      (triggerReload)="load()"
      (triggerAccordionExpanded)="logDescription($event.title)"
    />
    @if (additions()?.isSubmitButton) {
      <rk-sticky-wrapper [stickyWrapperPositionConfig]="{ horizontalContentOffset: 16 }">
        <rk-button
          actions
          rk-primary
          [disabled]="isBlocked()"
          [isWorking]="isWaiting()"
          (triggerClick)="submit()"
          >{{ submitText() | translate }}</rk-button
        >
      </rk-sticky-wrapper>
    }
  `,
})
export class AddonDiiaDetailsComponent {
  private readonly additionsOf = inject(ServiceAdditionsService);
  private readonly analytics = inject(AnalyticsService);
  private readonly drawers = inject(RegistrationDrawersService);
  private readonly isOnView = injectOnView();
  private readonly redirection = inject(RedirectionService);
  private readonly registration = inject(NumberRegistrationService);

  protected readonly details = inject(AddonDetailsService);
  protected readonly profile = MwProfile.SERVICES;
  /** A document was asked for before. */
  protected readonly isBegun = signal(false);
  /** The add-on. If the registration cannot be continued any more, it is shown as one to begin. */
  protected readonly addon = computed(() => {
    const addon = this.details.addon();
    // With `process` at CONTINUE and `isBegun` false, a copy without `process` is shown, so the
    // old state does not block the button. The copy leaves the object held by the details service
    // unchanged.
    const isOver = addon?.process === ServiceActionState.CONTINUE && !this.isBegun();
    return isOver ? { ...addon, process: undefined } : addon;
  });
  /**
   * Built from the adjusted add-on above, so an expired registration gets the additions of one
   * that has not begun.
   */
  protected readonly additions = computed(() => {
    const addon = this.addon();
    return addon && this.additionsOf.getServiceAdditions(addon, NaN);
  });
  /**
   * The first text that is not empty wins: 'continue' for a registration under way, then the
   * add-on's own text, then that of the additions. The template translates the result.
   */
  protected readonly submitText = computed(
    () =>
      (this.isBegun() && 'continue') ||
      this.details.addon()?.hrefText ||
      this.additions()?.submitButtonText ||
      '',
  );
  /**
   * True from the press until the offer has ended; it also blocks the button, so a second press
   * cannot start another offer.
   */
  protected readonly isWaiting = signal(false);
  /**
   * A registration that can be continued keeps the button usable despite a notification or a
   * `process`. If it has not begun, either of the two blocks the button.
   */
  protected readonly isBlocked = computed(
    () =>
      this.isWaiting() || (!this.isBegun() && !!(this.additions()?.notification || this.addon()?.process)),
  );

  /**
   * Shows the add-on from the previous page until load() has read the current one.
   */
  constructor() {
    const handedOver = inject(NavigationDataService).take<AddonItem>(Routes.main.pages.addons.pages.diia.url);
    if (handedOver) this.details.show(handedOver);
  }

  /**
   * Runs on each entry, so coming back from the registration also refreshes `isBegun`.
   */
  ionViewWillEnter(): void {
    this.load();
  }

  protected load(): void {
    // A snapshot for the computed values above, taken anew with each load; submit() asks the
    // service itself.
    this.isBegun.set(this.registration.isNumberRegistrationFlowCanBeContinued);
    this.details.read(DiiaAddon.DIIA).subscribe((addon) => {
      // An answer that arrives after the user has left must not lead away from the page now open.
      if (!addon && this.isOnView()) this.redirection.entityNotFound(LinkKey.NOT_AVAILABLE_SERVICE_FROM_PUSH);
    });
  }

  protected submit(): void {
    // Logged before the ways part, so that beginning and continuing are both counted.
    this.analytics.logEvent(AddonsEvent.CONFIRM_BUTTON_ADDONS_ACTIVATION, {
      addons_name: this.details.addon()?.name,
    });
    // checked again, as the registration may have run out since the page was opened
    if (this.registration.isNumberRegistrationFlowCanBeContinued) {
      this.drawers.logEvent(DiiaEvent.DIIA_REGISTRATION_CONTINUE);
      // Ends the method here: no drawer opens, and `isWaiting` stays as it is.
      return this.registration.goToPersonRegistrationPage();
    }
    // Set before the offer starts; the finalize step below resets it on completion as well as on
    // an error, so the button does not stay blocked.
    this.isWaiting.set(true);
    this.drawers.logEvent(DiiaEvent.DIIA_REGISTRATION);
    this.drawers
      .offerRegistration(StatisticOperation.DIIA_START_PAGE_SERVICE)
      .pipe(finalize(() => this.isWaiting.set(false)))
      .subscribe();
  }

  protected logDescription(title: string): void {
    this.analytics.logEvent(AddonsEvent.ADDONS_DETAILS, { title });
  }
}
