import { Component, inject, output, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { combineLatest, finalize, map } from 'rxjs';
import { EOkService } from '../../../core/account/e-ok.service';
import { EOkDashboardCard, EOkState } from '../../../core/tables/e-ok';
import { RkDashboardCardComponent } from '../../../kit/dashboard-card/rk-dashboard-card.component';
import { HomeDiagnosticsService } from '../../services/home-diagnostics.service';

/** The one thing to do next about the package or a block. Nothing while the number is still checked. */
@Component({
  selector: 'app-diagnostics-card',
  imports: [RkDashboardCardComponent],
  template: `
    @if (card(); as shown) {
      <rk-dashboard-card
        class="dashboard-wrapper"
        iconName="plans"
        [content]="shown.content ?? ''"
        [buttonText]="shown.buttonText"
        [buttonTextSecondary]="shown.secondaryButtonText"
        [isButtonDisabled]="shown.isButtonDisabled || isBusy()"
        (triggerClick)="handle(shown, $event)"
      />
    }
  `,
  styles: `
    :host:empty {
      display: none;
    }
  `,
})
export class DiagnosticsCardComponent {
  /** What the card did has changed the figures of the number. */
  readonly reload = output();

  private readonly checks = inject(HomeDiagnosticsService);
  private readonly diagnostics = inject(EOkService);

  protected readonly card = toSignal(
    combineLatest([this.diagnostics.getEokDashboard(), this.diagnostics.getEOkState()]).pipe(
      map(([card, { state }]) => (card?.content && state !== EOkState.PENDING ? card : null)),
    ),
  );
  protected readonly isBusy = signal(false);

  protected handle(card: EOkDashboardCard, isSecondary?: boolean): void {
    // a second tap comes before the button is drawn as disabled
    if (this.isBusy()) return;
    this.isBusy.set(true);
    this.checks
      .handleCard(card, isSecondary)
      .pipe(finalize(() => this.isBusy.set(false)))
      .subscribe((isOutdated) => isOutdated && this.reload.emit());
  }
}
