import { Service, inject } from '@angular/core';
import type { PermissionStatus as CameraPermissions } from '@capacitor/camera';
import type { DeviceInfo } from '@capacitor/device';
import { StorageService } from '../../core/storage/storage.service';
import { StorageKey } from '../../core/tables/storage-key';
import { BRIDGE } from '../plugins/bridge';
import { CAMERA } from '../plugins/camera';
import { CONTACTS } from '../plugins/contacts';
import { LOCAL_NOTIFICATIONS } from '../plugins/local-notifications';
import { PermissionStatus } from '../tables/permission';

/** From this version on, Android has permissions of its own for pictures. */
const ANDROID_13 = 33;

/** What the plugins' different words for a permission mean. */
const statuses: Readonly<Record<string, PermissionStatus | undefined>> = {
  granted: PermissionStatus.GRANTED,
  limited: PermissionStatus.GRANTED_WHEN_IN_USE,
  prompt: PermissionStatus.NOT_REQUESTED,
  'prompt-with-rationale': PermissionStatus.DENIED_ONCE,
  denied: PermissionStatus.DENIED_ALWAYS,
};

/** Reads and requests the phone's permissions; every plugin answers in the same words here. */
@Service()
export class PhonePermissionsService {
  private readonly bridge = inject(BRIDGE);
  private readonly camera = inject(CAMERA);
  private readonly contacts = inject(CONTACTS);
  private readonly notifications = inject(LOCAL_NOTIFICATIONS);
  private readonly storage = inject(StorageService);

  async cameraStatus(withStorage: boolean): Promise<PermissionStatus | undefined> {
    return this.toCameraStatus(await this.camera.checkPermissions(), withStorage);
  }

  async requestCamera(withStorage: boolean): Promise<PermissionStatus | undefined> {
    return this.toCameraStatus(await this.camera.requestPermissions(), withStorage);
  }

  async galleryStatus(): Promise<PermissionStatus | undefined> {
    return statuses[(await this.camera.checkPermissions()).photos];
  }

  async requestGallery(): Promise<PermissionStatus | undefined> {
    return statuses[(await this.camera.requestPermissions()).photos];
  }

  /** The plugin's own word for the state, which tells more than a `PermissionStatus`. */
  async contactsState(): Promise<string> {
    return (await this.contacts.checkPermissions()).contacts;
  }

  async contactsStatus(): Promise<PermissionStatus | undefined> {
    return statuses[await this.contactsState()];
  }

  async requestContacts(): Promise<PermissionStatus | undefined> {
    return statuses[(await this.contacts.requestPermissions()).contacts];
  }

  /** Browsers without notifications fail here: that counts as switched off. */
  async areNotificationsEnabled(): Promise<boolean> {
    const { value } = await this.notifications.areEnabled().catch(() => ({ value: false }));
    return value;
  }

  private toCameraStatus(
    { camera, photos }: CameraPermissions,
    withStorage: boolean,
  ): PermissionStatus | undefined {
    if (this.isAndroid13) return toPictureStatus(camera, photos);
    return withStorage && camera === 'granted' ? statuses[photos] : statuses[camera];
  }

  private get isAndroid13(): boolean {
    const version = this.storage.get<DeviceInfo>(StorageKey.DEVICE_INFO)?.androidSDKVersion ?? 0;
    return this.bridge.platform === 'android' && version >= ANDROID_13;
  }
}

/** Camera and pictures together decide whether a photo can be taken. */
function toPictureStatus(...states: string[]): PermissionStatus | undefined {
  const isAny = (state: string) => states.includes(state);
  if (states.every((state) => state === 'granted') || isAny('prompt-with-rationale')) {
    return PermissionStatus.GRANTED;
  }
  if (isAny('limited')) return PermissionStatus.GRANTED_WHEN_IN_USE;
  if (isAny('prompt')) return PermissionStatus.NOT_REQUESTED;
  return isAny('denied') ? PermissionStatus.DENIED : undefined;
}
