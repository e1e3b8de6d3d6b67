import { Service, inject } from '@angular/core';
import { Observable, catchError, of, timeout } from 'rxjs';
import { MarketingCategoryService } from '../../core/account/marketing-category.service';
import { getRoleIndex } from '../../core/account/role-index';
import { SessionService } from '../../core/session/session.service';
import { TokenService } from '../../core/session/token.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { StaffMarketingCategory } from '../../core/tables/customer';
import { RelatedPartyRole } from '../../core/tables/related-party';
import { SettingKey } from '../../core/tables/setting-key';
import { AppMenuCode, AppMenuItem, MULTI_ACCOUNT_MENU_ITEMS } from '../tables/app-menu';

const OWN_ACCOUNT: readonly (string | null)[] = [StaffMarketingCategory.PRIVATE, StaffMarketingCategory.TEST];
/** Milliseconds: nobody waits longer to see the numbers. */
const PATIENCE = 3000;

/** The menu that some owners see before their numbers. */
@Service()
export class MultiAccountMenuService {
  private readonly catalog = inject(CatalogService);
  private readonly categories = inject(MarketingCategoryService);
  private readonly session = inject(SessionService);
  private readonly tokens = inject(TokenService);

  /**
   * Answers once `isAvailable` can be relied on: right after the sign-in, the owner's plan is not known yet.
   */
  whenKnown(): Observable<unknown> {
    if (this.session.getParentSegment()) return of(null);
    return this.categories.get(this.session.getParentSession() ?? undefined).pipe(
      timeout(PATIENCE),
      catchError(() => of(null)),
    );
  }

  /** Whether the owner may see personal accounts. */
  get isAvailable(): boolean {
    const index = getRoleIndex(this.tokens.parentToken.data?.role);
    const isHighRole = index < getRoleIndex(RelatedPartyRole.NUMBER_ADMINISTRATOR);
    return this.session.isParenPOP && (this.hasOwnAccount || isHighRole);
  }

  get items(): readonly AppMenuItem[] {
    const isNewSaleAvailable =
      this.hasOwnAccount && this.catalog.isFeatureAvailable(SettingKey.NEW_SALE_ADD_TO_PA_AVAILABILITY);
    return MULTI_ACCOUNT_MENU_ITEMS.filter(({ code }) => code !== AppMenuCode.NEW_SALE || isNewSaleAvailable);
  }

  private get hasOwnAccount(): boolean {
    return OWN_ACCOUNT.includes(this.session.getSessionMarketingCategoryKey());
  }
}
