/*
 * Builds the content of the page that tells a buyer what a new number takes, as blocks of wording
 * keys and stored values. Each read of `config` puts the blocks together anew from the storage,
 * the sale and the wordings, so a plan chosen in between shows up at the next read. The blocks on
 * the plan and on the connection are there for everybody; those on the contract and its documents
 * are left out for a prepaid-only sale. Nothing is kept here between reads, and nothing is
 * written.
 */
import { Service, inject } from '@angular/core';
import { WordingService } from '../../../core/settings/wording.service';
import { StorageService } from '../../../core/storage/storage.service';
import { LinkKey } from '../../../core/tables/link-key';
import { ConnectionInitializer } from '../../../core/tables/product-order';
import { StorageKey } from '../../../core/tables/storage-key';
import { EsimAnswer } from '../../../device/plugins/esim';
import { WhatUNeedAction, WhatUNeedBlockType } from '../../../shell/step-list/step-list-item';
import { TermsLinkTarget, WhatUNeedBlock, WhatUNeedConfig } from '../../../shell/what-u-need/what-u-need';
import { DiiaAppService } from '../../../verification/services/diia-app.service';
import { NewSalePresentationService } from '../order/new-sale-presentation.service';

/** What the buyer of a new number needs, as the phone, the plan and the settings have it at that moment. */
@Service()
export class NewSaleWUNConfigService {
  private readonly diia = inject(DiiaAppService);
  private readonly sale = inject(NewSalePresentationService);
  private readonly storage = inject(StorageService);
  private readonly wording = inject(WordingService);

  /**
   * The array gives the order on the page. An empty result of `documents()` adds nothing when it
   * is spread, so a contract sale has three blocks or four. Without a parent token the terms link
   * is added below them.
   */
  get config(): WhatUNeedConfig {
    // these buyers can only get a prepaid plan
    const isPrepaidOnly = this.sale.initializer === ConnectionInitializer.NEW_SALE_PRP;
    return {
      pageTitle: 'what-u-need.new-sale.title',
      blocks: [
        this.plans(),
        this.connection(),
        ...(isPrepaidOnly ? [] : [this.contract(), ...this.documents()]),
      ],
      stickyContent: this.sale.isParentTokenExist
        ? undefined
        : {
            description: 'what-u-need.new-sale.stickyContent.description',
            targetClass: TermsLinkTarget.TERMS,
          },
    };
  }

  /**
   * A stored plan name replaces the general title. The cost is passed on only together with a
   * name: with a name and 200 stored, 200 is shown, but 200 without a name is dropped, as it would
   * stand beside the general title. `??` turns a stored null into undefined and keeps a cost of 0.
   */
  private plans(): WhatUNeedBlock {
    const name = this.storage.get<string>(StorageKey.NEW_SALE_PLAN_NAME);
    const cost = this.storage.get<number>(StorageKey.NEW_SALE_PLAN_COST) ?? undefined;
    return {
      title: 'what-u-need.new-sale.plans-description.title.out-of-app',
      type: WhatUNeedBlockType.ACTION,
      actionType: WhatUNeedAction.PLANS,
      items: [
        {
          iconName: 'plans',
          title: name || 'what-u-need.new-sale.plans-description.step-1.title',
          description: 'what-u-need.new-sale.plans-description.step-1.description',
          cost: name ? cost : undefined,
          period: this.storage.get<string>(StorageKey.NEW_SALE_PLAN_PERIOD) ?? undefined,
        },
      ],
    };
  }

  private connection(): WhatUNeedBlock {
    // If the phone's answer has not been stored, this is undefined and the buyer sees the same
    // text as on a phone without eSIM.
    const isESimPossible = this.storage.get<EsimAnswer>(StorageKey.ESIM_AVAILABLE)?.eSim;
    return {
      title: 'what-u-need.new-sale.during-connection.title',
      type: WhatUNeedBlockType.STATIC,
      items: [
        {
          iconName: 'sim',
          title: isESimPossible
            ? 'what-u-need.new-sale.during-connection.step-1.description'
            : 'what-u-need.new-sale.during-connection.step-1.title',
        },
        { iconName: 'numbers', title: 'what-u-need.new-sale.during-connection.step-2.title' },
        { iconName: 'coins', title: 'what-u-need.new-sale.during-connection.step-5.title' },
      ],
    };
  }

  private contract(): WhatUNeedBlock {
    const { isBankIdVerificationAvailable } = this.sale;
    return {
      title: 'what-u-need.new-sale.terms.title',
      type: WhatUNeedBlockType.STATIC,
      items: [
        {
          iconName: 'user',
          title: isBankIdVerificationAvailable
            ? 'bank-id.verify-identity'
            : 'what-u-need.new-sale.terms.step-1.title',
        },
        { iconName: 'loan', title: 'what-u-need.new-sale.terms.step-2.title' },
      ],
    };
  }

  /** The documents that a contract needs, as the operator lists them. */
  private documents(): WhatUNeedBlock[] {
    // The same flag picks the first title in `contract()`, so both blocks speak of the same way to
    // verify the identity.
    const key = this.sale.isBankIdVerificationAvailable
      ? LinkKey.NEW_SALE_BANK_ID_WHAT_U_NEED_DIIA_INFO
      : LinkKey.NEW_SALE_WHAT_U_NEED_DIIA_INFO;
    const title = this.wording.findText(key);
    // `follow()` in `WhatUNeedPresentationService` opens the Diia app for this target.
    const item = { imageUrl: this.diia.picture, title, targetClass: TermsLinkTarget.DIIA };
    // The wording decides whether the block exists: with no text there is no block, rather than a
    // picture without words.
    return title ? [{ title: '', type: WhatUNeedBlockType.STATIC, items: [item] }] : [];
  }
}
