/*
 * Tests the settings page together with the real data, drawer and activation services, while the
 * facade that loads cards and creates rules is a mock. Each test fills the data service first,
 * then opens the page and looks at what was ordered or which page came next. Opening it twice in
 * one test stands for coming back, as the services live on between the two. Fake timers run
 * through the waits for a new card.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { of } from 'rxjs';
import { provideMemoryStorage } from '../../../core/storage/testing/memory-storage';
import { PaymentCard } from '../../../core/tables/payment';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { ToasterService } from '../../../kit/toaster/toaster.service';
import { AutoPaymentDataService } from '../../../payments/services/auto-payment-data.service';
import { AutoPaymentDrawerStep } from '../../../payments/tables/auto-payment';
import { PlanService } from '../../../plans/services/plan.service';
import { AutoPaymentActivationService } from '../../services/auto-payment-activation.service';
import { AutoPaymentDrawerService } from '../../services/auto-payment-drawer.service';
import { AutoPaymentFacadeService } from '../../services/auto-payment-facade.service';
import { AutoPaymentWorkService } from '../../services/auto-payment-work.service';
import { AutoPaymentSettingsComponent } from './auto-payment-settings.component';

/**
 * The token is also the name, so the cards differ in nothing else that matters here.
 */
const saved = (token: string): PaymentCard => ({
  type: 'tokenized',
  purchaseType: 'wallet',
  name: token,
  lastFourDigits: '4149',
  token,
});
/**
 * The entry for adding a card. It has no token, so it can never be taken for the card of a rule.
 */
const newCard: PaymentCard = { ...saved(''), type: 'new-card', purchaseType: 'new_wallet' };

describe('AutoPaymentSettingsComponent', () => {
  const getPaymentCards = vi.fn();
  const createAutoPayment = vi.fn();
  const toast = vi.fn();
  let data: AutoPaymentDataService;

  beforeEach(() => {
    vi.useFakeTimers();
    vi.resetAllMocks();
    // The card called new is missing at first. A test lets it appear by changing this list between
    // two reads.
    getPaymentCards.mockReturnValue(of([saved('old'), newCard]));
    createAutoPayment.mockReturnValue(of({}));
    TestBed.configureTestingModule({
      providers: [
        provideMemoryStorage(new Map()),
        provideTranslateService(),
        AutoPaymentActivationService,
        AutoPaymentWorkService,
        { provide: AnalyticsService, useValue: { logEvent: vi.fn() } },
        { provide: AutoPaymentFacadeService, useValue: { getPaymentCards, createAutoPayment } },
        { provide: PlanService, useValue: { getCurrentPlan: () => of(null) } },
        { provide: ToasterService, useValue: { init: toast } },
      ],
    });
    data = TestBed.inject(AutoPaymentDataService);
    // Set before the component exists, as it reads these values once, in its field initialisers.
    data.selectedPhone = { id: '380671112233' };
    data.isPRP = true;
  });
  afterEach(() => vi.useRealTimers());

  // Creates a new component with each call. The button is looked up each time it is asked for, and
  // typing renders again, so its state is up to date.
  function open() {
    const fixture = TestBed.createComponent(AutoPaymentSettingsComponent);
    fixture.detectChanges();
    const element: HTMLElement = fixture.nativeElement;
    return {
      button: () => element.querySelector<HTMLButtonElement>('rk-button button'),
      type: (amount: string) => {
        const field = element.querySelector('input')!;
        field.value = amount;
        field.dispatchEvent(new InputEvent('input', { bubbles: true }));
        fixture.detectChanges();
      },
    };
  }
  // The stream gives its present list on subscribing, so the value is there before unsubscribe.
  // Undefined means that no page was opened.
  const page = () => {
    let shown: string | undefined;
    TestBed.inject(AutoPaymentDrawerService)
      .observeOnPages()
      .subscribe((pages) => (shown = pages.at(-1)?.page))
      .unsubscribe();
    return shown;
  };

  it('waits for a card that was just added, and goes on with it by itself, once', () => {
    data.newPaymentCardToken = 'new';
    open();
    // The reads come at 0 and 5000 ms. The list changes at 4900, between them, so only the second
    // read can find the card.
    vi.advanceTimersByTime(4900);
    getPaymentCards.mockReturnValue(of([saved('old'), saved('new'), newCard]));
    expect(createAutoPayment).not.toHaveBeenCalled();
    vi.advanceTimersByTime(100);
    expect(createAutoPayment).toHaveBeenCalledOnce();
    expect(data.paymentCard?.token).toBe('new');
    // The token was forgotten when the card was found, so coming back must not order a second
    // time.
    open();
    expect(createAutoPayment).toHaveBeenCalledOnce();
  });

  it('orders nothing for a card that does not come, neither now nor when the page opens again', () => {
    data.newPaymentCardToken = 'new';
    open();
    // The reads at 0, 5000, 10000 and 15000 ms all miss the card, and the fourth is the last.
    vi.advanceTimersByTime(15_000);
    expect(toast).toHaveBeenCalledOnce();
    // The card comes too late: it is in the list now, but may only be used if the subscriber picks
    // it.
    getPaymentCards.mockReturnValue(of([saved('old'), saved('new'), newCard]));
    open();
    expect(createAutoPayment).not.toHaveBeenCalled();
  });

  // The limit itself is allowed, one more is not, and zero counts as no amount. A refused amount
  // must not reach the data service.
  it.each([
    ['500', false, '500'],
    ['501', true, undefined],
    ['0', true, undefined],
  ])('a fixed amount of %s: disabled %s', (amount, isDisabled, kept) => {
    data.amountType = 'FIXED';
    const { type, button } = open();
    // Nothing is typed yet, and an empty amount counts as zero.
    expect(button()?.disabled).toBe(true);
    type(amount);
    expect(button()?.disabled).toBe(isDisabled);
    expect(data.amountValue).toBe(kept);
    button()?.click();
    expect(page()).toBe(isDisabled ? undefined : AutoPaymentDrawerStep.DATE_SELECTION);
  });

  it('a wallet is asked for one hryvnia first, which is not taken for a typed amount later', () => {
    const wallet: PaymentCard = { ...saved(''), type: 'googlePay', purchaseType: 'google_pay' };
    data.paymentCard = wallet;
    getPaymentCards.mockReturnValue(of([wallet, newCard]));
    open();
    // Called directly, in place of the button that would confirm the page.
    TestBed.inject(AutoPaymentActivationService).activate();
    expect(data.amountValue).toBe('1');
    expect(page()).toBe(AutoPaymentDrawerStep.CONFIRMATION);
    expect(createAutoPayment).not.toHaveBeenCalled();
    open();
    // The new component has thrown away the test amount that activate() left in the data service.
    expect(data.amountValue).toBeUndefined();
  });
});
