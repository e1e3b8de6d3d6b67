import { Service, inject, injectAsync } from '@angular/core';
import { Observable, defer, map, switchMap, tap } from 'rxjs';
import { BiometricType } from '../../device/tables/biometry';
import { SessionService } from '../session/session.service';
import { StorageService } from '../storage/storage.service';
import { PatchOp } from '../tables/customer';
import { PinField, PinOperation, UNSAFE_PINS } from '../tables/pin';
import { StorageKey } from '../tables/storage-key';
import type { PinApiService } from './pin-api.service';

/** What is known of the owner's PIN, and the PIN operation that is under way. */
@Service()
export class PinPresentationService {
  /** Loaded late: home only needs what is stored about the PIN, and the pages for it load the rest. */
  private readonly api = injectAsync(() => import('./pin-api.service').then((file) => file.PinApiService));
  private readonly session = inject(SessionService);
  private readonly storage = inject(StorageService);
  private readonly digits = new Map<PinField, string>();
  /** The operation during which the owner said that he had forgotten the PIN. */
  private forgottenIn: PinOperation = PinOperation.ENTER;

  pinOperation: PinOperation = PinOperation.ENTER;
  /** A forgotten PIN is removed by an SMS code. */
  isForgotCode = false;
  /** The PIN pages were opened from the settings page. */
  isSettingInitializer = false;
  /** The owner unlocked the app, or set a PIN, in this run. */
  isPinEnter = false;
  /** The gate let the owner pass in this run: there is no PIN, or the server could not say. */
  isGatePassed = false;

  /** The signed-in screens may be shown. */
  get isUnlocked(): boolean {
    return this.isPinEnter || this.isGatePassed || this.isPinUsed === false;
  }

  /** True: the owner has a PIN; false: none; null: never learnt on this phone. */
  get isPinUsed(): boolean | null {
    return this.storage.get<boolean>(this.pinUsageKey);
  }

  set isPinUsed(isUsed: boolean) {
    this.storage.set(this.pinUsageKey, isUsed);
  }

  /** The owner has answered the offer to set a PIN. */
  get isPinAsked(): boolean {
    return !!this.storage.get(this.ownerKey(StorageKey.IS_PIN_ASKED));
  }

  set isPinAsked(isAsked: boolean) {
    this.storage.set(this.ownerKey(StorageKey.IS_PIN_ASKED), isAsked);
  }

  get isBiometricUsed(): boolean {
    return this.readChoice(StorageKey.IS_BIOMETRIC_USED);
  }

  set isBiometricUsed(isUsed: boolean | null) {
    this.storage.set(this.ownerKey(StorageKey.IS_BIOMETRIC_USED), isUsed);
  }

  get isBiometricAsked(): boolean {
    return this.readChoice(StorageKey.IS_BIOMETRIC_ASKED);
  }

  set isBiometricAsked(isAsked: boolean) {
    this.storage.set(this.ownerKey(StorageKey.IS_BIOMETRIC_ASKED), isAsked);
  }

  get biometryType(): BiometricType | null {
    return this.storage.get<BiometricType>(StorageKey.BIOMETRIC_TYPE);
  }

  set biometryType(type: BiometricType) {
    this.storage.set(StorageKey.BIOMETRIC_TYPE, type);
  }

  /** The owner has opened the app by the PIN on this phone; only then may a finger or face do it. */
  get isUserEnteredWithPin(): boolean {
    return !!this.storage.get(StorageKey.IS_USER_HANDLE_PIN);
  }

  get isTouch(): boolean {
    return this.biometryType === BiometricType.FINGER;
  }

  get pinUsageKey(): string {
    return this.ownerKey(StorageKey.IS_PIN_USED);
  }

  /** Translation key of the page's title. */
  get titleCode(): string {
    return `pin.code.${this.pinOperation}`;
  }

  /** Translation key of what is told after the operation. */
  get actionCode(): string {
    return `pin.action.${this.pinOperation}`;
  }

  get isForgotButtonAvailable(): boolean {
    return this.pinOperation === PinOperation.ENTER || this.pinOperation === PinOperation.DELETE;
  }

