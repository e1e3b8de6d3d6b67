import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { TokenService } from '../../core/session/token.service';
import { provideMemoryStorage } from '../../core/storage/testing/memory-storage';
import { PaymentService } from '../../payments/services/payment.service';
import { ProviderPageService } from '../../payments/services/provider-page.service';
import { AutoPaymentApiService } from './auto-payment-api.service';
import { WalletConsentService } from './wallet-consent.service';

it.each([
  ['the same subscriber', '671112233', 'wallet-1'],
  ['whoever signs in next', '', null],
])('keeps the consent that was paid for, but not for others: %s', (_who, owner, known) => {
  const answer = new Subject<unknown>();
  const tokens = { owner: '671112233' };
  TestBed.configureTestingModule({
    providers: [
      provideMemoryStorage(new Map()),
      { provide: AutoPaymentApiService, useValue: { createAutoPaymentGPayApplePay: () => answer } },
      { provide: PaymentService, useValue: {} },
      { provide: ProviderPageService, useValue: {} },
      { provide: TokenService, useValue: tokens },
    ],
  });
  const consents = TestBed.inject(WalletConsentService);
  consents.pay('token', 'wallet', '671112233').subscribe();
  tokens.owner = owner;
  answer.next({ correlatorId: 'p1', paymentMethod: { id: 'wallet-1' } });
  expect(consents.find()).toBe(known);
});
