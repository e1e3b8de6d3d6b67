/*
 * Checks what `PermissionService` answers for the camera, contacts, notifications and biometrics,
 * which questions it puts to the user, and when it opens the phone's settings. The plugins are
 * fakes that read the variables declared at the top of the suite; a test sets these, builds the
 * service with `create` and reads one answer through `answerOf`. Questions are recorded as text
 * and answered with one fixed choice. `beforeEach` restores the variables and clears the spies
 * that are counted, because the fakes are shared by all tests.
 */
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { Observable, of } from 'rxjs';
import { PinPresentationService } from '../../core/account/pin-presentation.service';
import { QuestionDrawerService } from '../../core/common/question-drawer.service';
import { WordingService } from '../../core/settings/wording.service';
import { StorageService } from '../../core/storage/storage.service';
import { PushNotificationService } from '../notifications/push-notification.service';
import { BIOMETRY } from '../plugins/biometry';
import { BRIDGE } from '../plugins/bridge';
import { CAMERA } from '../plugins/camera';
import { CONTACTS } from '../plugins/contacts';
import { LOCAL_NOTIFICATIONS } from '../plugins/local-notifications';
import { NATIVE_SETTINGS } from '../plugins/native-settings';
import { PermissionSettingKind } from '../tables/permission';
import { PermissionService } from './permission.service';

