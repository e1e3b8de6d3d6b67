import { TestBed } from '@angular/core/testing';
import { Observable, of, switchMap } from 'rxjs';
import { CarryOut } from '../../addons/services/acceptance-request';
import { ActivationErrorHandler } from '../../addons/services/activation-error-handler';
import { AcceptanceResult } from '../../addons/services/acceptance-obstacles.service';
import { ConfirmationService } from '../../addons/services/confirmation.service';
import { outcome, refuse, setUpRoad, signIn } from '../../core/middleware/testing/road';
import { BlockService } from '../../eok/services/block.service';
import { BonusExchangeService } from './bonus-exchange.service';
import { BonusProgrammeService } from './bonus-programme.service';
import { BonusService } from './bonus.service';

const gift = { id: 'GIFT', price: { cost: 50 } };

describe('BonusExchangeService', () => {
  let road: ReturnType<typeof setUpRoad>;
  const warn = vi.fn((_title: string) => of(undefined));
  const redeem = () => TestBed.inject(BonusExchangeService).redeem(gift);
  const answer = (toResult: (carryOut: CarryOut) => Observable<AcceptanceResult>) =>
    vi
      .spyOn(TestBed.inject(ConfirmationService), 'handleAcceptance')
      .mockImplementation((...[, , , carryOut]) => toResult(carryOut));

  beforeEach(() => {
    vi.useFakeTimers();
    road = setUpRoad();
    signIn(road.server);
    warn.mockClear();
    vi.spyOn(TestBed.inject(ConfirmationService), 'handleWarningModal').mockImplementation(warn);
  });

  afterEach(() => vi.useRealTimers());

  it.each([
    ['a lost answer may have cost the bonuses', 504, undefined, ['bonuses.exchange-not-known.title'], true],
    ['a refusal has cost nothing', 400, 'error.some', [], false],
  ])('%s', async (_what, status, key, titles, isForgotten) => {
    const forget = vi.spyOn(TestBed.inject(BonusService), 'forget');
    const explain = vi
      .spyOn(TestBed.inject(ActivationErrorHandler), 'handleActivationError')
      .mockReturnValue(of(false));
    answer((carryOut) => carryOut().pipe(switchMap(() => of(undefined))));
    road.server.answer = () => refuse(status, key);
    expect(await outcome(redeem())).toBe(false);
    expect(warn.mock.calls.map(([title]) => title)).toEqual(titles);
    expect(explain).toHaveBeenCalledTimes(titles.length ? 0 : 1);
    expect(forget).toHaveBeenCalledTimes(isForgotten ? 1 : 0);
  });

  it('is not over while the order is under way, though the question was closed', async () => {
    answer((carryOut) => {
      carryOut().subscribe();
      return of(undefined);
    });
    const settled = vi.fn();
    redeem().subscribe(settled);
    await vi.advanceTimersByTimeAsync(10);
    expect(settled).not.toHaveBeenCalled();
    await vi.advanceTimersByTimeAsync(5000);
    expect(settled.mock.calls).toEqual([[true]]);
  });

  it.each([
    ['who is no member and wants to be one joins', {}, 1],
    ['who is barred wanted to top up, and nothing else', { graceBarring: true }, 0],
  ])('%s', async (_what, blockers, joined) => {
    TestBed.inject(BlockService).blockers = { id: '', bonusProgram: false, ...blockers };
    const join = vi
      .spyOn(TestBed.inject(BonusProgrammeService), 'activateBonusesProgram')
      .mockReturnValue(of(undefined));
    answer(() => of({ event: 'submit' }));
    await outcome(redeem());
    expect(join).toHaveBeenCalledTimes(joined);
  });
});
