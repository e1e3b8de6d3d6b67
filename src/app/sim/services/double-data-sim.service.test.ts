/*
 * Checks what a subscriber reads after ordering a second SIM card, from the answer of a fake
 * transporter to the icon and text of the result. The ledger and the words for orders are the real
 * ones, while session, wording and analytics are stubs. The stubs give keys back as texts, so the
 * expectations name keys. One helper runs the activation and flattens success and failure into a
 * single string.
 */
import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { CallNumberService } from '../../core/middleware/call-number.service';
import { FakeTransporter, refuse } from '../../core/middleware/testing/fake-transporter';
import { SessionService } from '../../core/session/session.service';
import { WordingService } from '../../core/settings/wording.service';
import { provideMemoryStorage } from '../../core/storage/testing/memory-storage';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { DdsOperation } from '../tables/double-data-sim';
import { isSimChangeError } from '../tables/sim-change';
import { DoubleDataSimService } from './double-data-sim.service';

describe('DoubleDataSimService', () => {
  const transporter = new FakeTransporter();
  let service: DoubleDataSimService;

  // Reads `seen` right after subscribing, so it relies on the fake answering synchronously. A
  // failure without `params`, such as a withdrawn order, would leave the string empty.
  const activate = () => {
    let seen = '';
    service.get(DdsOperation.ACTIVATION, '893800123456789012', 'PRPDDSSERV').subscribe({
      next: ({ icon, description }) => (seen = `${icon}: ${description}`),
      error: (error: unknown) => {
        if (isSimChangeError(error) && 'params' in error) {
          seen = `${error.params.icon}: ${error.params.description}`;
        }
      },
    });
    return seen;
  };

  beforeEach(() => {
    // The transporter outlives each test, so an answer set by the one before has to be replaced.
    transporter.answer = () => ({});
    TestBed.configureTestingModule({
      providers: [
        transporter.provider,
        provideMemoryStorage(new Map()),
        { provide: AnalyticsService, useValue: { logEvent: vi.fn() } },
        { provide: CallNumberService, useValue: { of: () => '671111111' } },
        { provide: SessionService, useValue: { isPOP: false, getParentSession: () => '671111111' } },
        { provide: TranslateService, useValue: { instant: (key: string) => key } },
        {
          provide: WordingService,
          useValue: {
            // The key comes back as the link, and the link becomes the description of the step.
            getWording: (link: string) => ({ name: '', link }),
            find: (link: string) => ({ name: '', link }),
          },
        },
      ],
    });
    service = TestBed.inject(DoubleDataSimService);
  });

  // The first key is swapped for another wording, the second is shown as it is. Without a body the
  // status decides: 400 gives the general server error, -1 the text for an unknown outcome.
  it.each([
    { status: 400, body: { error: 'error.ddsact.no.self.management' }, seen: 'mwServiceNotAvailableMK' },
    { status: 400, body: { error: 'error.some.key' }, seen: 'error.some.key' },
    { status: 400, body: undefined, seen: 'mwServerError' },
    { status: -1, body: undefined, seen: 'orders.not-known.text' },
  ])('shows for a failure with $status and $body: $seen', ({ status, body, seen }) => {
    transporter.answer = () => refuse(status, body);
    expect(activate()).toBe(`warning_hi_light: ${seen}`);
  });

  it('tells of a success, and the page under the drawer hears of it', () => {
    const accepted = vi.fn();
    // Subscribed before the activation, as a `Subject` does not repeat earlier values to late
    // listeners.
    service.accepted$.subscribe(accepted);
    expect(activate()).toBe('check_hi_light: DDSToasterAdd');
    expect(accepted).toHaveBeenCalledExactlyOnceWith('PRPDDSSERV');
  });
});
