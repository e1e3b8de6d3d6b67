/*
 * Runs the eSIM change against a fake transporter, an in-memory storage and a stubbed phone
 * plugin, so the requests, the stored marks and the outcome can be checked together. The tests
 * replace the answer functions for reserving, reading and completing an order, then start the flow
 * and let fake time pass. They cover a plain reservation, taking over an open order, refusals,
 * lost answers and the installation.
 */
import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { FakeTransporter, refuse } from '../../core/middleware/testing/fake-transporter';
import { SessionService } from '../../core/session/session.service';
import { WordingService } from '../../core/settings/wording.service';
import { provideMemoryStorage } from '../../core/storage/testing/memory-storage';
import { HttpMethod } from '../../core/tables/http';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { LocalNotificationService } from '../../device/notifications/local-notification.service';
import { ESIM } from '../../device/plugins/esim';
import { ToasterService } from '../../kit/toaster/toaster.service';
import { PresentationViewESimService, isWrongCode } from './presentation-view-e-sim.service';

const NUMBER = '671111111';
/**
 * The flow's marks are stored per number, so the order id lies under `671111111.eSimReserveId`.
 */
const own = (key: string) => `${NUMBER}.${key}`;

describe('PresentationViewESimService', () => {
  const transporter = new FakeTransporter();
  const toaster = { init: vi.fn() };
  const esim = { isEnabled: vi.fn(), eSimAdd: vi.fn() };
  let stored: Map<string, unknown>;
  // These are functions called at request time, so a test can change an answer after the setup or
  // even between two requests.
  let reserve: () => unknown;
  let order: () => unknown;
  let complete: () => unknown;
  let flow: PresentationViewESimService;

  // Cuts a URL down to its last path segment without the query. The id `O/1` shows up as `O%2F1`,
  // because its slash is encoded and so does not split the path.
  const sent = () =>
    transporter.calls.map(({ request: { url } }) => url.replace(/.*\//, '').replace(/\?.*/, ''));
  /** What became of the reservation, once all waiting is over. */
  const result = async () => {
    let outcome: unknown;
    flow.reserveESim(NUMBER, '5', '1234', 'a@b.ua').subscribe({
      next: () => (outcome = 'reserved'),
      error: (failure: unknown) => (outcome = failure),
    });
    // Fake time has to move, or the waits between attempts would not end. If the flow neither
    // emits nor fails in these 20 seconds, the outcome stays undefined.
    await vi.advanceTimersByTimeAsync(20_000);
    return outcome;
  };

  beforeEach(() => {
    vi.useFakeTimers();
    vi.clearAllMocks();
    transporter.calls.length = 0;
    // Each test starts with the mark of an earlier completed order. The flow has to remove it when
    // it keeps the new order, otherwise `completeWhenDue` would skip the completion.
    stored = new Map<string, unknown>([[own('completeRequest'), true]]);
    reserve = () => ({ id: 'O/1', productOrderItem: [{ id: 'I1' }] });
    order = () => ({ productOrderItem: [{ id: 'I1', productOrderId: 'O/1', state: 'inProgress' }] });
    complete = () => ({});
    // The order of the checks matters: statistics are refused in all tests, then the reservation
    // is told by its ending, and of the rest a GET reads the order while other methods complete
    // it.
    transporter.answer = ({ method, request: { url } }) => {
      if (url.includes('partyInteraction')) return refuse(500);
      if (url.endsWith('autoSubmit')) return reserve();
      return method === HttpMethod.GET ? order() : complete();
    };
    TestBed.configureTestingModule({
      providers: [
        transporter.provider,
        provideMemoryStorage(stored),
        { provide: AnalyticsService, useValue: { logEvent: vi.fn() } },
        { provide: ESIM, useValue: esim },
        {
          provide: LocalNotificationService,
          useValue: { cancelScheduledNotification: () => ({ subscribe: vi.fn() }) },
        },
        { provide: SessionService, useValue: { isPOP: false, getSession: () => NUMBER } },
        { provide: ToasterService, useValue: toaster },
        { provide: TranslateService, useValue: {} },
        {
          provide: WordingService,
          useValue: { getTranslation: (key: string) => key, findText: (key: string) => `text of ${key}` },
        },
      ],
    });
    flow = TestBed.inject(PresentationViewESimService);
  });
  afterEach(() => vi.useRealTimers());

  it('keeps the order before all else, completes it, and does not mind a lost statistic', async () => {
    expect(await result()).toBe('reserved');
    // The statistic after the reservation is refused, yet the order is read and completed. The
    // second statistic follows the completion.
    expect(sent()).toEqual(['autoSubmit', 'partyInteraction', 'O%2F1', 'complete', 'partyInteraction']);
    expect(Object.fromEntries(stored)).toMatchObject({
      [own('eSimReserveId')]: 'O/1',
      [own('eSimCompleteId')]: 'I1',
    });
  });

  it('leaves an order open that cannot be read now, and forgets that an earlier one was completed', async () => {
    // The failed read becomes null in `getStatusReserveESim`, and with null nothing is due, so the
    // reservation still succeeds.
    order = () => refuse(500);
    expect(await result()).toBe('reserved');
    expect(stored.get(own('eSimReserveId'))).toBe('O/1');
    expect(stored.has(own('completeRequest'))).toBe(false);
  });

  it('goes on with an order that is open already', async () => {
    // The refusal itself carries the id of the open order. `takeOver` reads it from `params`,
    // stores it, and learns the item id `I1` from the order.
    const body = { error: 'error.order.create.already.has.order.in.progress', params: { orderId: 'O/1' } };
    reserve = () => {
      throw { status: 400, error: JSON.stringify(body) };
    };
    expect(await result()).toBe('reserved');
    expect(stored.get(own('eSimCompleteId'))).toBe('I1');
    expect(sent()).toContain('complete');

    transporter.calls.length = 0;
    // Taking over has removed the completion mark again, so here it is the state of the order that
    // prevents a second request.
    order = () => ({ productOrderItem: [{ id: 'I1', productOrderId: 'O/1', state: 'completed' }] });
    expect(await result()).toBe('reserved');
    expect(sent()).not.toContain('complete');
  });

  it('keeps an order that is open already, although it cannot be read now', async () => {
    // The id comes as a number and is stored as the text `71`. Unlike after a fresh reservation, a
    // failed read reaches the caller here, but the order has been kept before it.
    const body = { error: 'error.order.create.already.has.order.in.progress', params: { orderId: 71 } };
    reserve = () => {
      throw { status: 400, error: JSON.stringify(body) };
    };
    order = () => refuse(500);
    expect(await result()).toMatchObject({ status: 500 });
    expect(stored.get(own('eSimReserveId'))).toBe('71');
    expect(stored.get(own('eSimNotEndFlow'))).toBe(true);
  });

  it.each([
    { error: 'error.order.OTP.check', isCode: true, text: '' },
    { error: 'error.order.refused', isCode: false, text: 'text of error.order.refused' },
  ])('explains the refusal $error', async ({ error, isCode, text }) => {
    // A text containing `OTP` counts as a wrong code: it is explained in a toast and leaves
    // `textError` alone. Another refusal is looked up by its key and goes into `textError` without
    // a toast.
    reserve = () => refuse(400, { error });
    const failure = await result();
    expect(isWrongCode(failure)).toBe(isCode);
    expect(toaster.init).toHaveBeenCalledTimes(isCode ? 1 : 0);
    expect(flow.textError).toBe(text);
  });

  it('has reserved nothing without an order', async () => {
    // The flow fails before anything is kept, so no id is left behind that would look like an open
    // order.
    reserve = () => ({});
    expect(await result()).toBeInstanceOf(Error);
    expect(stored.has(own('eSimReserveId'))).toBe(false);
  });

  it('says the last word three times before the reservation has failed', async () => {
    // After the third refusal the order is read once more. It is still in progress, so the
    // original failure is passed on.
    complete = () => refuse(500);
    expect(await result()).toMatchObject({ message: 'complete error' });
    expect(sent().filter((name) => name === 'complete')).toHaveLength(3);
  });

  it('goes on when only the answer to the last word was lost', async () => {
    // The first read must still say `inProgress`, or no completion would be due. The state changes
    // with the request, so the check after the failed attempts finds the order completed and drops
    // the failure.
    complete = () => {
      order = () => ({ productOrderItem: [{ id: 'I1', productOrderId: 'O/1', state: 'completed' }] });
      return refuse(500);
    };
    expect(await result()).toBe('reserved');
  });

  it('tries an installation that the phone can resolve no more than three times, and ends the change with it', async () => {
    const install = () => {
      // One mock takes both the value and the error, so its first argument is the result either
      // way. The retries wait zero milliseconds, so 100 are enough.
      const outcome = vi.fn();
      flow.installESim('LPA:1').subscribe({ next: outcome, error: outcome });
      return vi.advanceTimersByTimeAsync(100).then(() => outcome.mock.calls[0][0]);
    };
    stored.set(own('eSimReserveId'), 'O/1');
    esim.eSimAdd.mockRejectedValue({ code: 'EMBEDDED_SUBSCRIPTION_RESULT_RESOLVABLE_ERROR' });
    expect(await install()).toHaveProperty('code');
    // One first attempt and two retries. The failure leaves the order id in place, so the
    // installation can be tried again, and the later success removes it.
    expect(esim.eSimAdd).toHaveBeenCalledTimes(3);
    expect(stored.has(own('eSimReserveId'))).toBe(true);
    esim.eSimAdd.mockResolvedValue({ eSim: true, success: true });
    expect(await install()).toMatchObject({ success: true });
    expect(stored.has(own('eSimReserveId'))).toBe(false);
  });
});
