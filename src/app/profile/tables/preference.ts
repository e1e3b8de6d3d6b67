import type { PermissionSettingKind } from '../../device/tables/permission';

/** The permissions that the settings page can change, by the names that the analytics knows. */
export type PermissionName = Extract<
  keyof typeof PermissionSettingKind,
  'BIOMETRIC' | 'NOTIFICATIONS' | 'CAMERA' | 'GALLERY' | 'CONTACTS'
>;

/** A row with a switch. */
export interface PreferenceItem {
  readonly code: PermissionName;
  /** Translation keys. */
  readonly title: string;
  readonly description: string;
  readonly icon: string;
  /** On which phones this permission exists. */
  readonly platform: 'android' | 'ios' | 'both';
}

/** The rows in the order of the page. */
export const PERMISSION_PREFERENCES: readonly PreferenceItem[] = [
  {
    code: 'BIOMETRIC',
    title: 'permissions.biometric.title',
    description: 'permissions.biometric.description',
    icon: 'biometric',
    platform: 'both',
  },
  {
    code: 'NOTIFICATIONS',
    title: 'permissions.notifications.title',
    description: 'permissions.notifications.description',
    icon: 'notification',
    platform: 'both',
  },
  {
    code: 'CAMERA',
    title: 'permissions.camera-and-gallery.title',
    description: 'permissions.camera-and-gallery.description',
    icon: 'camera',
    platform: 'android',
  },
  {
    code: 'CAMERA',
    title: 'permissions.camera.title',
    description: 'permissions.camera.description',
    icon: 'camera',
    platform: 'ios',
  },
  {
    code: 'GALLERY',
    title: 'permissions.gallery.title',
    description: 'permissions.gallery.description',
    icon: 'gallery',
    platform: 'ios',
  },
  {
    code: 'CONTACTS',
    title: 'permissions.contacts.title',
    description: 'permissions.contacts.description',
    icon: 'calls_contacts',
    platform: 'both',
  },
];
