import { Service, inject } from '@angular/core';
import { Observable, from, of } from 'rxjs';
import { DEVICE } from '../../device/plugins/device';
import { ESIM } from '../../device/plugins/esim';
import { WINDOW } from '../../device/plugins/window';
import { StorageService } from '../storage/storage.service';
import { StorageKey } from '../tables/storage-key';

/** Milliseconds to wait for the phone's plugins, as the first request waits for them. */
const ANSWER_LIMIT = 5000;

/** What the phone tells of itself. The very first request waits for it, and no screen does. */
@Service()
export class DeviceDataService {
  private readonly device = inject(DEVICE);
  private readonly esim = inject(ESIM);
  private readonly storage = inject(StorageService);
  private readonly window = inject(WINDOW);

  private answers?: Promise<unknown>;

  /**
   * Asks the phone once the first page is there. Its language is needed earlier, so the browser's is used
   * first.
   */
  start(firstPage: Promise<unknown>): void {
    if (!this.storage.get(StorageKey.DEVICE_LANGUAGE)) {
      this.storage.set(StorageKey.DEVICE_LANGUAGE, { value: this.window.navigator.language });
    }
    this.answers = firstPage.then(() =>
      Promise.race([
        Promise.allSettled([this.readDevice(), this.readEsim()]),
        new Promise((resolve) => setTimeout(resolve, ANSWER_LIMIT)),
      ]),
    );
  }

  whenKnown(): Observable<unknown> {
    const isKnown = this.storage.get(StorageKey.DEVICE_INFO) !== null;
    return isKnown || !this.answers ? of(null) : from(this.answers);
  }

  private async readDevice(): Promise<void> {
    const [id, info, language] = await Promise.all([
      this.device.getId(),
      this.device.getInfo(),
      this.device.getLanguageTag(),
    ]);
    this.storage.set(StorageKey.DEVICE_ID, id);
    this.storage.set(StorageKey.DEVICE_LANGUAGE, language);
    this.storage.set(StorageKey.DEVICE_INFO, info);
  }

  private async readEsim(): Promise<void> {
    this.storage.set(StorageKey.ESIM_AVAILABLE, await this.esim.isEnabled());
  }
}
