/*
 * Shows the add-on named by `code` and carries out what the user decides about it. The constructor
 * takes the code from a handed-over add-on or the address and wires up the events that call for a
 * reload; entering the page reads the add-on. Orders end in an outcome that either leaves the page
 * or reloads it. An add-on that has to be ordered first takes the place of the present one on the
 * same page, and `returnCode` leads back. The services in `providers` belong to this page
 * instance, so their state is not shared with another one.
 */
import { Component, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { NavController } from '@ionic/angular/common';
import { TranslatePipe } from '@ngx-translate/core';
import { delay, filter, merge, switchMap } from 'rxjs';
import { SharedService } from '../../../core/bus/shared.service';
import { goBack } from '../../../core/common/go-back';
import { NavigationDataService } from '../../../core/common/navigation-data.service';
import { injectOnView, whileOnView } from '../../../core/common/on-view';
import { injectReturns } from '../../../core/common/returns';
import { AddonInclusion, AddonItem } from '../../../core/tables/addon-item';
import { MwProfile } from '../../../core/tables/mw-profile';
import { Routes } from '../../../core/tables/routes';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { AddonsEvent } from '../../../device/analytics/tables/addons-event';
import { EntityDetailsType } from '../../../device/analytics/tables/common-event';
import { BrowserService } from '../../../device/browser.service';
import { RedirectionService } from '../../../device/links/redirection.service';
import { DeepLinkPath } from '../../../device/links/tables/deep-link-path';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { RoamingIcon, ServicesIcon } from '../../../kit/icons/app-icons';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { RkStickyWrapperComponent } from '../../../kit/layout/rk-sticky-wrapper.component';
import { RkNotifyCardComponent } from '../../../kit/notify-card/rk-notify-card.component';
import { RkToasterComponent } from '../../../kit/toaster/rk-toaster.component';
import { AddonPageComponent } from '../../../shell/addon-details/addon-page.component';
import { DoubleDataSimService } from '../../../sim/services/double-data-sim.service';
import { AddonActionsService, AddonOutcome } from '../../services/addon-actions.service';
import { AddonConditionsService } from '../../services/addon-conditions.service';
import { AddonDetailsService } from '../../services/addon-details.service';
import { AddonsPresentationService } from '../../services/addons-presentation.service';

const { addons: catalogue } = Routes.main.pages;
/** Milliseconds for which the drawer tells of the change of a second SIM, before the page below it closes. */
const READING_TIME = 3000;
const NOT_FOUND = 'goFromPushNoAvailableService';

/** One add-on, and everything that can be done with it. */
@Component({
  selector: 'app-addon-details',
  imports: [
    AddonPageComponent,
    RkButtonComponent,
    RkNotifyCardComponent,
    RkStickyWrapperComponent,
    RkToasterComponent,
    TranslatePipe,
  ],
  providers: [AddonActionsService, AddonConditionsService, AddonDetailsService],
  templateUrl: './addon-details.component.html',
  styleUrl: './addon-details.component.scss',
})
export class AddonDetailsComponent {
  private readonly addons = inject(AddonsPresentationService);
  private readonly analytics = inject(AnalyticsService);
  private readonly browser = inject(BrowserService);
  private readonly isOnView = injectOnView();
  private readonly navigation = inject(NavController);
  private readonly redirection = inject(RedirectionService);
  private readonly shared = inject(SharedService);

  protected readonly actions = inject(AddonActionsService);
  protected readonly conditions = inject(AddonConditionsService);
  protected readonly details = inject(AddonDetailsService);
  protected readonly profile = MwProfile.SERVICES;

  /**
   * Changes while the page stays open, when a link or a required add-on is opened.
   */
  private code: string;
  /** The code of the add-on to return to: the one on screen has to be ordered first. */
  private returnCode: string | null = null;

  constructor() {
    inject(IconRegistry).registerIcon([RoamingIcon, ServicesIcon]);
    // An add-on handed over by the previous page can be shown at once, before the first reading
    // has answered.
    const handedOver = inject(NavigationDataService).take<AddonItem>(catalogue.pages.details.url);
    // The handed-over add-on goes before the address. If neither gives a code, ionViewWillEnter
    // sends the user to the catalogue.
    this.code = handedOver?.id ?? inject(ActivatedRoute).snapshot.queryParamMap.get('code') ?? '';
    if (handedOver) this.details.show(handedOver);

    // Whatever may have changed the add-on leads to the same reload. After a push the stored
    // add-ons are deleted first, so that the reload does not start before the deletion has
    // answered.
    merge(
      this.addons.changed$,
      this.conditions.outdated$,
      injectReturns(),
      this.shared.addonPush$.pipe(switchMap(() => this.addons.deleteAddonsFromDB())),
    )
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.load());
    // The codes are compared at the moment of acceptance, before the delay. By the time leave()
    // runs the user may have moved on, which it checks itself.
    inject(DoubleDataSimService)
      .accepted$.pipe(
        filter((code) => code === this.details.addon()?.id),
        delay(READING_TIME),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.leave());
    // A link to another add-on that arrives while this page is on view is opened in place, without
    // a new page.
    this.shared
      .getRedirectUrlData()
      .pipe(
        whileOnView(),
        filter((redirect) => redirect?.name === DeepLinkPath.SERVICE_DESCRIPTION),
      )
      .subscribe((redirect) => {
        // Cleared before opening, so that the same redirect is not taken up again; a null is
        // stopped by the filter above.
        this.shared.setRedirectUrlData(null);
        this.open(redirect?.value ?? '', true);
      });
  }

  /**
   * Ionic calls this on each entry, also on the way back from a page above, when the constructor
   * does not run again.
   */
  ionViewWillEnter(): void {
    if (this.code) this.load();
    else void this.navigation.navigateRoot(catalogue.url);
  }

  /**
   * Reads the add-on for the current code. Coming from a link only adds the analytics event, which
   * waits for the answer because it needs the name.
   */
  protected load(isFromLink = false): void {
    // Kept to recognise a late answer. If 'A' is requested and 'B' is opened meanwhile, a missing
    // 'A' no longer matches `this.code` and is not reported as not found.
    const { code } = this;
    this.details.read(code).subscribe((addon) => {
      if (addon && isFromLink) {
        this.analytics.logEntityDetailsEvent({ title: addon.name, code, type: EntityDetailsType.ADDONS });
      }
      // an order can take the add-on off the list, but the page stays until the drawer has told the result
      const isWanted = code === this.code && this.isOnView() && !this.actions.isWaiting();
      if (!addon && isWanted) this.redirection.entityNotFound(NOT_FOUND);
    });
  }

  protected submit(): void {
    this.actions.submit().subscribe((outcome) => this.goOn(outcome));
  }

  /**
   * The notice has three meanings: a required add-on that is already on its way is checked again,
   * one that is still needed is opened, and without either the notice itself is accepted like an
   * order.
   */
  protected acceptNotice(): void {
    const inclusion = this.conditions.inclusion();
    if (inclusion?.isComing) this.conditions.lookAgain();
    else if (inclusion) this.openInclusion(inclusion);
    else this.actions.acceptNotice().subscribe((outcome) => this.goOn(outcome));
  }

  protected logDescription(title: string): void {
    this.analytics.logEvent(AddonsEvent.ADDONS_DETAILS, { title });
  }

  protected learnMore(): void {
    this.browser.openBrowser(this.details.addon()?.href ?? '').subscribe();
  }

  /**
   * Only 'ordered' closes the page; after any other outcome the add-on is read again and stays on
   * screen.
   */
  private goOn(outcome: AddonOutcome): void {
    if (outcome === 'ordered') this.leave();
    else this.load();
  }

  private open(code: string, isFromLink = false): void {
    this.code = code;
    this.load(isFromLink);
  }

  /** Closes the page, or returns to the add-on that was waiting for this one. */
  private leave(): void {
    // Calls can come late, such as the one after READING_TIME. Without this check goBack would
    // close a page that the user has opened since.
    if (!this.isOnView()) return;
    if (!this.returnCode) return void goBack(this.navigation);
    this.open(this.returnCode);
    // Cleared, so that the next leave() closes the page instead of opening the same add-on again.
    this.returnCode = null;
  }

  /**
   * Opens the add-on that is needed first. If 'A' needs 'B', `returnCode` becomes 'A' and `code`
   * 'B'; once 'B' is ordered, leave() opens 'A' again, and ordering 'A' then closes the page.
   */
  private openInclusion({ id, name }: AddonInclusion): void {
    this.analytics.logEvent(AddonsEvent.INCLUSION_DETAILS, { addons_name: name });
    // Taken before open(), while the details still hold the add-on that is waiting.
    this.returnCode = this.details.addon()?.id ?? null;
    this.open(id);
  }
}
