import { Component, DestroyRef, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavController } from '@ionic/angular/common';
import { TranslatePipe } from '@ngx-translate/core';
import { first, switchMap, timer } from 'rxjs';
import { SplashElement, SplashService } from '../../../core/account/splash.service';
import { TokenService } from '../../../core/session/token.service';
import { WordingService } from '../../../core/settings/wording.service';
import { StorageService } from '../../../core/storage/storage.service';
import { ToolbarType } from '../../../core/tables/appearance';
import { Routes } from '../../../core/tables/routes';
import { StorageKey } from '../../../core/tables/storage-key';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { TutorialEvent } from '../../../device/analytics/tables/auth-event';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { RkLottieComponent } from '../../../kit/lottie/rk-lottie.component';
import { RkMotionDirective } from '../../../kit/motion/rk-motion.directive';
import { authPageTransition } from '../../../kit/transitions/auth-page.transition';
import { homePageTransition } from '../../../kit/transitions/home-page.transition';
import { EntranceAnimations } from '../../../shell/motion/entrance-animations';
import { PageComponent } from '../../../shell/page/page.component';
import { SlidesSheetComponent } from '../../../shell/slides-sheet/slides-sheet.component';
import { ToolbarComponent } from '../../../shell/toolbar/toolbar.component';
import { ON_BOARDING_PREVIEW, ON_BOARDING_STEPS } from '../../tables/on-boarding-steps';

/** Milliseconds after which the logo of the splash is in its corner, and the welcome has left the page. */
const CHANGE_DURATION = 1000;

/** Introduces the app: a welcome, then four slides. */
@Component({
  selector: 'app-on-boarding',
  imports: [
    PageComponent,
    RkButtonComponent,
    RkLottieComponent,
    RkMotionDirective,
    SlidesSheetComponent,
    ToolbarComponent,
    TranslatePipe,
  ],
  templateUrl: './on-boarding.component.html',
  styleUrl: './on-boarding.component.scss',
})
export class OnBoardingComponent {
  private readonly analytics = inject(AnalyticsService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly navigation = inject(NavController);
  private readonly storage = inject(StorageService);
  private readonly tokens = inject(TokenService);
  private readonly wordings = inject(WordingService);

  protected readonly toolbarType = ToolbarType.LOGO_WITH_CLOSE;
  protected readonly entrance = EntranceAnimations;
  protected readonly preview = ON_BOARDING_PREVIEW;
  protected readonly texts = ON_BOARDING_STEPS.map(({ wording }) => this.wordings.getWording(wording));
  protected readonly nextPageUrl = this.tokens.isParentTokenExist
    ? Routes.main.pages.home.url
    : Routes.auth.url;

  protected readonly isPreview = signal(true);
  protected readonly isStartPreview = signal(false);
  protected readonly selectedIndex = signal(0);
  protected readonly slide = computed(() => ON_BOARDING_STEPS[this.selectedIndex()]);
  protected readonly isLast = computed(() => this.selectedIndex() === ON_BOARDING_STEPS.length - 1);

  constructor() {
    inject(SplashService)
      .getAnimationPhase()
      .pipe(
        first((phase) => phase?.phase === 'start' && phase.element === SplashElement.LOGO_FOR_TRANSLATE),
        switchMap(() => timer(CHANGE_DURATION)),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.isStartPreview.set(true));
  }

  protected showOnBoard(): void {
    this.isStartPreview.set(false);
    timer(CHANGE_DURATION)
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe(() => this.isPreview.set(false));
  }

  protected nextStep(): void {
    this.analytics.logEvent(TutorialEvent.NEXT);
    if (this.isLast()) this.finish();
    else this.selectedIndex.update((index) => index + 1);
  }

  /** Remembers that the introduction was seen. The toolbar itself opens the next page. */
  protected onClose(): void {
    this.storage.set(StorageKey.ON_BOARDING, true);
    this.analytics.logEvent(TutorialEvent.CLOSE);
  }

  private finish(): void {
    this.storage.set(StorageKey.ON_BOARDING, true);
    this.analytics.logEvent(TutorialEvent.OK);
    void this.navigation.navigateForward(
      this.nextPageUrl,
      this.tokens.isParentTokenExist
        ? { animation: homePageTransition, animationDirection: 'back' }
        : { animation: authPageTransition, animationDirection: 'forward' },
    );
  }
}
