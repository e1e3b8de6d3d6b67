import { inject, provideAppInitializer } from '@angular/core';
import { DEVICE } from '../../device/plugins/device';
import { ESIM } from '../../device/plugins/esim';
import { StorageService } from '../storage/storage.service';
import { StorageKey } from '../tables/storage-key';

/** A plugin that never answers must not keep the app from starting. */
const ANSWER_LIMIT = 2000;

/** What the app must know of the phone before its first request. Known since an earlier start, it is only refreshed. */
export const provideDeviceData = () =>
  provideAppInitializer(async () => {
    const device = inject(DEVICE);
    const esim = inject(ESIM);
    const storage = inject(StorageService);

    const keep = async (read: () => Promise<void>): Promise<void> => {
      try {
        await read();
      } catch (error) {
        console.warn('The phone did not describe itself', error);
      }
    };
    const isKnown = storage.get(StorageKey.DEVICE_INFO) !== null;
    const answers = Promise.all([
      keep(async () => {
        const [id, info, language] = await Promise.all([
          device.getId(),
          device.getInfo(),
          device.getLanguageTag(),
        ]);
        storage.set(StorageKey.DEVICE_ID, id);
        storage.set(StorageKey.DEVICE_INFO, info);
        storage.set(StorageKey.DEVICE_LANGUAGE, language);
      }),
      keep(async () => storage.set(StorageKey.ESIM_AVAILABLE, await esim.isEnabled())),
    ]);
    if (!isKnown) await Promise.race([answers, new Promise((resolve) => setTimeout(resolve, ANSWER_LIMIT))]);
  });
