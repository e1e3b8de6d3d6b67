import { InjectionToken } from '@angular/core';
import { nativePlugin } from './lazy-plugin';

export interface GooglePayResult {
  readonly success: boolean;
  /** Only there when the payer has confirmed the payment. */
  readonly paymentInfo?: {
    readonly paymentMethodData?: { readonly tokenizationData?: { readonly token?: string } };
  };
  readonly error?: unknown;
}

/** The payment sheet of the Android wallet. */
export interface GooglePay {
  isReadyToPay(): Promise<{ readonly success: boolean }>;
  requestPayment(request: {
    readonly amount: string | number;
    readonly isGPayMerchantId?: string;
  }): Promise<GooglePayResult>;
}

export const GOOGLE_PAY = new InjectionToken('GOOGLE_PAY', {
  factory: () => nativePlugin<GooglePay>('GPayPlugin', () => ({})),
});
