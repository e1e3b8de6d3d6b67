/*
 * Tests how the plan of a number is loaded, shared and replaced by an ordered one, with the real
 * services on top of a stubbed server. The stub answers by profile header and reads its plans,
 * order result and event status from variables, which a test changes midway to play the operator.
 * Fake time lets the minutes of following an order pass at once. Two numbers, an owner and a
 * linked one, show that what is known of one stays out of the other.
 */
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { Plan, PlanProduct } from '../../core/account/plan';
import { isDiscountTariff, isDiscountedPlan } from '../../core/account/plan-discount';
import { SharedService } from '../../core/bus/shared.service';
import { MINUTE_MS } from '../../core/common/times';
import { HttpCall } from '../../core/middleware/http.service';
import { LINKED, OWNER, outcome, refuse, setUpRoad, signIn } from '../../core/middleware/testing/road';
import { OrderEnd } from '../../core/orders/order';
import { ORDER_FOLLOWERS } from '../../core/orders/order-follower';
import { OrderWordsService } from '../../core/orders/order-words.service';
import { SessionService } from '../../core/session/session.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { OpenOrder, OrderKind } from '../../core/tables/orders';
import { PlanFollowerService } from './plan-follower.service';
import { PlanService } from './plan.service';

const price = (value: number) => ({ taxIncludedAmount: { value } });
/**
 * An offered plan in the shape of the list: its prices are an array, of which the recurrent one
 * counts for the card. With a cost of 200 it reads as 200 per WEEK; the transfer price of 10 must
 * not turn up there.
 */
const listed = (id: string, cost: number) => ({
  id,
  name: `Plan ${id}`,
  paymentSchema: 'POP',
  productPrice: [
    { priceType: 'transfer', price: price(10) },
    { priceType: 'recurrent', price: price(cost), recurringChargePeriod: 4, recurringChargeValue: 'WEEK' },
  ],
  productCharacteristic: [{ name: 'templateId', value: `template ${id}` }],
});
/**
 * The operator's own answer, with a single price of 100 and no period. As an offered B costs 200
 * and a current B costs 100, the price in an expectation tells which source the shown plan came
 * from.
 */
const current = (id: string) => ({
  id,
  name: `Plan ${id}`,
  paymentSchema: 'POP',
  productPrice: { price: price(100) },
  productCharacteristic: [
    { name: 'templateId', value: `template ${id}` },
    { name: 'monthlyPackageActive', value: true },
  ],
});
const text = (plan: unknown) => {
  const { name, recurrentCost, recurringText, templateId } = plan as Plan;
  return [name, recurrentCost, recurringText, templateId].join(' | ');
};

