/*
 * Checks `StorageService` and the phone's `SECRETS` together, over the test environment's
 * `localStorage` and a keychain held in a map. `setUp` builds the injector and hands out both, so
 * a test can write through one and look at what the other, or the keychain behind it, still has.
 * Values seeded straight into `localStorage` play what an earlier run left there, and must be in
 * place before `load` is called.
 */
import { TestBed } from '@angular/core/testing';
import { BRIDGE } from '../../device/plugins/bridge';
import { PREFERENCES } from '../../device/plugins/preferences';
import { SECURE_STORAGE } from '../../device/plugins/secure-storage';
import { SECRETS } from './secrets';
import { StorageService } from './storage.service';

/** A keychain that outlives the app, as the phone's does. */
function keychain(items: Record<string, string> = {}) {
  const held = new Map(Object.entries(items));
  // Lets a test look at what is stored without going through `SECRETS`.
  return {
    held,
    setDefaultKeychainAccess: async () => {},
    keys: async () => [...held.keys()],
    getItem: async (key: string) => held.get(key) ?? null,
    setItem: async (key: string, value: string) => void held.set(key, value),
    removeItem: async (key: string) => void held.delete(key),
    clear: async () => held.clear(),
  };
}

function setUp(secureStorage = keychain()) {
  const preferences = { clear: vi.fn().mockResolvedValue(undefined) };
  // `isPhone` makes the `SECRETS` factory choose the keychain; otherwise tokens would go to
  // `localStorage`.
  TestBed.configureTestingModule({
    providers: [
      { provide: BRIDGE, useValue: { platform: 'android', isPhone: true } },
      { provide: PREFERENCES, useValue: preferences },
      { provide: SECURE_STORAGE, useValue: secureStorage },
    ],
  });
  return { preferences, storage: TestBed.inject(StorageService), secrets: TestBed.inject(SECRETS) };
}

beforeEach(() => localStorage.clear());

describe('StorageService', () => {
  it('reads what is missing or no JSON as null', () => {
    const { storage } = setUp();
    // Written past the service, which would have turned it into valid JSON.
    localStorage.setItem('broken', '{');
    storage.set('language', 'ua');
    expect(localStorage.getItem('language')).toBe('"ua"');
    expect(['language', 'broken', 'missing'].map((key) => storage.get(key))).toEqual(['ua', null, null]);
  });

  it('keeps in memory what a full phone does not take, and lets the value before it not come back', async () => {
    const { storage } = setUp();
    storage.set('session', '671111111');
    const setItem = vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
      throw new DOMException('full', 'QuotaExceededError');
    });
    storage.set('session', '672222222');
    expect(storage.get('session')).toBe('672222222');
    // The old number must be gone from the disk, too, or the next start would read 671111111
    // again.
    expect(localStorage.getItem('session')).toBeNull();
    await storage.clearStorage();
    expect(storage.get('session')).toBeNull();
    setItem.mockRestore();
  });

  it('wipes the session everywhere and keeps what belongs to the phone and its user', async () => {
    const secureStorage = keychain();
    const { storage, secrets, preferences } = setUp(secureStorage);
    const kept = {
      language: 'en',
      theme: 2,
      '671111111.isPinUsed': true,
      '671111111.countersOrder': ['home'],
      '671111111.neverAsk': true,
    };
    const wiped = {
      session: '671111111',
      parent_session: '671111111',
      otp: { id: 1 },
      newSalePhone: '67',
      // an earlier version kept this for the whole phone, not for an owner
      isBiometricUsed: true,
      // the phone has forgotten these reminders, too
      longAbsenceReminder: { createdAt: 1 },
    };
    for (const [key, value] of Object.entries({ ...kept, ...wiped })) storage.set(key, value);
    secrets.set('671111111.mw_token', 'secret');

    // Not awaited yet: the reads that follow prove that values and tokens are gone at once, while
    // the keychain and the preferences are only checked after `done`.
    const done = storage.clearStorage();
    const read = (record: object) =>
      Object.fromEntries(Object.keys(record).map((key) => [key, storage.get(key)]));
    expect(read(kept)).toEqual(kept);
    expect(Object.values(read(wiped))).toEqual(Object.keys(wiped).map(() => null));
    expect(secrets.get('671111111.mw_token')).toBeNull();

    await done;
    expect(secureStorage.held.size).toBe(0);
    expect(preferences.clear).toHaveBeenCalled();
  });
});

describe('SECRETS on a phone', () => {
  it('come from the keychain and never touch the storage of the web view', async () => {
    // Stands for a signed-in subscriber. Without this key `load` clears the keychain instead of
    // reading it.
    localStorage.setItem('parent_session', '"671111111"');
    const secureStorage = keychain({ '671111111.mw_token': 'old' });
    const { secrets } = setUp(secureStorage);
    await secrets.load();
    expect(secrets.get('671111111.mw_token')).toBe('old');
    secrets.set('671111111.mw_token', 'new');
    // `set` does not wait for the keychain, but this one stores the value during the call itself,
    // so it can be checked right away.
    expect(secureStorage.held.get('671111111.mw_token')).toBe('new');
    expect(Object.keys(localStorage)).toEqual(['parent_session']);
  });

  it('of an app that was removed are deleted before anyone signs in', async () => {
    // No `parent_session` is stored here, so `load` takes the token for a leftover and clears the
    // keychain.
    const secureStorage = keychain({ '671111111.mw_token': 'of the last owner' });
    const { secrets } = setUp(secureStorage);
    await secrets.load();
    expect(secrets.get('671111111.mw_token')).toBeNull();
    expect(secureStorage.held.size).toBe(0);
  });

  it('move over from the storage where an older version kept them', async () => {
    localStorage.setItem('parent_session', '"671111111"');
    // Tokens are kept as plain text, not JSON, and are moved by the ending of their key, whatever
    // number stands before it.
    localStorage.setItem('671111111.mw_token', 'token');
    localStorage.setItem('671111111.mw_new_widget_token', 'widget');
    const secureStorage = keychain();
    await setUp(secureStorage).secrets.load();
    expect([...secureStorage.held.values()].sort()).toEqual(['token', 'widget']);
    expect(Object.keys(localStorage)).toEqual(['parent_session']);
  });

  // A rejection is reported and ends the wait early; a promise that never settles leaves it to the
  // time limit in `load`.
  it.each([
    ['fails', () => Promise.reject(new Error('locked'))],
    ['stays silent', () => new Promise<void>(() => {})],
  ])('let the app start when the keychain %s', async (_how, setDefaultKeychainAccess) => {
    // Must come before `load`, which starts its timer when called.
    vi.useFakeTimers();
    vi.spyOn(console, 'error').mockImplementation(() => {});
    const started = setUp({ ...keychain(), setDefaultKeychainAccess }).secrets.load();
    // Exactly the limit of 5000 ms; the async variant also lets pending promise callbacks run.
    await vi.advanceTimersByTimeAsync(5000);
    await expect(started).resolves.toBeUndefined();
    vi.useRealTimers();
  });
});
