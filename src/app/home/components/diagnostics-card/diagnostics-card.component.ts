import { NgComponentOutlet } from '@angular/common';
import {
  Component,
  ElementRef,
  Type,
  afterRenderEffect,
  computed,
  effect,
  inject,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { finalize, of, switchMap } from 'rxjs';
import { EOkMemoryService } from '../../../core/account/e-ok-memory.service';
import { EOkService } from '../../../core/account/e-ok.service';
import { ContentTechScreenService } from '../../../core/middleware/content-tech-screen.service';
import { EOkDashboardCard, EOkState } from '../../../core/tables/e-ok';
import { RkDashboardCardComponent } from '../../../kit/dashboard-card/rk-dashboard-card.component';
import { RkSkeletonComponent } from '../../../kit/layout/rk-skeleton.component';
import { AppAnimations } from '../../../kit/motion/app-animations';
import { motionTrigger } from '../../../kit/motion/motion-trigger';
import { RkMotionDirective } from '../../../kit/motion/rk-motion.directive';
import { HomeDiagnosticsService } from '../../services/home-diagnostics.service';
import { HomeReloadsService } from '../../services/home-reloads.service';
import { nextIssue } from '../../services/next-issue';
import type { NextIssueComponent } from '../next-issue/next-issue.component';
import { calmPlace } from './calm-place';

/** For a card that was there from the start: it closes with an animation, but never opened. */
const closing = motionTrigger({ changes: { leave: AppAnimations.filterAnimation.changes.leave } });

/** The one thing to do next about the package, a block or whatever else was found. */
@Component({
  selector: 'app-diagnostics-card',
  imports: [NgComponentOutlet, RkDashboardCardComponent, RkMotionDirective, RkSkeletonComponent],
  templateUrl: './diagnostics-card.component.html',
  styleUrl: './diagnostics-card.component.scss',
})
export class DiagnosticsCardComponent {
  /** The figures of the number have to be loaded again, because the card has changed them. */
  readonly reload = output();

  private readonly checks = inject(HomeDiagnosticsService);
  private readonly diagnostics = inject(EOkService);
  private readonly memory = inject(EOkMemoryService);
  private readonly reloads = inject(HomeReloadsService);
  private readonly areFiguresMissing = inject(ContentTechScreenService).areFiguresMissing;

  private readonly dashboardCard = toSignal(this.diagnostics.getEokDashboard());
  private readonly found = toSignal(this.diagnostics.getEOkData(), { requireSync: true });
  private readonly state = toSignal(this.diagnostics.getEOkState(), { requireSync: true });
  protected readonly card = computed(() => {
    const card = this.dashboardCard();
    // A package that is paid for lifts the block, too, but may cost more. Wait until it is known.
    const isTooEarly = !!card?.barringKey && !this.diagnostics.isPackageKnown();
    return card?.content && !isTooEarly ? card : null;
  });
  protected readonly issue = computed(() =>
    this.state().state === EOkState.ERROR ? nextIssue(this.found()) : null,
  );
  /** Draws the issue. Undefined while it loads, `null` if it cannot be loaded. */
  protected readonly issueCard = signal<Type<NextIssueComponent> | null | undefined>(undefined);
  private readonly shown = computed(() => this.card() ?? (this.issueCard() && this.issue()));
  private readonly isOnTheWay = computed(
    () => this.diagnostics.isChecking() || (!!this.issue() && this.issueCard() === undefined),
  );
  /** Keeps the height of the last visit's warning free during the checks, so that the page does not jump. */
  protected readonly keptHeight = computed(() =>
    this.isOnTheWay() && !this.areFiguresMissing() ? this.memory.warningHeight : 0,
  );
  protected readonly lastHeight = signal(this.memory.warningHeight);
  protected readonly place = calmPlace(computed(() => !!this.shown() || !!this.keptHeight()));
  protected readonly motion = computed(() =>
    this.place.turn() === undefined ? closing : AppAnimations.filterAnimation,
  );
  readonly hasPlace = this.place.isOpen;
  readonly isShown = computed(() => this.hasPlace() && !!this.shown());
  private readonly warning = viewChild<unknown, ElementRef<HTMLElement>>('warning', { read: ElementRef });
  protected readonly isBusy = signal(false);
  /**
   * Tells apart what a tap does. When this changes, a tap that was meant for the last card must not count.
   */
  protected readonly deed = computed(() => {
    const card = this.card();
    if (!card) return this.shown() ? this.issue()?.issueID : undefined;
    const { issueID, barringKey, cost, price, isRefresh, additionalPPMAction } = card;
    return [issueID, barringKey, cost, price, isRefresh, additionalPPMAction].join(' ');
  });

  constructor() {
    effect(() => {
      if (this.issue()) void this.loadIssueCard();
    });
    afterRenderEffect({ read: () => this.rememberHeight() });
  }

  protected handle(card: EOkDashboardCard, isSecondary?: boolean): void {
    // a second tap comes before the button is drawn as disabled
    if (this.isBusy()) return;
    this.isBusy.set(true);
    // called before the wait below, so that it acts for the number that was tapped
    const work$ = this.checks.handleCard(card, isSecondary);
    const known$ = card.isPPM ? this.reloads.whenPackageKnown() : of(true);
    known$
      .pipe(
        switchMap(() => work$),
        finalize(() => this.isBusy.set(false)),
      )
      .subscribe((isOutdated) => isOutdated && this.reload.emit());
  }

  private async loadIssueCard(): Promise<void> {
    const file = await import('../next-issue/next-issue.component').catch(() => null);
    this.issueCard.set(file && file.NextIssueComponent);
  }

  private rememberHeight(): void {
    const warning = this.warning()?.nativeElement;
    if (this.isShown() && warning) this.keepHeight(warning.offsetHeight);
    else if (!this.isOnTheWay() && !this.shown()) this.memory.warningHeight = 0;
  }

  private keepHeight(height: number): void {
    this.lastHeight.set(height);
    this.memory.warningHeight = height;
  }
}
