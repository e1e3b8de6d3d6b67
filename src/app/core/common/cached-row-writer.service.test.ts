import { TestBed } from '@angular/core/testing';
import { Observable, delay, firstValueFrom, of, tap, throwError } from 'rxjs';
import { DbEntry } from '../storage/db-entry';
import { DbService } from '../storage/db.service';
import { StorageService } from '../storage/storage.service';
import { RefreshKey } from '../tables/storage-key';
import { CachedRowWriterService } from './cached-row-writer.service';
import { FreshnessService } from './freshness.service';

describe('CachedRowWriterService', () => {
  const expireTime = '2030-01-01T00:00:00.000Z';
  let row: DbEntry<number[]> | null;
  let insert: ReturnType<typeof vi.fn>;
  let writer: CachedRowWriterService;

  beforeEach(() => {
    row = { data: [1], expireTime, language: 'ua' };
    insert = vi.fn((_key: string, data: number[]) => of(data).pipe(tap(() => (row = { ...row!, data }))));
    const find = (): Observable<unknown> => of(row).pipe(delay(1));
    const remove = () => of(true).pipe(tap(() => (row = null)));
    TestBed.configureTestingModule({
      providers: [{ provide: DbService, useValue: { find, insert, delete: remove } }],
    });
    writer = TestBed.inject(CachedRowWriterService);
  });

  const add = (item: number) => firstValueFrom(writer.change<number[]>('row', (list) => [...list, item]));

  it('loses none of two changes made at once, and leaves the lifetime as it was', async () => {
    await Promise.all([add(2), add(3)]);
    expect(row?.data).toEqual([1, 2, 3]);
    expect(insert).toHaveBeenLastCalledWith('row', [1, 2, 3], undefined, expireTime, undefined);
  });

  it('brings no row back that was deleted while it changed', async () => {
    await Promise.all([add(2), firstValueFrom(writer.delete('row'))]);
    expect(row).toBeNull();
  });

  it('stores nothing without a row, and goes on after a failed write', async () => {
    insert.mockReturnValueOnce(throwError(() => 'disk full'));
    await expect(add(2)).rejects.toBe('disk full');
    expect(await add(3)).toEqual([1, 3]);
    row = null;
    expect(await add(4)).toBeNull();
  });
});

describe('FreshnessService', () => {
  it.each([
    [{ Refresh_main: '5', Refresh_global: '7' }, 5],
    [{ Refresh_main: '0', Refresh_global: '7' }, 7],
    [{ Refresh_global: 'soon' }, 2],
    [{}, 2],
  ])('with the settings %j gives %d minutes', (stored: Record<string, string>, minutes) => {
    const storage = { get: (key: string) => stored[key] ?? null };
    TestBed.configureTestingModule({ providers: [{ provide: StorageService, useValue: storage }] });
    expect(TestBed.inject(FreshnessService).minutes(RefreshKey.REFRESH_MAIN)).toBe(minutes);
  });
});
