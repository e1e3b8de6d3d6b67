import { Service, inject } from '@angular/core';
import { AutoPaymentDataService } from '../../payments/services/auto-payment-data.service';
import { AutoPaymentDrawerStep, AutoPaymentModalType } from '../../payments/tables/auto-payment';
import { AutoPaymentDrawerPages } from '../tables/auto-payment-pages';
import { AutoPaymentAnalyticsService } from './auto-payment-analytics.service';
import { AutoPaymentDrawerService } from './auto-payment-drawer.service';
import { AutoPaymentFacadeService } from './auto-payment-facade.service';
import { isWallet } from './auto-payment-order';
import { AutoPaymentWorkService } from './auto-payment-work.service';
import { WalletConsentService } from './wallet-consent.service';

/** Hryvnias that the wallet confirms, if the amount is only known later from the plan or the bill. */
export const WALLET_TEST_AMOUNT = '1';

/** The last tap of the wizard: the rule is ordered, or the phone's wallet is asked for its consent first. */
@Service({ autoProvided: false })
export class AutoPaymentActivationService {
  private readonly analytics = inject(AutoPaymentAnalyticsService);
  private readonly consent = inject(WalletConsentService);
  private readonly data = inject(AutoPaymentDataService);
  private readonly drawer = inject(AutoPaymentDrawerService);
  private readonly facade = inject(AutoPaymentFacadeService);
  private readonly work = inject(AutoPaymentWorkService);

  activate(): void {
    const { isPRP, isRatePlan, paymentCard, selectedAutoPaymentParam } = this.data;
    const isFixed = !!isPRP && !isRatePlan;
    const isWalletNew = isWallet(paymentCard) && !this.consent.find(selectedAutoPaymentParam);
    if (isFixed || !isWalletNew) this.analytics.logNextStepEvent(AutoPaymentDrawerStep.SETTINGS);
    if (!isWalletNew) return this.work.order(this.facade.createAutoPayment());
    if (!isFixed) this.data.amountValue = WALLET_TEST_AMOUNT;
    this.drawer.navigateForward(
      AutoPaymentDrawerPages[AutoPaymentDrawerStep.CONFIRMATION],
      AutoPaymentModalType.INFO_G_PAY_APPLE_PAY,
    );
  }
}
