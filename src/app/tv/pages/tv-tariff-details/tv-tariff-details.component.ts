/*
 * Shows the tariff that the TV page handed over through SharedService, with its full template, and
 * offers one button to switch it on or off. The tariff is a live signal: when the TV page below
 * sends it again in a new state, the card and the button follow. The template is loaded once, for
 * the tariff present at creation. A tap goes to the flow service, and the page closes itself after
 * a successful change.
 */
import { Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { NavController } from '@ionic/angular/common';
import { TranslatePipe } from '@ngx-translate/core';
import { Observable, catchError, of } from 'rxjs';
import { TarnelloTvPlan, TarnelloTvTariffTemplate } from '../../../addons/tables/tarnello-tv';
import { SharedService } from '../../../core/bus/shared.service';
import { injectOnView } from '../../../core/common/on-view';
import { ToolbarType } from '../../../core/tables/appearance';
import { Routes } from '../../../core/tables/routes';
import { TvEvent, TvEventValue } from '../../../device/analytics/tables/sim-event';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { RkStickyWrapperComponent } from '../../../kit/layout/rk-sticky-wrapper.component';
import { PageComponent } from '../../../shell/page/page.component';
import { ToolbarComponent } from '../../../shell/toolbar/toolbar.component';
import { TvTariffComponent } from '../../components/tv-tariff/tv-tariff.component';
import { TarnelloTvFlowService } from '../../services/tarnello-tv-flow.service';
import { TarnelloTvLoggingService } from '../../services/tarnello-tv-logging.service';
import { TarnelloTvPresentationService } from '../../services/tarnello-tv-presentation.service';

const { tarnelloTv } = Routes.main.pages.addons.pages;

/** One TV tariff with everything in it, to be switched on or off. */
@Component({
  selector: 'app-tv-tariff-details',
  imports: [
    PageComponent,
    RkButtonComponent,
    RkStickyWrapperComponent,
    ToolbarComponent,
    TranslatePipe,
    TvTariffComponent,
  ],
  template: `
    <app-toolbar
      isBackShow
      isBorderShown
      [toolbarType]="toolbarType"
      [title]="template()?.name || tariff()?.name || ''"
      [isBorder]="false"
    />
    <app-page specialBackground="solid" isScrollEvents [hasToolbar]="false">
      <div page>
        @if (tariff(); as tariff) {
          <app-tv-tariff
            [tariff]="tariff"
            [labelType]="tariff.labelType"
            [characteristics]="template()?.characteristics ?? []"
            [additionalFeatures]="template()?.additionalFeatures ?? []"
          />
        }
      </div>
    </app-page>
    @if (tariff(); as tariff) {
      <rk-sticky-wrapper
        [stickyWrapperPositionConfig]="{ horizontalContentOffset: 16, isBorderTopStatic: true }"
      >
        @if (tariff.state) {
          <rk-button
            actions
            rk-tertiary
            [disabled]="isBusy()"
            [isWorking]="isBusy()"
            (triggerClick)="handlePrimaryButtonClick(tariff)"
          >
            {{ 'buttons.disable' | translate }}
          </rk-button>
        } @else {
          <rk-button
            actions
            rk-primary
            [disabled]="isBusy()"
            [isWorking]="isBusy()"
            (triggerClick)="handlePrimaryButtonClick(tariff)"
          >
            {{ 'buttons.activate' | translate }}
          </rk-button>
        }
      </rk-sticky-wrapper>
    }
  `,
  styles: `
    [page] {
      padding: var(--space-16);
    }
  `,
})
export class TvTariffDetailsComponent {
  private readonly flows = inject(TarnelloTvFlowService);
  /**
   * Asked when a flow ends, because the user may have left the page by then.
   */
  private readonly isOnView = injectOnView();
  private readonly logging = inject(TarnelloTvLoggingService);
  private readonly navigation = inject(NavController);
  private readonly tariffs = inject(TarnelloTvPresentationService);

  protected readonly toolbarType = ToolbarType.ACTIONS;
  /**
   * Comes from the flow service, so the button is blocked for as long as that service reports
   * work, not only after a tap here.
   */
  protected readonly isBusy = this.flows.isBusy;
  /** The tariff that was opened last, in its present state. Null after the page was reloaded. */
  protected readonly tariff = toSignal(
    inject(SharedService).getTarnelloTvTariffTransfer() as Observable<TarnelloTvPlan | null>,
    { requireSync: true },
  );
  /**
   * Must stand after the tariff field, whose value it reads once. A later state of the tariff does
   * not load the template again. Until the answer comes the signal is undefined, and the card gets
   * empty lists and the title falls back to the name of the tariff.
   */
  protected readonly template = toSignal(this.loadTemplate(this.tariff()));

  /**
   * Without a tariff there is nothing to show. The way back is given as a URL, so it does not
   * depend on an earlier page being in the stack, as after a reload.
   */
  constructor() {
    if (!this.tariff()) void this.navigation.navigateBack(tarnelloTv.url);
  }

  /**
   * Serves both buttons. A tariff with a state already belongs to the number and is switched off;
   * one without a state is ordered. The template tests the same field to pick the button, so the
   * two must be changed together, or the label would promise the opposite of what the tap does.
   */
  protected handlePrimaryButtonClick(tariff: TarnelloTvPlan): void {
    // The action is logged before the flow starts, so a tap counts even if the user then cancels
    // or the change fails.
    const action = tariff.state ? TvEventValue.TARIFF_DEACTIVATION : TvEventValue.TARIFF_ACTIVATION;
    this.logging.logTariffAction(tariff, action, TvEvent.TARNELLO_TV_DETAILS_ACTION);
    const change = tariff.state
      ? this.flows.handleDeactivateTvTariffModal(tariff)
      : this.flows.getBalanceInfo(tariff);
    // Closes the page only if the flow reports a change and this page is still on screen. If the
    // user has gone elsewhere meanwhile, pop would close a different page.
    change.subscribe((isChanged) => isChanged && this.isOnView() && void this.navigation.pop());
  }

  /**
   * Answers null at once, without a request, if there is no tariff. A failed request also becomes
   * null, as an error left in the stream would be thrown whenever the template signal is read.
   */
  private loadTemplate(tariff: TarnelloTvPlan | null): Observable<TarnelloTvTariffTemplate | null> {
    if (!tariff) return of(null);
    // without a template the card shows only the summary
    return this.tariffs.getTarnelloTvTariffTemplate(tariff).pipe(catchError(() => of(null)));
  }
}
