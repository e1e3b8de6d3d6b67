/*
 * Checks that blocking a number, or lifting the block, sends the right order and then changes the
 * stored row. Only `BlockService` is replaced below the order, so the code runs through the real
 * order and row services down to a database in memory. Each test starts from a row that holds the
 * free state, sends one order through `change`, and looks at the call, at the returned blockers or
 * at the row.
 */
import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom, of } from 'rxjs';
import { BlockService } from '../../blocks/services/block.service';
import { Blockers } from '../../blocks/tables/blockers';
import { RefusedError } from '../../core/orders/refusal.service';
import { OPEN_DATABASE } from '../../core/storage/database';
import { DbService } from '../../core/storage/db.service';
import { memoryDatabase } from '../../core/storage/testing/memory-database';
import { LanguageService } from '../../device/appearance/language.service';
import { NumberBlockingService } from './number-blocking.service';

/**
 * The key under which the service stores the number: `0501112244` without its leading zero, then
 * the profile.
 */
const ROW = '501112244.PRODUCT-BASED-DATA';
/**
 * Also the code that the service falls back to when no barring is known, which the case with only
 * an `id` relies on.
 */
const OWN = 'POPFRBLKUSER';
const free: Blockers = { id: '', barrings: [{ serviceCode: OWN, canBlock: true, canUnblock: false }] };
const blocked: Blockers = { id: '', barrings: [{ serviceCode: OWN, canBlock: false, canUnblock: true }] };

describe('NumberBlockingService', () => {
  const changeBarringService = vi.fn();
  let service: NumberBlockingService;

  // Gives back the blockers that were worked out before sending, but only once the order has gone
  // through; a refused order rejects here.
  const change = async (blockers: Blockers) => {
    const { order, changed } = service.toOrder(blockers, '0501112244');
    await firstValueFrom(order.send());
    return changed;
  };
  const stored = async () => (await firstValueFrom(TestBed.inject(DbService).find<object>(ROW)))?.data;

  beforeEach(async () => {
    // The mock is shared by all tests, so its calls are cleared before each one counts them.
    vi.clearAllMocks();
    changeBarringService.mockReturnValue(of({ status: 'FINISHED' }));
    TestBed.configureTestingModule({
      providers: [
        { provide: BlockService, useValue: { changeBarringService } },
        { provide: LanguageService, useValue: { getLanguage: () => 'en' } },
        { provide: OPEN_DATABASE, useValue: async () => memoryDatabase() },
        { provide: TranslateService, useValue: { instant: (key: string) => key } },
      ],
    });
    service = TestBed.inject(NumberBlockingService);
    const db = TestBed.inject(DbService);
    await firstValueFrom(db.createDb());
    // `id` and `limit` have nothing to do with blocking. They are there to show that a change
    // leaves the rest of the row alone.
    await firstValueFrom(db.insert(ROW, { id: '1', characteristics: { limit: 300, ...free } }, 2));
  });

  it.each([
    ['blocks a free number', free, OWN, 'active', true],
    ['lifts the block', blocked, OWN, 'terminated', false],
    ['blocks a number of which no barring is known', { id: '' }, OWN, 'active', true],
  ])('%s, and remembers it', async (_what, blockers, code, state, isBlocked) => {
    const answer = await change(blockers);
    expect(changeBarringService).toHaveBeenCalledExactlyOnceWith(code, state, '0501112244');
    const barrings = [{ serviceCode: code, canBlock: !isBlocked, canUnblock: isBlocked }];
    expect(answer).toMatchObject({ graceBarring: isBlocked, barrings });
    // Looks repeatedly until the row has changed, so the test does not depend on the write being
    // finished when the order answers.
    await vi.waitFor(async () =>
      expect(await stored()).toMatchObject({ id: '1', characteristics: { limit: 300, barrings } }),
    );
  });

  it.each([
    ['lifts', true, 'second'],
    ['sets', false, 'first'],
  ])('%s the block that can be changed so, whatever stands before it', async (_what, canUnblock, code) => {
    // When lifting, only `second` has `canUnblock`, so it is chosen although `first` comes
    // earlier. When setting, both can be blocked and neither lifted, so the first match wins.
    const barrings = [
      { serviceCode: 'first', canBlock: true, canUnblock: false },
      { serviceCode: 'second', canBlock: !canUnblock, canUnblock },
    ];
    await change({ id: '', barrings });
    expect(changeBarringService.mock.lastCall?.[0]).toBe(code);
  });

  // Lifting the own block leaves BLKPAY, whose code differs, so `graceBarring` stays true. Without
  // such an entry it would become false, as in the case that lifts the block.
  it('goes on showing what else keeps the number from calling', async () => {
    const graceBarrings = [{ serviceCode: 'BLKPAY' }];
    expect(await change({ ...blocked, graceBarring: true, graceBarrings })).toMatchObject({
      graceBarring: true,
    });
  });

  // A status of FAILED makes `send()` fail before anything is stored, so the row still holds the
  // free state.
  it('takes nothing for done that ended in failure', async () => {
    changeBarringService.mockReturnValue(of({ status: 'FAILED' }));
    await expect(change(free)).rejects.toBeInstanceOf(RefusedError);
    expect(await stored()).toMatchObject({ characteristics: free });
  });
});
