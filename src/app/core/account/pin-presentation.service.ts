import { Service, inject } from '@angular/core';
import { SessionService } from '../session/session.service';
import { StorageService } from '../storage/storage.service';
import { StorageKey } from '../tables/storage-key';

/** What is known of the owner's PIN and whether it was entered in this run. */
@Service()
export class PinPresentationService {
  private readonly storage = inject(StorageService);
  private readonly session = inject(SessionService);

  /** The owner unlocked the app, or set a PIN, in this run. */
  isPinEnter = false;
  /** The PIN pages were opened from the settings page. */
  isSettingInitializer = false;
  /** The server could not say whether there is a PIN: the owner may enter until the next start. */
  isPinUnknown = false;

  /** True: the owner has a PIN; false: none; null: never learnt on this phone. */
  get isPinUsed(): boolean | null {
    return this.storage.get<boolean>(this.pinUsageKey);
  }

  set isPinUsed(isUsed: boolean) {
    this.storage.set(this.pinUsageKey, isUsed);
  }

  /** Finger or face stand in for the PIN. */
  get isBiometricUsed(): boolean {
    return this.storage.get<boolean>(StorageKey.IS_BIOMETRIC_USED) ?? false;
  }

  set isBiometricUsed(isUsed: boolean) {
    this.storage.set(StorageKey.IS_BIOMETRIC_USED, isUsed);
  }

  get pinUsageKey(): string {
    return `${this.session.getParentSession()}.${StorageKey.IS_PIN_USED}`;
  }

  /** The signed-in screens may be shown. */
  get isUnlocked(): boolean {
    const isUsed = this.isPinUsed;
    return isUsed ? this.isPinEnter : isUsed === false || this.isPinUnknown;
  }

  /** The next owner is locked out until they prove themselves. */
  reset(): void {
    this.isPinEnter = false;
    this.isSettingInitializer = false;
    this.isPinUnknown = false;
  }
}
