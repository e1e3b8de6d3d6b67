import { Service, inject } from '@angular/core';
import { Router } from '@angular/router';
import { Observable, catchError, defer, map, of, switchMap, tap, throwError, timeout } from 'rxjs';
import { PinPresentationService } from '../../core/account/pin-presentation.service';
import { QuestionDrawerService } from '../../core/common/question-drawer.service';
import { WordingService } from '../../core/settings/wording.service';
import { LinkKey } from '../../core/tables/link-key';
import { ModalRole } from '../../core/tables/modal-role';
import { Routes } from '../../core/tables/routes';
import { PushNotificationService } from '../notifications/push-notification.service';
import { BRIDGE } from '../plugins/bridge';
import { NATIVE_SETTINGS } from '../plugins/native-settings';
import { BiometricErrorCode } from '../tables/biometry';
import { PermissionSettingKind, PermissionStatus } from '../tables/permission';
import { BiometricError, BiometricService } from './biometric.service';
import { PhonePermissionsService } from './phone-permissions.service';

/** Null when the subscriber closed the drawer that explains, or left for the settings. */
export type PermissionAnswer = PermissionStatus | null;

/** A `ModalRole`, or how else the drawer was closed. */
type Answer = string | number | undefined;

/** How a permission is asked for. */
interface Explanation {
  readonly icon: string;
  /** The text that says what the permission is needed for. */
  readonly request: LinkKey;
  /** The text that says that only the phone's settings can still give the permission. */
  readonly neverAsk: LinkKey;
}

const explanations = {
  [PermissionSettingKind.GALLERY]: {
    icon: 'camera_hi_light',
    request: LinkKey.GALLERY_SETTINGS_ACCESS,
    neverAsk: LinkKey.GALLERY_SETTINGS_NEVER_ASK,
  },
  [PermissionSettingKind.CONTACTS]: {
    icon: 'contacts_hi_light',
    request: LinkKey.CONTACTS_ACCESS,
    neverAsk: LinkKey.CONTACTS_NEVER_ASK,
  },
  [PermissionSettingKind.NOTIFICATIONS]: {
    icon: 'settings_hi_light',
    request: LinkKey.NOTIFICATIONS_ACCESS,
    neverAsk: LinkKey.NOTIFICATIONS_NEVER_ASK,
  },
  [PermissionSettingKind.BIOMETRIC]: {
    icon: 'warning_hi_light',
    request: LinkKey.SETTINGS_BIOMETRICS_ACCESS,
    neverAsk: LinkKey.SETTINGS_BIOMETRICS_NEVER_ASK,
  },
} as const satisfies Partial<Record<PermissionSettingKind, Explanation>>;

const cameraExplanations = {
  android: {
    icon: 'camera_hi_light',
    request: LinkKey.CAMERA_AND_GALLERY_ACCESS,
    neverAsk: LinkKey.CAMERA_AND_GALLERY_NEVER_ASK,
  },
  other: {
    icon: 'camera_hi_light',
    request: LinkKey.CAMERA_SETTINGS_ACCESS,
    neverAsk: LinkKey.CAMERA_SETTINGS_NEVER_ASK,
  },
} as const satisfies Record<string, Explanation>;

export type AskedPermission = keyof typeof explanations | typeof PermissionSettingKind.CAMERA;

/** With these answers the phone can still be made to ask for the permission. */
const canBeAsked = new Set<PermissionAnswer>([
  PermissionStatus.NOT_REQUESTED,
  PermissionStatus.NOT_DETERMINED,
  PermissionStatus.DENIED_ONCE,
  PermissionStatus.DENIED,
]);
const isRefusedForGood = new Set<PermissionAnswer>([
  PermissionStatus.DENIED_ALWAYS,
  PermissionStatus.DENIED_ALWAYS_IOS,
]);

/** Milliseconds to wait for the phone, which knows its permissions at once. Then the button works again. */
const STATUS_LIMIT = 2000;

/** Answers whether the app may use an ability of the phone now, and asks politely where that can change. */
@Service()
export class PermissionService {
  private readonly biometry = inject(BiometricService);
  private readonly phone = inject(PhonePermissionsService);
  private readonly pin = inject(PinPresentationService);
  private readonly platform = inject(BRIDGE).platform;
  private readonly push = inject(PushNotificationService);
  private readonly question = inject(QuestionDrawerService);
  private readonly router = inject(Router);
  private readonly settings = inject(NATIVE_SETTINGS);
  private readonly wording = inject(WordingService);

