/*
 * Gathers what the roaming section shows and lets the subscriber switch roaming add-ons on and
 * off. The lists of settings and active add-ons are derived from the `services` input, while the
 * countries and the probation check are loaded once on creation. A turned switch goes through a
 * confirmation, which is handed callbacks to place the order, and ends with the switches being
 * drawn anew.
 */
import { Component, computed, inject, input, output, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { NavController } from '@ionic/angular/common';
import { TranslatePipe } from '@ngx-translate/core';
import { Observable, catchError, finalize, map, of } from 'rxjs';
import { EventStatusService } from '../../../core/account/event-status.service';
import { SessionService } from '../../../core/session/session.service';
import { CatalogConstants } from '../../../core/settings/catalog-constants';
import { ServiceState } from '../../../core/tables/addon';
import { AddonItem } from '../../../core/tables/addon-item';
import { AddonServices } from '../../../core/tables/addon-services';
import { ConfirmationKind } from '../../../core/tables/modal-role';
import { Routes } from '../../../core/tables/routes';
import { ServiceOrderField } from '../../../core/tables/service-order';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { RoamingEvent } from '../../../device/analytics/tables/addons-event';
import { ThemeService } from '../../../device/appearance/theme.service';
import { RkBadgeType } from '../../../kit/button/rk-badge-type';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { RkCardComponent } from '../../../kit/card/rk-card.component';
import { RkEmptyPageComponent } from '../../../kit/empty-page/rk-empty-page.component';
import { RoamingIcon } from '../../../kit/icons/app-icons';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { RkLinkCardComponent } from '../../../kit/link-card/rk-link-card.component';
import { RkListItemComponent } from '../../../kit/list-item/rk-list-item.component';
import { RkNotifyCardComponent } from '../../../kit/notify-card/rk-notify-card.component';
import { RkToasterComponent } from '../../../kit/toaster/rk-toaster.component';
import { RkToggleComponent } from '../../../kit/toggle/rk-toggle.component';
import { UserService } from '../../../profile/services/user.service';
import { SkeletonComponent } from '../../../shell/skeleton/skeleton.component';
import { AddonRoamingService } from '../../services/addon-roaming.service';
import { AddonsPresentationService } from '../../services/addons-presentation.service';
import { ConfirmationService } from '../../services/confirmation.service';
import { RoamingService } from '../../services/roaming.service';

const { destination } = Routes.main.pages.addons.pages;
/** Numbers with a contract younger than this cannot be used abroad. */
const PROBATION_MONTHS = 6;

/** What a subscriber needs before a journey: roaming itself, where it goes, and what is active for it. */
@Component({
  selector: 'app-roaming-block',
  imports: [
    RkButtonComponent,
    RkCardComponent,
    RkEmptyPageComponent,
    RkLinkCardComponent,
    RkListItemComponent,
    RkNotifyCardComponent,
    RkToasterComponent,
    RkToggleComponent,
    SkeletonComponent,
    TranslatePipe,
  ],
  templateUrl: './roaming-block.component.html',
  styleUrl: './roaming-block.component.scss',
})
export class RoamingBlockComponent {
  /**
   * The source of both add-on lists below; a new value from the parent recomputes them.
   */
  readonly services = input.required<AddonServices>();

  readonly openAddon = output<AddonItem>();

  private readonly addons = inject(AddonsPresentationService);
  private readonly analytics = inject(AnalyticsService);
  private readonly confirmation = inject(ConfirmationService);
  /**
   * Has to stand above `popular`, whose initialiser already calls it; fields are set in the order
   * in which they are written.
   */
  protected readonly destinations = inject(RoamingService);
  private readonly eventStatus = inject(EventStatusService);
  private readonly navigation = inject(NavController);
  private readonly roaming = inject(AddonRoamingService);

  protected readonly constants = inject(CatalogConstants);
  protected readonly isDarkTheme = inject(ThemeService).isDarkTheme;
  /**
   * Templates reach only members of the class, so the enum values they compare with are put on it.
   */
  protected readonly types = RkBadgeType;
  protected readonly active = ServiceState.ACTIVE;

  /** The popular countries. Undefined while they load, and empty if they cannot be loaded. */
  protected readonly popular = toSignal(
    this.destinations.getCountries().pipe(
      map((countries) => this.destinations.getPopularCountries(countries ?? [])),
      catchError(() => of([])),
    ),
  );
  /**
   * Asked only if the session counts as `isPOP`; for other numbers the answer is false at once. It
   * is undefined until the check answers, and a failed check counts as false, so an error does not
   * present the number as too new.
   */
  protected readonly isOnProbation = toSignal(
    inject(SessionService).isPOP
      ? inject(UserService)
          .checkIsLessMonthsPassedFromActivationDate(PROBATION_MONTHS)
          .pipe(catchError(() => of(false)))
      : of(false),
  );
  /**
   * A computed value, as a required input must not be read before the parent has set it: Angular
   * throws if an initialiser does so. Here the reading waits until the template needs the list.
   */
  protected readonly settings = computed(() =>
    this.addons.getSettingsAddons(this.services(), this.constants.roamingSettingsAddons()),
  );
  protected readonly activeAddons = computed(() =>
    this.roaming.getActiveRoamingAddons(this.services(), this.constants.roamingInternetBarring()),
  );
  /** Draws the switches anew, so that one that was turned but not confirmed goes back. */
  protected readonly round = signal(0);

  /** The add-on whose question or order is under way. */
  protected readonly changing = signal<AddonItem | null>(null);

  constructor() {
    inject(IconRegistry).registerIcon([RoamingIcon]);
  }

  protected chooseDestination(): void {
    this.analytics.logEvent(RoamingEvent.CHOSE_DESTINATION);
    void this.navigation.navigateForward(destination.url);
  }

  /**
   * Turns one add-on on or off. The direction follows from its present state, and the confirmation
   * service receives two callbacks: `carryOut` to place the order and `renew` to refresh the
   * add-on shown.
   */
  protected change(addon: AddonItem): void {
    this.changing.set(addon);
    // An add-on that is ACTIVE is ordered with REMOVE; any other state, also a missing one, leads
    // to ADD.
    const isDeactivation = addon.qualificationItemResult === ServiceState.ACTIVE;
    const state = isDeactivation ? ServiceOrderField.REMOVE : ServiceOrderField.ADD;
    const carryOut = (closed$: Observable<unknown> | undefined, product: AddonItem) => {
      // Set on the shared service before the order starts. The name and code are those of the
      // add-on that was turned, while `product` is whatever the confirmation passes in.
      this.eventStatus.analyticsParams = { addons_name: addon.name, code: addon.id };
      return this.addons.changeService({ serviceCode: addon.id, state }, product, { closed$ });
    };
    // An arrow function, so that `this` stays the component's when the confirmation calls it.
    const renew = (shown: AddonItem) => this.addons.renew(shown);
    // Completion raises `round`, for example from 0 to 1, which redraws the switches. The finalize
    // step also runs after an error, so `changing` does not stay set once the stream has ended.
    this.confirmation
      .handleAcceptance(addon, ConfirmationKind.ADD_ONS, { isDeactivation }, carryOut, renew)
      .pipe(finalize(() => this.changing.set(null)))
      .subscribe({ complete: () => this.round.update((round) => round + 1) });
  }
}
