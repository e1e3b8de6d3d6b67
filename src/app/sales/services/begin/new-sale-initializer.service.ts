import { Service, inject } from '@angular/core';
import { SessionService } from '../../../core/session/session.service';
import { TokenService } from '../../../core/session/token.service';
import { StaffMarketingCategory } from '../../../core/tables/customer';
import { ConnectionInitializer } from '../../../core/tables/product-order';
import { ROLES_WITHOUT_ACCOUNTS } from '../../../core/tables/related-party';

const ACCOUNT_CATEGORIES: readonly (string | null)[] = [
  StaffMarketingCategory.PRIVATE,
  StaffMarketingCategory.TEST,
];

/** Who buys: it decides which plans there are, and whose account the number may join. */
@Service()
export class NewSaleInitializerService {
  private readonly session = inject(SessionService);
  private readonly tokens = inject(TokenService);

  get initializer(): ConnectionInitializer {
    if (!this.isParentTokenExist) return ConnectionInitializer.NEW_SALE;
    if (!this.isPOPSession) return ConnectionInitializer.NEW_SALE_ALL_PRP;
    const hasAccount =
      ACCOUNT_CATEGORIES.includes(this.session.getSessionMarketingCategoryKey()) &&
      !ROLES_WITHOUT_ACCOUNTS.includes(this.tokens.parentToken.data?.role);
    return hasAccount ? ConnectionInitializer.NEW_SALE_PA : ConnectionInitializer.NEW_SALE_PRP;
  }

  /** The signed-in number. Empty for a guest, even if he has asked for a code to sign in. */
  get owner(): string {
    return this.tokens.owner;
  }

  get isParentTokenExist(): boolean {
    return this.tokens.isParentTokenExist;
  }

  /** Whether the owner's number is postpaid, even if another number is in use. */
  get isPOPSession(): boolean {
    return this.session.isParenPOP;
  }
}
