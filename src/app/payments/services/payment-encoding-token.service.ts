import { Service, inject } from '@angular/core';
import { BRIDGE } from '../../device/plugins/bridge';

interface WalletAnswer {
  readonly paymentMethodData?: { readonly tokenizationData?: { readonly token?: string } };
  readonly paymentData?: unknown;
}

/** Turns a wallet's answer into the id of a payment method. */
@Service()
export class PaymentEncodingTokenService {
  private readonly bridge = inject(BRIDGE);

  /** Fails for an answer without a token: there is nothing to pay with. */
  encodedTransactionToken(answer: unknown): string {
    const { paymentMethodData, paymentData }: WalletAnswer = Object(answer);
    const token: string | undefined =
      this.bridge.platform === 'android'
        ? paymentMethodData?.tokenizationData?.token
        : JSON.stringify(paymentData);
    if (!token) throw new Error('The wallet has given no token');
    return btoa(String.fromCharCode(...new TextEncoder().encode(token)));
  }
}
