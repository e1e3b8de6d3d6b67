import { TestBed } from '@angular/core/testing';
import { firstValueFrom, of, throwError } from 'rxjs';
import { LanguageService } from '../../device/appearance/language.service';
import { ToasterService } from '../../kit/toaster/toaster.service';
import { BlockService } from '../../eok/services/block.service';
import { Blockers } from '../../eok/tables/blockers';
import { WordingService } from '../../core/settings/wording.service';
import { OPEN_DATABASE } from '../../core/storage/database';
import { DbService } from '../../core/storage/db.service';
import { memoryDatabase } from '../../core/storage/testing/memory-database';
import { NumberBlockingService } from './number-blocking.service';

const ROW = '501112244.PRODUCT-BASED-DATA';
const OWN = 'POPFRBLKUSER';
const free: Blockers = { id: '', barrings: [{ serviceCode: OWN, canBlock: true, canUnblock: false }] };
const blocked: Blockers = { id: '', barrings: [{ serviceCode: OWN, canBlock: false, canUnblock: true }] };

describe('NumberBlockingService', () => {
  const blocks = { changeBarringService: vi.fn(), getBlocksAnew: vi.fn() };
  const toaster = { init: vi.fn() };
  let service: NumberBlockingService;

  const change = (blockers: Blockers) =>
    firstValueFrom(service.change(blockers, '0501112244')).catch(() => 'failed' as const);
  const stored = async () => (await firstValueFrom(TestBed.inject(DbService).find<object>(ROW)))?.data;

  beforeEach(async () => {
    vi.clearAllMocks();
    blocks.changeBarringService.mockReturnValue(of({ status: 'FINISHED' }));
    blocks.getBlocksAnew.mockReturnValue(of(free));
    TestBed.configureTestingModule({
      providers: [
        { provide: BlockService, useValue: blocks },
        { provide: LanguageService, useValue: { getLanguage: () => 'en' } },
        { provide: OPEN_DATABASE, useValue: async () => memoryDatabase() },
        { provide: ToasterService, useValue: toaster },
        { provide: WordingService, useValue: { getWording: (key: string) => ({ link: key }) } },
      ],
    });
    service = TestBed.inject(NumberBlockingService);
    const db = TestBed.inject(DbService);
    await firstValueFrom(db.createDb());
    await firstValueFrom(db.insert(ROW, { id: '1', characteristics: { limit: 300, ...free } }, 2));
  });

  it.each([
    ['blocks a free number', free, OWN, 'active', true],
    ['lifts the block', blocked, OWN, 'terminated', false],
    ['blocks a number of which no barring is known', { id: '' }, OWN, 'active', true],
  ])('%s, and remembers it', async (_what, blockers, code, state, isBlocked) => {
    const answer = await change(blockers);
    expect(blocks.changeBarringService).toHaveBeenCalledExactlyOnceWith(code, state, '0501112244');
    const barrings = [{ serviceCode: code, canBlock: !isBlocked, canUnblock: isBlocked }];
    expect(answer).toMatchObject({ graceBarring: isBlocked, barrings });
    await vi.waitFor(async () =>
      expect(await stored()).toMatchObject({ id: '1', characteristics: { limit: 300, barrings } }),
    );
  });

  it.each([
    ['lifts', true, 'second'],
    ['sets', false, 'first'],
  ])('%s the block that can be changed so, whatever stands before it', async (_what, canUnblock, code) => {
    const barrings = [
      { serviceCode: 'first', canBlock: true, canUnblock: false },
      { serviceCode: 'second', canBlock: !canUnblock, canUnblock },
    ];
    await change({ id: '', barrings });
    expect(blocks.changeBarringService.mock.lastCall?.[0]).toBe(code);
  });

  it('goes on showing what else keeps the number from calling', async () => {
    const graceBarrings = [{ serviceCode: 'BLKPAY' }];
    expect(await change({ ...blocked, graceBarring: true, graceBarrings })).toMatchObject({
      graceBarring: true,
    });
  });

  it.each([
    ['that ended in failure', () => of({ status: 'FAILED' }), 'mwServerError'],
    ['that was refused', () => throwError(() => ({ status: 500 })), 'mwServerError'],
    ['that was never sent', () => of(null), 'mwServerError'],
  ])('says that a block %s was not set', async (_how, answer, text) => {
    blocks.changeBarringService.mockReturnValue(answer());
    expect(await change(free)).toBe('failed');
    expect(toaster.init.mock.calls.map(([{ content }]) => content)).toEqual([text]);
  });

  it('counts a block whose answer was lost once the operator tells of it', async () => {
    blocks.changeBarringService.mockReturnValue(throwError(() => ({ status: -1 })));
    blocks.getBlocksAnew.mockReturnValue(of(blocked));
    expect(await change(free)).toEqual(blocked);
    expect(toaster.init).not.toHaveBeenCalled();
  });
});
