/*
 * Lists the checks that have issues, hands a tap on an issue to IssueFixesService, and goes back
 * to home when nothing is left to mend. EOkService supplies the checks and the state; the template
 * reads them as signals, while the rule for leaving follows them as streams. The background of an
 * issue depends on two things: the state says whether it is wanted, and a timer says when it may
 * be drawn.
 */
import { Component, DestroyRef, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { TranslatePipe } from '@ngx-translate/core';
import { combineLatest, debounceTime, filter, map, merge, of, timer } from 'rxjs';
import { EOkService } from '../../../core/account/e-ok.service';
import { injectOnView } from '../../../core/common/on-view';
import { WordingService } from '../../../core/settings/wording.service';
import { ToolbarType } from '../../../core/tables/appearance';
import { EOkIssue, EOkState } from '../../../core/tables/e-ok';
import { LinkKey } from '../../../core/tables/link-key';
import { Routes } from '../../../core/tables/routes';
import { RkAccordionComponent } from '../../../kit/accordion/rk-accordion.component';
import { BlockIcon, DataIcon, ServicesIcon } from '../../../kit/icons/app-icons';
import { BonusIcon, ChevronDownIcon } from '../../../kit/icons/common-icons';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { PlansIcon } from '../../../kit/icons/kit-icons';
import { RkIconComponent } from '../../../kit/icons/rk-icon.component';
import { homePageTransition } from '../../../kit/transitions/home-page.transition';
import { PageComponent } from '../../../shell/page/page.component';
import { IssueComponent } from '../../components/issue/issue.component';
import { IssueFixesService } from '../../services/issue-fixes.service';

/** Milliseconds after which the home page behind this one has faded out. */
const BACKGROUND_DELAY = 240;

/** What needs the subscriber's attention, check by check, each with the tap that mends it. */
@Component({
  selector: 'app-z-ez',
  imports: [IssueComponent, PageComponent, RkAccordionComponent, RkIconComponent, TranslatePipe],
  providers: [IssueFixesService],
  templateUrl: './e-ok.component.html',
  styleUrl: './e-ok.component.scss',
  host: { '[class.arriving]': 'isIssueBackground() && !isBackground()' },
})
export class EOkComponent {
  private readonly diagnostics = inject(EOkService);
  /**
   * Provided by the component itself, so each page gets its own instance, which ends with the
   * page.
   */
  private readonly fixes = inject(IssueFixesService);
  private readonly isOnView = injectOnView();
  private readonly navigation = inject(NavController);
  private readonly wording = inject(WordingService);

  /**
   * Checks without items are dropped here, so an empty list means that no issue is left.
   */
  private readonly checks$ = this.diagnostics
    .getEOkData()
    .pipe(map((checks) => checks.filter(({ items }) => items.length)));

  protected readonly types = ToolbarType;
  protected readonly underWay = this.fixes.underWay;
  protected readonly checks = toSignal(this.checks$, { initialValue: [] });
  /**
   * With requireSync the state must arrive on subscription, otherwise toSignal throws while the
   * page is created.
   */
  private readonly state = toSignal(this.diagnostics.getEOkState(), { requireSync: true });
  /**
   * While this is true and isBackground is still false, the host has the class 'arriving'. With
   * reduced motion isBackground starts as true, so the class is not set.
   */
  protected readonly isIssueBackground = computed(() => this.state().state === EOkState.ERROR);
  /** Draws the background once the home page has faded out. Without animations that is at once. */
  protected readonly isBackground = signal(matchMedia('(prefers-reduced-motion: reduce)').matches);
  /** The check that is open from the start. */
  protected readonly firstCheck = this.checks()[0]?.categoryID;

  constructor() {
    inject(IconRegistry).registerIcon([
      BlockIcon,
      BonusIcon,
      ChevronDownIcon,
      DataIcon,
      PlansIcon,
      ServicesIcon,
    ]);
    timer(BACKGROUND_DELAY)
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.isBackground.set(true));
    // Must be called while the component is constructed, because the method uses inject().
    this.leaveWhenMended();
  }

  protected get title(): string {
    return this.wording.getWording(LinkKey.E_OK_PAGE_ISSUES_TITLE).link;
  }

  protected fix(issue: EOkIssue): void {
    this.fixes.fix(issue);
  }

  protected cancel(issue: EOkIssue): void {
    this.fixes.cancel(issue);
  }

  /**
   * Puts the title of the home page back; it does not navigate by itself.
   */
  protected close(): void {
    this.diagnostics.setUserNameToHomePageTitle();
  }

  /** Goes back to home once no issue is left, also if the last one was solved on another page. */
  private leaveWhenMended(): void {
    // The null lets combineLatest start without a navigation. Each finished navigation then makes
    // the condition be checked again: if the last issue is solved while another page is in front,
    // isOnView() blocks that emission, and the navigation back here sends the same empty list
    // through once more.
    const shown$ = merge(
      of(null),
      inject(Router).events.pipe(filter((event) => event instanceof NavigationEnd)),
    );
    // Either sign is enough to leave: no check with items, or a state that is no longer an issue
    // state.
    combineLatest([this.checks$, this.diagnostics.getEOkState(), shown$])
      .pipe(
        // an issue that changes is removed for a moment
        debounceTime(0),
        filter(([checks, { isIssueState }]) => (!checks.length || !isIssueState) && this.isOnView()),
        takeUntilDestroyed(inject(DestroyRef)),
      )
      .subscribe(() => {
        this.close();
        // The page becomes the root, so the way back does not lead to a list of solved issues.
        void this.navigation.navigateRoot(Routes.main.pages.home.url, {
          animation: homePageTransition,
          animationDirection: 'back',
        });
      });
  }
}
