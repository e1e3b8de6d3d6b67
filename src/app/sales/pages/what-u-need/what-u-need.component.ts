/*
 * Shows the requirements for a connection and opens what the buyer picks from them: the plans, the
 * terms or an app to install. The content comes from the presentation service and is read anew on
 * each entry, because the visit to the plans can change it. `next()` hands the decision about the
 * following step to the same service.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { NavController } from '@ionic/angular/common';
import { TranslatePipe } from '@ngx-translate/core';
import { finalize } from 'rxjs';
import { TermsAndConditionsService } from '../../../auth/services/terms-and-conditions.service';
import { StorageService } from '../../../core/storage/storage.service';
import { ToolbarType } from '../../../core/tables/appearance';
import { Routes } from '../../../core/tables/routes';
import { StorageKey } from '../../../core/tables/storage-key';
import { NewSaleEvent } from '../../../device/analytics/tables/sales-event';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { CoinsIcon, LoanIcon, NumbersIcon, SimIcon } from '../../../kit/icons/app-icons';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { PlansIcon, UserIcon } from '../../../kit/icons/kit-icons';
import { RkStickyWrapperComponent } from '../../../kit/layout/rk-sticky-wrapper.component';
import { PageComponent } from '../../../shell/page/page.component';
import { ExternalNavigationDirective } from '../../../shell/step-list/external-navigation.directive';
import { WhatUNeedAction, WhatUNeedBlockType } from '../../../shell/step-list/step-list-item';
import { StepListComponent } from '../../../shell/step-list/step-list.component';
import { ToolbarComponent } from '../../../shell/toolbar/toolbar.component';
import { WhatUNeedPresentationService } from '../../services/what-u-need-presentation.service';
import { TermsLinkTarget } from '../../services/what-u-need';

/** Tells what it takes to connect a number before anything is begun. */
@Component({
  selector: 'app-what-u-need',
  imports: [
    ExternalNavigationDirective,
    PageComponent,
    RkButtonComponent,
    RkStickyWrapperComponent,
    StepListComponent,
    ToolbarComponent,
    TranslatePipe,
  ],
  templateUrl: './what-u-need.component.html',
  styleUrl: './what-u-need.component.scss',
})
export class WhatUNeedComponent {
  private readonly navigation = inject(NavController);
  private readonly storage = inject(StorageService);
  private readonly terms = inject(TermsAndConditionsService);
  private readonly view = inject(WhatUNeedPresentationService);

  protected readonly toolbar = ToolbarType.ACTIONS;
  protected readonly types = WhatUNeedBlockType;
  /** A plan may have been chosen since the last look. */
  private readonly looks = signal(0);
  /**
   * The counter is read for its dependency alone. A computed signal keeps its value until a
   * dependency changes, so without this read a plan kept in storage might not show after a return.
   */
  protected readonly config = computed(() => {
    this.looks();
    return this.view.config;
  });
  protected readonly isLeaving = signal(false);

  constructor() {
    inject(IconRegistry).registerIcon([CoinsIcon, LoanIcon, NumbersIcon, PlansIcon, SimIcon, UserIcon]);
  }

  ionViewWillEnter(): void {
    // Each entry gives a new count, 0 to 1 and then 1 to 2, which makes `config` compute again.
    this.looks.update((count) => count + 1);
  }

  protected open(action: WhatUNeedAction | undefined): void {
    // Other actions, and a block without an action, do nothing here.
    if (action !== WhatUNeedAction.PLANS) return;
    // A stored plan name means that the buyer is changing an earlier choice, and this is logged as
    // a different event from the first choice.
    const isChosen = !!this.storage.get(StorageKey.NEW_SALE_PLAN_NAME);
    this.view.logEvent(isChosen ? NewSaleEvent.RULES_PLANS_CHANGE : NewSaleEvent.RULES_PLANS);
    void this.navigation.navigateForward(Routes.connections.pages.availablePlans.url, {
      queryParams: { initializer: 'rules' },
    });
  }

  /**
   * Handles two targets and ignores the rest. `DIIA` starts the installation and then stops at the
   * second check, so the terms open for `TERMS` alone.
   */
  protected follow(target: string): void {
    if (target === TermsLinkTarget.DIIA) this.view.handleInstallDiia();
    if (target !== TermsLinkTarget.TERMS) return;
    this.view.logEvent(NewSaleEvent.RULES_TERMS);
    this.terms.initUserAgreement().subscribe();
  }

  protected next(): void {
    // Blocks a second tap while the submission is running. `finalize` releases the button however
    // it ends, so the buyer can try again after a failure or after coming back.
    if (this.isLeaving()) return;
    this.isLeaving.set(true);
    this.view
      .handleSubmission()
      .pipe(finalize(() => this.isLeaving.set(false)))
      .subscribe();
  }
}