describe('PlanService', () => {
  let server: ReturnType<typeof setUpRoad>['server'];
  let planOf: Record<string, string>;
  let order: () => unknown;
  let status: () => unknown;
  /** What the subscriber hears of orders that were not simply accepted. */
  let told: string[];

  const start = () => TestBed.inject(PlanService);
  const sent = (profile: string) => server.calls.filter(({ headers }) => headers['profile'] === profile);
  // The number is recognised by the bearer token, so a request sent with the wrong number's token
  // gets the wrong plan and fails the test.
  const answer = ({ headers, url }: HttpCall): unknown => {
    const bearer = headers['Authorization'];
    switch (headers['profile']) {
      case 'PRODUCT-INVENTORY.RATE-PLAN':
        return current(planOf[bearer.includes(LINKED) ? LINKED : OWNER]);
      case 'PRODUCT-OFFERING.AVAILABLE-RATE-PLAN':
        return [
          {
            productOfferingQualificationItem: [{ product: listed('B', 200) }, { product: listed('C', 300) }],
          },
        ];
      case 'TARIFF-PLAN-CHANGE':
        return order();
      case 'MYTL-EVENT-STATUS':
        return status();
      case 'MYTL-SETTINGS':
        return { settings: [{ key: 'askPriceWithDiscount', value: 'true' }] };
      default:
        return url.includes('TEMPLATE') ? { data: {} } : [];
    }
  };

  beforeEach(() => {
    vi.useFakeTimers({ now: new Date(2026, 2, 1) });
    ({ server } = setUpRoad());
    told = [];
    // Providers can be overridden only before the first injection, so both overrides stand ahead
    // of the catalog below.
    TestBed.overrideProvider(ORDER_FOLLOWERS, {
      useValue: { [OrderKind.PLAN]: () => Promise.resolve(PlanFollowerService) },
    });
    TestBed.overrideProvider(OrderWordsService, {
      useValue: {
        explain: (_kind: OrderKind, { state }: OrderEnd) => of(told.push(state)),
        tell: (_order: OpenOrder, { state }: OrderEnd) => told.push(state),
      },
    });
    signIn(server);
    server.answer = answer;
    planOf = { [OWNER]: 'A', [LINKED]: 'L' };
    // These are functions, called for every request, so a new assignment in a test takes effect
    // from the next request on.
    order = () => ({ id: 7 });
    status = () => ({ status: 'STARTED' });
    // The request for a plan waits until the settings are loaded, so their load has to be started
    // here.
    TestBed.inject(CatalogService).get({ isLinks: false }).subscribe();
  });
  afterEach(() => vi.useRealTimers());

  it('teaches the session what the number has, and shares one request', async () => {
    const session = TestBed.inject(SessionService);
    const [first, second] = await Promise.all([
      outcome(start().getCurrentPlan()),
      outcome(start().getCurrentPlan()),
    ]);
    // The stubbed price has no period, and the text falls back to MONTH.
    expect([text(first), text(second)]).toEqual(
      Array(2).fill('Plan A | 100 | plans.recurring.MONTH.default | template A'),
    );
    expect([session.isPOP, session.getTariffPlan()]).toEqual([true, 'A']);
    // also when it is asked for before the settings have come
    const requests = sent('PRODUCT-INVENTORY.RATE-PLAN').map(({ params }) => params);
    expect(requests).toEqual([{ fields: 'priceWithDiscount' }]);
  });

  it('asks again after a failure', async () => {
    // Fails just the addresses with /product, so that the settings still load. The second try
    // succeeds only if the failure was not kept for later callers.
    server.answer = (call) => (call.url.includes('/product') ? refuse(500) : answer(call));
    expect(await outcome(start().getCurrentPlan())).toMatchObject({ status: 500 });
    server.answer = answer;
    expect(text(await outcome(start().getCurrentPlan()))).toContain('Plan A');
  });

  it('knows nothing after an answer that names no plan, and asks again', async () => {
    server.answer = (call) =>
      call.url.includes('/product') ? { name: 'Plan', paymentSchema: 'POP' } : answer(call);
    // An answer without an id is turned into null and its cached row distrusted; otherwise the
    // second request would find the nameless plan again.
    expect(await outcome(start().getCurrentPlan())).toBeNull();
    server.answer = answer;
    expect(text(await outcome(start().getCurrentPlan()))).toContain('Plan A');
  });

  it('has a name and a price also when what is written about it cannot be had', async () => {
    server.answer = (call) => (call.url.includes('TEMPLATE') ? refuse(500) : answer(call));
    expect(text(await outcome(start().getCurrentPlan()))).toContain('Plan A | 100');
  });

  it('is there before what is written about it, and asked for once', async () => {
    server.answer = (call) => (call.url.includes('TEMPLATE') ? refuse(500) : answer(call));
    const plans = start();
    let texts: unknown = 'on their way';
    plans.getCurrentPlan().subscribe((plan) => (texts = plan?.template));
    // The plain plan is delivered while the template is still being asked for, which the untouched
    // text below proves. Both streams share the plain load, hence one request at the end.
    expect(text(await outcome(plans.getPlainPlan(), 50))).toContain('Plan A | 100');
    expect(texts).toBe('on their way');
    expect(text(plans.lastPlan)).toContain('Plan A');
    expect(sent('PRODUCT-INVENTORY.RATE-PLAN')).toHaveLength(1);
  });

  it('keeps the plan of another number out of what is known of this one', async () => {
    const plans = start();
    await outcome(plans.getCurrentPlan());
    // A plan asked for by phone goes past the shared loads and is not remembered, so the tariff in
    // the session and the last plan stay at A.
    expect(text(await outcome(plans.getCurrentPlan(LINKED)))).toContain('Plan L');
    expect(TestBed.inject(SessionService).getTariffPlan()).toBe('A');
    expect(text(await outcome(plans.getCurrentPlan()))).toContain('Plan A');
    expect(text(plans.lastPlan)).toContain('Plan A');
    TestBed.inject(SessionService).setSession({ id: LINKED });
    // Nothing has cleared the remembered plan; it is hidden because its number is no longer the
    // one in use.
    expect(plans.lastPlan).toBeNull();
  });

  it('asks for the plans of the segment, which it learns first', async () => {
    expect(await outcome(start().getAvailablePlans())).toHaveLength(2);
    expect(sent('PRODUCT-OFFERING.AVAILABLE-RATE-PLAN')[0].params).toEqual({
      processType: 'RATE-PLAN-SWAP',
      paymentSchema: 'POP',
    });
  });

  describe('changes the plan', () => {
    let plans: PlanService;
    let news: string[];

    const plan = async () => text(await outcome(plans.getCurrentPlan(), 1000));
    const change = (id: string) => outcome(plans.changePlan({ id, name: `Plan ${id}` }), 1000);

    // Both rows have to be stored first: the new plan is merged from the current one and the list
    // on offer, and without that list B would be unknown.
    beforeEach(async () => {
      plans = start();
      await outcome(plans.getCurrentPlan());
      await outcome(plans.getAvailablePlans());
      news = [];
      plans.refreshPlan.subscribe(() => news.push('plan'));
      TestBed.inject(SharedService)
        .getChangePlanStatus()
        .subscribe((value) => news.push(String(value)));
    });

    it('and shows the new one at once, until the server tells how it ended', async () => {
      expect(await change('B')).toBe(true);
      // the package is still the old one
      expect(await outcome(plans.getCurrentPlan(), 1000)).toMatchObject({ monthlyPackageActive: true });
      // The server still names A here. The price of 200 and the week come from the list on offer,
      // merged into the stored row.
      expect(await plan()).toBe('Plan B | 200 | plans.recurring.WEEK.default | template B');
      expect(plans.isPlanChanging()).toBe(true);

      await vi.advanceTimersByTimeAsync(21_000);
      status = () => refuse(500);
      // A minute of failed status questions decides nothing, so the change stays open.
      await vi.advanceTimersByTimeAsync(60_000);
      expect(plans.isPlanChanging()).toBe(true);

      // the operator has changed nothing after all
      status = () => ({ status: 'FAILED' });
      await vi.advanceTimersByTimeAsync(21_000);
      expect([plans.isPlanChanging(), await plan()]).toEqual([false, expect.stringContaining('Plan A')]);
      // The leading null is the status at subscription. After it, the order and its end each bring
      // a plan refresh followed by their status.
      expect(news).toEqual(['null', 'plan', 'STARTED', 'plan', 'FINISHED']);
      expect(told).toEqual(['refused']);
      const asked = sent('MYTL-EVENT-STATUS').length;
      await vi.advanceTimersByTimeAsync(60_000);
      expect(sent('MYTL-EVENT-STATUS')).toHaveLength(asked);
    });

    it('and keeps the new one on view until the operator names it, however late his list is', async () => {
      await change('B');
      status = () => ({ status: 'FINISHED' });
      await vi.advanceTimersByTimeAsync(5 * MINUTE_MS);
      // by now it is no longer among the plans on offer
      await outcome(plans.getAvailablePlans());
      expect([plans.isPlanChanging(), await plan()]).toEqual([true, expect.stringContaining('Plan B | 200')]);
      // One question is enough: once the status has said FINISHED, the plan that the operator
      // names is compared instead. He still names A, so B stays on view at 200 until he switches
      // and it reads 100.
      expect(sent('MYTL-EVENT-STATUS')).toHaveLength(1);
      planOf[OWNER] = 'B';
      await vi.advanceTimersByTimeAsync(21_000);
      expect([plans.isPlanChanging(), await plan()]).toEqual([
        false,
        expect.stringContaining('Plan B | 100'),
      ]);
    });

    it('not at all on top of another change', async () => {
      await change('B');
      expect(await change('C')).toBe(false);
      expect(sent('TARIFF-PLAN-CHANGE')).toHaveLength(1);
      expect(told).toEqual(['not-known']);
    });

    it('also when what the app would show of the new plan is not known', async () => {
      // This id is not in the list, so the merge throws and the rows are distrusted. The order
      // stands nevertheless, and the server's A is shown meanwhile.
      expect(await change('unheard of')).toBe(true);
      expect([plans.isPlanChanging(), await plan()]).toEqual([true, expect.stringContaining('Plan A')]);
    });

    it('not when the order was refused, and can be asked again', async () => {
      order = () => refuse(400, 'error.some.key');
      expect([await change('B'), plans.isChangeUnclear()]).toEqual([false, false]);
      order = () => ({ id: 8 });
      expect(await change('B')).toBe(true);
    });

    it.each([
      ['arrived all the same', 'B', 'accepted'],
      ['never arrived', 'A', 'refused'],
    ])(
      'and finds out whether an order without an answer %s, before it takes another one',
      async (_what, end, outcomeTold) => {
        // The answer is lost, so there is no id to ask about, and only the operator's plan can
        // settle the order.
        order = () => refuse(-1);
        expect(await change('B')).toBe(false);
        expect([plans.isPlanChanging(), plans.isChangeUnclear()]).toEqual([false, true]);
        order = () => ({ id: 8 });
        await vi.advanceTimersByTimeAsync(3 * MINUTE_MS);
        // the operator may still work on the first one
        expect(await change('C')).toBe(false);
        expect(sent('TARIFF-PLAN-CHANGE')).toHaveLength(1);
        planOf[OWNER] = end;
        await vi.advanceTimersByTimeAsync(15 * MINUTE_MS);
        expect(await plan()).toContain(`Plan ${end}`);
        // One entry for the lost answer, one for the rejected C and one for how the first order
        // ended.
        expect(told).toEqual(['not-known', 'not-known', outcomeTold]);
        expect(await change('C')).toBe(true);
      },
    );

    it('of the number that ordered it, whichever is in use when it ends', async () => {
      const session = TestBed.inject(SessionService);
      await change('B');
      session.setSession({ id: LINKED });
      expect(plans.isPlanChanging()).toBe(false);
      news = [];
      planOf[OWNER] = 'B';
      status = () => ({ status: 'FINISHED' });
      await vi.advanceTimersByTimeAsync(21_000);
      // The refresh stream lets through only the number in use, so the end of the owner's change
      // stays unheard while the linked number is active.
      expect(news).toEqual([]);
      session.setSession({ id: OWNER });
      expect([plans.isPlanChanging(), await plan()]).toEqual([
        false,
        expect.stringContaining('Plan B | 100'),
      ]);
    });
  });

  // The first flag needs a reduced price below the usual one and above zero: 80 of 100 counts, 100
  // and 0 do not. The second needs only that a reduced price is present, yet a price given as a
  // list yields false for both.
  it.each([
    [{ price: price(100), priceWithDiscount: price(80) }, true, true],
    [{ price: price(100), priceWithDiscount: price(100) }, false, true],
    [{ price: price(100), priceWithDiscount: price(0) }, false, true],
    [[{ price: price(100), priceWithDiscount: price(80) }], false, false],
  ] as [PlanProduct['productPrice'], boolean, boolean][])(
    'reads the discount of %j',
    (productPrice, isReduced, isNamed) => {
      expect([isDiscountedPlan({ productPrice }), isDiscountTariff({ productPrice })]).toEqual([
        isReduced,
        isNamed,
      ]);
    },
  );
});
