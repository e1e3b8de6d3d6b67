/*
 * Counts wrong codes for each kind of signature and turns one too many into a stored block. The
 * count lives in memory, while blocks lie in storage, each tied to a kind and a session number.
 * Reading the blocks also repairs those that a changed clock would stretch, so even a plain
 * question may write to storage.
 */
import { Service, inject } from '@angular/core';
import { Observable, Subject } from 'rxjs';
import { isAhead } from '../../core/common/dates';
import { QuestionDrawerService } from '../../core/common/question-drawer.service';
import { HOUR_MS } from '../../core/common/times';
import { SessionService } from '../../core/session/session.service';
import { WordingService } from '../../core/settings/wording.service';
import { StorageService } from '../../core/storage/storage.service';
import { LinkKey } from '../../core/tables/link-key';
import { SignatureKind } from '../../core/tables/one-time-password';
import { StorageKey } from '../../core/tables/storage-key';
import { DrawerDismissResult } from '../../kit/drawer/drawer-options';

/**
 * Three failures pass; the fourth blocks.
 */
const ALLOWED_FAILURES = 3;

interface OtpLimiterEntry {
  readonly type: SignatureKind;
  /** Milliseconds since the epoch. */
  readonly validFor: number;
  /**
   * The number in use when the block was made. Together with the type it decides whom the block
   * concerns.
   */
  readonly session: string | null;
}

/** After too many wrong codes, blocks further ones for an hour. A sign-out does not end the block. */
@Service()
export class OtpLimiterService {
  private readonly questions = inject(QuestionDrawerService);
  private readonly session = inject(SessionService);
  private readonly storage = inject(StorageService);
  private readonly wording = inject(WordingService);

  /**
   * Kept per kind and not per number, so a change of number does not by itself start a new count.
   */
  private readonly failures = new Map<SignatureKind, number>();
  private readonly limit = new Subject<void>();
  /** Fires after one wrong code too many, whatever the code was for. */
  readonly limitReached = this.limit.asObservable();

  handleAttempt(kind: SignatureKind): void {
    const count = (this.failures.get(kind) ?? 0) + 1;
    this.failures.set(kind, count);
    if (count <= ALLOWED_FAILURES) return;
    // Cleared first, so that counting starts from zero once the block is over. The block is stored
    // before the signal fires, so a listener that asks isAttemptBarrier at once already gets true.
    this.resetAttemptCounter(kind);
    this.storeBarrier(kind);
    this.limit.next();
  }

  isAttemptBarrier(kind: SignatureKind): boolean {
    return this.barriers.some((entry) => this.isFor(entry, kind) && entry.validFor > Date.now());
  }

  resetAttemptCounter(kind: SignatureKind): void {
    // Failures before and after this call do not add up. A stored block stays in force.
    this.failures.delete(kind);
  }

  /** Says when codes can be typed again. */
  initAttemptBarrierModal(): Observable<DrawerDismissResult | undefined> {
    const { name: title, link: description } = this.wording.getWording(LinkKey.OTP_BLOCKED_RETURN_LATER);
    return this.questions.ask({
      confirmationProperties: [{ icon: 'info_hi_light', title, description, secondaryBtn: 'buttons.ok' }],
      isDismissible: true,
    });
  }

  private get barriers(): readonly OtpLimiterEntry[] {
    const barriers = this.storage.get<OtpLimiterEntry[]>(StorageKey.OTP_LIMITER) ?? [];
    // A block starts an hour before its end, so a start that lies ahead means the clock was put
    // back. Made at 12:00, it ends at 13:00; with the clock at 10:00 it would last three hours,
    // and is rewritten to end at 11:00.
    const isWrong = ({ validFor }: OtpLimiterEntry) => isAhead(validFor - HOUR_MS);
    if (!barriers.some(isWrong)) return barriers;
    const validFor = Date.now() + HOUR_MS;
    const current = barriers.map((entry) => (isWrong(entry) ? { ...entry, validFor } : entry));
    this.storage.set(StorageKey.OTP_LIMITER, current);
    return current;
  }

  private storeBarrier(type: SignatureKind): void {
    // Drops the earlier entry for this kind and number, so there is one at most, and keeps those
    // of other numbers and kinds.
    const others = this.barriers.filter((entry) => !this.isFor(entry, type));
    const barrier = { type, validFor: Date.now() + HOUR_MS, session: this.session.getSession() };
    this.storage.set(StorageKey.OTP_LIMITER, [...others, barrier]);
  }

  private isFor({ type, session }: OtpLimiterEntry, kind: SignatureKind): boolean {
    return type === kind && session === this.session.getSession();
  }
}
