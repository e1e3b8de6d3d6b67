import { Service, inject } from '@angular/core';
import { split } from '../../core/common/lists';
import { SessionService } from '../../core/session/session.service';
import { TokenService } from '../../core/session/token.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { PaymentSchema } from '../../core/tables/customer';
import { AccessType, RelatedPartyRole } from '../../core/tables/related-party';
import { SettingKey } from '../../core/tables/setting-key';

const administrators: readonly string[] = [
  RelatedPartyRole.HOLDING_ADMINISTRATOR,
  RelatedPartyRole.CONTRACT_ADMINISTRATOR,
  RelatedPartyRole.PA_ADMINISTRATOR,
];

/** The exchange of one plastic SIM for another. */
@Service()
export class SimChangeService {
  private readonly catalog = inject(CatalogService);
  private readonly session = inject(SessionService);
  private readonly tokens = inject(TokenService);

  /** An administrator may exchange the SIM of another number of the contract. */
  get isAllowedForPA(): boolean {
    const categories = split(String(this.catalog.settings()[SettingKey.SIM_CHANGE_B2B_MK] ?? ''));
    return (
      this.session.getSegment() === PaymentSchema.POP &&
      this.session.getAccessType() === AccessType.PA &&
      categories.includes(this.session.getSessionMarketingCategoryKey() ?? '') &&
      administrators.includes(this.tokens.parentToken.data?.role ?? '')
    );
  }
}
