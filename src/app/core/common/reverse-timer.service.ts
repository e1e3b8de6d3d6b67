import { Service, inject } from '@angular/core';
import { Observable, map, takeWhile, timer } from 'rxjs';
import { StorageService } from '../storage/storage.service';
import { OperationPurpose } from '../tables/process';
import { StorageKey } from '../tables/storage-key';
import { isAhead } from './dates';
import { SECOND_MS } from './times';

const OVER = -1;

/** A countdown. Times are milliseconds. */
export interface TimerEntry {
  duration: number;
  startTime: number;
  /** The last tick, and whether it found the countdown over. */
  endTime?: number;
  isCompleted?: boolean;
}

type TimerEntries = Partial<Record<OperationPurpose, TimerEntry>>;

/** Countdowns that go on while nobody looks, also over a restart of the app. */
@Service()
export class ReverseTimerService {
  private readonly storage = inject(StorageService);
  private currentKey?: OperationPurpose;

  /** The countdown that was asked for last. */
  get params(): TimerEntry | undefined {
    return this.currentKey && this.entries[this.currentKey];
  }

  /**
   * The rest of the duration, once a second, down to 0. A call with the same duration goes on with a running
   * countdown.
   */
  reverseTimer(duration: number, key: OperationPurpose): Observable<number> {
    this.currentKey = key;
    if (this.entries[key]?.duration !== duration) this.store(key, { duration, startTime: Date.now() });
    return timer(SECOND_MS, SECOND_MS).pipe(
      map(() => this.tick(duration, key)),
      takeWhile((remaining) => remaining >= 0),
    );
  }

  isCompletedByKey(key: OperationPurpose): boolean {
    const entry = this.entries[key];
    return !!entry && elapsedSince(entry.startTime) > entry.duration;
  }

  reset(key: OperationPurpose): void {
    const { [key]: entry, ...others } = this.entries;
    if (entry) this.storage.set(StorageKey.REVERS_TIMER_PARAMS, others);
  }

  private tick(duration: number, key: OperationPurpose): number {
    const entry = this.entries[key];
    if (!entry) return OVER;
    const elapsed = elapsedSince(entry.startTime);
    this.store(key, { ...entry, endTime: Date.now(), isCompleted: elapsed > duration });
    return duration - elapsed;
  }

  private get entries(): TimerEntries {
    const entries = this.storage.get<TimerEntries>(StorageKey.REVERS_TIMER_PARAMS) ?? {};
    const ahead = Object.values(entries).filter(({ startTime }) => isAhead(startTime));
    for (const entry of ahead) entry.startTime = Date.now();
    if (ahead.length) this.storage.set(StorageKey.REVERS_TIMER_PARAMS, entries);
    return entries;
  }

  private store(key: OperationPurpose, entry: TimerEntry): void {
    this.storage.set(StorageKey.REVERS_TIMER_PARAMS, { ...this.entries, [key]: entry });
  }
}

function elapsedSince(start: number): number {
  return Math.round((Date.now() - start) / SECOND_MS) * SECOND_MS;
}
