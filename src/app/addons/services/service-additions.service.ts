/*
 * Derives from an add-on what its page offers: the special flow, the button with its text, and a
 * notice. `getServiceAdditions` settles content add-ons first; for the others it finds the flow,
 * on which the text and the notice depend. The codes of the flows and the minimum for a transfer
 * are read from the catalog settings at each call. No state is kept, but finding a flow or a
 * notice can log analytics events, so these calls are not free of side effects.
 */
import { Service, inject } from '@angular/core';
import { split } from '../../core/common/lists';
import { fillHtml } from '../../core/common/placeholders';
import { readPrice } from '../../core/common/readers';
import { CatalogService } from '../../core/settings/catalog.service';
import { WordingService } from '../../core/settings/wording.service';
import { OperationServiceGroup, ServiceGroup, ServiceState } from '../../core/tables/addon';
import { AddonItem } from '../../core/tables/addon-item';
import { LinkKey } from '../../core/tables/link-key';
import { SettingKey } from '../../core/tables/setting-key';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { AddonsEvent } from '../../device/analytics/tables/addons-event';
import { MoneyTransferEvent } from '../../device/analytics/tables/payments-event';
import { DoubleDataSimEvent, EsimEvent, SimChangeEvent } from '../../device/analytics/tables/sim-event';
import { DdsProductCode, SimChangeProductCode, isESimAddon } from '../../sim/tables/sim-product-code';
import { MoneyTransferProductCode } from '../../transfers/tables/money-transfer';
import { ServiceAdditions } from '../tables/addon-change';
import { isContentCategory } from './addon-mapper.service';

/** The add-ons with a flow of their own: as the operator lists them, else as the app knows them. */
const specificServices = [
  {
    group: OperationServiceGroup.SIM_CHANGE,
    setting: SettingKey.SIM_CHANGE_CODES,
    codes: Object.values<string>(SimChangeProductCode),
  },
  {
    group: OperationServiceGroup.DOUBLE_DATA_SIM,
    setting: SettingKey.DOUBLE_DATA_SIM_CODES,
    codes: Object.values<string>(DdsProductCode),
  },
  {
    group: OperationServiceGroup.MONEY_TRANSFER,
    setting: SettingKey.MONEY_TRANSFER_CODES,
    codes: Object.values<string>(MoneyTransferProductCode),
  },
];

/** Knows what the page of an add-on can do with it. */
@Service()
export class ServiceAdditionsService {
  private readonly analytics = inject(AnalyticsService);
  private readonly catalog = inject(CatalogService);
  private readonly wording = inject(WordingService);

  /** `balance` is the money that may pay for the add-on. */
  getServiceAdditions(addon: AddonItem, balance: number): ServiceAdditions {
    const { category, productCharacteristics } = addon;
    const { isAllowedToDeactivate: isDeactivation, appLink } = productCharacteristics;
    const isPatriotic = category?.type === ServiceGroup.ROAMING;
    // Content add-ons leave before `checkSpecificService`, so they log no event, whatever their
    // id. Without an `appLink` there is nothing to install, hence no button.
    if (this.isContentService(addon)) {
      return {
        specificService: OperationServiceGroup.CONTENT,
        isSubmitButton: !!appLink,
        submitButtonText: 'buttons.install',
        isDeactivation,
        notification: '',
        isPatriotic,
      };
    }
    // Looked up once and passed on, because each call can log an event.
    const specificService = this.checkSpecificService(addon);
    return {
      specificService,
      isSubmitButton: this.isActivateButtonShow(addon),
      submitButtonText: submitText(specificService, isDeactivation),
      isDeactivation,
      notification: this.notice(specificService, addon, balance),
      isPatriotic,
    };
  }

