/*
 * Runs AddonReadinessService with a fake clock to check how long a recent sign-in holds back a SIM
 * exchange. The time of login lies in a memory storage and the neighbouring services are stubs, so
 * the real countdown decides what is emitted. The tests move the clock, put it back or change the
 * time zone, and look at the readiness values collected so far.
 */
import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { DAY_MS, MINUTE_MS } from '../../core/common/times';
import { WordingService } from '../../core/settings/wording.service';
import { StorageService } from '../../core/storage/storage.service';
import { provideMemoryStorage } from '../../core/storage/testing/memory-storage';
import { AddonItem } from '../../core/tables/addon-item';
import { StorageKey } from '../../core/tables/storage-key';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { SimChangeService } from '../../sim/services/sim-change.service';
import { SimChangeProductCode } from '../../sim/tables/sim-product-code';
import { AddonInclusionService } from './addon-inclusion.service';
import { AddonReadiness, AddonReadinessService } from './addon-readiness.service';

describe('AddonReadinessService', () => {
  const forgetSelfCareEmail = vi.fn();

  beforeEach(() => {
    // The clock must be faked before the login time is computed from it below. Months count from
    // 0, so this is noon on 5 May, local time.
    vi.useFakeTimers({ now: new Date(2026, 4, 5, 12) });
    TestBed.configureTestingModule({
      providers: [
        provideMemoryStorage(new Map()),
        { provide: AddonInclusionService, useValue: {} },
        { provide: AnalyticsService, useValue: {} },
        { provide: SimChangeService, useValue: { isAllowedForPA: false, forgetSelfCareEmail } },
        { provide: TranslateService, useValue: { instant: (key: string) => key } },
        // the operator may have no words for it
        { provide: WordingService, useValue: { getWording: () => ({ name: '', link: '' }) } },
      ],
    });
    // Signed in 30 minutes ago, so 90 of the 120 minutes are left when a test starts.
    TestBed.inject(StorageService).set(StorageKey.TIME_OF_LOGIN, new Date(Date.now() - 30 * MINUTE_MS));
  });
  afterEach(() => {
    // Real timers and the old time zone come back, so that neither reaches the next test.
    vi.useRealTimers();
    vi.unstubAllEnvs();
  });

  it.each([SimChangeProductCode.PRP, SimChangeProductCode.PRP_E_SIM])(
    'keeps %s from who has just signed in, from the first moment to the end of two hours',
    (id) => {
      const seen: AddonReadiness[] = [];
      const addon: Partial<AddonItem> = { id };
      TestBed.inject(AddonReadinessService)
        .watch(addon as AddonItem)
        .subscribe((readiness) => seen.push(readiness));
      // The first value has to arrive during subscribe, before any timer has run; otherwise the
      // button would work for a moment.
      expect(seen).toMatchObject([{ isPending: true }]);
      // 30 + 89 = 119 minutes since the sign-in, one short of the end.
      vi.advanceTimersByTime(89 * MINUTE_MS);
      expect(seen.every(({ isPending }) => isPending)).toBe(true);
      // the phone sleeps over the end
      vi.setSystemTime(Date.now() + 10 * MINUTE_MS);
      // Setting the system time fires no timers, so the clock now stands at 129 minutes without a
      // tick at 120. The next tick has to notice that the end has passed.
      vi.advanceTimersByTime(1000);
      expect(seen.at(-1)).toMatchObject({ isOver: true });
    },
  );

  it('keeps a SIM for two hours more when the clock is put back by a day, and no longer', () => {
    // The stored login now lies 23.5 hours in the future. Counting simply to two hours after it
    // would take 25.5 hours.
    vi.setSystemTime(Date.now() - DAY_MS);
    const seen: AddonReadiness[] = [];
    TestBed.inject(AddonReadinessService)
      .watch({ id: SimChangeProductCode.PRP } as Partial<AddonItem> as AddonItem)
      .subscribe((readiness) => seen.push(readiness));
    expect(seen).toMatchObject([{ isPending: true }]);
    // One minute more than the two hours that the wait may last at most.
    vi.advanceTimersByTime(121 * MINUTE_MS);
    expect(seen.at(-1)).toMatchObject({ isOver: true });
  });

  it('keeps a SIM also from who sets the phone to a zone in which it is another day by now', () => {
    // Only 20 minutes pass between login and now, but in Auckland, 12 hours ahead of UTC in May,
    // they run from 23:50 to 00:10 of the next day. Comparing calendar days would let the SIM
    // through.
    TestBed.inject(StorageService).set(StorageKey.TIME_OF_LOGIN, new Date('2026-05-05T11:50:00Z'));
    vi.setSystemTime(new Date('2026-05-05T12:10:00Z'));
    vi.stubEnv('TZ', 'Pacific/Auckland');
    const seen: AddonReadiness[] = [];
    TestBed.inject(AddonReadinessService)
      .watch({ id: SimChangeProductCode.PRP } as Partial<AddonItem> as AddonItem)
      .subscribe((readiness) => seen.push(readiness));
    expect(seen).toMatchObject([{ isPending: true }]);
  });

  it('takes an exchange that needs no e-mail as that of the owner, whatever was found out before', () => {
    const addon: Partial<AddonItem> = { id: SimChangeProductCode.POP };
    // Nobody subscribes here: the address has to be forgotten in the call of watch itself.
    TestBed.inject(AddonReadinessService).watch(addon as AddonItem);
    expect(forgetSelfCareEmail).toHaveBeenCalledOnce();
  });
});