  /** `withStorage` also asks for access to the gallery, which older versions of Android keep apart. */
  getCameraAuthorizationStatus(withStorage = false, statusOnly = false): Observable<PermissionAnswer> {
    return this.decide(
      PermissionSettingKind.CAMERA,
      statusOnly,
      () => this.phone.cameraStatus(withStorage),
      () => this.phone.requestCamera(withStorage),
    );
  }

  getCameraRollAuthorizationStatus(statusOnly = false): Observable<PermissionAnswer> {
    return this.decide(
      PermissionSettingKind.GALLERY,
      statusOnly,
      () => this.phone.galleryStatus(),
      () => this.phone.requestGallery(),
    );
  }

  /** With `keepLimited`, the answer says when only some of the contacts may be read. */
  getContactsAuthorizationStatus(statusOnly = false, keepLimited = false): Observable<PermissionAnswer> {
    return this.decide(
      PermissionSettingKind.CONTACTS,
      statusOnly,
      async () =>
        this.platform === 'ios'
          ? toIosContactsStatus(await this.phone.contactsState(), statusOnly, keepLimited)
          : this.phone.contactsStatus(),
      () => this.phone.requestContacts(),
    );
  }

  /** Fails with a `BiometricError` when no finger or face is set up on the phone, or it cannot read any. */
  getBiometricsAuthorizationStatus(statusOnly = false): Observable<PermissionAnswer> {
    return this.biometry.handleBiometricAvailability().pipe(
      map(() => PermissionStatus.GRANTED),
      catchError((error: unknown) => {
        const isOff = error instanceof BiometricError && error.code === BiometricErrorCode.UNAVAILABLE;
        if (!isOff) return throwError(() => error);
        return statusOnly
          ? of(PermissionStatus.DENIED_ALWAYS)
          : this.offerSettings(LinkKey.SETTINGS_BIOMETRICS_NEVER_ASK);
      }),
    );
  }

  /** Keeps the phone's registration for pushes in line with the answer. */
  getPushNotificationAuthorizationStatus(statusOnly = false): Observable<PermissionAnswer> {
    return defer(() => this.phone.areNotificationsEnabled()).pipe(
      timeout(STATUS_LIMIT),
      switchMap((isEnabled) => {
        if (isEnabled) {
          this.push.getPushNotificationPermissions().subscribe();
          return of(PermissionStatus.GRANTED);
        }
        this.push.handleUnregisterPush();
        return this.platform === 'android' ? this.askOnAndroid(statusOnly) : this.askForPushes(statusOnly);
      }),
    );
  }

  /** Takes a permission back, or offers the phone's settings: "submit" means that somebody went there. */
  handlePermissionDisable(kind: PermissionSettingKind): Observable<typeof ModalRole.SUBMIT | null> {
    if (kind === PermissionSettingKind.BIOMETRIC) {
      this.pin.isBiometricUsed = false;
      return of(null);
    }
    return this.askForSettings(LinkKey.PERMISSION_DISABLE).pipe(
      map((answer) => (answer === ModalRole.SUBMIT ? answer : null)),
    );
  }

  /** Explains and requests a permission that can be requested, and else offers the phone's settings. */
  handlePermissionActionByType(
    status: PermissionAnswer,
    kind: AskedPermission,
    request: () => Observable<PermissionAnswer>,
  ): Observable<PermissionAnswer> {
    const explanation = this.explain(kind);
    if (isRefusedForGood.has(status)) return this.offerSettings(explanation.neverAsk);
    if (!canBeAsked.has(status)) return of(status);
    const requestOrOfferSettings = () =>
      request().pipe(
        switchMap((answer) => {
          // refused twice: from now on the phone does not ask any more
          const isFinal = status === PermissionStatus.DENIED && answer === PermissionStatus.DENIED;
          return isFinal ? this.offerSettings(explanation.neverAsk) : of(answer);
        }),
      );
    // the row of the settings page says what the permission is for: no explanation first
    if (this.router.url.includes(Routes.main.pages.settings.url)) return requestOrOfferSettings();
    return this.offerRequest(explanation).pipe(
      switchMap((answer) => (answer === ModalRole.SUBMIT ? requestOrOfferSettings() : of(toRefusal(answer)))),
    );
  }

