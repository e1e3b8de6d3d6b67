import { Service, inject, signal } from '@angular/core';
import { isAhead, timeSince } from '../../core/common/dates';
import { SECOND_MS } from '../../core/common/times';
import { SessionService } from '../../core/session/session.service';
import { StorageService } from '../../core/storage/storage.service';

interface Attempts {
  readonly count: number;
  /** Milliseconds since 1970. */
  readonly lastAt: number;
}

const FREE = 5;
/** Seconds to wait after the fifth wrong PIN, the sixth and so on. The last one holds for all that follow. */
const WAITS = [30, 60, 300, 900, 3600];

/** Makes whoever guesses the PIN wait, longer each time. A restart of the app shortens nothing. */
@Service()
export class PinAttemptsService {
  private readonly session = inject(SessionService);
  private readonly storage = inject(StorageService);

  private readonly left = signal(0);
  private timer?: ReturnType<typeof setTimeout>;
  /** Seconds until the next PIN can be typed. */
  readonly secondsLeft = this.left.asReadonly();

  /** Starts the countdown, with whatever is left of the wait after the last wrong PIN. */
  look(): void {
    clearTimeout(this.timer);
    const { count, lastAt } = this.attempts;
    const wait = count < FREE ? 0 : WAITS[Math.min(count - FREE, WAITS.length - 1)];
    this.left.set(Math.max(0, Math.ceil(wait - timeSince(lastAt) / SECOND_MS)));
    if (this.left()) this.timer = setTimeout(() => this.look(), SECOND_MS);
  }

  noteWrong(): void {
    this.storage.set(this.key, { count: this.attempts.count + 1, lastAt: Date.now() });
    this.look();
  }

  /** Forgets the wrong PINs: the owner has proved who he is, by a PIN, a finger or an SMS code. */
  forget(): void {
    this.storage.remove(this.key);
    this.look();
  }

  private get attempts(): Attempts {
    const attempts = this.storage.get<Attempts>(this.key) ?? { count: 0, lastAt: 0 };
    if (!isAhead(attempts.lastAt)) return attempts;
    const current = { ...attempts, lastAt: Date.now() };
    this.storage.set(this.key, current);
    return current;
  }

  private get key(): string {
    return `${this.session.getParentSession()}.pinAttempts`;
  }
}
