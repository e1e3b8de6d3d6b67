import { Service, inject } from '@angular/core';
import { Observable, catchError, map, of, take, tap, timeout } from 'rxjs';
import { VoiceType } from '../../assistant/tables/voice';
import { MigrationMemoryService } from '../../core/account/migration-memory.service';
import { SessionService } from '../../core/session/session.service';
import { NumberRegistrationService } from '../../verification/services/number-registration.service';
import { RegistrationSideWorkService } from '../../verification/services/registration-side-work.service';

/** Milliseconds for which the assistant waits for what the operator knows of the number. */
const PATIENCE = 5000;

/** Finds out what the assistant should remind an owner of: a contract or a registration that was left on the way. */
@Service()
export class UnfinishedPromptService {
  private readonly migration = inject(MigrationMemoryService);
  private readonly registration = inject(NumberRegistrationService);
  private readonly session = inject(SessionService);
  private readonly sideWork = inject(RegistrationSideWorkService);

  find(): Observable<VoiceType | null> {
    // only the owner can finish a registration or a contract
    if (!this.session.isParentSession || this.session.isPOP) return of(null);
    return this.checkRegistration().pipe(
      map((isWaiting) => {
        if (this.migration.isResumptionInfo) return VoiceType.PRP_TO_POP_MIGRATION;
        return isWaiting ? VoiceType.DIIA : null;
      }),
    );
  }

  /**
   * Whether the registration waits for a document. It is checked in any case, as other pages need the result.
   */
  private checkRegistration(): Observable<boolean> {
    if (this.registration.isRegistered) return of(false);
    const isWaiting = () => this.registration.isNumberRegistrationFlowCanBeContinued;
    const check$ = this.registration.checkCustomerRegistration().pipe(
      take(1),
      map(() => !this.registration.isRegistered && isWaiting()),
      tap((isGoingOn) => {
        if (isGoingOn) this.sideWork.markAddon(true).subscribe({ error: () => undefined });
      }),
      timeout({ first: PATIENCE }),
      catchError(() => of(false)),
    );
    if (isWaiting()) return check$;
    // the answer is for other pages only, so the assistant does not wait for it
    check$.subscribe();
    return of(false);
  }
}
