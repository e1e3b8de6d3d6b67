import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { TransporterService } from '../../core/middleware/transporter.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { AnalyticsService } from './analytics.service';
import { EvamFacadeService } from './evam-facade.service';

describe('campaign events', () => {
  const transport = vi.fn((_method: string, _request: { body?: { timestamp: string; payload: object[] } }) =>
    of({ events: [{ eventCode: 'R_topup_open', eventName: 'Top-up', eventTitle: '' }] }),
  );

  function create(isFeatureAvailable: boolean): EvamFacadeService {
    transport.mockClear();
    TestBed.configureTestingModule({
      providers: [
        { provide: TransporterService, useValue: { of: transport } },
        {
          provide: CatalogService,
          useValue: { isFeatureAvailable: () => isFeatureAvailable, whenLoaded: () => of(true) },
        },
        { provide: AnalyticsService, useValue: { getStatisticId: () => of('id') } },
      ],
    });
    const facade = TestBed.inject(EvamFacadeService);
    facade.getEventsList().subscribe();
    return facade;
  }

  it('passes on the listed events, with what the marketing can read', () => {
    vi.useFakeTimers({ now: new Date(2026, 0, 5, 14, 5, 9) });
    const facade = create(true);
    facade.handleEvent({ key: 'R_topup_close', params: {} }).subscribe();
    expect(transport).toHaveBeenCalledTimes(1);
    const params = { title: 'Plan', addons_name: 'Add-on', secret: 'x', count: 5 };
    facade.handleEvent({ key: 'R_topup_open', params }).subscribe();
    const body = transport.mock.lastCall?.[1].body;
    expect(body?.timestamp).toBe('2026-01-05T14:05:09Z');
    expect(body?.payload.slice(8)).toEqual([
      { name: 'uuid', value: 'id' },
      { name: 'serviceName', value: 'Plan' },
      { name: 'serviceName', value: 'Add-on' },
      { name: 'amount', value: 5 },
      { name: 'title', value: 'rTopupOpen' },
    ]);
    // this test knows nothing of its phone, and still no field may be missing
    expect(body?.payload).not.toContainEqual({ name: expect.any(String), value: undefined });
    vi.useRealTimers();
  });

  it('asks and sends nothing while it is switched off', () => {
    create(false).handleEvent({ key: 'R_topup_open', params: {} }).subscribe();
    expect(transport).not.toHaveBeenCalled();
  });
});
