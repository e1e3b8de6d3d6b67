/*
 * Tests what becomes of a card after the provider's form has handed over its token: saved,
 * confirmed, refused or never answered. The form is a fake whose init records its options, so a
 * test plays the subscriber by calling onToken itself. Requests whose address contains
 * paymentMethod get whatever the test has put into answer, and all others fail. Time is faked, so
 * the pause before the next form passes at once.
 */
import { TestBed } from '@angular/core/testing';
import { NEVER, of, throwError } from 'rxjs';
import { FakeTransporter, refuse } from '../../../core/middleware/testing/fake-transporter';
import { provideKeysAsWords } from '../../../core/settings/testing/keys-as-words';
import { provideMemoryStorage } from '../../../core/storage/testing/memory-storage';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { ToasterService } from '../../../kit/toaster/toaster.service';
import { AutoPaymentDataService } from '../../../payments/services/auto-payment-data.service';
import { ProviderPageService } from '../../../payments/services/provider-page.service';
import { AutoPaymentDrawerService } from '../../services/auto-payment-drawer.service';
import { CARD_WIDGET, CardWidgetFactory } from '../../services/card-widget';
import { AutoPaymentNewPaymentCardComponent } from './auto-payment-new-payment-card.component';

const record = { card_mask: '4149 **** **** 5512', token: 'widget-token', expires_at: '2027-01-01T10:00:00' };
/**
 * The component reads the address of the confirmation page from the first attachment.
 */
const registered = { token: 'card-2', attachment: [{ content: 'https://provider.example/confirm' }] };
/**
 * The component looks for a part of this text to tell a card that is already saved from one that
 * was refused.
 */
const ALREADY_SAVED = 'error.payment.method.evopay.error.payment.method.already.confirmed';

describe('AutoPaymentNewPaymentCardComponent', () => {
  const transporter = new FakeTransporter();
  const init = vi.fn<CardWidgetFactory['init']>();
  const close = vi.fn();
  const toast = vi.fn();
  const logEvent = vi.fn();
  const navigateBack = vi.fn();
  const openProviderPage = vi.fn();
  // Called anew for each request, so a test can change the reply between two cards.
  let answer: () => unknown;

  beforeEach(() => {
    vi.useFakeTimers();
    // This also drops the return values of the mocks, so they have to be set after it.
    vi.resetAllMocks();
    init.mockReturnValue({ open: vi.fn(), close });
    openProviderPage.mockReturnValue(of(undefined));
    // One transporter serves all the tests, so its list of calls is emptied in place.
    transporter.calls.length = 0;
    // the statistic always fails, which must not matter
    transporter.answer = ({ request }) => (request.url.includes('paymentMethod') ? answer() : refuse(500));
    TestBed.configureTestingModule({
      providers: [
        provideMemoryStorage(new Map([['parent_session', '671112233']])),
        provideKeysAsWords(),
        transporter.provider,
        { provide: AnalyticsService, useValue: { logEvent } },
        { provide: CARD_WIDGET, useValue: () => Promise.resolve({ init }) },
        { provide: ProviderPageService, useValue: { openProviderPage } },
        { provide: ToasterService, useValue: { init: toast } },
      ],
    });
    // Injecting creates the services, so the spy has to come after the module is configured. Going
    // back is only counted here, the page list stays as it is.
    vi.spyOn(TestBed.inject(AutoPaymentDrawerService), 'navigateBack').mockImplementation(navigateBack);
  });
  afterEach(() => vi.useRealTimers());

  // The first wait lets the promise of the widget resolve, without which init has no last call to
  // take onToken from. The second lets the replies to the card run through.
  async function enterCard() {
    TestBed.createComponent(AutoPaymentNewPaymentCardComponent).detectChanges();
    await vi.advanceTimersByTimeAsync(0);
    init.mock.lastCall![0].onToken(record);
    await vi.advanceTimersByTimeAsync(0);
  }
  const cardToken = () => TestBed.inject(AutoPaymentDataService).newPaymentCardToken;

  // The second case has no attachment and a page that throws: the card is saved by then, so the
  // outcome has to be the same.
  it.each([
    ['its confirmation page was closed', registered, () => of(undefined)],
    ['it has no page to show', { token: 'card-2' }, () => throwError(() => new Error('no page'))],
  ])('goes back with the new card when %s, although the statistic fails', async (_, card, page) => {
    answer = () => card;
    openProviderPage.mockImplementation(page);
    await enterCard();
    expect(cardToken()).toBe('card-2');
    expect(navigateBack).toHaveBeenCalledOnce();
  });

  // A stream that never emits stands for a page that the subscriber has not closed.
  it('waits while the confirmation page is open', async () => {
    answer = () => registered;
    openProviderPage.mockReturnValue(NEVER);
    await enterCard();
    expect(navigateBack).not.toHaveBeenCalled();
  });

  // Only the first reply may get its own wording, the other three share one.
  it.each([
    ['was saved before', () => refuse(500, { error: ALREADY_SAVED }), 'payment_method_already_confirmed'],
    ['was refused', () => refuse(500, { error: 'declined' }), 'AutopaymentCardNotSaved'],
    ['got no answer', () => refuse(-1), 'AutopaymentCardNotSaved'],
    ['was never sent', () => null, 'AutopaymentCardNotSaved'],
  ])('says so and shows a fresh form when a card %s', async (_, reply, wording) => {
    answer = reply;
    await enterCard();
    expect(toast).toHaveBeenCalledOnce();
    expect(toast.mock.calls[0][0].content).toContain(wording);
    // A refused card must leave no token behind, or the settings page would look for it in the
    // list.
    expect([cardToken(), openProviderPage.mock.calls.length]).toEqual([undefined, 0]);
    expect(close).toHaveBeenCalledOnce();
    // As long as the component waits before it opens the next form: one init on creation, one
    // after the pause.
    await vi.advanceTimersByTimeAsync(1000);
    expect(init).toHaveBeenCalledTimes(2);
    // the service still listens for the next card
    answer = () => registered;
    // The last call is now that of the second form, while the subscription is still the first one.
    init.mock.lastCall![0].onToken(record);
    await vi.advanceTimersByTimeAsync(0);
    expect(navigateBack).toHaveBeenCalledOnce();
  });

  // The request that saves the card has to carry its token, so it is left out of the search. That
  // the event is found at all proves that the search was not made in an empty log.
  it('tells neither the analytics nor the statistic anything of the card', async () => {
    answer = () => registered;
    await enterCard();
    const told = JSON.stringify([
      logEvent.mock.calls,
      transporter.calls.filter(({ request }) => !request.url.includes('paymentMethod')),
    ]);
    expect(told).toContain('Autopayment_CreateSavedCard');
    expect(told).not.toMatch(/widget-token|card-2|5512/);
  });
});
