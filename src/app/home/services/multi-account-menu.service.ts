import { Service, inject } from '@angular/core';
import { getRoleIndex } from '../../core/account/role-index';
import { SessionService } from '../../core/session/session.service';
import { TokenService } from '../../core/session/token.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { StaffMarketingCategory } from '../../core/tables/customer';
import { RelatedPartyRole } from '../../core/tables/related-party';
import { SettingKey } from '../../core/tables/setting-key';
import { NumberPurchaseService } from '../../sales/services/number-purchase.service';
import { AppMenuCode, AppMenuItem, MULTI_ACCOUNT_MENU_ITEMS } from '../tables/app-menu';

const OWN_ACCOUNT: readonly (string | null)[] = [StaffMarketingCategory.PRIVATE, StaffMarketingCategory.TEST];

/** The menu that some owners see before their numbers. */
@Service()
export class MultiAccountMenuService {
  private readonly catalog = inject(CatalogService);
  private readonly purchase = inject(NumberPurchaseService);
  private readonly session = inject(SessionService);
  private readonly tokens = inject(TokenService);

  /** Whether the owner may see personal accounts. */
  get isAvailable(): boolean {
    const index = getRoleIndex(this.tokens.parentToken.data?.role);
    const isHighRole = index < getRoleIndex(RelatedPartyRole.NUMBER_ADMINISTRATOR);
    return this.session.isParenPOP && (this.hasOwnAccount || isHighRole);
  }

  get items(): readonly AppMenuItem[] {
    const isNewSaleAvailable =
      this.purchase.isAvailable &&
      this.hasOwnAccount &&
      this.catalog.isFeatureAvailable(SettingKey.NEW_SALE_ADD_TO_PA_AVAILABILITY);
    return MULTI_ACCOUNT_MENU_ITEMS.filter(({ code }) => code !== AppMenuCode.NEW_SALE || isNewSaleAvailable);
  }

  private get hasOwnAccount(): boolean {
    return OWN_ACCOUNT.includes(this.session.getSessionMarketingCategoryKey());
  }
}
