import { Component, DestroyRef, computed, inject, signal, viewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavController } from '@ionic/angular/common';
import { TranslatePipe } from '@ngx-translate/core';
import { EMPTY, catchError, filter, finalize, take, takeUntil, timer } from 'rxjs';
import { injectLeft, injectOnView } from '../../../core/common/on-view';
import { ErrorToasterService } from '../../../core/middleware/error-toaster.service';
import { WordingService } from '../../../core/settings/wording.service';
import { ToolbarType } from '../../../core/tables/appearance';
import { LinkKey } from '../../../core/tables/link-key';
import { Routes } from '../../../core/tables/routes';
import { pluginEvents } from '../../../device/plugins/plugin-events';
import { SHAKE } from '../../../device/plugins/shake';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { RkCardComponent } from '../../../kit/card/rk-card.component';
import { ShakePhoneLightIcon } from '../../../kit/icons/app-icons';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { RkIconComponent } from '../../../kit/icons/rk-icon.component';
import { RkLottieComponent } from '../../../kit/lottie/rk-lottie.component';
import { KitAnimations } from '../../../kit/motion/kit-animations';
import { RkMotionDirective } from '../../../kit/motion/rk-motion.directive';
import { EntranceAnimations } from '../../../shell/motion/entrance-animations';
import { PageComponent } from '../../../shell/page/page.component';
import { ToolbarComponent } from '../../../shell/toolbar/toolbar.component';
import { BirthdayPresentationService } from '../../services/birthday-presentation.service';
import { OffersService } from '../../services/offers.service';

/** Milliseconds for which the greeting shows before the button appears. */
const GREETING_TIME = 3000;

type Phase = 'greeting' | 'blowing' | 'confetti' | 'gift';

/** A cake whose candles go out when the phone is shaken, and the gift behind it. */
@Component({
  selector: 'app-birthday',
  imports: [
    PageComponent,
    RkButtonComponent,
    RkCardComponent,
    RkIconComponent,
    RkLottieComponent,
    RkMotionDirective,
    ToolbarComponent,
    TranslatePipe,
  ],
  templateUrl: './birthday.component.html',
  styleUrl: './birthday.component.scss',
})
export class BirthdayComponent {
  private readonly destroyRef = inject(DestroyRef);
  private readonly errors = inject(ErrorToasterService);
  private readonly isOnView = injectOnView();
  private readonly left$ = injectLeft();
  private readonly navigation = inject(NavController);
  private readonly service = inject(BirthdayPresentationService);
  private readonly shake = inject(SHAKE);
  private readonly wording = inject(WordingService);
  private readonly cake = viewChild<RkLottieComponent>('cake');

  private isTaken = false;

  protected readonly types = ToolbarType;
  protected readonly fade = KitAnimations.opacity;
  protected readonly rise = EntranceAnimations.fadeInUp;
  protected readonly details = this.service.getDetailsData();
  protected readonly phase = signal<Phase>('greeting');
  protected readonly isGoToGiftButtonExist = signal(false);
  protected readonly isShakeError = signal(false);
  protected readonly isWaiting = signal(false);
  protected readonly isOrdered = computed(() => this.service.isOrdered);

  constructor() {
    inject(IconRegistry).registerIcon([ShakePhoneLightIcon]);
    // an earlier order of the gift was accepted after all
    inject(OffersService)
      .removed$.pipe(
        filter(({ campaignId }) => campaignId === this.service.campaignId && !this.isWaiting()),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.goBack());
    const link = timer(GREETING_TIME)
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.isGoToGiftButtonExist.set(true));
    pluginEvents<void>((listener) => this.shake.addListener('shake', listener))
      .pipe(take(1), takeUntilDestroyed())
      .subscribe({
        next: () => {
          link.unsubscribe();
          this.blowOut();
        },
        error: () => {
          link.unsubscribe();
          this.goOnWithoutShake();
        },
      });
  }

  /** After a reload the gift is not known any more, so the list of offers opens. */
  ionViewDidEnter(): void {
    if (!this.details) void this.navigation.navigateBack(Routes.main.pages.offers.url);
  }

  protected onGoToGift(): void {
    this.isGoToGiftButtonExist.set(false);
    this.blowOut();
  }

  protected showConfetti(): void {
    this.isGoToGiftButtonExist.set(false);
    this.phase.set('confetti');
  }

  protected onSubmit(): void {
    // the button can still be tapped while the page slides away
    if (this.isWaiting() || this.isTaken) return;
    this.isWaiting.set(true);
    this.service
      .handleSubmit()
      .pipe(
        takeUntil(this.left$),
        finalize(() => this.isWaiting.set(false)),
      )
      .subscribe({
        next: () => {
          this.isTaken = true;
          this.goBack();
        },
        error: (failure: unknown) =>
          this.errors.explain(failure, this.wording.getWording(LinkKey.ERROR_RESPONSE_DUA).link),
      });
  }

  protected onClose(): void {
    if (!this.isOnView()) return;
    this.goBack();
    // the operator is told that the gift was left, but not if it was ordered
    if (this.isWaiting() || this.isOrdered()) return;
    this.service
      .handleClose()
      .pipe(catchError(() => EMPTY))
      .subscribe();
  }

  /** Only the first shake or tap counts. */
  private blowOut(): void {
    if (this.phase() !== 'greeting') return;
    this.phase.set('blowing');
    this.cake()?.play();
  }

  private goOnWithoutShake(): void {
    if (this.phase() !== 'greeting') return;
    this.isGoToGiftButtonExist.set(false);
    this.isShakeError.set(true);
    timer(GREETING_TIME)
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe(() => this.phase.set('gift'));
  }

  private goBack(): void {
    if (this.isOnView()) void this.navigation.pop();
  }
}
