/*
 * Opens a drawer with the agreement, whose wording depends on the platform in the stored device
 * info. The drawer's component is loaded first; then the wording is looked up and its name becomes
 * the title and its link the content.
 */
import { Service, inject } from '@angular/core';
import type { DeviceInfo } from '@capacitor/device';
import { Observable, switchMap } from 'rxjs';
import { DrawerDismissResult } from '../../kit/drawer/drawer-options';
import { DrawerService } from '../../kit/drawer/drawer.service';
import { fetchOnce } from '../common/fetch-once';
import { WordingService } from '../settings/wording.service';
import { StorageService } from '../storage/storage.service';
import { LinkKey } from '../tables/link-key';
import { StorageKey } from '../tables/storage-key';

/** Shows the user agreement of the phone's platform. */
@Service()
export class TermsAndConditionsService {
  private readonly drawers = inject(DrawerService);
  private readonly storage = inject(StorageService);
  private readonly wordings = inject(WordingService);

  /**
   * The dynamic import keeps the component out of the static imports, so its code can be loaded
   * apart from this service.
   */
  private readonly drawer$ = fetchOnce(() => import('../../shell/terms/terms-and-conditions.component'));

  /** Answers when the drawer closes. */
  initUserAgreement(): Observable<DrawerDismissResult | undefined> {
    return this.drawer$.pipe(
      switchMap(({ TermsAndConditionsComponent }) => {
        // Looked up inside `switchMap`, after the component has loaded, so each opening uses the
        // wording and the device info of that moment.
        const { name, link } = this.wordings.getWording(this.key);
        return this.drawers.init(TermsAndConditionsComponent, {
          title: name,
          isDismissible: true,
          bindings: { terms: link, isShowButton: false },
        });
      }),
    );
  }

  private get key(): string {
    // Without stored device info the comparison is false, so an unknown platform gets the iOS
    // agreement.
    const isAndroid = this.storage.get<DeviceInfo>(StorageKey.DEVICE_INFO)?.platform === 'android';
    return isAndroid ? LinkKey.TERMS_CONDITIONS_ANDROID : LinkKey.TERMS_CONDITIONS_IOS;
  }
}
