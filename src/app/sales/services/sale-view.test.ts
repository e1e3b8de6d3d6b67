/*
 * Checks which view, and within the details which step, a buyer is led to. Both functions get
 * plain values and need no services. The sample orders grow step by step, so each row shows what
 * one more value, the payment schema, the order's state or a seen price changes.
 */
import { PaymentSchema } from '../../core/tables/customer';
import { OrderState } from '../../core/tables/product-order';
import { SaleDetail, SaleView, saleDetailOf, saleViewOf } from './sale-view';

/**
 * Each constant below spreads the one before, so SIGNED contains the card, number, plan, address
 * and signature.
 */
const CARD = { ICCID: '893800123456789012' };
const NUMBER = { ...CARD, PHONE_NUMBER: '380501112233' };
const PLAN = { ...NUMBER, 'MYTL-NEW-SALE-RATE-PLAN': 'SPACE250' };
const ADDRESS = { ...PLAN, email_to: 'buyer@example.com' };
const SIGNED = { ...ADDRESS, 'MYTL-NEW-SALE-SIGN-PATH': 'sign' };
const { PRP, POP } = PaymentSchema;

describe('where the buyer of a number goes on', () => {
  // Rows that leave out the last two entries use an acknowledged order whose price was seen. PLAN
  // with PRP then gives PAYMENT; with the price unseen it gives DETAILS, but once the order is
  // inProgress it is PAYMENT again.
  it.each<
    [
      when: string,
      values: Record<string, string>,
      schema: PaymentSchema | null,
      view: SaleView,
      state?: OrderState,
      isPriceSeen?: boolean,
    ]
  >([
    ['the order has no SIM yet', {}, null, SaleView.SIM],
    ['no plan is chosen', CARD, null, SaleView.PLANS],
    ['no number is chosen', CARD, PRP, SaleView.NUMBERS],
    [
      'a found order has a plan but no number',
      { ...CARD, 'MYTL-NEW-SALE-RATE-PLAN': 'X' },
      PRP,
      SaleView.NUMBERS,
    ],
    ['the plan of a prepaid number was not taken', NUMBER, PRP, SaleView.DETAILS],
    ['a prepaid number is ordered', PLAN, PRP, SaleView.PAYMENT],
    ['another number was chosen since', PLAN, PRP, SaleView.DETAILS, 'acknowledged', false],
    ['the operator works on a prepaid number', PLAN, PRP, SaleView.PAYMENT, 'inProgress', false],
    ['a contract has a plan', PLAN, POP, SaleView.DETAILS],
    ['a signed contract joins an old account', { ...SIGNED, ACCOUNT_NUMBER: '3' }, POP, SaleView.DETAILS],
    ['a contract waits for its account', SIGNED, POP, SaleView.DETAILS, 'inProgress'],
    ['a contract has its account', { ...SIGNED, ACCOUNT_NUMBER: '3' }, POP, SaleView.PAYMENT, 'inProgress'],
    ['the number works', SIGNED, POP, SaleView.GREETING, 'completed'],
  ])('%s', (_when, values, planSchema, view, state = 'acknowledged', isPriceSeen = true) => {
    const order = { id: '1', state };
    expect(saleViewOf({ order, values, planSchema, phoneNumber: '', isPriceSeen })).toBe(view);
  });

  // The order's state plays no part here. NUMBER with POP leads to PERSON, but to SUMMARY while
  // the price is unseen.
  it.each<[values: Record<string, string>, schema: PaymentSchema, detail: SaleDetail, isPriceSeen?: boolean]>(
    [
      [CARD, POP, SaleDetail.SUMMARY],
      [NUMBER, PRP, SaleDetail.SUMMARY],
      [NUMBER, POP, SaleDetail.PERSON],
      // a contract was chosen instead of the prepaid plan that the number was ordered for
      [NUMBER, POP, SaleDetail.SUMMARY, false],
      [PLAN, POP, SaleDetail.CONTACTS],
      // who buys an eSIM has given the address at the start
      [ADDRESS, POP, SaleDetail.SIGNATURE],
      [SIGNED, POP, SaleDetail.PROCESSING],
    ],
  )('%o, %s: %s', (values, planSchema, detail, isPriceSeen = true) => {
    expect(saleDetailOf({ values, planSchema, isPriceSeen })).toBe(detail);
  });
});
