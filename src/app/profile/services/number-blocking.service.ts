import { Service, inject } from '@angular/core';
import { Observable, catchError, map, of, switchMap, tap, throwError } from 'rxjs';
import { afterDone } from '../../core/common/after-done';
import { CachedRowWriterService } from '../../core/common/cached-row-writer.service';
import { FreshnessService } from '../../core/common/freshness.service';
import { getFormatPhone } from '../../core/common/phone-number';
import { ErrorToasterService } from '../../core/middleware/error-toaster.service';
import { WordingService } from '../../core/settings/wording.service';
import { LinkKey } from '../../core/tables/link-key';
import { MwProfile } from '../../core/tables/mw-profile';
import { ProcessStatus } from '../../core/tables/process';
import { BlockService } from '../../eok/services/block.service';
import { BarringCode, BarringState, Blockers } from '../../eok/tables/blockers';

/** Blocks the numbers of a personal account, and takes them into use again. */
@Service()
export class NumberBlockingService {
  private readonly blocks = inject(BlockService);
  private readonly errors = inject(ErrorToasterService);
  private readonly freshness = inject(FreshnessService);
  private readonly rows = inject(CachedRowWriterService);
  private readonly wording = inject(WordingService);

  /** Whether the subscriber has blocked the number and may lift that again. */
  isBlocked({ barrings = [] }: Partial<Blockers>): boolean {
    return barrings.some(({ canUnblock }) => canUnblock);
  }

  /** Blocks the number, or lifts the block. Answers with what blocks it now; says itself why it has failed. */
  change(blockers: Blockers, number: string): Observable<Blockers> {
    const isBlocking = !this.isBlocked(blockers);
    const code = findCode(blockers, isBlocking);
    const state = isBlocking ? BarringState.BLOCK : BarringState.LIFT;
    return this.blocks.changeBarringService(code, state, number).pipe(
      map((answer) => {
        if (!answer || answer.status === ProcessStatus.FAILED) throw new Error('The block was not changed');
        return mark(blockers, code, isBlocking);
      }),
      catchError((failure: unknown) => this.findChanged(number, isBlocking, failure)),
      afterDone((changed) => this.store(number, changed)),
      tap({ error: (failure: unknown) => this.explain(failure, isBlocking) }),
    );
  }

  /** The answer may have got lost: what the operator says of the number now tells whether the change was made. */
  private findChanged(number: string, isBlocking: boolean, failure: unknown): Observable<Blockers> {
    return this.blocks.getBlocksAnew(number).pipe(
      catchError(() => of(null)),
      switchMap((blockers) =>
        blockers && this.isBlocked(blockers) === isBlocking ? of(blockers) : throwError(() => failure),
      ),
    );
  }

  /** The operator may need some minutes until it tells of the change. */
  private store(number: string, { graceBarring, barrings = [] }: Blockers): Observable<unknown> {
    return this.rows.change<{ characteristics?: object }>(
      rowOf(number),
      (record) => ({
        ...record,
        characteristics: { ...record.characteristics, graceBarring, barrings },
      }),
      this.freshness.minutes(),
    );
  }

  private explain(failure: unknown, isBlocking: boolean): void {
    const key = isBlocking ? LinkKey.MW_SERVER_ERROR : LinkKey.E_OK_POST_GRACE_BLOCKING_REMOVE_ERROR;
    this.errors.explain(failure, this.wording.getWording(key).link);
  }
}

function findCode({ barrings = [] }: Blockers, isBlocking: boolean): string {
  const own = barrings.find(({ canBlock, canUnblock }) => (isBlocking ? canBlock : canUnblock));
  return own?.serviceCode ?? BarringCode.userBlockSelf;
}

function mark(blockers: Blockers, code: string, isBlocked: boolean): Blockers {
  const { barrings = [], graceBarrings = [] } = blockers;
  const known = barrings.some(({ serviceCode }) => serviceCode === code);
  return {
    ...blockers,
    // what else keeps the number from calling goes on
    graceBarring: isBlocked || graceBarrings.some(({ serviceCode }) => serviceCode !== code),
    barrings: (known ? barrings : [...barrings, { serviceCode: code }]).map((barring) =>
      barring.serviceCode === code ? { ...barring, canBlock: !isBlocked, canUnblock: isBlocked } : barring,
    ),
  };
}

function rowOf(number: string): string {
  return `${getFormatPhone(number)}.${MwProfile.PRODUCT_BASED_DATA}`;
}
