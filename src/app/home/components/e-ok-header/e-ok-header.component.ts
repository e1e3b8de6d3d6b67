import { Component, booleanAttribute, computed, inject, input, output, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { TranslatePipe } from '@ngx-translate/core';
import { Observable, delay, delayWhen, filter, map, mergeMap, of, startWith, timer } from 'rxjs';
import { EOkService } from '../../../core/account/e-ok.service';
import { SharedService } from '../../../core/bus/shared.service';
import { ModuleInjectorService } from '../../../core/common/module-injector.service';
import { sameNumber } from '../../../core/common/phone-number';
import { OWN_NUMBER, SessionAccount } from '../../../core/session/session-account';
import { SessionService } from '../../../core/session/session.service';
import { AutotestId } from '../../../core/tables/autotest-id';
import { EOkDelay, EOkState, EOkStateValue, EOkTitleKey } from '../../../core/tables/e-ok';
import { Routes } from '../../../core/tables/routes';
import { TabKey } from '../../../core/tables/tab-key';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { HomeEvent } from '../../../device/analytics/tables/home-event';
import { ThemeService } from '../../../device/appearance/theme.service';
import { AnimationState } from '../../../kit/motion/animation-state';
import { AppAnimations } from '../../../kit/motion/app-animations';
import { RkMotionDirective } from '../../../kit/motion/rk-motion.directive';
import { FormatPhonePipe } from '../../../kit/pipes/format-phone.pipe';
import { eOkPageTransition } from '../../../kit/transitions/e-ok-page.transition';

/** In place of this title, the header shows the subscriber's name. */
const NAME = '';
/** Titles that the subscriber's name never replaces. */
const KEPT_TITLES: readonly string[] = [NAME, EOkTitleKey.CHECK_IN_PROGRESS, EOkTitleKey.FOUND_AN_ISSUE];
const FIRST_TITLES: readonly string[] = [EOkTitleKey.GREETINGS, EOkTitleKey.CHECK_IN_PROGRESS];

/** Whose number the home page shows. While the number is checked, the checks have the first line. */
@Component({
  selector: 'app-z-ez-header',
  imports: [FormatPhonePipe, RkMotionDirective, TranslatePipe],
  templateUrl: './e-ok-header.component.html',
  styleUrl: './e-ok-header.component.scss',
  host: { '[class.white]': 'whiteStyle() || isIssueBackground()' },
})
export class EOkHeaderComponent {
  readonly whiteStyle = input(false, { transform: booleanAttribute });
  /** Emitted with each title that appears: true for the subscriber's name, which comes last. */
  readonly isEOkCompleted = output<boolean>();

  private readonly analytics = inject(AnalyticsService);
  private readonly diagnostics = inject(EOkService);
  private readonly modules = inject(ModuleInjectorService);
  private readonly navigation = inject(NavController);
  private readonly session = inject(SessionService);
  private readonly shared = inject(SharedService);
  private readonly theme = inject(ThemeService);

  protected readonly ids = AutotestId;
  protected readonly ownNumber = OWN_NUMBER;
  protected readonly fade = AppAnimations.eOkNotifierTitle;
  protected readonly titleState = signal(AnimationState.OUT);
  protected readonly isIssueBackground = signal(false);
  private readonly state = signal<EOkState>(EOkState.PENDING);
  protected readonly userName = signal('');
  protected readonly number = signal(this.session.getSession() ?? '');
  /** Null before the first title. */
  protected readonly title = signal<string | null>(null);
  protected readonly isNameShown = computed(() => this.title() === NAME);
  /**
   * The name beside the number, while the title says something else. Nobody must take it for his own number.
   */
  protected readonly whose = computed(() => {
    const name = this.userName();
    return this.isNameShown() || name === OWN_NUMBER ? '' : name;
  });
  protected readonly isChecking = computed(() => this.title() === EOkTitleKey.CHECK_IN_PROGRESS);

  /** The last title that was accepted. It appears a moment later, when the one before has faded out. */
  private nextTitle: string | null = null;

  constructor() {
    this.session
      .getSelectedAccount()
      .pipe(
        filter(() => !this.shared.isSilentSwitchingAccounts$.value),
        takeUntilDestroyed(),
      )
      .subscribe((account) => this.showAccount(account));
    this.diagnostics
      .getEOkState()
      .pipe(takeUntilDestroyed())
      .subscribe((state) => this.showState(state));
    this.diagnostics
      .getEOkTitleOnHomePage()
      .pipe(
        // each title has a delay of its own, so a later one may come first
        delayWhen(({ delay }) => timer(delay)),
        filter(({ text }) => this.isNew(text)),
        map(({ text }) => text),
        mergeMap((text) => this.hideTitle(text)),
        takeUntilDestroyed(),
      )
      .subscribe((text) => this.showTitle(text));
    // only home and the diagnostics turn red for an issue, all other pages keep the subscriber's colours
    const router = inject(Router);
    router.events
      .pipe(
        filter((event) => event instanceof NavigationEnd),
        map(({ urlAfterRedirects }) => urlAfterRedirects),
        // the app may have reached home before this component was created
        startWith(router.url),
        takeUntilDestroyed(),
      )
      .subscribe((url) => this.noticePage(url));
    this.diagnostics.setEOkTitleOnHomePage(EOkTitleKey.GREETINGS, EOkDelay.WITHOUT_DELAY);
    // a check that is over by then needs no title
    timer(EOkDelay.DELAY_BEFORE_CHECK_STATE)
      .pipe(
        filter(() => this.state() === EOkState.PENDING),
        takeUntilDestroyed(),
      )
      .subscribe(() =>
        this.diagnostics.setEOkTitleOnHomePage(EOkTitleKey.CHECK_IN_PROGRESS, EOkDelay.WITHOUT_DELAY),
      );
  }

  /** Opens the issues that were found, or else the list of numbers. */
  protected open(): void {
    if (this.state() === EOkState.ERROR && this.diagnostics.isEOkValueIncludeErrors()) {
      const { url } = Routes.main.pages.eOk;
      return void this.navigation.navigateForward(url, { animation: eOkPageTransition });
    }
    this.analytics.logEvent(HomeEvent.PROFILE_DETAILS);
    this.modules.openNavPanel$.next(TabKey.NUMBERS);
  }

  private showAccount(account: SessionAccount | null): void {
    const { relDescr, text, id, msisdn } = account ?? {};
    const ownName = this.session.isParentSession ? OWN_NUMBER : '';
    const name = typeof relDescr === 'string' && relDescr ? relDescr : text || ownName;
    this.userName.set(name);
    const number = msisdn || id || this.session.getSession() || '';
    const isAnother = !sameNumber(number, this.number());
    this.number.set(number);
    // a result that was found for another number says nothing about this one
    const title = this.title();
    if (!isAnother || title === null || FIRST_TITLES.includes(title)) return;
    this.nextTitle = NAME;
    this.title.set(NAME);
    // the title may be hidden, because the next one was on its way
    this.titleState.set(AnimationState.IN);
    this.diagnostics.shownTitle = NAME;
  }

  private showState({ state, isIssueState }: EOkStateValue): void {
    const { theme, diagnostics } = this;
    const isIssueFound = state === EOkState.ERROR;
    theme.isEokInProcess = isIssueFound;
    this.isIssueBackground.set(isIssueFound);
    this.state.set(state);
    if (!isIssueState) diagnostics.setEOkTitleOnHomePage(NAME, EOkDelay.DELAY_BEFORE_SET_NAME);
    if (!theme.isRouteHomeOrEokPage) return;
    theme.setStatusBarStyle(theme.isDarkTheme, isIssueFound);
    theme.setLogo(theme.isDarkTheme, isIssueFound);
  }

  private noticePage(url: string): void {
    const { home, eOk } = Routes.main.pages;
    this.theme.isRouteHomeOrEokPage = url.includes(home.url) || url.includes(eOk.url);
    this.theme.setThemeParams(this.theme.isDarkTheme);
  }

  private isNew(text: string): boolean {
    const title = this.nextTitle;
    if (text !== NAME) return text !== title;
    // an issue may have been found since the name was asked for, and its title must stay
    return title !== null && !KEPT_TITLES.includes(title) && this.state() !== EOkState.ERROR;
  }

  private hideTitle(text: string): Observable<string> {
    this.titleState.set(AnimationState.OUT);
    this.nextTitle = text;
    return of(text).pipe(delay(EOkDelay.TITLE_CHANGES_DELAY));
  }

  private showTitle(text: string): void {
    if (text !== this.nextTitle) return;
    this.title.set(text);
    this.diagnostics.shownTitle = text;
    this.titleState.set(AnimationState.IN);
    this.isEOkCompleted.emit(text === NAME);
  }
}
