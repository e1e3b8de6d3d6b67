import { Service, inject } from '@angular/core';
import { Observable, catchError, defer, map, throwError, timeout } from 'rxjs';
import { WordingService } from '../../core/settings/wording.service';
import { LinkKey } from '../../core/tables/link-key';
import { BIOMETRY } from '../plugins/biometry';
import { BiometricErrorCode, BiometricType } from '../tables/biometry';

/** The plugin's names of what went wrong. */
const codes: Readonly<Record<string, BiometricErrorCode | undefined>> = {
  appCancel: BiometricErrorCode.DISMISSED,
  systemCancel: BiometricErrorCode.DISMISSED,
  userCancel: BiometricErrorCode.DISMISSED,
  userFallback: BiometricErrorCode.DISMISSED,
  authenticationFailed: BiometricErrorCode.AUTHENTICATION_FAILED,
  biometryLockout: BiometricErrorCode.LOCKED_OUT,
  biometryNotAvailable: BiometricErrorCode.UNAVAILABLE,
  biometryNotEnrolled: BiometricErrorCode.NOT_ENROLLED,
  noDeviceCredential: BiometricErrorCode.SCREEN_GUARD_UNSECURED,
  passcodeNotSet: BiometricErrorCode.SCREEN_GUARD_UNSECURED,
};

/** The numbers by which the plugin calls fingerprint readers. */
const fingerReaders: readonly number[] = [1, 3];

/** Milliseconds to wait for the phone. Some never answer, and whoever has just set a PIN waits for it. */
const ANSWER_LIMIT = 2000;

/** Why biometrics failed; `code` is a `BiometricErrorCode`. */
export class BiometricError extends Error {
  constructor(readonly code: BiometricErrorCode) {
    super(`Biometrics failed: ${code}`);
  }
}

/** Recognises the phone's user by finger or face. */
@Service()
export class BiometricService {
  private readonly biometry = inject(BIOMETRY);
  private readonly wording = inject(WordingService);

  /** The kind of biometrics that can be used now; fails with a `BiometricError` when there is none. */
  handleBiometricAvailability(): Observable<BiometricType> {
    return defer(() => this.biometry.checkBiometry()).pipe(
      timeout(ANSWER_LIMIT),
      map(({ isAvailable, biometryType, code }) => {
        if (!isAvailable) throw new BiometricError(toErrorCode(code));
        return fingerReaders.includes(biometryType) ? BiometricType.FINGER : BiometricType.FACE;
      }),
    );
  }

  /** Ends well when the user was recognised; fails with a `BiometricError` else. */
  handleBiometricIdentity(cancelTitle?: string): Observable<void> {
    const text = (key: LinkKey) => this.wording.getWording(key).link;
    return defer(() =>
      this.biometry.authenticate({
        androidTitle: text(LinkKey.BIOMETRIC_PLUGIN_TITLE),
        reason: text(LinkKey.BIOMETRIC_PLUGIN_REASON),
        cancelTitle: cancelTitle ?? text(LinkKey.BIOMETRIC_PLUGIN_CANCEL),
        allowDeviceCredential: false,
      }),
    ).pipe(
      catchError(({ code }: { code?: string }) => throwError(() => new BiometricError(toErrorCode(code)))),
    );
  }
}

function toErrorCode(code = ''): BiometricErrorCode {
  return codes[code] ?? BiometricErrorCode.UNKNOWN_ERROR;
}
