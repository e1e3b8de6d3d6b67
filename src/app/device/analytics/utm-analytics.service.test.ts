import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { provideMemoryStorage } from '../../core/storage/testing/memory-storage';
import { AnalyticsService } from './analytics.service';
import { UtmAnalyticsService } from './utm-analytics.service';

describe('UtmAnalyticsService', () => {
  const stored = new Map<string, unknown>();
  const setUserProperty = vi.fn((_key: string, _value: string) => of(undefined));

  function open(...links: string[]): UtmAnalyticsService {
    TestBed.configureTestingModule({
      providers: [provideMemoryStorage(stored), { provide: AnalyticsService, useValue: { setUserProperty } }],
    });
    const utm = TestBed.inject(UtmAnalyticsService);
    for (const link of links) utm.handleParams(link);
    return utm;
  }

  beforeEach(() => {
    stored.clear();
    setUserProperty.mockClear();
  });

  it.each(['/home', '/home?utm_source=', '/home?UTM_SOURCE=push', '/home?a=1?utm_source=push'])(
    'finds no campaign in %s',
    (link) => {
      open(link).setUserProperties().subscribe();
      expect(stored.size).toBe(0);
      expect(setUserProperty).not.toHaveBeenCalled();
    },
  );

  it('keeps the first campaign and the latest one', () => {
    const links = ['push', 'sms', 'e-mail'].map((source) => `/home?utm_source=${source}`);
    open(...links)
      .setUserProperties()
      .subscribe();
    const values = Object.fromEntries(setUserProperty.mock.calls);
    expect(values).toMatchObject({
      first_utm_source: 'push',
      first_utm_medium: 'none',
      last_utm_source: 'e-mail',
    });
  });
});
