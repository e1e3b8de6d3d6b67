/*
 * Collects four digits from the on-screen keyboard and hands each complete PIN to the step that is
 * due. Which step that is follows from the operation in PinPresentationService and from the PINs
 * already stored there, so that service carries the state from one PIN to the next. Server calls
 * and questions go through run(), which locks the keys until the work has ended. A mismatch or a
 * failed order clears the stored PINs and returns to the first step, while a success clears them
 * and lets PinFlowService move on.
 */
import { Component, DestroyRef, computed, inject, signal } from '@angular/core';
import { NavController, ViewWillEnter } from '@ionic/angular/common';
import { TranslatePipe } from '@ngx-translate/core';
import { Observable, finalize, of } from 'rxjs';
import { PinPresentationService } from '../../../core/account/pin-presentation.service';
import { afterDone } from '../../../core/common/after-done';
import { WordingService } from '../../../core/settings/wording.service';
import { LinkKey } from '../../../core/tables/link-key';
import { PinField, PinOperation } from '../../../core/tables/pin';
import { Routes } from '../../../core/tables/routes';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { PinBiometryEvent } from '../../../device/analytics/tables/auth-event';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { AppAnimations } from '../../../kit/motion/app-animations';
import { RkMotionDirective } from '../../../kit/motion/rk-motion.directive';
import { ToasterType } from '../../../kit/toaster/toaster-options';
import { RkCodeDotsComponent } from '../../components/code-dots/rk-code-dots.component';
import { KeyboardButton, KeyboardButtonType } from '../../components/virtual-keyboard/keyboard-button';
import { RkVirtualKeyboardComponent } from '../../components/virtual-keyboard/rk-virtual-keyboard.component';
import { AuthService } from '../../services/auth.service';
import { PinAttemptsService } from '../../services/pin-attempts.service';
import { PinFlowService } from '../../services/pin-flow.service';
import { PinOffersService } from '../../services/pin-offers.service';

/**
 * The fourth digit completes a PIN without any confirming key.
 */
const LENGTH = 4;

/** Takes the PIN: to open the app, to set one, to change or to remove it. */
@Component({
  selector: 'app-pin-touch',
  imports: [
    RkButtonComponent,
    RkCodeDotsComponent,
    RkMotionDirective,
    RkVirtualKeyboardComponent,
    TranslatePipe,
  ],
  providers: [PinFlowService],
  templateUrl: './pin-touch.component.html',
  styleUrl: './pin-touch.component.scss',
})
export class PinTouchComponent implements ViewWillEnter {
  private readonly analytics = inject(AnalyticsService);
  private readonly attempts = inject(PinAttemptsService);
  private readonly auth = inject(AuthService);
  private readonly navigation = inject(NavController);
  private readonly offers = inject(PinOffersService);
  private readonly presentation = inject(PinPresentationService);
  private readonly wording = inject(WordingService);

  /**
   * The component provides this service itself, so each page instance has its own flow.
   */
  protected readonly flow = inject(PinFlowService);
  protected readonly titleMotion = AppAnimations.eOkNotifierTitle;
  protected readonly pin = signal<readonly string[]>([]);
  protected readonly isError = signal(false);
  /** True while the server checks or a question is open. Keys pressed then would count for the wrong step. */
  protected readonly isBusy = signal(false);
  /**
   * This initializer calls a method that reads the presentation field, so that field has to stay
   * declared above it.
   */
  protected readonly isShowBiometricIcon = signal(this.isBiometricKeyUsable());
  protected readonly biometricIcon = this.presentation.isTouch ? 'biometric' : 'face_id';
  protected readonly isForgotButtonAvailable = signal(this.presentation.isForgotButtonAvailable);
  protected readonly canSkip = signal(this.flow.canSkip);
  /** How long the keys stay locked after wrong PINs, as "0:30". Empty when they are not. */
  protected readonly waitingTime = computed(() => {
    // For example, 90 seconds become "1:30" and 65 become "1:05". When the page is not asking for
    // entry, the count is taken as 0.
    const seconds = this.isGuessable() ? this.attempts.secondsLeft() : 0;
    return seconds && `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`;
  });
  /** The page asks for the current PIN, which somebody could try to guess. */
  private readonly isGuessable = signal(false);

  constructor() {
    // confirmNewPin() leaves the stored PIN in place when it moves to the SMS page, so it is
    // dropped here, when the page is destroyed.
    inject(DestroyRef).onDestroy(() => this.presentation.clearStoredPin());
  }

