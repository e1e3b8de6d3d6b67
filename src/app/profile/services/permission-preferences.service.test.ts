/*
 * Checks the switches of the permissions against a phone whose answers each case can replace, even
 * after the service exists. Changes are shown at once but settled after a delay, so the cases run
 * on fake timers and look at the rows before and after these have run. The PIN stub is shared with
 * the service, which writes to it.
 */
import { TestBed } from '@angular/core/testing';
import { Observable, of, throwError } from 'rxjs';
import { PinPresentationService } from '../../core/account/pin-presentation.service';
import { StatisticService } from '../../core/account/statistic.service';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { PermissionAnswer, PermissionService } from '../../device/permissions/permission.service';
import { BRIDGE } from '../../device/plugins/bridge';
import { PermissionPreferencesService } from './permission-preferences.service';

describe('PermissionPreferencesService', () => {
  const pin = { isPinUsed: true, isBiometricUsed: false };
  const statistic = vi.fn(() => of(true));
  // The stub methods below read this variable when called, so a new answer counts from the next
  // question on.
  let phone: Record<'biometrics' | 'pushes' | 'camera' | 'contacts', Observable<PermissionAnswer>>;
  let goesToSettings: boolean;

  function create(platform = 'android') {
    // The service is not provided automatically, so it has to be listed among the providers.
    TestBed.configureTestingModule({
      providers: [
        PermissionPreferencesService,
        { provide: AnalyticsService, useValue: { logEvent: vi.fn() } },
        { provide: BRIDGE, useValue: { platform } },
        { provide: PinPresentationService, useValue: pin },
        { provide: StatisticService, useValue: { set: statistic } },
        {
          provide: PermissionService,
          useValue: {
            getBiometricsAuthorizationStatus: () => phone.biometrics,
            getPushNotificationAuthorizationStatus: () => phone.pushes,
            getCameraAuthorizationStatus: () => phone.camera,
            getCameraRollAuthorizationStatus: () => phone.camera,
            getContactsAuthorizationStatus: () => phone.contacts,
            handlePermissionDisable: () => of(goesToSettings ? 'submit' : null),
          },
        },
      ],
    });
    return TestBed.inject(PermissionPreferencesService);
  }
  const shown = (service: PermissionPreferencesService) =>
    service.rows().map(({ code, isActive }) => `${code} ${isActive ? 'on' : 'off'}`);

  beforeEach(() => {
    vi.useFakeTimers();
    vi.clearAllMocks();
    // Changed in place, because the provider hands out this very object and the service writes
    // `isBiometricUsed` to it.
    Object.assign(pin, { isPinUsed: true, isBiometricUsed: false });
    phone = {
      biometrics: of('GRANTED'),
      pushes: of('GRANTED'),
      camera: of('GRANTED_WHEN_IN_USE'),
      contacts: of('DENIED_ALWAYS'),
    };
    goesToSettings = false;
  });
  afterEach(() => vi.useRealTimers());

  it('shows what the phone and the owner allow', () => {
    const service = create('ios');
    service.read();
    // The camera answers GRANTED_WHEN_IN_USE, which is not among the answers that count as
    // granted. BIOMETRIC is off though the phone grants it, as the owner does not use it for the
    // PIN.
    const others = ['NOTIFICATIONS on', 'CAMERA off', 'GALLERY off', 'CONTACTS off'];
    expect(shown(service)).toEqual(['BIOMETRIC off', ...others]);
    // Fails on the retry as well, so the row disappears instead of showing off.
    phone.biometrics = throwError(() => new Error('nobody is known here'));
    service.read();
    expect(shown(service)).toEqual(others);
  });

  it('takes finger or face for the PIN only where the phone can tell them', () => {
    const service = create();
    service.change('BIOMETRIC', true);
    vi.runAllTimers();
    expect([pin.isBiometricUsed, shown(service)[0]]).toEqual([true, 'BIOMETRIC on']);
    // Any answer that is not a granted one also takes the finger or face away from the PIN.
    phone.biometrics = of('cancel');
    service.change('BIOMETRIC', true);
    vi.runAllTimers();
    expect([pin.isBiometricUsed, shown(service)[0]]).toEqual([false, 'BIOMETRIC off']);
  });

  it.each([
    { answer: 'the subscriber thinks better of it', isConfirmed: false, reports: 0 },
    { answer: 'the phone’s settings open', isConfirmed: true, reports: 1 },
  ])('keeps the switch of a permission on when $answer', ({ isConfirmed, reports }) => {
    // Set before the service is created: without a PIN there is no BIOMETRIC row, which makes
    // NOTIFICATIONS the first one.
    pin.isPinUsed = false;
    goesToSettings = isConfirmed;
    // the phone fails to answer
    phone.pushes = throwError(() => new Error('silent'));
    const service = create();
    service.change('NOTIFICATIONS', false);
    expect(shown(service)[0]).toBe('NOTIFICATIONS off');
    vi.runAllTimers();
    // The switch is put back on after the delay, and the failed reading that follows leaves it as
    // it is.
    expect(shown(service)[0]).toBe('NOTIFICATIONS on');
    // Only a confirmed trip to the settings is reported; the count starts at zero because the
    // mocks are cleared before each case.
    expect(statistic).toHaveBeenCalledTimes(reports);
  });
});
