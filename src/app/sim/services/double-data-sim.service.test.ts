import { TestBed } from '@angular/core/testing';
import { EMPTY, Observable, Subject, of, throwError } from 'rxjs';
import { AddonRowService } from '../../addons/services/addon-row.service';
import { AddonsActivationService } from '../../addons/services/addons-activation.service';
import { EventStatusService } from '../../core/account/event-status.service';
import { CallNumberService } from '../../core/middleware/call-number.service';
import { ContentTechScreenService } from '../../core/middleware/content-tech-screen.service';
import { FakeTransporter, refuse } from '../../core/middleware/testing/fake-transporter';
import { SessionService } from '../../core/session/session.service';
import { WordingService } from '../../core/settings/wording.service';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { ToasterService } from '../../kit/toaster/toaster.service';
import { AddOnsService } from '../../addons/services/add-ons.service';
import { AddonAvailabilityService } from '../../addons/services/addon-availability.service';
import { AddonIssuesService } from '../../addons/services/addon-issues.service';
import { AddonsMapperService } from '../../addons/services/addons-mapper.service';
import { TopUpMoneyService } from '../../payments/services/top-up-money.service';
import { DdsOperation } from '../tables/double-data-sim';
import { isSimChangeError } from '../tables/sim-change';
import { DoubleDataSimService } from './double-data-sim.service';

describe('DoubleDataSimService', () => {
  const transporter = new FakeTransporter();
  const toaster = { init: vi.fn() };
  const setActivationProcess = vi.fn((): Observable<null> => of(null));
  const deleteRow = vi.fn(() => of(undefined));
  let service: DoubleDataSimService;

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
    vi.clearAllMocks();
    transporter.answer = () => ({});
    const unused = [
      AddonAvailabilityService,
      AddonIssuesService,
      AddonsMapperService,
      ContentTechScreenService,
      EventStatusService,
    ];
    TestBed.configureTestingModule({
      providers: [
        transporter.provider,
        ...unused.map((provide) => ({ provide, useValue: {} })),
        { provide: AddOnsService, useValue: { getServices: () => of(null) } },
        { provide: AddonRowService, useValue: { delete: deleteRow } },
        {
          provide: AddonsActivationService,
          useValue: {
            setActivationProcess,
            getActivationProcess: () => 'activation',
            announce: () => of(null),
          },
        },
        { provide: AnalyticsService, useValue: { logEvent: vi.fn() } },
        { provide: CallNumberService, useValue: { of: () => '671111111' } },
        { provide: SessionService, useValue: { isPOP: false } },
        { provide: ToasterService, useValue: toaster },
        { provide: TopUpMoneyService, useValue: { refreshFigures: () => EMPTY } },
        { provide: WordingService, useValue: { getWording: (link: string) => ({ name: '', link }) } },
      ],
    });
    service = TestBed.inject(DoubleDataSimService);
  });

  it.each([
    { status: 400, field: 'error', seen: 'mwServiceNotAvailableMK' },
    // other operations name their errors there
    { status: 400, field: 'errorKey', seen: 'mwServerError' },
    { status: -1, field: '', seen: 'mwServerError' },
  ])('shows for a failure with $status and a key in "$field": $seen', ({ status, field, seen }) => {
    transporter.answer = () =>
      refuse(status, field ? { [field]: 'error.ddsact.no.self.management' } : undefined);
    expect(activate()).toBe(`warning_hi_light: ${seen}`);
    // whether a lost order was carried out, the next look at the catalogue tells
    expect(deleteRow).toHaveBeenCalledTimes(status < 0 ? 1 : 0);
  });

  it('orders once for who closes the drawer and orders again while the answer is late', () => {
    const end = new Subject<null>();
    setActivationProcess.mockReturnValueOnce(end);
    const order = vi.fn(() => ({}));
    transporter.answer = order;
    const told = vi.fn();
    service.switchOff('PRPDDSSERV').subscribe(told);
    service.switchOff('PRPDDSSERV').subscribe(told);
    end.next(null);
    expect(order).toHaveBeenCalledOnce();
    expect(told.mock.calls).toEqual([[true], [true]]);
  });

  it('stays a success when the catalogue cannot be written', () => {
    setActivationProcess.mockReturnValueOnce(throwError(() => new Error('full')));
    expect(activate()).toBe('check_hi_light: DDSToasterAdd');
  });

  it('tells why the card was not switched off, and that it was not', () => {
    transporter.answer = () => refuse(400, { error: 'error.ddsdeact.service.not.act' });
    const told = vi.fn();
    service.switchOff('PRPDDSSERV').subscribe(told);
    expect(told).toHaveBeenCalledExactlyOnceWith(false);
    expect(toaster.init.mock.lastCall![0].content).toBe('mwServiceNotFoundInActiveS');
  });
});
