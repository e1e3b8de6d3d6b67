/*
 * Checks when UpdateService lets the subscriber be asked again, and which way an update takes. The
 * store plugin, the bridge and the storage are stubs, and the storage stub reads `stored` at the
 * moment of the call.
 */
import { TestBed } from '@angular/core/testing';
import { HOUR_MS } from '../core/common/times';
import { StorageService } from '../core/storage/storage.service';
import { APP_UPDATE } from './plugins/app-update';
import { BRIDGE } from './plugins/bridge';
import { UpdateService } from './update.service';

describe('UpdateService', () => {
  const openAppStore = vi.fn(() => Promise.resolve());
  let stored: string | null = null;

  function create(information: object): UpdateService {
    const update = {
      getAppUpdateInfo: () => Promise.resolve(information),
      performImmediateUpdate: () => Promise.resolve({ code: 1 }),
      openAppStore,
    };
    TestBed.configureTestingModule({
      providers: [
        { provide: APP_UPDATE, useValue: update },
        { provide: BRIDGE, useValue: { isPhone: true } },
        { provide: StorageService, useValue: { get: () => stored } },
      ],
    });
    return TestBed.inject(UpdateService);
  }

  // The service adds a calendar day in local time, which lasts 25 hours when the clocks go back.
  // 26 hours are past it on such a day, too.
  it.each([
    { asked: null, mayAsk: true },
    { asked: HOUR_MS, mayAsk: false },
    { asked: 26 * HOUR_MS, mayAsk: true },
  ])('asks again a day later: $asked', ({ asked, mayAsk }) => {
    stored = asked === null ? null : new Date(Date.now() - asked).toISOString();
    expect(create({}).isUpdateRequestAvailable).toBe(mayAsk);
  });

  // Code 1 is the answer of the stubbed plugin, code 0 the one that the service makes up after it
  // opened the store.
  it.each([
    { store: 'allows it', information: { updateAvailability: 2, immediateUpdateAllowed: true }, code: 1 },
    { store: 'does not', information: { updateAvailability: 2 }, code: 0 },
  ])('updates within the app when the store $store', async ({ information, code }) => {
    // The mock is shared by both cases, so its count would carry over.
    openAppStore.mockClear();
    const service = create(information);
    const result = vi.fn();
    service.handleInAppUpdate().subscribe(result);
    await vi.waitFor(() => expect(result).toHaveBeenCalledExactlyOnceWith({ code }));
    expect(service.isUpdateAvailable).toBe(true);
    expect(openAppStore).toHaveBeenCalledTimes(code ? 0 : 1);
  });
});