  get isBiometricIconExist(): boolean {
    return this.pinOperation === PinOperation.ENTER && this.isBiometricUsed;
  }

  /** An SMS code is needed to set the PIN that was typed, or to remove a forgotten one. */
  get isCodeAwaited(): boolean {
    return this.isForgotCode || this.hasStoredPin;
  }

  get hasStoredPin(): boolean {
    return this.digits.has(PinField.VALUE);
  }

  get hasStoredUpdatePin(): boolean {
    return this.digits.has(PinField.UPDATE_PIN);
  }

  get isPinsMatched(): boolean {
    const first = this.hasStoredUpdatePin ? PinField.UPDATE_PIN : PinField.VALUE;
    return this.getPinByKey(PinField.REPEAT_VALUE) === this.getPinByKey(first);
  }

  storePinByKey(digits: readonly string[], key: PinField): void {
    this.digits.set(key, digits.join(''));
  }

  getPinByKey(key: PinField): string {
    return this.digits.get(key) ?? '';
  }

  clearStoredPin(): void {
    this.digits.clear();
  }

  isPinUnsafe(digits: readonly string[]): boolean {
    return UNSAFE_PINS.includes(digits.join(''));
  }

  /** Whether the PIN that was typed is the owner's. */
  handlePinChecking(): Observable<boolean> {
    const pin = this.getPinByKey(PinField.VALUE);
    return defer(this.api).pipe(
      switchMap((api) => api.getPinValidation(true, pin)),
      map(({ pinIsMatch }) => pinIsMatch),
      tap((isMatch) => isMatch && this.noteEntry()),
    );
  }

  /** Sends the operation with the digits that were typed, or with an SMS code. */
  handlePinOperation(code = ''): ReturnType<PinApiService['handlePinOperation']> {
    const operation = this.pinOperation;
    const values = {
      pin: this.isForgotCode ? '' : this.getPinByKey(PinField.VALUE),
      newPin: operation === PinOperation.UPDATE ? this.getPinByKey(PinField.REPEAT_VALUE) : '',
    };
    return defer(this.api).pipe(
      switchMap((api) => api.handlePinOperation(toPatch(operation), code, values)),
      tap({
        next: () => {
          this.noteEntry();
          this.isPinUsed = operation !== PinOperation.DELETE;
        },
        error: () => {
          if (!code) this.clearStoredPin();
        },
      }),
    );
  }

  /** The PIN is forgotten: an SMS code removes it. */
  forget(): void {
    this.forgottenIn = this.pinOperation;
    this.pinOperation = PinOperation.DELETE;
    this.isForgotCode = true;
  }

  /**
   * Begins again with the first entry of the digits. If the SMS code was not used, the earlier operation goes
   * on.
   */
  startOver(): void {
    if (this.isForgotCode && this.pinOperation === PinOperation.DELETE) {
      this.pinOperation = this.forgottenIn;
      this.isForgotCode = false;
    }
    this.clearStoredPin();
  }

  private noteEntry(): void {
    const isEntry = this.pinOperation === PinOperation.ENTER || this.pinOperation === PinOperation.ADD;
    if (!this.isUserEnteredWithPin) this.storage.set(StorageKey.IS_USER_HANDLE_PIN, isEntry);
  }

  /** Earlier versions stored it for the whole phone. It now goes to an owner who has used the PIN since. */
  private readChoice(key: StorageKey): boolean {
    const common = this.storage.get(key);
    if (common !== null && this.session.getParentSession()) {
      if (this.isUserEnteredWithPin) this.storage.set(this.ownerKey(key), common);
      this.storage.remove(key);
    }
    return !!this.storage.get(this.ownerKey(key));
  }

  private ownerKey(key: string): string {
    return `${this.session.getParentSession()}.${key}`;
  }
}

function toPatch(operation: PinOperation): PatchOp {
  const patch = Object.values(PatchOp).find((op) => op === operation);
  if (!patch) throw new Error(`"${operation}" is a step, not a change of the PIN`);
  return patch;
}
