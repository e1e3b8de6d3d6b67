import { writeAmount } from '../../core/common/numbers';
import { readPrice } from '../../core/common/readers';
import { ChargeType } from '../../core/tables/addon';
import { AddonCost, AddonPrice, AnsweredAddonPrice } from '../../core/tables/addon-item';

export interface PriceWords {
  readonly free: string;
  readonly currency: string;
  /** The texts of the periods, by the operator's names for them. */
  readonly periods: Readonly<Record<string, string | undefined>>;
}

interface PricedAddon {
  readonly isActive: boolean;
  /** A partner's app, whose price is only named in the app itself. */
  readonly isContent: boolean;
  readonly isHidden: boolean;
}

/** The prices of an add-on. Active ones show the regular price, others the first one, if there is one. */
export function toAddonPrice(
  prices: readonly AnsweredAddonPrice[] | undefined,
  { isActive, isContent, isHidden }: PricedAddon,
  words: PriceWords,
): AddonPrice {
  const costWords = isContent ? { ...words, free: '' } : words;
  const oneTime = toCost(prices?.[ChargeType.ONE_TIME], costWords);
  const recurrent = toCost(prices?.[ChargeType.RECURRENT], costWords);
  const showPrice = isHidden ? '' : shownPrice(oneTime, recurrent, isActive, words);
  return { showPrice, oneTime, recurrent };
}

function toCost({ price }: AnsweredAddonPrice = {}, { free, currency, periods }: PriceWords): AddonCost {
  const { unit, value: amount } = price?.taxIncludedAmount ?? {};
  const value = readPrice(amount) ?? 0;
  const cost = value ? [writeAmount(value), unit && currency].filter(Boolean).join(' ') : free;
  return { cost, value, period: (value && periods[price?.recurreingChargePeriod ?? '']) || '' };
}

function shownPrice(
  oneTime: AddonCost,
  recurrent: AddonCost,
  isActive: boolean,
  { free }: PriceWords,
): string {
  if (oneTime.value < 0 || recurrent.value < 0) return '';
  if (!oneTime.value && !recurrent.value) return free;
  const isSame = oneTime.value === recurrent.value;
  const isRecurrent = !oneTime.value || isSame || (!!recurrent.value && isActive);
  const { cost, period } = isRecurrent ? recurrent : oneTime;
  return [cost, period].filter(Boolean).join(' ');
}