  /** Opens the app's page in the settings of the phone. */
  handleSettings(): void {
    this.push.markRedirectedToPushSettings();
    this.settings.openApp().catch((error: unknown) => console.warn('The settings did not open', error));
  }

  private decide(
    kind: AskedPermission,
    statusOnly: boolean,
    read: () => Promise<PermissionStatus | undefined>,
    request: () => Promise<PermissionStatus | undefined>,
  ): Observable<PermissionAnswer> {
    return defer(read).pipe(
      timeout(STATUS_LIMIT),
      map((status) => status ?? null),
      switchMap((status) =>
        statusOnly
          ? of(status)
          : this.handlePermissionActionByType(status, kind, () =>
              defer(request).pipe(map((answer) => answer ?? null)),
            ),
      ),
    );
  }

  /** Android asks for notifications only once. After that, only its settings can allow them. */
  private askOnAndroid(statusOnly: boolean): Observable<PermissionAnswer> {
    if (statusOnly) return of(PermissionStatus.DENIED_ALWAYS);
    return this.offerRequest(this.explain(PermissionSettingKind.NOTIFICATIONS)).pipe(
      tap((answer) => answer === ModalRole.SUBMIT && this.handleSettings()),
      map(toRefusal),
    );
  }

  private askForPushes(statusOnly: boolean): Observable<PermissionAnswer> {
    return this.push.checkPushNotificationPermissions().pipe(
      map((state) =>
        state === 'prompt' ? PermissionStatus.NOT_DETERMINED : PermissionStatus.DENIED_ALWAYS_IOS,
      ),
      switchMap((status) =>
        statusOnly
          ? of(status)
          : this.handlePermissionActionByType(status, PermissionSettingKind.NOTIFICATIONS, () =>
              this.requestPushes(),
            ),
      ),
    );
  }

  /** Requests the permission for pushes, and then reads it, as the request does not tell its outcome. */
  private requestPushes(): Observable<PermissionAnswer> {
    return this.push.getPushNotificationPermissions().pipe(
      switchMap(() => this.phone.areNotificationsEnabled()),
      map((isEnabled) => (isEnabled ? PermissionStatus.GRANTED : PermissionStatus.DENIED_ALWAYS_IOS)),
    );
  }

  private explain(kind: AskedPermission): Explanation {
    if (kind !== PermissionSettingKind.CAMERA) return explanations[kind];
    return this.platform === 'android' ? cameraExplanations.android : cameraExplanations.other;
  }

  private offerRequest({ icon, request }: Explanation): Observable<Answer> {
    // on iOS the system's own question follows, and there the subscriber can refuse
    const secondaryBtn = this.platform === 'ios' ? undefined : 'buttons.close';
    return this.ask(icon, request, 'buttons.continue', secondaryBtn);
  }

  private offerSettings(key: LinkKey): Observable<PermissionAnswer> {
    return this.askForSettings(key).pipe(map(toRefusal));
  }

  private askForSettings(key: LinkKey): Observable<Answer> {
    return this.ask('settings_hi_light', key, 'buttons.settings', 'buttons.cancel').pipe(
      tap((answer) => answer === ModalRole.SUBMIT && this.handleSettings()),
    );
  }

  private ask(icon: string, key: LinkKey, primaryBtn: string, secondaryBtn?: string): Observable<Answer> {
    const { name: title, link: description } = this.wording.getWording(key);
    const step = { icon, title, description, primaryBtn, secondaryBtn };
    return this.question
      .ask({ confirmationProperties: [step] }, { isDismissible: true })
      .pipe(map((result) => result?.event));
  }
}

function toRefusal(answer: Answer): PermissionAnswer {
  return answer === ModalRole.CANCEL ? PermissionStatus.CANCEL : null;
}

/** iOS asks by itself when contacts are read for the first time. */
function toIosContactsStatus(
  state: string,
  statusOnly: boolean,
  keepLimited: boolean,
): PermissionStatus | undefined {
  switch (state) {
    case 'denied':
      return PermissionStatus.DENIED_ALWAYS;
    case 'prompt':
      return statusOnly ? PermissionStatus.PROMPT : PermissionStatus.GRANTED;
    case 'limited':
      return keepLimited ? PermissionStatus.GRANTED_LIMITED : PermissionStatus.GRANTED;
    case 'granted':
      return PermissionStatus.GRANTED;
    default:
      return undefined;
  }
}
