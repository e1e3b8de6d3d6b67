/*
 * Checks how `PhoneWalletService.confirm` ends when the phone's wallet pays, refuses, stays silent
 * or is missing. Each case builds the service through `setUp`, with the bridge and both wallet
 * plugins replaced by fakes, so the platform string alone decides which wallet is asked. The
 * emitted token is decoded before it is compared, and failures are told apart by message, type or
 * text key.
 */
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { provideMemoryStorage } from '../../core/storage/testing/memory-storage';
import { APPLE_PAY } from '../../device/plugins/apple-pay';
import { BRIDGE } from '../../device/plugins/bridge';
import { GOOGLE_PAY } from '../../device/plugins/google-pay';
import { errorCodeOf } from './payment-feedback.service';
import { MissingWalletError, PhoneWalletService } from './phone-wallet.service';

describe('PhoneWalletService', () => {
  // The letter "ї" lies outside Latin-1, so `btoa` alone would throw on it. Google's token is
  // already a string and is sent unchanged, while Apple's object is sent as JSON.
  const googleToken = { paymentMethodData: { tokenizationData: { token: '{"id": "ї"}' } } };
  const appleToken = { paymentData: { data: 'ї', version: 1 } };
  // A function, so that the promise is rejected only when the sheet is opened, and not unhandled
  // before that.
  const closed = () => Promise.reject(new Error('closed'));

  // `isReady` matters only after `pay` has failed: `confirm` then asks the wallet, and keeps the
  // failure if it is ready.
  function setUp(platform: string, pay: () => Promise<unknown>, isReady = true): PhoneWalletService {
    TestBed.configureTestingModule({
      providers: [
        provideMemoryStorage(new Map()),
        { provide: BRIDGE, useValue: { platform, isPhone: platform !== 'web' } },
        {
          provide: GOOGLE_PAY,
          useValue: { isReadyToPay: async () => ({ success: isReady }), requestPayment: pay },
        },
        {
          provide: APPLE_PAY,
          useValue: { getPaymentStatus: async () => ({ canMakePayments: isReady }), makePaymentRequest: pay },
        },
      ],
    });
    return TestBed.inject(PhoneWalletService);
  }
  // `atob` yields one character per byte, so the two UTF-8 bytes of "ї" have to be joined again by
  // the decoder.
  const decode = (text: string) =>
    new TextDecoder().decode(Uint8Array.from(atob(text), (character) => character.charCodeAt(0)));

  it.each([
    ['android', { success: true, paymentInfo: googleToken }, '{"id": "ї"}'],
    ['ios', { token: appleToken }, '{"data":"ї","version":1}'],
    ['ios', { success: true, paymentInfo: appleToken }, '{"data":"ї","version":1}'],
  ])('pays on %s with what the wallet has given', async (platform, answer, sent) => {
    const token = await firstValueFrom(setUp(platform, async () => answer).confirm(100));
    expect(decode(token)).toBe(sent);
  });

  it.each([
    ['a closed sheet', 'ios', closed, true, 'closed'],
    ['a refusal', 'android', async () => ({ success: false, error: new Error('no') }), true, 'no'],
    [
      'an answer without a token',
      'android',
      async () => ({ success: true }),
      true,
      'The wallet has given no token',
    ],
  ])('pays nothing after %s', async (_what, platform, pay, isReady, message) => {
    await expect(firstValueFrom(setUp(platform, pay, isReady).confirm(100))).rejects.toThrow(message);
  });

  it.each(['ios', 'android'])('gives up a sheet that never answers on %s', async (platform) => {
    // The clock must be faked before `confirm` is subscribed to, as the timeout starts then.
    vi.useFakeTimers();
    const payment = firstValueFrom(setUp(platform, () => new Promise(() => undefined)).confirm(100));
    // Attached before the clock moves, or the rejection would come with nobody handling it.
    const end = expect(payment).rejects.toThrow('Timeout');
    // Exactly the service's patience: 5 minutes of 60,000 ms.
    await vi.advanceTimersByTimeAsync(300_000);
    await end;
    vi.useRealTimers();
  });

  it.each([
    ['web', 'walletNeedsPhone'],
    ['ios', 'walletMissing'],
    ['android', 'walletMissing'],
  ])('knows that there was no sheet to close on %s', async (platform, text) => {
    const payment = firstValueFrom(setUp(platform, closed, false).confirm(100));
    // Turns the rejection into a value, so that both its class and its text key can be checked.
    const failure: unknown = await payment.catch((error: unknown) => error);
    expect(failure).toBeInstanceOf(MissingWalletError);
    expect(errorCodeOf(failure)).toBe(text);
  });
});
