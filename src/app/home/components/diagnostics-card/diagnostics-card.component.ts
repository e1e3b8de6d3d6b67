import { Component, computed, inject, output, signal } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import {
  Observable,
  debounceTime,
  distinctUntilChanged,
  finalize,
  fromEvent,
  map,
  merge,
  of,
  startWith,
  switchMap,
  take,
} from 'rxjs';
import { EOkService } from '../../../core/account/e-ok.service';
import { EOkDashboardCard, EOkState } from '../../../core/tables/e-ok';
import { RkDashboardCardComponent } from '../../../kit/dashboard-card/rk-dashboard-card.component';
import { AppAnimations } from '../../../kit/motion/app-animations';
import { RkMotionDirective } from '../../../kit/motion/rk-motion.directive';
import { HomeDiagnosticsService } from '../../services/home-diagnostics.service';
import { nextIssue } from '../../services/next-issue';
import { NextIssueComponent } from '../next-issue/next-issue.component';

/** What comes above the figures pushes them down, and must not do so under a finger. */
const REST = 500;

/** The one thing to do next about the package, a block or whatever else was found. */
@Component({
  selector: 'app-diagnostics-card',
  imports: [NextIssueComponent, RkDashboardCardComponent, RkMotionDirective],
  templateUrl: './diagnostics-card.component.html',
  styleUrl: './diagnostics-card.component.scss',
})
export class DiagnosticsCardComponent {
  /** What the card did has changed the figures of the number. */
  readonly reload = output();

  private readonly checks = inject(HomeDiagnosticsService);
  private readonly diagnostics = inject(EOkService);

  protected readonly grow = AppAnimations.filterAnimation;
  private readonly dashboardCard = toSignal(this.diagnostics.getEokDashboard());
  private readonly found = toSignal(this.diagnostics.getEOkData(), { requireSync: true });
  private readonly state = toSignal(this.diagnostics.getEOkState(), { requireSync: true });
  protected readonly card = computed(() => {
    const card = this.dashboardCard();
    // a block asks for little: the package may need more, and lifts it as well
    const isTooEarly = !!card?.barringKey && !this.diagnostics.isPackageKnown();
    return card?.content && !isTooEarly ? card : null;
  });
  protected readonly issue = computed(() =>
    this.state().state === EOkState.ERROR ? nextIssue(this.found()) : null,
  );
  readonly isShown = toSignal(
    toObservable(computed(() => !!(this.card() ?? this.issue()))).pipe(
      switchMap((hasSomething) => (hasSomething ? whenUntouched() : of(false))),
      distinctUntilChanged(),
    ),
    { initialValue: false },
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

function whenUntouched(): Observable<true> {
  const touches = ['pointerdown', 'pointermove', 'scroll'].map((name) =>
    fromEvent(document, name, { capture: true, passive: true }),
  );
  return merge(...touches).pipe(
    startWith(null),
    debounceTime(REST),
    take(1),
    map(() => true as const),
  );
}
