/*
 * Lets the active number join the bonus programme and makes the app treat it as a member at once.
 * The code of the service comes from the number's blockers, and the change itself is made by the
 * add-ons service. Only after it is accepted are the pending mark and the stored record written,
 * and last of all the balance is asked anew, which tells the pages to reload.
 */
import { Service, inject } from '@angular/core';
import { Observable, catchError, defer, map, of, switchMap, tap } from 'rxjs';
import { AddonsPresentationService } from '../../addons/services/addons-presentation.service';
import { BlockService } from '../../blocks/services/block.service';
import { Blockers } from '../../blocks/tables/blockers';
import { EventStatusService } from '../../core/account/event-status.service';
import { CachedRowWriterService } from '../../core/common/cached-row-writer.service';
import { markExplained } from '../../core/middleware/explained-failures';
import { SessionService } from '../../core/session/session.service';
import { StorageService } from '../../core/storage/storage.service';
import { MwProfile } from '../../core/tables/mw-profile';
import { ServiceOrderField } from '../../core/tables/service-order';
import { BonusService, pendingKeyOf } from './bonus.service';

/** Minutes for which the stored record stays fresh, as the operator adds new members only after a while. */
const FRESH_MINUTES = 2;

/** Lets a number join the bonus programme. */
@Service()
export class BonusProgrammeService {
  private readonly addons = inject(AddonsPresentationService);
  private readonly blocks = inject(BlockService);
  private readonly bonuses = inject(BonusService);
  private readonly eventStatus = inject(EventStatusService);
  private readonly rows = inject(CachedRowWriterService);
  private readonly session = inject(SessionService);
  private readonly storage = inject(StorageService);

  /** Joins the programme. Ends when the middleware has accepted that; the first bonuses come later. */
  activateBonusesProgram(): Observable<void> {
    return defer(() => {
      // Read once and used in every later step, so that switching numbers meanwhile does not mark
      // another one as a member.
      const number = this.session.getSession() ?? '';
      return this.blocks.getBlocks().pipe(
        switchMap((blockers) => {
          const { serviceCode, name } = blockers?.bonusService ?? {};
          if (!serviceCode) throw new Error('It is not known how to join the bonus programme');
          // Set on the shared event service before the change starts, so that the name is there
          // when its event is followed.
          this.eventStatus.analyticsParams = { addons_name: name };
          const change = { serviceCode, state: ServiceOrderField.ADD } as const;
          return this.addons.changeService(
            change,
            { name: name ?? serviceCode },
            { number, isHarmless: true },
          );
        }),
        tap((isAccepted) => {
          // A change that was not accepted arrives as a value, so it is thrown here to skip the
          // steps for new members. The mark goes with the failure to whoever catches it, telling
          // that it was already explained.
          if (isAccepted) return;
          const failure = new Error('The number has not joined the bonus programme');
          markExplained(failure);
          throw failure;
        }),
        switchMap(() => this.rememberMember(number)),
        map(() => this.bonuses.askAnew(number)),
      );
    });
  }

  private rememberMember(number: string): Observable<void> {
    // BonusService removes this key when a balance above zero arrives for the number while it is
    // active.
    this.storage.set(pendingKeyOf(number), true);
    // Sets the one flag and keeps everything else in the record, even if it had no characteristics
    // before.
    const join = (record: { readonly characteristics?: Omit<Blockers, 'id'> }) => ({
      ...record,
      characteristics: { ...record.characteristics, bonusProgram: true },
    });
    // The number has joined by now, so a record that cannot be changed must not make the joining
    // look failed.
    return this.rows.change(`${number}.${MwProfile.PRODUCT_BASED_DATA}`, join, FRESH_MINUTES).pipe(
      catchError(() => of(null)),
      map(() => undefined),
    );
  }
}
