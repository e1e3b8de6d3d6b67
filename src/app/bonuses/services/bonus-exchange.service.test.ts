/*
 * Tests redeeming a gift against a fake server and fake time, from the order to the verdict. The
 * real follower judges by the balance, while the confirmation and the words for the subscriber are
 * replaced by spies. Each case uses answer to play the confirmation, and explained and told
 * collect the states that were reported. A last table tests isSpent on its own.
 */
import { TestBed } from '@angular/core/testing';
import { Observable, Subject, of, switchMap } from 'rxjs';
import { AcceptanceResult } from '../../addons/services/acceptance-obstacles.service';
import { CarryOut, toWish } from '../../addons/services/acceptance-request';
import { ConfirmationService } from '../../addons/services/confirmation.service';
import { BlockService } from '../../blocks/services/block.service';
import { outcome, refuse, setUpRoad, signIn } from '../../core/middleware/testing/road';
import { ORDER_FOLLOWERS } from '../../core/orders/order-follower';
import { OrderWordsService } from '../../core/orders/order-words.service';
import { OrderKind } from '../../core/tables/orders';
import { BonusExchangeFollowerService, isSpent } from './bonus-exchange-follower.service';
import { BonusExchangeService } from './bonus-exchange.service';
import { BonusProgrammeService } from './bonus-programme.service';
import { BonusService } from './bonus.service';

const gift = { id: 'GIFT', price: { cost: 50 } };
const balanceOf = (amount: number) => [{ relatedParty: [{ name: 'MSISDN' }], remainingValue: { amount } }];

describe('BonusExchangeService', () => {
  let road: ReturnType<typeof setUpRoad>;
  let balance: number;
  let explained: string[];
  let told: string[];
  const orders = () => road.server.calls.filter(({ method }) => method === 'POST');
  const redeem = () => TestBed.inject(BonusExchangeService).redeem(gift);
  // Stands in for the confirmation. The case gets the function that carries out the order and
  // decides whether and when to call it.
  const answer = (toResult: (carryOut: CarryOut) => Observable<AcceptanceResult>) =>
    vi
      .spyOn(TestBed.inject(ConfirmationService), 'handleAcceptance')
      .mockImplementation((...request) => toResult(toWish(request).order));

  beforeEach(async () => {
    vi.useFakeTimers();
    road = setUpRoad();
    TestBed.configureTestingModule({
      providers: [
        {
          provide: ORDER_FOLLOWERS,
          useValue: { [OrderKind.BONUS_GIFT]: () => Promise.resolve(BonusExchangeFollowerService) },
        },
      ],
    });
    signIn(road.server);
    [balance, explained, told] = [120, [], []];
    const words = TestBed.inject(OrderWordsService);
    vi.spyOn(words, 'explain').mockImplementation((_kind, { state }) => of(void explained.push(state)));
    vi.spyOn(words, 'tell').mockImplementation((_order, { state }) => void told.push(state));
    road.server.answer = () => balanceOf(balance);
    // Loads the balance of 120 before a case redeems, so the server's answer has to be set up by
    // then.
    await outcome(TestBed.inject(BonusService).get());
  });

  afterEach(() => vi.useRealTimers());

  // The numbers are the status of the reply and the bonuses it has cost. With 504 and 50 spent, 70
  // are left, and 70 <= 120 - 50 proves the exchange. With 504 and nothing spent, the unchanged
  // 120 does not settle it, so the state is 'not-known'.
  it.each([
    ['a lost answer leaves open whether they are spent', 504, 0, 'not-known', false],
    ['a lost answer is found out by what is left', 504, 50, undefined, true],
    ['a refusal has cost nothing', 400, 0, 'refused', false],
  ])('%s', async (_what, status, spent, state, isSettled) => {
    answer((carryOut) => carryOut().pipe(switchMap(() => of(undefined))));
    road.server.answer = ({ method }) => {
      if (method === 'GET') return balanceOf(balance);
      // Reached by the order alone, as a GET has returned above. The next question for the balance
      // sees the lower amount.
      balance -= spent;
      return refuse(status);
    };
    expect(await outcome(redeem())).toBe(isSettled);
    expect(explained).toEqual(state ? [state] : []);
    // Follows the check of explained, as a second attempt could add another state to it.
    await outcome(redeem());
    // while an order may be under way, it is not sent again
    expect(orders()).toHaveLength(state === 'not-known' ? 1 : 2);
  });

  it('is told of later by whoever has closed the question', async () => {
    const closed$ = new Subject<void>();
    answer((carryOut) => {
      carryOut(closed$).subscribe();
      // The confirmation ends with closed$ and not with the order. So redeem settles with false at
      // once, and the result is left to tell.
      return closed$.pipe(switchMap(() => of(undefined)));
    });
    const settled = vi.fn();
    redeem().subscribe(settled);
    await vi.advanceTimersByTimeAsync(10);
    closed$.next();
    expect(settled.mock.calls).toEqual([[false]]);
    await vi.advanceTimersByTimeAsync(5000);
    expect(told).toEqual(['accepted']);
  });

  it.each([
    ['who is no member and wants to be one joins', {}, 1],
    ['who is barred wanted to top up, and nothing else', { graceBarring: true }, 0],
  ])('%s', async (_what, blockers, joined) => {
    // Neither case is a member, so graceBarring alone makes the difference between one joining and
    // none.
    TestBed.inject(BlockService).blockers = { id: '', bonusProgram: false, ...blockers };
    const join = vi
      .spyOn(TestBed.inject(BonusProgrammeService), 'activateBonusesProgram')
      .mockReturnValue(of(undefined));
    // Emits the submit event without carrying out the order.
    answer(() => of({ event: 'submit' }));
    await outcome(redeem());
    expect(join).toHaveBeenCalledTimes(joined);
  });
});

it.each([
  [120, 70, true],
  [120, 120, false],
  [120, 135, null],
  [120, 85, null],
  [undefined, 70, null],
])('of %s bonuses %s are left: 50 were spent is %s', (balance, left, result) => {
  // With a cost of 50, 70 left of 120 means spent and 120 means not spent. 135 is a rise and 85 a
  // fall of just 35, so something else has changed the balance and the result is null. Without an
  // earlier balance there is nothing to compare.
  expect(isSpent({ balance, cost: 50 }, left)).toBe(result);
});