  /** Reads everything anew, as the SMS page and the phone's back key return here for another operation. */
  ionViewWillEnter(): void {
    // Comes first, so that the values below are read from the state it leaves behind.
    this.presentation.startOver();
    this.flow.title.set(this.presentation.titleCode);
    this.watchAttempts();
    // These signals hold copies taken when the page was created; without setting them again, a
    // kept page would show the buttons of the previous operation.
    this.isForgotButtonAvailable.set(this.presentation.isForgotButtonAvailable);
    this.canSkip.set(this.flow.canSkip);
    this.isShowBiometricIcon.set(this.isBiometricKeyUsable());
  }

  protected handleNumberSelection({ type, value }: KeyboardButton): void {
    // A key pressed while work is running is dropped, not queued.
    if (this.isBusy()) return;
    this.isError.set(false);
    // On an empty PIN slice() returns an empty list, so an extra backspace does no harm.
    if (type === KeyboardButtonType.BACKSPACE) this.pin.update((digits) => digits.slice(0, -1));
    if (type === KeyboardButtonType.CUSTOM) this.unlockByBiometry();
    // Digits are strings, so "0" passes the check on value, while a key without a value is
    // ignored.
    if (type === KeyboardButtonType.NUMBER && value) this.type(value);
  }

  protected goToOtp(): void {
    this.presentation.forget();
    this.analytics.logEvent(PinBiometryEvent.FORGET_PIN);
    this.pin.set([]);
    void this.navigation.navigateForward(Routes.biometric.pages.pinOtp.url);
  }

  private watchAttempts(): void {
    this.attempts.look();
    this.isGuessable.set(this.presentation.pinOperation === PinOperation.ENTER);
  }

  private isBiometricKeyUsable(): boolean {
    return this.presentation.isBiometricIconExist && this.presentation.isUserEnteredWithPin;
  }

  private type(digit: string): void {
    // four digits are still there when a check has failed: the next key begins a new PIN
    this.pin.update((digits) => (digits.length === LENGTH ? [digit] : [...digits, digit]));
    if (this.pin().length === LENGTH) this.handlePinCompletion();
  }

  private unlockByBiometry(): void {
    // Whatever value arrives leads home; an error leaves the page as it is and only frees the
    // keys.
    this.run(this.offers.handleBiometricIdentity(), () => void this.flow.goHome());
  }

  private handlePinCompletion(): void {
    switch (this.presentation.pinOperation) {
      case PinOperation.ENTER:
        return this.unlock();
      case PinOperation.ADD:
      case PinOperation.REPEAT:
        // A stored PIN, not the name of the operation, tells the repetition from the first entry:
        // with 2907 stored, the next four digits are compared with it.
        return this.presentation.hasStoredPin ? this.confirmNewPin() : this.takeNewPin();
      case PinOperation.UPDATE:
      case PinOperation.REPEAT_NEW:
        return this.change();
      case PinOperation.DELETE:
        // Removal needs only the current PIN, so the order goes out with an empty new one.
        this.store(PinField.VALUE);
        return this.send();
    }
  }

  private unlock(): void {
    // Unlike store(), this leaves the digits on the page during the check. If the request fails
    // they stay there, and the next key replaces them.
    this.presentation.storePinByKey(this.pin(), PinField.VALUE);
    this.analytics.logEvent(PinBiometryEvent.OPEN_APP_WITH_PIN);
    this.run(this.presentation.handlePinChecking(), (isMatch) => {
      if (!isMatch) {
        // Only a PIN that the check has rejected is counted; a failed request does not get here.
        this.attempts.noteWrong();
        return this.refuse(PinOperation.ENTER);
      }
      this.attempts.forget();
      // Set before finish(), so that whatever follows already finds the app opened with the PIN.
      this.presentation.isPinEnter = true;
      this.flow.finish();
    });
  }

  private takeNewPin(): void {
    this.analytics.logEvent(PinBiometryEvent.COME_UP_WITH_PIN);
    // The PIN is stored only after the question of easy PINs is settled, so a declined one never
    // becomes the PIN to repeat.
    this.whenSafe(() => {
      this.store(PinField.VALUE);
      this.flow.changeStep(PinOperation.REPEAT);
    });
  }

  private confirmNewPin(): void {
    this.store(PinField.REPEAT_VALUE);
    // Both entries are thrown away on a mismatch, as nobody can tell which of the two was
    // mistyped.
    if (!this.presentation.isPinsMatched) return this.refuse(PinOperation.ADD);
    this.analytics.logEvent(PinBiometryEvent.CONFIRM_PIN);
    if (this.presentation.isForgotCode) {
      // the SMS code that has removed the forgotten PIN also allows the new one, so no other is asked for
      this.presentation.pinOperation = PinOperation.ADD;
      this.presentation.isForgotCode = false;
      return this.send();
    }
    // The step may have been REPEAT until now, so the operation is put back to ADD before the page
    // is left.
    this.presentation.pinOperation = PinOperation.ADD;
    void this.navigation.navigateForward(Routes.biometric.pages.pinOtp.url);
  }

