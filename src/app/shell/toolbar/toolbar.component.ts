import { NgTemplateOutlet } from '@angular/common';
import {
  Component,
  OnDestroy,
  booleanAttribute,
  computed,
  inject,
  injectAsync,
  input,
  output,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular/common';
import { TranslatePipe } from '@ngx-translate/core';
import { first, map } from 'rxjs';
import { SplashElement, SplashService } from '../../core/account/splash.service';
import { SharedService } from '../../core/bus/shared.service';
import { goBack } from '../../core/common/go-back';
import { injectOnView, whileOnView } from '../../core/common/on-view';
import { TokenService } from '../../core/session/token.service';
import { LogoIcon, ToolbarType } from '../../core/tables/appearance';
import { AutotestId } from '../../core/tables/autotest-id';
import { Routes } from '../../core/tables/routes';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { LogoEvent } from '../../device/analytics/tables/common-event';
import { ArrowLeftIcon } from '../../kit/icons/first-icons';
import { IconRegistry } from '../../kit/icons/icon-registry';
import { CloseIcon } from '../../kit/icons/kit-icons';
import { RkIconComponent } from '../../kit/icons/rk-icon.component';
import { RkMotionDirective } from '../../kit/motion/rk-motion.directive';
import { startAnimations } from '../../kit/motion/start-animations';
import { authPageTransition } from '../../kit/transitions/auth-page.transition';
import { homePageTransition } from '../../kit/transitions/home-page.transition';
import { MessengerTopComponent } from '../messenger-top/messenger-top.component';
import { focusHeadings } from '../page/heading-focus';

/** How many pixels the page scrolls under the toolbar before a line shows between them. */
const BORDER_OFFSET = 30;

/**
 * The head of a screen: the logo, or a way back, a title and a way out.
 * `<app-toolbar [toolbarType]="ToolbarType.ACTIONS" title="settings.title" isBackShow />` above an `app-page`.
 */
@Component({
  selector: 'app-toolbar',
  imports: [MessengerTopComponent, NgTemplateOutlet, RkIconComponent, RkMotionDirective, TranslatePipe],
  // the browser would show the input `title`, a translation key, as a tooltip
  host: { '[attr.title]': 'null' },
  templateUrl: './toolbar.component.html',
  styleUrl: './toolbar.component.scss',
})
export class ToolbarComponent implements OnDestroy {
  readonly toolbarType = input<ToolbarType>(ToolbarType.LOGO);
  /** Which logo to show. Without it, the one that fits the theme. */
  readonly logo = input<LogoIcon>();
  /** Translation key, or the text itself. */
  readonly title = input('');
  readonly isLogo = input(true, { transform: booleanAttribute });
  readonly isBackShow = input(false, { transform: booleanAttribute });
  readonly isCloseShow = input(true, { transform: booleanAttribute });
  /** Where the close button leads. Without it, to the home page. */
  readonly url = input('');
  /** If false, the close button only fires `closeTrigger`. */
  readonly isRootNavigationOnClose = input(true, { transform: booleanAttribute });
  /** If false, the back arrow only fires `leaveTrigger`. */
  readonly isBackNavigationAvailable = input(true, { transform: booleanAttribute });
  /** Shows a line under the toolbar as soon as the page runs under it. */
  readonly isBorder = input(true, { transform: booleanAttribute });
  /** Always shows the line. Has an effect only without `isBorder`. */
  readonly isBorderShown = input(false, { transform: booleanAttribute });
  readonly transparent = input(false, { transform: booleanAttribute });
  readonly colorTheme = input<ToolbarType>(ToolbarType.DEFAULT);
  readonly isSmaller = input(false, { transform: booleanAttribute });
  /** Together with `isSmaller`: hides the title and makes the icons white. */
  readonly hideTitle = input(false, { transform: booleanAttribute });
  /** The opacity from which the logo fades in. */
  readonly opacityValue = input(0);

  readonly closeTrigger = output();
  readonly leaveTrigger = output();

  private readonly analytics = inject(AnalyticsService);
  private readonly diagnostics = injectAsync(() =>
    import('../../core/account/e-ok.service').then((file) => file.EOkService),
  );
  private readonly isOnView = injectOnView();
  private readonly navigation = inject(NavController);
  private readonly router = inject(Router);
  private readonly shared = inject(SharedService);
  private readonly splash = inject(SplashService);
  private readonly tokens = inject(TokenService);

  protected readonly types = ToolbarType;
  protected readonly ids = AutotestId;
  protected readonly showLogo = startAnimations.showLogoAfterSplash;
  protected readonly logoDelay = this.splash.getAnimationTiming();
  protected readonly isSplashOver = toSignal(
    this.splash.getAnimationPhase().pipe(
      first((phase) => phase?.phase === 'start' && phase.element === SplashElement.LOGO_FOR_TRANSLATE),
      map(() => true),
    ),
    { initialValue: false },
  );
  protected readonly shownLogo = computed(() => this.logo() ?? this.brandLogo());
  protected readonly isLined = computed(() =>
    this.isBorder() ? this.scrollPosition() >= BORDER_OFFSET : this.isBorderShown(),
  );

  private readonly brandLogo = toSignal(this.shared.getBrandLogo(), { requireSync: true });
  private readonly scrollPosition = toSignal(this.shared.getScrollPosition().pipe(whileOnView()), {
    initialValue: 0,
  });

  constructor() {
    inject(IconRegistry).registerIcon([ArrowLeftIcon, CloseIcon]);
    focusHeadings(this.title);
  }

  ngOnDestroy(): void {
    // only while its page shows, as the next page has set its own position by now
    if (this.isOnView()) this.shared.setScrollPosition(0);
  }

  protected async onBack(): Promise<void> {
    this.leaveTrigger.emit();
    // the page may already be leaving: a second tap would close the one under it, too
    if (!this.isBackNavigationAvailable() || !this.isOnView()) return;
    const isAllMended = this.query['isEOkRedirect'] && !(await this.diagnostics()).isEOkValueIncludeErrors();
    if (isAllMended) {
      void this.navigation.navigateRoot(Routes.main.pages.home.url, { animationDirection: 'back' });
    } else {
      void goBack(this.navigation);
    }
  }

  protected onRoot(): void {
    this.closeTrigger.emit();
    if (!this.isRootNavigationOnClose()) return;
    void this.navigation.navigateRoot(this.url() || Routes.main.pages.home.url, {
      ...(this.tokens.isParentTokenExist
        ? { animation: homePageTransition, animationDirection: 'back' }
        : { animation: authPageTransition, animationDirection: 'forward' }),
    });
  }

  protected onLogo(): void {
    this.analytics.logEvent(`${LogoEvent.LOGO}_${this.router.url.split('/').at(-1)}`);
  }

  private get query(): Readonly<Record<string, string | undefined>> {
    return this.router.routerState.snapshot.root.queryParams;
  }
}
