import { Injector, Service, inject } from '@angular/core';
import { Observable, catchError, defer, of, switchMap } from 'rxjs';
import { ErrorToasterService } from '../../core/middleware/error-toaster.service';
import { SessionService } from '../../core/session/session.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { WordingService } from '../../core/settings/wording.service';
import { AddonItem } from '../../core/tables/addon-item';
import { LinkKey } from '../../core/tables/link-key';
import { SettingKey } from '../../core/tables/setting-key';
import { DrawerDismissResult } from '../../kit/drawer/drawer-options';

/** Whether balance can be sent to another number, and the way in. What happens then is loaded with the first transfer. */
@Service()
export class MoneyTransferPresentationService {
  private readonly catalog = inject(CatalogService);
  private readonly errors = inject(ErrorToasterService);
  private readonly injector = inject(Injector);
  private readonly session = inject(SessionService);
  private readonly wording = inject(WordingService);

  get isShowInQuickAccess(): boolean {
    return this.catalog.isFeatureAvailable(SettingKey.MONEY_TRANSFER_SHOW_IN_APP);
  }

  /** Whether the active number may send balance; `isAvailable` is what its add-on catalogue says. */
  getAvailability(isAvailable: boolean): boolean {
    const testNumbers = String(this.catalog.settings()[SettingKey.MONEY_TRANSFER_TEST_NUMBERS] ?? '');
    const owner = this.session.getParentSession();
    return this.session.isParentSession && (isAvailable || (!!owner && testNumbers.includes(owner)));
  }

  /** Asks for the receiver and leads through the transfer. Answers once its drawer is closed, whatever came of it. */
  initPhoneDirectory(addon?: AddonItem): Observable<DrawerDismissResult | undefined> {
    return defer(() => import('./money-transfer.service')).pipe(
      switchMap(({ MoneyTransferService }) =>
        this.injector.get(MoneyTransferService).initPhoneDirectory(addon),
      ),
      catchError((failure: unknown) => {
        this.errors.explain(failure, this.wording.getWording(LinkKey.MW_SERVER_ERROR).link);
        return of(undefined);
      }),
    );
  }
}
