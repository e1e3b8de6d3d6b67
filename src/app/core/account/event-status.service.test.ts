/*
 * Checks how an answer about a background operation turns into one analytics event and one
 * statistic record. A fake transporter supplies the answer, and two stubs collect what would have
 * been sent.
 */
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { FakeTransporter, refuse } from '../middleware/testing/fake-transporter';
import { EventStatusService } from './event-status.service';
import { StatisticService } from './statistic.service';

describe('EventStatusService', () => {
  const transporter = new FakeTransporter();
  let events: unknown[];
  let records: unknown[];
  let service: EventStatusService;

  // The empty error handler matters for the refused request: RxJS would otherwise rethrow the
  // failure as an unhandled error.
  const ask = () =>
    service
      .getEventStatus(7, 'addons_activation', { operationId: 'Like' })
      .subscribe({ error: () => undefined });

  beforeEach(() => {
    [events, records] = [[], []];
    const analytics = { logEvent: (...event: unknown[]) => events.push(event) };
    const statistic = {
      set: (posted: unknown[]) => {
        records.push(...posted);
        return of(true);
      },
    };
    TestBed.configureTestingModule({
      providers: [
        transporter.provider,
        { provide: AnalyticsService, useValue: analytics },
        { provide: StatisticService, useValue: statistic },
      ],
    });
    service = TestBed.inject(EventStatusService);
  });

  it.each([
    ['FINISHED', 'success'],
    ['STARTED', 'success'],
    ['FAILED', 'fail'],
  ])('reports the status %s as %s, its parameters once', (status, result) => {
    transporter.answer = () => ({ status });
    service.analyticsParams = { code: 'A1' };
    // The first question takes the parameters and clears them, so the second logs an empty object,
    // without even the status. Only FAILED gives "fail"; STARTED counts as success.
    ask();
    ask();
    const name = `R_status_addons_activation_${result}`;
    expect(events).toEqual([
      [name, { code: 'A1', status }],
      [name, {}],
    ]);
    expect(records[0]).toEqual({ operationId: 'Like', status });
  });

  // A refusal errors the stream, while null completes it normally and is stopped by the check for
  // an empty answer.
  it.each([() => refuse(500), () => null])('reports nothing without an answer', (answer) => {
    transporter.answer = answer;
    ask();
    expect([...events, ...records]).toEqual([]);
  });
});
