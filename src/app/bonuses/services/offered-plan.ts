/*
 * Turns one raw offer into a plan that looks like a catalogue product. The elements of its first
 * template are first gathered by name and checked for completeness, then their texts become the
 * id, name, characteristics and prices of the plan.
 */
import { PlanProduct } from '../../core/account/plan';
import { readPrice } from '../../core/common/readers';
import { DuaItem, RtmPlanElement } from '../../core/tables/offers';
import { ChargePeriod, PriceType } from '../../core/tables/plan';
import { RtmResult } from '../../core/tables/rtm';
import { elementsOf, templatesOf } from './dua-mapper';

export type PlanElements = Readonly<Record<string, RtmPlanElement | undefined>>;

/** Elements without which the offer cannot be shown or answered. */
const REQUIRED = [
  'cancelBtn',
  'okBtn',
  'offerCode',
  'tariffName',
  'templateId',
  'offerPriority',
  'offerFirstPrice',
  'offerConstantPrice',
];
const NO_FIRST_PRICE = 'none';

/** The texts of the offer and what its two buttons answer; null when the offer is not complete. */
export function toPlanElements(item: DuaItem): PlanElements | null {
  // Keyed by name, so of two elements with the same name the later one wins.
  const elements: Record<string, RtmPlanElement> = {};
  for (const { name, value, response } of elementsOf(templatesOf(item)[0]) ?? []) {
    elements[name] = { value, isPropagated: response?.isPropagated };
  }
  // Checks that the element is there, not that it has a text. An offer without elements also ends
  // here with null.
  if (REQUIRED.some((name) => !elements[name])) return null;
  // The spread comes first so that the fixed results of the two buttons win.
  return {
    ...elements,
    cancelBtn: { ...elements['cancelBtn'], result: RtmResult.DISAGREE },
    okBtn: { ...elements['okBtn'], result: RtmResult.AGREE_DETAIL },
  };
}

/** The offered plan as if it came from the catalogue. */
export function toOfferedPlan(elements: PlanElements): PlanProduct {
  // With a first price of 50 and a constant one of 150, the transfer costs 50 and each month 150.
  // With "none" the transfer costs 150 and the monthly price has no value.
  const valueOf = (name: string) => elements[name]?.value;
  const constantPrice = readPrice(valueOf('offerConstantPrice'));
  const hasFirstPrice = valueOf('offerFirstPrice') !== NO_FIRST_PRICE;
  const price = (value: number | undefined) => ({ taxIncludedAmount: { unit: 'UAH', value } });
  return {
    id: valueOf('offerCode'),
    name: valueOf('tariffName'),
    isRTM: true,
    productCharacteristic: [
      { name: 'templateId', value: valueOf('templateId') },
      { name: 'priority', value: valueOf('offerPriority') },
    ],
    productPrice: [
      {
        priceType: PriceType.TRANSFER,
        price: price(hasFirstPrice ? readPrice(valueOf('offerFirstPrice')) : constantPrice),
      },
      {
        priceType: PriceType.RECURRENT,
        price: price(hasFirstPrice ? constantPrice : undefined),
        recurringChargePeriod: 1,
        recurringChargeValue: ChargePeriod.MONTH,
      },
    ],
  };
}
