import { Service, inject } from '@angular/core';
import { Observable, catchError, map, of, switchMap, tap, throwError } from 'rxjs';
import { PinPresentationService } from '../../core/account/pin-presentation.service';
import { QuestionDrawerService } from '../../core/common/question-drawer.service';
import { ErrorToasterService } from '../../core/middleware/error-toaster.service';
import { WordingService } from '../../core/settings/wording.service';
import { ConfirmationStep } from '../../core/tables/confirmation-step';
import { LinkKey } from '../../core/tables/link-key';
import { ModalRole } from '../../core/tables/modal-role';
import { PinOperation } from '../../core/tables/pin';
import { KeyboardService } from '../../device/keyboard.service';
import { BiometricError, BiometricService } from '../../device/permissions/biometric.service';
import { BiometricErrorCode, BiometricType } from '../../device/tables/biometry';
import { DrawerService } from '../../kit/drawer/drawer.service';
import { BiometricAcceptanceComponent } from '../components/biometric-acceptance/biometric-acceptance.component';
import { PinAcceptanceComponent } from '../components/pin-acceptance/pin-acceptance.component';

/** The drawer does not close by a tap beside it, which would count as an answer. */
const ANSWERED_ONLY = { isDismissible: true, isBackdropDismissible: false };

/** The questions around the PIN: whether to set one, whether it may be an easy one, and whether a finger or face will do. */
@Service()
export class PinOffersService {
  private readonly errors = inject(ErrorToasterService);
  private readonly biometry = inject(BiometricService);
  private readonly drawers = inject(DrawerService);
  private readonly keyboard = inject(KeyboardService);
  private readonly pin = inject(PinPresentationService);
  private readonly questions = inject(QuestionDrawerService);
  private readonly wording = inject(WordingService);

  /** Offers to set a PIN, once. Answers true when the owner wants one. */
  handlePinAcceptance(): Observable<boolean> {
    return this.drawers.init<boolean>(PinAcceptanceComponent, ANSWERED_ONLY).pipe(
      map((result) => result?.data === true),
      tap((isAccepted) => {
        if (isAccepted) this.pin.pinOperation = PinOperation.ADD;
        this.pin.isPinAsked = true;
      }),
    );
  }

  /** Warns of a PIN that is easy to guess; true when the owner keeps it. */
  handleWarning(): Observable<boolean> {
    const step: ConfirmationStep = {
      icon: 'warning_hi_light',
      title: 'pin.alert.header',
      description: 'pin.alert.pin-unsafe',
      primaryBtn: 'buttons.unsafe-pin-next',
      secondaryBtn: 'buttons.unsafe-pin',
      isCancelAdvised: true,
    };
    return this.questions
      .ask({ confirmationProperties: [step] }, ANSWERED_ONLY)
      .pipe(map((result) => result?.event === ModalRole.SUBMIT));
  }

  /** Offers to open the app by finger or face from now on, where the phone can. Delivers once the offer is answered. */
  handleBiometricAcceptance(): Observable<BiometricType> {
    return this.biometry.handleBiometricAvailability().pipe(
      tap((type) => (this.pin.biometryType = type)),
      switchMap((type) => {
        if (!this.pin.isBiometricUsed) return this.ask(type);
        return this.pin.isSettingInitializer
          ? of(type)
          : this.handleBiometricIdentity().pipe(map(() => type));
      }),
    );
  }

  /** Asks the phone to recognise its owner, which opens the app as the PIN does. */
  handleBiometricIdentity(cancelTitle?: string): Observable<void> {
    return this.biometry.handleBiometricIdentity(cancelTitle).pipe(
      tap(() => (this.pin.isPinEnter = true)),
      catchError((error: unknown) => this.explain(error)),
    );
  }

  private ask(type: BiometricType): Observable<BiometricType> {
    this.keyboard.close().subscribe();
    const options = { ...ANSWERED_ONLY, bindings: { biometricType: type } };
    return this.drawers.init<boolean>(BiometricAcceptanceComponent, options).pipe(
      tap((result) => {
        this.pin.isBiometricAsked = true;
        this.pin.isBiometricUsed = result?.data ?? null;
      }),
      map(() => type),
    );
  }

  private explain(error: unknown): Observable<never> {
    const code = error instanceof BiometricError ? error.code : BiometricErrorCode.UNKNOWN_ERROR;
    if (code === BiometricErrorCode.NOT_ENROLLED) {
      this.pin.isBiometricUsed = false;
    } else if (code !== BiometricErrorCode.DISMISSED) {
      this.errors.show(this.wording.getWording(LinkKey.BIOMETRIC_PLUGIN_ERROR).link);
    }
    return throwError(() => error);
  }
}
