import { amountToLift } from '../../blocks/services/barring-issue';
import { Blockers } from '../../blocks/tables/blockers';
import { BalancePurpose } from '../../core/account/balance.service';
import { writeAmount } from '../../core/common/numbers';
import { fillText } from '../../core/common/placeholders';
import { readPrice } from '../../core/common/readers';
import { Settings } from '../../core/settings/catalog.service';
import { BalanceOperation, OperationServiceGroup, ServiceGroup } from '../../core/tables/addon';
import { ConfirmationCost, ConfirmationProduct } from '../../core/tables/confirmation-step';
import { LinkEntry, LinkKey } from '../../core/tables/link-key';
import { ConfirmationKind } from '../../core/tables/modal-role';
import { PriceType } from '../../core/tables/plan';
import { SettingKey } from '../../core/tables/setting-key';
import { isESimAddon } from '../../sim/tables/sim-product-code';
import { AcceptanceAdditions, AcceptanceRequest } from './acceptance-request';
import { endOf } from './addon-orders';

/** What is to be accepted, as the checks read it. */
export interface Acceptance {
  readonly kind: AcceptanceRequest[1];
  readonly product: ConfirmationProduct;
  readonly additions: AcceptanceAdditions;
  /** Names of the add-ons that have to go first. */
  readonly exclusions: readonly string[];
  /** Hryvnias or, for a gift, bonuses. */
  readonly price: number;
  /** The regular price. Missing for what is paid only once, or not with money. */
  readonly later?: { readonly price: number; readonly period: string };
  /** When the product ends that the number has now; missing if it has none. */
  readonly end?: string;
  /** It may be ordered without any money on the balance. */
  readonly isFree: boolean;
  readonly isRoaming: boolean;
  /** Decides whether the additional balance can pay for it. */
  readonly purpose: BalancePurpose;
}

export function toAcceptance([product, kind, flags]: AcceptanceRequest, settings: Settings): Acceptance {
  const base = { kind, additions: flags ?? {}, exclusions: [], isFree: false, isRoaming: false, purpose: {} };
  switch (kind) {
    case ConfirmationKind.ADD_ONS: {
      const { id, name, exclusions = [], category, productCharacteristics, productPrice } = product;
      const type = productCharacteristics.isAllowedToActivate ? 'one-time' : 'recurrent';
      const price = productPrice?.find(({ priceType }) => priceType === type)?.price?.taxIncludedAmount
        ?.value;
      return {
        ...base,
        product: { id, name },
        exclusions: exclusions.map((exclusion) => exclusion.name),
        price: priceBySetting(id, settings) ?? readPrice(price) ?? 0,
        later: { price: product.price.recurrent.value, period: product.price.recurrent.period },
        end: endOf(product),
        isRoaming: category?.type === ServiceGroup.ROAMING,
        purpose: { productCharacteristics },
      };
    }
    case ConfirmationKind.PLAN: {
      const { id, name, isRTM, transferCost, recurrentCost = 0, recurringText = '', productPrice } = product;
      const price = [productPrice].flat().find((entry) => entry?.priceType === PriceType.TRANSFER)?.price;
      return {
        ...base,
        product: { id, name, isRTM },
        price: readPrice(transferCost) ?? readPrice(price?.taxIncludedAmount?.value) ?? 0,
        later: { price: recurrentCost, period: recurringText.toLowerCase() },
        isFree: transferCost === 0,
        purpose: { considerAMA: product['considerAMA'] },
      };
    }
    case ConfirmationKind.BONUS:
      return {
        ...base,
        product: { id: product.id, name: product.name || product.group?.name },
        price: readPrice(product.price.cost) ?? 0,
      };
  }
}

/** What has changed about a product since it was shown. */
export type AcceptanceChange = 'switched-on' | 'priced-anew';

/** What has changed since the product was shown; undefined if nothing has. */
export function changeOf(shown: Acceptance, now: Acceptance): AcceptanceChange | undefined {
  // somebody else has ordered it meanwhile, or renewed it
  if (now.end !== undefined && now.end !== shown.end) return 'switched-on';
  const isSame = now.price === shown.price && now.later?.price === shown.later?.price;
  return isSame ? undefined : 'priced-anew';
}

/** The lines of what is paid now and, if it differs, later. `currency` is "грн". */
export function costsOf({ price, later, kind, additions }: Acceptance, currency: string): ConfirmationCost[] {
  if (kind === ConfirmationKind.BONUS || additions.isDeactivation || needsSimNumber({ additions })) return [];
  if (!price && !later?.price) return [];
  const isSame = price === later?.price;
  const now = [writeAmount(price), currency, isSame && later?.period]
    .filter((part) => part !== false && part !== '')
    .join(' ');
  const next =
    later?.price && !isSame
      ? [writeAmount(later.price), currency, later.period].filter(Boolean).join(' ')
      : '';
  return [{ text: 'costs.now', amount: now }, ...(next ? [{ text: 'costs.later', amount: next }] : [])];
}

/** The price from the operator's settings, for add-ons whose price he changes there. */
function priceBySetting(code: string, settings: Settings): number | undefined {
  return isListed(settings[SettingKey.SERVICES_PRICED_BY_SETTING], code)
    ? readPrice(settings[code])
    : undefined;
}

