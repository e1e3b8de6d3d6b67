import { TestBed } from '@angular/core/testing';
import { NEVER, firstValueFrom, lastValueFrom, toArray } from 'rxjs';
import { LanguageService } from '../../device/appearance/language.service';
import { QuestionDrawerService } from '../common/question-drawer.service';
import { Database, DatabaseError, OPEN_DATABASE } from './database';
import { DbService } from './db.service';
import { memoryDatabase } from './testing/memory-database';

describe('DbService', () => {
  let language: string;

  function create(openDatabase: () => Promise<Database> = async () => memoryDatabase()): DbService {
    localStorage.clear();
    language = 'ua';
    TestBed.configureTestingModule({
      providers: [
        { provide: OPEN_DATABASE, useValue: openDatabase },
        { provide: LanguageService, useValue: { getLanguage: () => language } },
      ],
    });
    return TestBed.inject(DbService);
  }

  it('keeps one row per key with its times and the language of its writing', async () => {
    vi.setSystemTime(new Date('2026-05-01T12:00:00Z'));
    const db = create();
    // Two writers at once, and texts that would break a statement built by hand.
    const texts = ["it's", '"; DROP TABLE store; --'];
    await Promise.all(texts.map((text) => lastValueFrom(db.insert("o'key", { text }, 2, undefined, 15))));
    language = 'en';
    await lastValueFrom(db.insert('forever', 1));

    const rows = await firstValueFrom(db.getAllRows());
    expect(rows.map(({ key }) => key)).toEqual(["o'key", 'forever']);
    const [row, forever] = rows.map(({ value }) => value!);
    expect(row).toMatchObject({ data: { text: texts[1] }, language: 'ua' });
    expect(new Date(row.expireTime)).toEqual(new Date('2026-05-01T12:02:00Z'));
    expect(row.ttl).toBe(Date.parse('2026-05-01T12:15:00Z'));
    expect(new Date(forever.expireTime).getFullYear()).toBe(2045);
    expect(forever).toMatchObject({ language: 'en' });
    expect(forever.ttl).toBeUndefined();
    vi.useRealTimers();
  });

  it('answers false until it is open, then with the row', async () => {
    const db = create();
    const early = firstValueFrom(db.select('key', true).pipe(toArray()));
    // Whoever takes only the first answer has his row written all the same.
    expect(await firstValueFrom(db.insert('key', { a: 1 }))).toBe(false);
    expect(await early).toEqual([false, { a: 1 }]);
    expect(await firstValueFrom(db.select('key', true))).toEqual({ a: 1 });
    expect(await firstValueFrom(db.delete('key'))).toBe(true);
    expect(await firstValueFrom(db.find('key'))).toBeNull();
  });

  it('knows which rows there are, and asks the database for no others', async () => {
    const database = memoryDatabase();
    await database.run('CREATE TABLE store (key VARCHAR(32), value TEXT)');
    await database.run(`INSERT INTO store VALUES ('old', '{"data":1}')`);
    const run = vi.spyOn(database, 'run');
    const db = create(async () => database);
    expect(await firstValueFrom(db.createDb())).toBe(true);
    await vi.waitFor(() => expect(run).toHaveBeenCalledTimes(2));
    await Promise.all(run.mock.results.map(({ value }) => value));
    await lastValueFrom(db.insert('new', 2));
    run.mockClear();
    const rows = ['old', 'new', 'none'].map((key) => firstValueFrom(db.find(key)));
    expect((await Promise.all(rows)).map((row) => row?.data)).toEqual([1, 2, undefined]);
    expect(run).toHaveBeenCalledTimes(2);
  });

  it('lets the app work without a database', async () => {
    vi.spyOn(console, 'warn').mockImplementation(() => {});
    const db = create(() => Promise.reject(new Error('another tab has it')));
    expect(await firstValueFrom(db.createDb())).toBe(false);
    expect(await firstValueFrom(db.find('key'))).toBeNull();
    expect(await lastValueFrom(db.insert('key', 1))).toBe(false);
    expect(await firstValueFrom(db.getAllRows())).toEqual([]);
    expect(db.isEmpty).toBe(true);
  });

  it('waits for a slow database for a while, and uses it as soon as it is open', async () => {
    vi.useFakeTimers();
    const db = create(async () => {
      await new Promise((resolve) => setTimeout(resolve, 12_000));
      return memoryDatabase();
    });
    const early = vi.fn();
    db.find('key').subscribe(early);
    db.insert('key', 1).subscribe();
    db.insert('deleted', 2).subscribe();
    db.delete('deleted').subscribe();
    // what has just been written need not wait
    expect(await firstValueFrom(db.find('key'))).toMatchObject({ data: 1 });
    expect(['key', 'deleted'].map((key) => db.isAtHand(key))).toEqual([true, false]);
    await vi.advanceTimersByTimeAsync(10_000);
    expect(early).toHaveBeenCalledWith(null);
    await vi.advanceTimersByTimeAsync(2000);
    vi.useRealTimers();
    expect(await firstValueFrom(db.find('key'))).toMatchObject({ data: 1 });
    expect(db.isAtHand('key')).toBe(false);
  });

  it.each([
    ['CREATE', 26],
    ['SELECT', 11],
    ['DELETE', 267],
  ])('puts a new file in the place of one whose damage shows at %s (%i)', async (statement, code) => {
    const memory = memoryDatabase();
    let isDamaged = true;
    const renew = vi.fn(async () => void (isDamaged = false));
    const db = create(async () => ({
      run: (text, values) =>
        isDamaged && text.startsWith(statement)
          ? Promise.reject(new DatabaseError('database disk image is malformed', code))
          : memory.run(text, values),
      renew: () => Promise.all([memory.renew(), renew()]),
    }));
    await lastValueFrom(db.insert('old', 1));
    // who signs out leaves nothing behind, and several statements share one new file
    await Promise.all([firstValueFrom(db.find('old')), lastValueFrom(db.delete('old'))]);
    expect(await firstValueFrom(db.getAllRows())).toEqual([]);
    expect(renew).toHaveBeenCalledOnce();
    await lastValueFrom(db.insert('new', 2));
    expect(await firstValueFrom(db.select('new', true))).toBe(2);
  });

  it('offers to clear a full cache once, and again after it was cleared', async () => {
    const memory = memoryDatabase();
    const db = create(async () => ({
      ...memory,
      run: (statement, values) =>
        statement.startsWith('UPDATE')
          ? Promise.reject(new DatabaseError('database or disk is full', 13))
          : memory.run(statement, values),
    }));
    const offers: string[] = [];
    const listen = () => db.clearCacheModal$.subscribe((failure) => offers.push(failure));
    const fail = () => expect(lastValueFrom(db.insert('key', 1))).rejects.toThrow('disk is full');

    // nobody listens yet, and whoever does later hears of it once
    await fail();
    listen().unsubscribe();
    listen();
    await fail();
    expect(offers).toEqual(['SQLITE_FULL']);
    await firstValueFrom(db.dropTable());
    await firstValueFrom(db.createTable());
    await fail();
    expect(offers).toEqual(['SQLITE_FULL', 'SQLITE_FULL']);
  });

  it('creates the cache anew once its clearing was confirmed, with a second try', async () => {
    const memory = memoryDatabase();
    let isCleared = false;
    let hasFailed = false;
    const db = create(async () => ({
      ...memory,
      run: (statement, values) => {
        if (!statement.startsWith('CREATE') || !isCleared || hasFailed) return memory.run(statement, values);
        hasFailed = true;
        return Promise.reject(new Error('busy'));
      },
    }));
    await lastValueFrom(db.insert('old', 1));
    isCleared = true;
    const ask = vi.spyOn(TestBed.inject(QuestionDrawerService), 'ask').mockReturnValue(NEVER);
    db.handleCleanStorageModal([]);
    expect(await firstValueFrom(ask.mock.lastCall![0].carryOut!())).toBe(true);
    expect(hasFailed).toBe(true);
    expect(await firstValueFrom(db.getAllRows())).toEqual([]);
    await lastValueFrom(db.insert('new', 2));
    expect(await firstValueFrom(db.find('new'))).toMatchObject({ data: 2 });
  });

  it('puts a new file in the place of a cache that is too full to be emptied', async () => {
    const memory = memoryDatabase();
    const db = create(async () => ({
      ...memory,
      run: (statement, values) =>
        statement.startsWith('DROP')
          ? Promise.reject(new DatabaseError('database or disk is full', 13))
          : memory.run(statement, values),
    }));
    await lastValueFrom(db.insert('old', 1));
    const ask = vi.spyOn(TestBed.inject(QuestionDrawerService), 'ask').mockReturnValue(NEVER);
    db.handleCleanStorageModal([]);
    expect(await firstValueFrom(ask.mock.lastCall![0].carryOut!())).toBe(true);
    expect(await firstValueFrom(db.getAllRows())).toEqual([]);
  });
});
