import { DestroyRef, Service, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Observable, catchError, delay, map, of, retry } from 'rxjs';
import { PinPresentationService } from '../../core/account/pin-presentation.service';
import { StatisticService } from '../../core/account/statistic.service';
import { StorageService } from '../../core/storage/storage.service';
import { ModalRole } from '../../core/tables/modal-role';
import { StatisticOperation } from '../../core/tables/statistic-operation';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { SettingsEvent } from '../../device/analytics/tables/profile-event';
import { PermissionAnswer, PermissionService } from '../../device/permissions/permission.service';
import { BRIDGE } from '../../device/plugins/bridge';
import { PermissionSettingKind, PermissionStatus } from '../../device/tables/permission';
import { PERMISSION_PREFERENCES, PermissionName } from '../tables/preference';

const grantedStatuses = new Set<PermissionAnswer>([
  PermissionStatus.GRANTED,
  PermissionStatus.AUTHORIZED,
  PermissionStatus.OK,
  PermissionStatus.GRANTED_PUSH,
]);

/** Milliseconds that a switch takes to move: only then can it go back. */
const SWITCH_MOVE = 300;

/** The permissions as the phone has them now, and the switches that change them. It lives as long as the page. */
@Service({ autoProvided: false })
export class PermissionPreferencesService {
  private readonly analytics = inject(AnalyticsService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly permissions = inject(PermissionService);
  private readonly pin = inject(PinPresentationService);
  private readonly statistic = inject(StatisticService);
  private readonly storage = inject(StorageService);
  private readonly platform = inject(BRIDGE).platform === 'ios' ? 'ios' : 'android';

  private readonly granted = signal<Readonly<Partial<Record<PermissionName, boolean>>>>({});
  private readonly hasBiometrics = signal(!!this.pin.isPinUsed);

  readonly rows = computed(() =>
    PERMISSION_PREFERENCES.filter(
      ({ code, platform }) =>
        (platform === 'both' || platform === this.platform) && (code !== 'BIOMETRIC' || this.hasBiometrics()),
    ).map((item) => ({ ...item, isActive: !!this.granted()[item.code] })),
  );

  /** Reads the permissions from the phone, without asking the subscriber for any. */
  read(): void {
    // a finger or face can only replace a PIN, so without a PIN there is no switch for them
    this.hasBiometrics.set(!!this.pin.isPinUsed);
    for (const { code } of this.rows()) {
      this.status(code, true)
        .pipe(
          // a busy phone may fail to answer in time once
          retry(1),
          takeUntilDestroyed(this.destroyRef),
        )
        .subscribe({
          next: (isGranted) => this.note(code, isGranted),
          // a phone that cannot recognise its owner needs no switch for that
          error: () => code === 'BIOMETRIC' && this.hasBiometrics.set(false),
        });
    }
  }

  change(code: PermissionName, isOn: boolean): void {
    this.show(code, isOn);
    this.analytics.logEvent(`${SettingsEvent.ACCESS_TO}${code}_${isOn ? 'on' : 'off'}`);
    if (isOn) this.turnOn(code);
    else this.turnOff(code);
  }

  private turnOn(code: PermissionName): void {
    if (code === 'NOTIFICATIONS') this.report(StatisticOperation.OPERATION_ID_ACTIVATE_NOTIFICATION);
    this.status(code, false)
      .pipe(
        catchError(() => of(false)),
        delay(SWITCH_MOVE),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe((isGranted) => {
        if (code === 'BIOMETRIC') this.pin.isBiometricUsed = isGranted;
        this.note(code, isGranted);
      });
  }

  /** Only the phone's settings can take most permissions back: until they have, the switch stays on. */
  private turnOff(code: PermissionName): void {
    this.permissions
      .handlePermissionDisable(PermissionSettingKind[code])
      .pipe(delay(SWITCH_MOVE), takeUntilDestroyed(this.destroyRef))
      .subscribe((answer) => {
        if (code === 'NOTIFICATIONS' && answer === ModalRole.SUBMIT) {
          this.report(StatisticOperation.OPERATION_ID_DEACTIVATE_NOTIFICATION);
        }
        this.show(code, code !== 'BIOMETRIC');
        this.read();
      });
  }

  private status(code: PermissionName, statusOnly: boolean): Observable<boolean> {
    return this.ask(code, statusOnly).pipe(map((status) => grantedStatuses.has(status)));
  }

  private ask(code: PermissionName, statusOnly: boolean): Observable<PermissionAnswer> {
    switch (code) {
      case 'BIOMETRIC':
        return this.permissions.getBiometricsAuthorizationStatus(statusOnly);
      case 'NOTIFICATIONS':
        return this.permissions.getPushNotificationAuthorizationStatus(statusOnly);
      case 'CAMERA':
        return this.permissions.getCameraAuthorizationStatus(this.platform === 'android', statusOnly);
      case 'GALLERY':
        return this.permissions.getCameraRollAuthorizationStatus(statusOnly);
      case 'CONTACTS':
        return this.permissions.getContactsAuthorizationStatus(statusOnly);
    }
  }

  private note(code: PermissionName, isGranted: boolean): void {
    // the list of expenses shows the names of contacts only if this is false
    if (code === 'CONTACTS') this.storage.set(PermissionStatus.DENIED_CONTACTS, !isGranted);
    this.show(code, isGranted && (code !== 'BIOMETRIC' || this.pin.isBiometricUsed));
  }

  private show(code: PermissionName, isOn: boolean): void {
    this.granted.update((granted) => ({ ...granted, [code]: isOn }));
  }

  private report(operationId: StatisticOperation): void {
    this.statistic.set([{ operationId }]).subscribe();
  }
}
