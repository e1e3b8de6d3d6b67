import { Service, inject } from '@angular/core';
import { StorageService } from '../core/storage/storage.service';
import { StorageKey } from '../core/tables/storage-key';
import { APP_ICON } from './plugins/app-icon';
import { BRIDGE } from './plugins/bridge';

/** Dresses the app's icon on the phone's home screen for an occasion, and back. */
@Service()
export class DynamicIconService {
  private readonly icon = inject(APP_ICON);
  private readonly platform = inject(BRIDGE).platform;
  private readonly storage = inject(StorageService);

  async isSupported(): Promise<boolean> {
    return this.platform === 'android' || (await this.icon.isSupported()).value;
  }

  /** Changes the icon once; it then stays until it is reset. */
  async changeAppIcon(name: string): Promise<void> {
    if (this.storage.get(StorageKey.APP_ICON_NAME)) return;
    this.storage.set(StorageKey.APP_ICON_NAME, name);
    if (await this.isSupported()) {
      await this.icon.change({ name, disable: [], suppressNotification: false });
    }
  }

  async resetAppIconToDefault(): Promise<void> {
    if (!(await this.isSupported())) return;
    const stored = this.storage.get<string>(StorageKey.APP_ICON_NAME) ?? '';
    if ((await this.icon.getName()).value) {
      await this.icon.reset({ disable: [stored], suppressNotification: false });
    }
    this.storage.remove(StorageKey.APP_ICON_NAME);
  }
}
