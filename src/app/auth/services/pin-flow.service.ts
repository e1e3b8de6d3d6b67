import { Service, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { NavController } from '@ionic/angular/common';
import { PinPresentationService } from '../../core/account/pin-presentation.service';
import { PinOperation } from '../../core/tables/pin';
import { Routes } from '../../core/tables/routes';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { PinBiometryEvent } from '../../device/analytics/tables/auth-event';
import { RedirectionService } from '../../device/links/redirection.service';
import { AnimationState } from '../../kit/motion/animation-state';
import { ToasterType } from '../../kit/toaster/toaster-options';
import { ToasterService } from '../../kit/toaster/toaster.service';
import { homePageTransition } from '../../kit/transitions/home-page.transition';
import { PinOffersService } from './pin-offers.service';

const TITLE_CHANGE = 300;

/** What the PIN pages share: the title of the step, what is told after it and the way on. One per page. */
@Service({ autoProvided: false })
export class PinFlowService {
  private readonly analytics = inject(AnalyticsService);
  private readonly navigation = inject(NavController);
  private readonly offers = inject(PinOffersService);
  private readonly pin = inject(PinPresentationService);
  private readonly redirection = inject(RedirectionService);
  private readonly route = inject(ActivatedRoute);
  private readonly toaster = inject(ToasterService);
  private readonly translate = inject(TranslateService);

  readonly title = signal(this.pin.titleCode);
  readonly titleState = signal<AnimationState>(AnimationState.IN);

  /** Starts the next step. The operation changes at once, the title only when the old one has faded out. */
  changeStep(operation: PinOperation): void {
    this.pin.pinOperation = operation;
    this.titleState.set(AnimationState.OUT);
    setTimeout(() => {
      this.title.set(this.pin.titleCode);
      this.titleState.set(AnimationState.IN);
    }, TITLE_CHANGE);
  }

  tellSuccess(): void {
    if (this.pin.pinOperation === PinOperation.ADD) {
      this.analytics.logEvent(PinBiometryEvent.TOASTER_SUCCESS_ADDED_PIN);
    }
    this.tell(this.translate.instant(this.pin.actionCode), ToasterType.SUCCESS);
  }

  tell(content: string, type: ToasterType = ToasterType.INFO): void {
    this.toaster.init({ type, content, isAnimated: true });
  }

  /** Removes the message about the last try, which would seem to speak of the next one. */
  clearMessage(): void {
    this.toaster.destroy();
  }

  /** Offers finger or face once, then goes on, whatever the answer. */
  finish(): void {
    if (this.pin.isBiometricAsked && !this.pin.isSettingInitializer) return this.goOn();
    this.offers.handleBiometricAcceptance().subscribe({
      next: () => this.goOn(),
      error: () => this.goOn(),
    });
  }

  goOn(): void {
    if (this.pin.isSettingInitializer) void this.navigation.navigateBack(Routes.main.pages.settings.url);
    else void this.goHome();
  }

  /** Whether the page can be left without a PIN. After the sign-in it can, as the SMS for it may not come. */
  get canSkip(): boolean {
    const { pinOperation, isSettingInitializer } = this.pin;
    const isAdding = pinOperation === PinOperation.ADD || pinOperation === PinOperation.REPEAT;
    return isAdding && !isSettingInitializer;
  }

  skip(): void {
    this.clearMessage();
    this.pin.clearStoredPin();
    this.pin.isForgotCode = false;
    this.pin.isGatePassed = true;
    void this.openHome();
  }

  async goHome(): Promise<void> {
    this.analytics.logEvent(PinBiometryEvent.OPEN_APP_WITH_SCAN_BIOMETRY);
    await this.openHome();
  }

  private async openHome(): Promise<void> {
    const link = this.route.snapshot.queryParamMap.get('url');
    if (link) this.redirection.checkRedirectUrl(link);
    await this.navigation.navigateRoot(Routes.main.pages.home.url, {
      animation: homePageTransition,
      animationDirection: 'back',
    });
  }
}
