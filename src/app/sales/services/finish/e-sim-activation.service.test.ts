/*
 * Drives the installation of an eSIM through its states, with a `Subject` playing the phone so
 * that each test decides when and how it answers. Fake timers stand in for the waiting time.
 * Besides the state, the tests count the calls of `finish`, since the sale may end only on success
 * or when the buyer postpones.
 */
import { TestBed } from '@angular/core/testing';
import { Subject, of } from 'rxjs';
import { WordingService } from '../../../core/settings/wording.service';
import { EsimAnswer } from '../../../device/plugins/esim';
import { ESimService } from '../../../sim/services/e-sim.service';
import { NewSalePresentationService } from '../order/new-sale-presentation.service';
import { ESimActivationService } from './e-sim-activation.service';
import { ESimReminderService } from './e-sim-reminder.service';
import { NewSaleGreetingService } from './new-sale-greeting.service';

const CODE = 'LPA:1$sim.example$1';

describe('ESimActivationService', () => {
  // Reads `phone` at the time of the call, so each test gets the subject made for it in
  // `beforeEach`.
  const activateEsim = vi.fn((_code: string | undefined) => phone);
  const finish = vi.fn(() => of(null));
  const logEvent = vi.fn();
  /** The results that were reported to the operator. */
  const actions = () =>
    logEvent.mock.calls.filter(([name]) => name === 'ns_success_action').map(([, { action }]) => action);
  let phone: Subject<EsimAnswer>;
  let service: ESimActivationService;

  beforeEach(() => {
    vi.useFakeTimers();
    // The mocks are shared by all tests, so their recorded calls have to be dropped or the counts
    // would add up.
    vi.clearAllMocks();
    phone = new Subject();
    const sale = { logEvent, getOrder: () => of({}), values: () => ({ qrUrl: CODE }) };
    TestBed.configureTestingModule({
      providers: [
        { provide: ESimService, useValue: { activateEsim } },
        { provide: ESimReminderService, useValue: { set: vi.fn(), forget: vi.fn() } },
        { provide: NewSalePresentationService, useValue: sale },
        { provide: NewSaleGreetingService, useValue: { finish } },
        { provide: WordingService, useValue: { getWording: () => ({ name: '', link: '' }) } },
      ],
    });
    service = TestBed.inject(ESimActivationService);
    service.begin();
  });
  afterEach(() => vi.useRealTimers());

  it('gives up on a silent phone, installs nothing twice, and believes a late answer', () => {
    service.install(CODE);
    service.install(CODE);
    // One millisecond short of the limit of 90,000, so the state must not have changed yet.
    vi.advanceTimersByTime(89_999);
    expect(service.state()).toBe('running');
    vi.advanceTimersByTime(1);
    expect([service.state(), finish.mock.calls.length]).toEqual(['failed', 0]);
    // The state is failed, so this call does start a new try, but it joins the unanswered request
    // instead of asking the phone again.
    service.install(CODE);
    expect(activateEsim).toHaveBeenCalledOnce();
    // Reaches the subscribers of both tries. The first one sets the state to done, and the second
    // is then ignored, so `finish` runs once and one result is logged.
    phone.next({ eSim: true, success: true });
    expect([service.state(), finish.mock.calls.length]).toEqual(['done', 1]);
    expect(actions()).toEqual(['esim-complete-success']);
  });

  it('keeps the sale after a failure, and ends it when the buyer will do it by the e-mail', () => {
    service.install(CODE);
    phone.error({ code: 'NO_SPACE' });
    expect([service.state(), finish.mock.calls.length]).toEqual(['failed', 0]);
    // Postponing after a failure is reported as `esim-complete-error`; from any other state it
    // would be `complete`.
    service.postpone();
    expect([service.state(), finish.mock.calls.length]).toEqual(['postponed', 1]);
    expect(actions()).toEqual(['esim-complete-error']);
  });

  it.each<[string, EsimAnswer]>([
    ['phone-needed', { eSim: true, error: 'web' }],
    // the phone may still be installing
    ['running', { eSim: true }],
  ])('is %s when the answer to an installation is %o', (state, answer) => {
    service.install(CODE);
    // An answer with neither success nor the browser's error changes nothing, so the installation
    // goes on until a further answer or the time limit.
    phone.next(answer);
    expect([service.state(), finish.mock.calls.length]).toEqual([state, 0]);
  });

  it('asks for an activation code that came after the order was done', () => {
    // An empty code makes the service load the order first and take the code from its values, here
    // `qrUrl`.
    service.install('');
    expect(activateEsim).toHaveBeenCalledExactlyOnceWith(CODE);
  });
});