  /**
   * Runs once for each of three PINs and finds its place by what is stored. With 2907, 4815, 4815
   * the first is kept as the current PIN, the second as the new one, and the third is compared
   * with the second. Only the new PIN is tested for being easy.
   */
  private change(): void {
    if (!this.presentation.hasStoredPin) {
      this.store(PinField.VALUE);
      return this.flow.changeStep(PinOperation.REPEAT_NEW);
    }
    if (!this.presentation.hasStoredUpdatePin) {
      return this.whenSafe(() => {
        this.store(PinField.UPDATE_PIN);
        this.flow.title.set('pin.code.repeat');
      });
    }
    this.store(PinField.REPEAT_VALUE);
    // Replaces REPEAT_NEW, because send() reads the operation from the service.
    this.presentation.pinOperation = PinOperation.UPDATE;
    if (this.presentation.isPinsMatched) this.send();
    else this.refuse(PinOperation.UPDATE);
  }

  /** Goes on if the PIN is hard to guess, or if the owner wants it in spite of the warning. */
  private whenSafe(goOn: () => void): void {
    const isAccepted$ = this.presentation.isPinUnsafe(this.pin()) ? this.offers.handleWarning() : of(true);
    // Declining the warning clears only the typed digits. The PINs stored earlier stay, so a
    // change goes on with another new PIN and does not ask for the current one again.
    this.run(isAccepted$, (isAccepted) => (isAccepted ? goOn() : this.pin.set([])));
  }

  private send(): void {
    // Kept now, because the handler below runs after the answer and must judge by the operation
    // that was sent.
    const operation = this.presentation.pinOperation;
    // handleKillAll() is started only for an answer that carries a value; otherwise the callback
    // returns nothing to follow up.
    const sent$ = this.presentation
      .handlePinOperation()
      .pipe(
        afterDone((answer) => (answer.characteristic?.[0]?.value ? this.auth.handleKillAll() : undefined)),
      );
    this.run(
      sent$,
      (answer) => {
        if (!answer.characteristic?.[0]?.value) return;
        this.attempts.forget();
        this.pin.set([]);
        this.presentation.clearStoredPin();
        this.flow.tellSuccess();
        // After a removal there is no PIN the user could have entered with; after setting or
        // changing one, the user counts as having entered it.
        this.presentation.isPinEnter = operation !== PinOperation.DELETE;
        if (operation === PinOperation.DELETE) this.presentation.isBiometricUsed = false;
        // Comes last, since it leads away from this step and the state above has to be settled by
        // then.
        this.flow.goOn();
      },
      () => this.reset(this.presentation.pinOperation),
    );
  }

  private refuse(operation: PinOperation): void {
    // A failed order uses the same reset but shows no message from here; the mismatch text belongs
    // to refuse() alone.
    this.reset(operation);
    this.flow.tell(this.wording.getWording(LinkKey.PIN_MISMATCH_ERROR).link, ToasterType.ERROR);
  }

  /** Clears everything and goes back to the first step of the operation. */
  private reset(operation: PinOperation): void {
    // The mark stays until the next key, which clears it in handleNumberSelection().
    this.isError.set(true);
    this.pin.set([]);
    // Must not be left out: with a PIN still stored, the next four digits would count as its
    // repetition and not as a first entry.
    this.presentation.clearStoredPin();
    this.flow.changeStep(operation);
  }

  private store(field: PinField): void {
    this.presentation.storePinByKey(this.pin(), field);
    // The next PIN starts from nothing, so the digits are emptied as soon as they are stored.
    this.pin.set([]);
  }

  private run<T>(work: Observable<T>, next: (result: T) => void, failed?: () => void): void {
    // Locks the keys before subscribing, as the work may answer at once, like of(true) in
    // whenSafe().
    this.isBusy.set(true);
    this.flow.clearMessage();
    // finalize() frees the keys on completion and on error alike, so the work has to end: an
    // observable that never completes would keep the keyboard locked. Errors stop here, and a
    // caller that passes no handler for them simply leaves the page as it was.
    work.pipe(finalize(() => this.isBusy.set(false))).subscribe({ next, error: () => failed?.() });
  }
}
