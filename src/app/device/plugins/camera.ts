/*
 * Takes or chooses photos through the Capacitor camera, whose code is loaded with the first call
 * that needs it. Photos go through the plugin on phones and in browsers alike. Permissions are
 * asked of the plugin on a phone only; a browser gets a fixed answer without loading anything.
 */
import { InjectionToken, inject } from '@angular/core';
import type { PermissionStatus } from '@capacitor/camera';
import { BRIDGE } from './bridge';

export type PhotoSource = 'CAMERA' | 'PHOTOS';

/**
 * The module system keeps the loaded module, so repeated calls don't fetch it again.
 */
const load = () => import('@capacitor/camera');

/** Photos are taken or chosen at most this large. */
const PHOTO_SIDE = 900;

export const CAMERA = new InjectionToken('CAMERA', {
  factory: () => {
    const { isPhone } = inject(BRIDGE);
    // A browser asks by itself when a photo is chosen.
    const browserPermissions: PermissionStatus = { camera: 'granted', photos: 'granted' };
    return {
      /** The photo as a data address. */
      async getPhoto(source: PhotoSource, quality: number): Promise<string | undefined> {
        // The enums are values of the package too, so they have to come from the lazy import; a
        // static one would load the plugin with the app.
        const { Camera, CameraResultType, CameraSource } = await load();
        // Fails when the plugin does, so callers have to handle the rejection. In a browser,
        // webUseInput has the plugin use a file input instead of its own camera view.
        const photo = await Camera.getPhoto({
          source: source === 'CAMERA' ? CameraSource.Camera : CameraSource.Photos,
          resultType: CameraResultType.DataUrl,
          quality,
          width: PHOTO_SIDE,
          height: PHOTO_SIDE,
          correctOrientation: true,
          allowEditing: false,
          webUseInput: true,
        });
        return photo.dataUrl;
      },
      checkPermissions: async () => (isPhone ? (await load()).Camera.checkPermissions() : browserPermissions),
      requestPermissions: async () =>
        isPhone ? (await load()).Camera.requestPermissions() : browserPermissions,
    };
  },
});
