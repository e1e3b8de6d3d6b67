/*
 * Checks in two tables how far a sale has come: which view follows from an order, and which detail
 * is still open within it. Both functions under test work only on their arguments, so the rows
 * pass plain objects and need no services. The order values build on each other, from a bare SIM
 * to a signed contract.
 */
import { PaymentSchema } from '../../../core/tables/customer';
import { OrderState } from '../../../core/tables/product-order';
import { NewSaleDetail, NewSaleView, newSaleDetailOf, newSaleViewOf } from './new-sale-view';

/**
 * Each constant adds one value to the one before. The keys are written out, so they must equal the
 * OrderCharacteristic values that the functions look up.
 */
const CARD = { ICCID: '893800123456789012' };
const NUMBER = { ...CARD, PHONE_NUMBER: '380501112233' };
const PLAN = { ...NUMBER, 'MYTL-NEW-SALE-RATE-PLAN': 'SPACE250' };
const ADDRESS = { ...PLAN, email_to: 'buyer@example.com' };
const SIGNED = { ...ADDRESS, 'MYTL-NEW-SALE-SIGN-PATH': 'sign' };
const { PRP, POP } = PaymentSchema;

describe('where the buyer of a number goes on', () => {
  // Rows without the last two entries run as 'acknowledged' with the price seen. The state can
  // decide alone: SIGNED with account '3' and POP gives DETAILS while acknowledged, but PAYMENT
  // once inProgress.
  it.each<
    [
      when: string,
      values: Record<string, string>,
      schema: PaymentSchema | null,
      view: NewSaleView,
      state?: OrderState,
      isPriceSeen?: boolean,
    ]
  >([
    ['the order has no SIM yet', {}, null, NewSaleView.SIM],
    ['no plan is chosen', CARD, null, NewSaleView.PLANS],
    ['no number is chosen', CARD, PRP, NewSaleView.NUMBERS],
    [
      'a found order has a plan but no number',
      { ...CARD, 'MYTL-NEW-SALE-RATE-PLAN': 'X' },
      PRP,
      NewSaleView.NUMBERS,
    ],
    ['the plan of a prepaid number was not taken', NUMBER, PRP, NewSaleView.DETAILS],
    ['a prepaid number is ordered', PLAN, PRP, NewSaleView.PAYMENT],
    ['another number was chosen since', PLAN, PRP, NewSaleView.DETAILS, 'acknowledged', false],
    ['the operator works on a prepaid number', PLAN, PRP, NewSaleView.PAYMENT, 'inProgress', false],
    ['a contract has a plan', PLAN, POP, NewSaleView.DETAILS],
    ['a signed contract joins an old account', { ...SIGNED, ACCOUNT_NUMBER: '3' }, POP, NewSaleView.DETAILS],
    ['a contract waits for its account', SIGNED, POP, NewSaleView.DETAILS, 'inProgress'],
    [
      'a contract has its account',
      { ...SIGNED, ACCOUNT_NUMBER: '3' },
      POP,
      NewSaleView.PAYMENT,
      'inProgress',
    ],
    ['the number works', SIGNED, POP, NewSaleView.GREETING, 'completed'],
  ])('%s', (_when, values, planSchema, view, state = 'acknowledged', isPriceSeen = true) => {
    const order = { id: '1', state };
    // The chosen number stays empty, so CARD with PRP ends at NUMBERS; a number here would turn
    // that row into DETAILS.
    expect(newSaleViewOf({ order, values, planSchema, phoneNumber: '', isPriceSeen })).toBe(view);
  });

  // The first missing value decides. NUMBER with POP has no rate plan, so the seen price picks
  // PERSON over SUMMARY.
  it.each<
    [values: Record<string, string>, schema: PaymentSchema, detail: NewSaleDetail, isPriceSeen?: boolean]
  >([
    [CARD, POP, NewSaleDetail.SUMMARY],
    [NUMBER, PRP, NewSaleDetail.SUMMARY],
    [NUMBER, POP, NewSaleDetail.PERSON],
    // the number was ordered with a prepaid plan, but then a contract was chosen
    [NUMBER, POP, NewSaleDetail.SUMMARY, false],
    [PLAN, POP, NewSaleDetail.CONTACTS],
    // for an eSIM the address was given at the start
    [ADDRESS, POP, NewSaleDetail.SIGNATURE],
    [SIGNED, POP, NewSaleDetail.PROCESSING],
  ])('%o, %s: %s', (values, planSchema, detail, isPriceSeen = true) => {
    expect(newSaleDetailOf({ values, planSchema, isPriceSeen })).toBe(detail);
  });
});
