import { InjectionToken } from '@angular/core';
import { nativePlugin } from './lazy-plugin';

export interface ApplePayStatus {
  readonly canMakePayments: boolean;
  readonly canSetupCards: boolean;
  readonly success?: boolean;
}

export interface ApplePayResult {
  readonly token?: unknown;
  readonly success?: boolean;
  readonly paymentInfo?: unknown;
}

/** The payment sheet of the iOS wallet. */
export interface ApplePay {
  getPaymentStatus(): Promise<ApplePayStatus>;
  makePaymentRequest(request: { label: string; amount: string | number }): Promise<ApplePayResult>;
}

export const APPLE_PAY = new InjectionToken('APPLE_PAY', {
  factory: () => nativePlugin<ApplePay>('ApplePayPlugin', () => RkApplePayWeb),
});

const RkApplePayWeb: ApplePay = {
  getPaymentStatus: async () => ({ canMakePayments: false, canSetupCards: false }),
  makePaymentRequest: async (request) => {
    console.warn('Apple Pay', request);
    throw new Error('Method not implemented.');
  },
};
