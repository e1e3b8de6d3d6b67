import { Service, inject } from '@angular/core';
import { SessionService } from '../../core/session/session.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { SettingKey } from '../../core/tables/setting-key';

/** Sends balance from the owner's number to another one. */
@Service()
export class MoneyTransferPresentationService {
  private readonly catalog = inject(CatalogService);
  private readonly session = inject(SessionService);

  /** Whether the active number may send balance; `isAvailable` is what its add-on catalogue says. */
  getAvailability(isAvailable: boolean): boolean {
    const testNumbers = String(this.catalog.settings()[SettingKey.MONEY_TRANSFER_TEST_NUMBERS] ?? '');
    const owner = this.session.getParentSession();
    return this.session.isParentSession && (isAvailable || (!!owner && testNumbers.includes(owner)));
  }
}
