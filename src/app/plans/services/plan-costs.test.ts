/*
 * Pins down which price messages a plan gets, depending on whether it is the current one, is
 * reduced, is a contract, or costs something other than the monthly price to change to. The
 * amounts themselves are not checked.
 */
import { Plan } from '../../core/account/plan';
import { offeredPlanCosts, planCosts } from './plan-costs';

describe('planCosts', () => {
  const texts = {
    cost: 'Cost',
    usualCost: 'Usually',
    reducedCost: 'Now',
    change: { name: '', link: 'Change' },
    postpaidInfo: 'From next month on',
  };
  const value = (amount: number) => ({ taxIncludedAmount: { value: amount } });
  // The monthly cost is fixed at 150, so a `transferCost` of 150 equals the first payment and 50
  // is a price of its own. `more` comes last and can override any field.
  const plan = (transferCost: number, more: Plan = {}): Plan => ({
    recurringText: 'Per month',
    recurrentCost: 150,
    transferCost,
    ...more,
  });

  it.each([
    ['the current plan', plan(150), true, false, { recurrentCostMessage: 'Cost per month' }],
    [
      'the current plan at a reduced price',
      plan(150, { productPrice: { price: value(150), priceWithDiscount: value(100) } }),
      true,
      false,
      { recurrentCostMessage: 'Usually, per month', discountCostMessage: 'Now, per month' },
    ],
    [
      'a change that costs its first payment',
      plan(150),
      false,
      false,
      { recurrentCostMessage: 'Cost per month' },
    ],
    [
      'a change with a price of its own',
      plan(50),
      false,
      false,
      { recurrentCostMessage: 'Cost per month', transferCostMessage: 'Change' },
    ],
    [
      'a contract',
      plan(150),
      false,
      true,
      { recurrentCostMessage: 'Cost per month', transferCostMessage: 'Change', info: 'From next month on' },
    ],
  ])('words %s', (_what, offered, isCurrent, isPostpaid, expected) => {
    const costs = planCosts(offered, { isCurrent, isPostpaid }, texts);
    // toEqual ignores keys that are undefined, so blanking the amounts leaves just the messages,
    // and an unexpected message still fails.
    const words = { ...costs, recurrentCost: undefined, discountCost: undefined, transferCost: undefined };
    expect(words).toEqual(expected);
  });

  it('words an offer without a first price by its constant one', () => {
    // The word "none" is a text like any other, yet it has to count as a missing first price.
    const elements = {
      offerFirstPriceText: { value: 'none' },
      offerConstantPriceText: { value: 'Each month' },
    };
    expect(offeredPlanCosts({ plan: plan(150), elements }).transferCostMessage).toBe('Each month');
  });
});
