import { Service, inject } from '@angular/core';
import { Observable, defer, of, retry, tap, throwError, timeout, timer } from 'rxjs';
import { StorageService } from '../../core/storage/storage.service';
import { StorageKey } from '../../core/tables/storage-key';
import { ESIM, EsimAnswer } from '../../device/plugins/esim';

const RESOLVABLE = 'EMBEDDED_SUBSCRIPTION_RESULT_RESOLVABLE_ERROR';
const ATTEMPTS = 3;
/** Milliseconds after which the page says that the installation has failed. */
const INSTALL_LIMIT = 120_000;
/** Milliseconds to wait for the phone's answer, which normally comes at once. */
const ANSWER_LIMIT = 1000;

/** What the phone can do with an eSIM. */
@Service()
export class ESimService {
  private readonly bridge = inject(ESIM);
  private readonly storage = inject(StorageService);

  /** The last answer of `isEnabled`. */
  isESimAvailable = false;

  /** Whether the phone can hold an eSIM: as it was found at the start, else as the phone says now. */
  isEnabled(): Observable<EsimAnswer> {
    return defer(() => {
      const stored = this.storage.get<EsimAnswer>(StorageKey.ESIM_AVAILABLE);
      return stored ? of(stored) : defer(() => this.bridge.isEnabled()).pipe(timeout(ANSWER_LIMIT));
    }).pipe(tap(({ eSim }) => (this.isESimAvailable = !!eSim)));
  }

  /** Installs the profile behind the code. It is on the phone when the answer says `success`. */
  activateEsim(activationCode: string | null | undefined): Observable<EsimAnswer> {
    if (!activationCode) return throwError(() => 'LPA not found');
    return defer(() => {
      const start = Date.now();
      return defer(() => this.bridge.eSimAdd({ activationCode })).pipe(
        retry({
          count: ATTEMPTS - 1,
          delay: (failure: { code?: string }) =>
            failure?.code?.includes(RESOLVABLE) && Date.now() - start < INSTALL_LIMIT
              ? timer(0)
              : throwError(() => failure),
        }),
      );
    });
  }
}
