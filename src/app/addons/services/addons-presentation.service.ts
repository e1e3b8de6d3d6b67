import { Service, inject } from '@angular/core';
import { Observable, defer, of } from 'rxjs';
import { split } from '../../core/common/lists';
import { StorageService } from '../../core/storage/storage.service';
import { ServiceGroup } from '../../core/tables/addon';
import { AddonItem } from '../../core/tables/addon-item';
import { AddonServices } from '../../core/tables/addon-services';
import { ServiceOrderField } from '../../core/tables/service-order';
import { StorageKey } from '../../core/tables/storage-key';
import {
  LocalNotificationService,
  ServiceReminder,
} from '../../device/notifications/local-notification.service';
import { AddonChange, ChangeServiceParams } from '../tables/addon-change';
import { OrderedAddon } from './addon-orders';
import { AddonRenewalService } from './addon-renewal.service';
import { AddonRowService } from './addon-row.service';
import { AddonUltraService } from './addon-ultra.service';
import { AddonsApiService, ChangeOptions } from './addons-api.service';

const ROAMING_SETTING = 'BGPRSR';

/** The one door to the add-ons for screens and other features. */
@Service()
export class AddonsPresentationService {
  private readonly api = inject(AddonsApiService);
  private readonly notifications = inject(LocalNotificationService);
  private readonly renewals = inject(AddonRenewalService);
  private readonly row = inject(AddonRowService);
  private readonly storage = inject(StorageService);
  private readonly ultra = inject(AddonUltraService);

  /** Emits when an add-on was changed, or may have been. Pages then load the add-ons again. */
  readonly changed$ = this.api.changed$.asObservable();

  /** Lets pages load the add-ons again, after another order that may have changed them. */
  tellChanged(): void {
    this.api.changed$.next();
  }

  /** The add-ons of the active number or of this one, once; null when nothing could be asked. */
  getServices(phone?: string): Observable<AddonServices | null> {
    return this.api.getServices(phone);
  }

  /** The add-on as it can be ordered now; see `AddonRenewalService`. */
  renew(shown: AddonItem): Observable<AddonItem | null> {
    return this.renewals.renew(shown);
  }

  /** Orders the change. Answers whether the middleware has accepted it; whatever else has come of it was explained. */
  changeService(
    params: ChangeServiceParams,
    addon: OrderedAddon,
    options?: ChangeOptions,
  ): Observable<boolean> {
    return this.api.changeService(params, addon, options);
  }

  /** The next look at the add-ons asks the middleware. */
  deleteAddonsFromDB(): Observable<void> {
    return this.row.delete();
  }

  buildChangeServiceParams({ addon, isReactivation, isUltraActivation }: AddonChange): ChangeServiceParams {
    const { id, productCharacteristics } = addon;
    const { mirrorService, isAllowedToDeactivate } = productCharacteristics;
    if (isUltraActivation) return this.ultra.getChangeServiceParams(addon);
    if (isReactivation) {
      return { serviceCode: mirrorService || id, state: ServiceOrderField.ADD, initialCode: id };
    }
    const state = isAllowedToDeactivate ? ServiceOrderField.REMOVE : ServiceOrderField.ADD;
    return { serviceCode: id, state, initialCode: id };
  }

  /** Translation key of the button beside the warning of an add-on; empty for none. */
  getButtonWarningText(
    { ultra, inclusions }: AddonItem,
    mirrorState: ServiceGroup | undefined,
    isInclusionPackage: boolean,
  ): string {
    if (ultra?.price || mirrorState === ServiceGroup.TOP_UP_SERVICE) return 'buttons.top-up';
    if (ultra?.code) return 'buttons.activate';
    if (mirrorState === ServiceGroup.REACTIVATE_SERVICE) return 'buttons.reactivate-service';
    return inclusions?.length && !isInclusionPackage ? 'buttons.more' : '';
  }

  /** The active add-on of this category. */
  findServiceByType(services: AddonServices | null, type: string): AddonItem | undefined {
    return services?.myServices.find(({ category }) => category?.type === type);
  }

  /** The add-ons that the roaming page shows as switches, in the order of the codes. */
  getSettingsAddons({ productOffering, myServices }: AddonServices, codes = ''): AddonItem[] {
    const addons = [...productOffering, ...myServices];
    return split(codes || ROAMING_SETTING).flatMap((code) => addons.filter(({ id }) => id === code));
  }

  /** Removes the reminder of the add-on, which is stored under the id of its template. */
  removeLocalNotificationService({ templateId }: AddonItem): Observable<void> {
    return defer(() => {
      const id = Number(templateId);
      if (!id) return of(undefined);
      const reminders = this.storage.get<ServiceReminder[]>(StorageKey.SERVICE_NOTIFICATION);
      if (reminders?.length) {
        this.storage.set(
          StorageKey.SERVICE_NOTIFICATION,
          reminders.filter((reminder) => reminder.templateId !== id),
        );
      }
      return this.notifications.cancelScheduledNotification(id);
    });
  }
}
