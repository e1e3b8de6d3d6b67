import { NgTemplateOutlet } from '@angular/common';
import { Component, inject, signal, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BonusProgrammeService } from '../../../bonuses/services/bonus-programme.service';
import { ErrorToasterService } from '../../../core/middleware/error-toaster.service';
import { WordingService } from '../../../core/settings/wording.service';
import { LinkKey } from '../../../core/tables/link-key';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { BonusesEvent } from '../../../device/analytics/tables/bonuses-event';
import { VibrationService } from '../../../device/vibration.service';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { DrawerDismissEvent } from '../../../kit/drawer/drawer-options';
import { DrawerRef } from '../../../kit/drawer/drawer-ref';
import { RkLottieComponent } from '../../../kit/lottie/rk-lottie.component';
import { RkMotionDirective } from '../../../kit/motion/rk-motion.directive';
import { RkThemeService } from '../../../kit/theme/rk-theme.service';
import { AmountPipe } from '../../../shell/money/amount.pipe';
import { EntranceAnimations } from '../../../shell/motion/entrance-animations';

/** Milliseconds that the box takes to open. */
const OPENING = 500;

/** The invitation into the bonus programme: whoever opens the box joins. Closes with true when the gifts shall open. */
@Component({
  selector: 'app-bonus-activate',
  imports: [
    AmountPipe,
    NgTemplateOutlet,
    RkButtonComponent,
    RkLottieComponent,
    RkMotionDirective,
    TranslatePipe,
  ],
  templateUrl: './bonus-activate.component.html',
  styleUrl: './bonus-activate.component.scss',
})
export class BonusActivateComponent {
  private readonly analytics = inject(AnalyticsService);
  private readonly drawer: DrawerRef = inject(DrawerRef);
  private readonly errors = inject(ErrorToasterService);
  private readonly programme = inject(BonusProgrammeService);
  private readonly vibration = inject(VibrationService);
  private readonly wording = inject(WordingService);

  private readonly box = viewChild.required(RkLottieComponent);

  protected readonly rise = EntranceAnimations.fadeInUp;
  protected readonly grow = EntranceAnimations.fadeInUpSkale;
  protected readonly picture = `assets/images/bonuses/bonuses_${inject(RkThemeService).isDarkTheme ? 'dark' : 'white'}.json`;
  protected readonly invitation = this.wording.getWording(LinkKey.DESC_BONUS_PROGRAM);
  protected readonly answers = this.wording.getWording(LinkKey.DESC_BONUS_PROGRAM_BUTTONS);
  protected readonly welcome = this.wording.getWording(LinkKey.HERE_BONUSES);
  protected readonly amount = this.wording.getWording(LinkKey.BONUSES_AMOUNT).link;

  protected readonly isOrdered = signal(false);
  protected readonly isOpen = signal(false);
  protected readonly isMember = signal(false);

  protected join(): void {
    if (this.isOrdered()) return;
    this.isOrdered.set(true);
    const opening = setTimeout(() => this.isOpen.set(true), OPENING);
    // not bound to the drawer: who closes it early joins all the same, and still hears of a failure
    this.programme.activateBonusesProgram().subscribe({
      next: () => this.isMember.set(true),
      error: (failure: unknown) => {
        clearTimeout(opening);
        this.startAgain();
        this.errors.explain(failure, this.wording.getWording(LinkKey.MW_SERVER_ERROR).link);
      },
    });
    this.box().play();
    this.vibration.vibrate();
    this.analytics.logEvent(BonusesEvent.ACTIVATE_ON_BOX);
  }

  protected close(isJoined: boolean): void {
    this.analytics.logEvent(isJoined ? BonusesEvent.FIRST_ENTRY : BonusesEvent.NOT_THIS_TIME);
    this.drawer.dismiss({ event: DrawerDismissEvent.CLOSE_DISMISS, data: isJoined });
  }

  private startAgain(): void {
    this.isOpen.set(false);
    this.isOrdered.set(false);
    this.box().reset();
  }
}