  /** Tells the analytics that a card cannot be exchanged now; other add-ons are not counted. */
  logRestriction(id: string): void {
    // With `true` the question is about the plastic card, without it about the eSIM. An id that is
    // neither, such as `PRPMNTRNSFR`, logs nothing.
    const isPlasticSim = isESimAddon(id, true);
    if (!isPlasticSim && !isESimAddon(id)) return;
    const kind = isPlasticSim ? AddonsEvent.CHANGE_SIM : EsimEvent.E_SIM_CHANGE_E_SIM;
    this.analytics.logEvent(AddonsEvent.DETAILS_RESTRICTION + kind);
  }

  /** The flow that the add-on opens in place of an order. */
  checkSpecificService({ id }: AddonItem): OperationServiceGroup | undefined {
    // The events go by the codes that the app knows, even where the settings list others for the
    // flow.
    if (id === SimChangeProductCode.PRP || id === SimChangeProductCode.POP) {
      this.analytics.logEvent(SimChangeEvent.OPEN_DESCRIPTION);
    }
    if (id === DdsProductCode.PRP || id === DdsProductCode.POP) {
      this.analytics.logEvent(DoubleDataSimEvent.OPEN_DESCRIPTION);
    }
    // A list in the settings replaces the built-in codes of its group and does not add to them: if
    // it names only A, a built-in B no longer opens the flow. An id that is in two groups gets the
    // first one in the table.
    return specificServices.find(({ setting, codes }) => {
      const listed = split(this.setting(setting));
      return (listed.length ? listed : codes).includes(id);
    })?.group;
  }

  isContentService({ category }: AddonItem): boolean {
    return isContentCategory(category);
  }

  /**
   * An add-on that is not active has the button in any case, an active one only if it may be
   * switched off.
   */
  isActivateButtonShow({ qualificationItemResult, productCharacteristics }: AddonItem): boolean {
    return qualificationItemResult !== ServiceState.ACTIVE || productCharacteristics.isAllowedToDeactivate;
  }

  private notice(group: OperationServiceGroup | undefined, addon: AddonItem, balance: number): string {
    switch (group) {
      case OperationServiceGroup.SIM_CHANGE: {
        // Missing and empty exclusions both mean that there is no notice.
        if (!addon.exclusions?.length) return '';
        const key = isESimAddon(addon.id)
          ? LinkKey.E_SIM_CHANGE_BLOCK_MODAL
          : LinkKey.SIM_CHANGE_DOES_NOT_ALLOWED;
        return this.wording.getWording(key).link;
      }
      case OperationServiceGroup.MONEY_TRANSFER:
        return this.transferNotice(balance);
      default:
        return '';
    }
  }

  private transferNotice(balance: number): string {
    const minimum = readPrice(this.setting(SettingKey.MONEY_TRANSFER_MIN_TRANSFER_AMOUNT));
    // With a minimum of 10, a balance of 9 gets the notice and exactly 10 does not. The negated
    // comparison also lets a `NaN` balance pass without one.
    if (minimum === undefined || !(balance < minimum)) return '';
    const { MONEY_ISSUE, MONEY_ISSUE_TYPE_LOW_BALANCE } = MoneyTransferEvent;
    this.analytics.logEvent(MONEY_ISSUE, { error_code: MONEY_ISSUE_TYPE_LOW_BALANCE });
    const { link } = this.wording.getWording(LinkKey.MONEY_TRANSFER_MIN_AMOUNT_TOASTER);
    return fillHtml(link, { amount: minimum });
  }

  /**
   * Turns numbers into text as well, so the callers deal with strings only.
   */
  private setting(key: SettingKey): string {
    return String(this.catalog.settings()[key] ?? '');
  }
}

function submitText(group: OperationServiceGroup | undefined, isDeactivation: boolean): string {
  // Has to come first: the text for an exchange wins even if the add-on may be deactivated.
  if (group === OperationServiceGroup.SIM_CHANGE) return 'buttons.change-sim';
  return isDeactivation ? 'addons.deactivation-button' : 'addons.activation-button';
}
