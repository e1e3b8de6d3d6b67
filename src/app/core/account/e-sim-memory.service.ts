import { Service, inject } from '@angular/core';
import { SessionService } from '../session/session.service';
import { StorageService } from '../storage/storage.service';
import { StorageKey } from '../tables/storage-key';

type ESimKey =
  | StorageKey.E_SIM_RESERVE_ID
  | StorageKey.E_SIM_COMPLETE_ID
  | StorageKey.COMPETE_REQUEST_COMPLETED
  | StorageKey.E_SIM__NOT_END_FLOW;

/**
 * The change to an eSIM that the number in use has begun. It is kept after a sign-out: the old SIM may not
 * work any more, and then no code could be received for another change.
 */
@Service()
export class ESimMemoryService {
  private readonly session = inject(SessionService);
  private readonly storage = inject(StorageService);

  get<T>(key: ESimKey): T | null {
    // earlier versions kept one change for the whole phone
    const common = this.storage.get(key);
    if (common !== null && this.session.getSession()) {
      this.set(key, common);
      this.storage.remove(key);
    }
    return this.storage.get(this.keyOf(key));
  }

  set(key: ESimKey, value: unknown): void {
    this.storage.set(this.keyOf(key), value);
  }

  remove(key: ESimKey): void {
    this.storage.remove(this.keyOf(key));
  }

  private keyOf(key: ESimKey): string {
    return `${this.session.getSession()}.${key}`;
  }
}
