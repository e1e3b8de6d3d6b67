import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { Environment } from '../../core/common/environment';
import { FakeTransporter } from '../../core/middleware/testing/fake-transporter';
import { SessionService } from '../../core/session/session.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { provideMemoryStorage } from '../../core/storage/testing/memory-storage';
import { BRIDGE } from '../plugins/bridge';
import { DynamicLinksService } from './dynamic-links.service';

describe('DynamicLinksService', () => {
  const transporter = new FakeTransporter();
  const stored = new Map<string, unknown>();
  const { shortLinkHosts } = Environment;

  function create(platform = 'android'): DynamicLinksService {
    TestBed.configureTestingModule({
      providers: [
        transporter.provider,
        { provide: BRIDGE, useValue: { platform } },
        {
          provide: CatalogService,
          useValue: { settings: () => ({ deepLinkabc: 'bonus-details?G7' }), whenLoaded: () => of(true) },
        },
        { provide: SessionService, useValue: { getSession: () => '671111111' } },
        provideMemoryStorage(stored),
      ],
    });
    return TestBed.inject(DynamicLinksService);
  }

  beforeAll(() => Object.assign(Environment, { shortLinkHosts: ['go.example', 'app.example'] }));
  afterAll(() => Object.assign(Environment, { shortLinkHosts }));

  it.each([
    ['https://go.example/abc', 'android', '/bonus-details?G7', true],
    ['https://go.example/x/abc?utm_source=sms', 'ios', '/bonus-details?G7', true],
    ['https://go.example/news', 'android', 'news', true],
    ['https://app.example/abc', 'ios', '/bonus-details?G7', false],
    ['https://app.example/abc', 'android', '/abc', false],
    ['https://my.example/plans?P1.ua/x', 'ios', '/plans?P1.ua/x', false],
  ])('takes %s on %s for %s', (address, platform, path, isReported) => {
    const links = create(platform);
    const seen = vi.fn();
    links.toDeepLinkSlug(address).subscribe(seen);
    expect(seen).toHaveBeenCalledExactlyOnceWith(path);
    expect(links.trackOpening$.value).toBe(isReported ? address : null);
  });

  it('reports a followed link once the phone is known', () => {
    const links = create();
    links.send('https://go.example/abc').subscribe();
    expect(transporter.calls).toEqual([]);
    stored.set('DEVICE_INFO', { osVersion: '15' });
    links.send('https://go.example/abc').subscribe();
    expect(transporter.last.request.body).toMatchObject({
      relatedParty: { id: '380671111111' },
      analyticCharacteristic: [{ value: 'https://go.example/abc' }, { value: 'Android' }, { value: '15' }],
      event: ['FOLLOW_LINK'],
    });
  });
});