describe('PermissionService', () => {
  const openApp = vi.fn(async () => {});
  const push = {
    getPushNotificationPermissions: vi.fn(() => of(undefined)),
    // Reads `push.state` at the time of the call, so a test can change the state without building
    // a new fake.
    checkPushNotificationPermissions: () => of(push.state),
    handleUnregisterPush: vi.fn(),
    markRedirectedToPushSettings: vi.fn(),
    state: 'prompt',
  };
  // Not restored by `beforeEach`. The last test leaves it false, so a test added after that one
  // must set it itself if it needs true.
  const pin = { isBiometricUsed: true };
  /** What the phone answers before and after it has asked its user. */
  let states: string[];
  let androidSDKVersion: number | undefined;
  let biometryCode: string;
  let areEnabled: boolean;
  let url: string;
  let questions: string[];

  // Without a `choice` the drawer emits undefined, as if it was closed with no answer. `url` is
  // copied into the router here, so it must be set before this call, while the SDK version, the
  // biometry code and `areEnabled` are read later, on each call.
  function create(platform: string, choice?: string): PermissionService {
    const camera = async () => {
      // One entry can hold two states: `granted/limited` gives camera `granted` and photos
      // `limited`, while a plain `prompt` counts for both. An exhausted queue gives empty strings,
      // not an error.
      const [camera, photos = camera] = (states.shift() ?? '').split('/');
      return { camera, photos };
    };
    const contacts = async () => ({ contacts: states.shift() });
    const ask: QuestionDrawerService['ask'] = ({ confirmationProperties: [step] }) => {
      // The wording fake returns each key as its own name, so the record shows keys and not texts.
      // A missing button joins as an empty string, which leaves a trailing space in some expected
      // questions.
      questions.push([step.title, step.primaryBtn, step.secondaryBtn].join(' '));
      return of(choice ? { event: choice } : undefined);
    };
    TestBed.configureTestingModule({
      providers: [
        { provide: BRIDGE, useValue: { platform, isPhone: true } },
        { provide: CAMERA, useValue: { checkPermissions: camera, requestPermissions: camera } },
        { provide: CONTACTS, useValue: { checkPermissions: contacts, requestPermissions: contacts } },
        { provide: LOCAL_NOTIFICATIONS, useValue: { areEnabled: async () => ({ value: areEnabled }) } },
        {
          provide: BIOMETRY,
          useValue: {
            // An empty code stands for usable biometrics. `BiometricService` itself is not
            // replaced, so its own translation of codes runs in these tests.
            checkBiometry: async () => ({ isAvailable: !biometryCode, biometryType: 1, code: biometryCode }),
          },
        },
        { provide: NATIVE_SETTINGS, useValue: { openApp } },
        { provide: PinPresentationService, useValue: pin },
        { provide: PushNotificationService, useValue: push },
        { provide: QuestionDrawerService, useValue: { ask } },
        { provide: Router, useValue: { url } },
        { provide: StorageService, useValue: { get: () => ({ androidSDKVersion }) } },
        { provide: WordingService, useValue: { getWording: (key: string) => ({ name: key, link: '' }) } },
      ],
    });
    return TestBed.inject(PermissionService);
  }

  async function answerOf(answer: Observable<unknown>): Promise<unknown> {
    // Settles on the first value or error. A stream that completes without a value would leave the
    // promise open until the test times out.
    return new Promise((next, error) => answer.subscribe({ next, error }));
  }

  beforeEach(() => {
    androidSDKVersion = undefined;
    areEnabled = true;
    biometryCode = '';
    url = '/primary/main/profile';
    questions = [];
    states = [];
    push.state = 'prompt';
    // Only the recorded calls are wiped; without this, the counts of one test would run into the
    // next.
    for (const spy of [openApp, push.handleUnregisterPush, push.markRedirectedToPushSettings])
      spy.mockClear();
  });

  // What the drawer records for the camera on Android: first the question before the phone asks,
  // then the one that leads to the settings.
  const request = 'settingsCameraGalleryAccess buttons.continue buttons.close';
  const settings = 'settingsNeverAskCameraGalleryAccess buttons.settings buttons.cancel';

  // `phone` lists the check and then the request. With `prompt`, `granted` and `submit`, the check
  // finds `prompt`, the question is answered, and the request brings `GRANTED`. Rows with a single
  // entry must end without a request. Running a row empties its array, so rows must not share one.
  it.each([
    { phone: ['granted'], asks: [], answer: 'GRANTED' },
    { phone: ['prompt', 'granted'], choice: 'submit', asks: [request], answer: 'GRANTED' },
    { phone: ['prompt', 'denied'], choice: 'submit', asks: [request], answer: 'DENIED_ALWAYS' },
    { phone: ['prompt-with-rationale'], choice: 'cancel', asks: [request], answer: 'cancel' },
    { phone: ['prompt'], asks: [request], answer: null },
    { phone: ['denied'], choice: 'submit', asks: [settings], answer: null, opensSettings: true },
    { phone: ['denied'], choice: 'cancel', asks: [settings], answer: 'cancel' },
  ])(
    'camera $phone, then $choice: $answer',
    async ({ phone, choice, asks, answer, opensSettings = false }) => {
      states = phone;
      expect(await answerOf(create('android', choice).getCameraAuthorizationStatus())).toBe(answer);
      expect(questions).toEqual(asks);
      expect(openApp).toHaveBeenCalledTimes(opensSettings ? 1 : 0);
      // A trip to the settings is marked for pushes even when it began with the camera, since the
      // user may change any permission there.
      expect(push.markRedirectedToPushSettings).toHaveBeenCalledTimes(opensSettings ? 1 : 0);
    },
  );

  // The camera's state alone does not decide: `denied` with photos at `prompt-with-rationale`
  // counts as `GRANTED`, but with photos `granted` it stays `denied`.
  it.each([
    ['granted/granted', 'GRANTED'],
    ['prompt/granted', 'NOT_REQUESTED'],
    ['granted/limited', 'GRANTED_WHEN_IN_USE'],
    ['denied/prompt-with-rationale', 'GRANTED'],
    ['denied/granted', 'denied'],
  ])('on Android 13, camera and pictures %s mean %s', async (phone, answer) => {
    androidSDKVersion = 33;
    states = [phone];
    expect(await answerOf(create('android').getCameraAuthorizationStatus(true, true))).toBe(answer);
  });

  it('does not wait for a phone that stays silent', async () => {
    // Fake timers have to be in place before the service subscribes, or its time limit would run
    // on the real clock.
    vi.useFakeTimers();
    const service = create('android');
    vi.spyOn(TestBed.inject(CAMERA), 'checkPermissions').mockReturnValue(new Promise(() => {}));
    // The expectation is attached before the clock moves; otherwise the rejection would come while
    // nobody handles it.
    const failed = expect(answerOf(service.getCameraAuthorizationStatus())).rejects.toThrow();
    await vi.advanceTimersByTimeAsync(2000);
    await failed;
    vi.useRealTimers();
  });

  it('offers the settings when Android 13 refuses without asking', async () => {
    androidSDKVersion = 33;
    // One entry for the check and one for the request. Both questions get `submit`: the first
    // leads to the request, and as that is still refused, the second leads to the settings.
    states = ['denied/granted', 'denied/granted'];
    await answerOf(create('android', 'submit').getCameraAuthorizationStatus());
    expect(questions).toEqual([request, settings]);
    expect(openApp).toHaveBeenCalledOnce();
  });

  it('asks at once on the settings page, and lets iOS offer the refusal elsewhere', async () => {
    // The first run takes `prompt` and `granted` without a question, because it is on the settings
    // page. The last `prompt` is left for the second run, on the home page.
    states = ['prompt', 'granted', 'prompt'];
    url = '/primary/main/settings';
    expect(await answerOf(create('ios').getCameraAuthorizationStatus())).toBe('GRANTED');
    expect(questions).toEqual([]);
    // A used test module cannot be configured again, and the router's `url` was fixed when the
    // first one was built.
    TestBed.resetTestingModule();
    url = '/primary/main/home';
    await answerOf(create('ios').getCameraAuthorizationStatus());
    expect(questions).toEqual(['settingsCameraAccess buttons.continue ']);
  });

  // `limited` is told apart from full access only if `keepLimited` is set: then it is
  // `granted_limited`, else `GRANTED`.
  it.each([
    { phone: 'prompt', statusOnly: true, keepLimited: false, answer: 'prompt' },
    { phone: 'prompt', statusOnly: false, keepLimited: false, answer: 'GRANTED' },
    { phone: 'limited', statusOnly: true, keepLimited: true, answer: 'granted_limited' },
    { phone: 'limited', statusOnly: true, keepLimited: false, answer: 'GRANTED' },
    { phone: 'denied', statusOnly: true, keepLimited: false, answer: 'DENIED_ALWAYS' },
  ])('contacts on iOS: $phone is $answer', async ({ phone, statusOnly, keepLimited, answer }) => {
    states = [phone];
    expect(await answerOf(create('ios').getContactsAuthorizationStatus(statusOnly, keepLimited))).toBe(
      answer,
    );
  });

  it('follows the phone when notifications are switched off there', async () => {
    areEnabled = false;
    expect(await answerOf(create('android').getPushNotificationAuthorizationStatus(true))).toBe(
      'DENIED_ALWAYS',
    );
    expect(push.handleUnregisterPush).toHaveBeenCalledOnce();
    TestBed.resetTestingModule();
    // `areEnabled` is still false here. Without the status flag the same refusal leads to a
    // question, and `submit` opens the settings and answers null.
    const service = create('android', 'submit');
    expect(await answerOf(service.getPushNotificationAuthorizationStatus())).toBeNull();
    expect(questions).toEqual(['settingsNotificationAccess buttons.continue buttons.close']);
    expect(openApp).toHaveBeenCalledOnce();
  });

  it.each([
    { state: 'prompt', asks: 'settingsNotificationAccess buttons.continue ' },
    { state: 'denied', asks: 'settingsNeverAskNotificationAccess buttons.settings buttons.cancel' },
  ])('asks for notifications on iOS: $state', async ({ state, asks }) => {
    // Off in both rows, so the choice between the two questions rests on `push.state` alone.
    areEnabled = false;
    push.state = state;
    await answerOf(create('ios').getPushNotificationAuthorizationStatus());
    expect(questions).toEqual([asks]);
  });

  it.each([
    { isAllowed: true, answer: 'GRANTED' },
    { isAllowed: false, answer: 'denied_always' },
  ])(
    'knows what an iPhone was told when it asked for notifications: $answer',
    async ({ isAllowed, answer }) => {
      areEnabled = false;
      push.getPushNotificationPermissions.mockImplementationOnce(() => {
        // Plays the user's answer to the system prompt. `push.state` stays `prompt` in both rows,
        // so the differing answers prove that the service reads `areEnabled` again after asking.
        areEnabled = isAllowed;
        return of(undefined);
      });
      const service = create('ios', 'submit');
      expect(await answerOf(service.getPushNotificationAuthorizationStatus())).toBe(answer);
    },
  );

  it('offers the settings for biometrics that are off, and tells of every other reason', async () => {
    biometryCode = 'biometryNotAvailable';
    expect(await answerOf(create('ios', 'cancel').getBiometricsAuthorizationStatus())).toBe('cancel');
    // a call that only reads the status must not open a question
    const status$ = TestBed.inject(PermissionService).getBiometricsAuthorizationStatus(true);
    // The elements are evaluated in order, so the questions are counted after the status has
    // arrived. The one question is from the call before.
    expect([await answerOf(status$), questions.length]).toEqual(['DENIED_ALWAYS', 1]);
    // No new service is needed, as the fake reads the code on each check. Biometrics that are not
    // enrolled reach the caller as error -106 and not as a status.
    biometryCode = 'biometryNotEnrolled';
    await expect(
      answerOf(TestBed.inject(PermissionService).getBiometricsAuthorizationStatus()),
    ).rejects.toMatchObject({
      code: -106,
    });
  });

  it('takes biometrics back itself, and shows the way to the settings for the rest', async () => {
    const service = create('android', 'submit');
    await answerOf(service.handlePermissionDisable(PermissionSettingKind.BIOMETRIC));
    // Checked before the second call, which does add a question. Biometrics are an app setting
    // here: the flag is switched off without asking.
    expect([pin.isBiometricUsed, questions.length]).toEqual([false, 0]);
    expect(await answerOf(service.handlePermissionDisable(PermissionSettingKind.CONTACTS))).toBe('submit');
    expect(questions).toEqual(['settingsDeletePermisionModal buttons.settings buttons.cancel']);
    expect(openApp).toHaveBeenCalledOnce();
  });
});