function isListed(setting: Settings[string], code = ''): boolean {
  return String(setting ?? '')
    .split(/[^\w-]+/)
    .includes(code);
}

/** The order needs the number of a new SIM card, which a drawer of its own asks for. */
export function needsSimNumber({ additions }: Pick<Acceptance, 'additions'>): boolean {
  const { SIM_CHANGE, DOUBLE_DATA_SIM } = OperationServiceGroup;
  const { specificService, isDeactivation } = additions;
  return !isDeactivation && (specificService === SIM_CHANGE || specificService === DOUBLE_DATA_SIM);
}

/** An eSIM is ordered on a page of its own. */
export function needsESimPage({ kind, product, additions }: Acceptance): boolean {
  return kind === ConfirmationKind.ADD_ONS && !additions.isDeactivation && isESimAddon(product.id ?? '');
}

/** The wordings of an acceptance. */
export interface AcceptanceWordings {
  /** The role of the number does not let it order. */
  readonly role: LinkKey;
  readonly noMoney: LinkKey;
  readonly question: LinkKey;
  readonly success: LinkKey;
}

export function wordingsOf(acceptance: Acceptance, settings: Settings): AcceptanceWordings {
  const { kind, additions, isRoaming, product } = acceptance;
  switch (kind) {
    case ConfirmationKind.PLAN:
      return {
        role: LinkKey.CHANGE_TP_PERMISSIONS,
        noMoney: LinkKey.CHANGE_TP_NOT_ENOUGH_MONEY,
        question: LinkKey.CHANGE_TP_QUESTION,
        success: LinkKey.CHANGE_TP_SUCCESS,
      };
    case ConfirmationKind.ADD_ONS: {
      const isSecondSim = additions.specificService === OperationServiceGroup.DOUBLE_DATA_SIM;
      if (additions.isDeactivation) {
        return {
          role: LinkKey.REMOVE_SERVICE_PERMISSIONS,
          noMoney: LinkKey.REMOVE_SERVICE_NOT_ENOUGH_MONEY,
          question: LinkKey.REMOVE_SERVICE_QUESTION,
          success: isSecondSim
            ? LinkKey.DOUBLE_DATA_SIM_SUCCESS_DEACTIVATION
            : LinkKey.REMOVE_SERVICE_SUCCESS,
        };
      }
      const success = isRoaming ? LinkKey.ACTIVATE_ROAMING_SERVICE_SUCCESS : LinkKey.ADD_SERVICE_SUCCESS;
      return {
        role: LinkKey.ADD_SERVICE_PERMISSIONS,
        noMoney: LinkKey.ADD_SERVICE_NOT_ENOUGH_MONEY,
        question: LinkKey.ADD_SERVICE_QUESTION,
        success: isSecondSim ? LinkKey.DOUBLE_DATA_SIM_SUCCESS_ACTIVATION : success,
      };
    }
    case ConfirmationKind.BONUS:
      return {
        role: LinkKey.BONUS_PERMISSIONS,
        noMoney: LinkKey.BONUS_NOT_ENOUGH_MONEY,
        ...giftWordings(product.id, settings),
      };
  }
}

function giftWordings(
  id: string | undefined,
  settings: Settings,
): Pick<AcceptanceWordings, 'question' | 'success'> {
  if (isListed(settings[SettingKey.BONUS_PROMO_GIFTS], id)) {
    return { question: LinkKey.BONUSES_CHANGE_APPROVE_PROMO, success: LinkKey.ACTIVATE_BONUS_PROMO_SUCCESS };
  }
  if (isListed(settings[SettingKey.BONUS_GOOD_DEED_GIFTS], id)) {
    return { question: LinkKey.BONUSES_CHANGE_APPROVE_GOOD, success: LinkKey.ACTIVATE_BONUS_GOOD_SUCCESS };
  }
  return { question: LinkKey.BONUS_QUESTION, success: LinkKey.BONUS_SERVICE_SUCCESS };
}

/** Why a barred number cannot order. */
export interface BarringWarning {
  readonly title: string;
  /** Markup; "{{cost}}" stands for what lifts the barring. */
  readonly text: string;
  /** A top-up would lift the block. */
  readonly isTopUpAsked: boolean;
}

/** `general` is the wording for numbers without money, `balance` the last known one. */
export function toBarringWarning(
  { graceBarrings }: Pick<Blockers, 'graceBarrings'>,
  general: LinkEntry,
  balance: number,
): BarringWarning {
  const { serviceCode, name, description = '', additionalOperation } = graceBarrings?.[0] ?? {};
  const isGeneral = !serviceCode || serviceCode === BalanceOperation.BARRING_CODE_BLOCK;
  const hasCost = description.includes('{{cost}}');
  const filled = fillText(description, { cost: amountToLift(balance) });
  return {
    title: isGeneral ? general.name : (name ?? ''),
    text: isGeneral && !hasCost ? general.link : filled,
    isTopUpAsked: additionalOperation === BalanceOperation.TOP_UP,
  };
}
