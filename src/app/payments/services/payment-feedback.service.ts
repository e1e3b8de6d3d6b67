import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { isOffline, readFailure } from '../../core/common/failure-reader';
import { writeAmount } from '../../core/common/numbers';
import { fillHtml } from '../../core/common/placeholders';
import { readPrice } from '../../core/common/readers';
import { unlessSaid } from '../../core/common/unless-said';
import { CatalogConstants } from '../../core/settings/catalog-constants';
import { WordingService } from '../../core/settings/wording.service';
import { ConfirmationCost } from '../../core/tables/confirmation-step';
import { LinkKey } from '../../core/tables/link-key';
import { TopUpRtmOffer } from '../../core/tables/offers';
import { PaymentFeedback, PaymentStatus } from '../../core/tables/payment';
import { PpmActivationResult } from '../../diagnostics/tables/service-package';
import { FormatPhonePipe } from '../../kit/pipes/format-phone.pipe';
import { CurrencyFormatterPipe } from '../../shell/money/currency-formatter.pipe';
import { OpenPayment } from './open-payments.service';
import { OpenPaymentError } from './payment-process.service';

const ERROR_ICON = 'warning_hi_light';

/** The cards that tell how a top-up has ended. */
@Service()
export class PaymentFeedbackService {
  private readonly constants = inject(CatalogConstants);
  private readonly formatMoney = inject(CurrencyFormatterPipe);
  private readonly formatPhone = inject(FormatPhonePipe);
  private readonly translate = inject(TranslateService);
  private readonly wording = inject(WordingService);

  /** The card of a success. `text` is added below its own text, and may hold markup. */
  success(amount: number, text = ''): PaymentFeedback {
    const { title, description } = this.textsOf(LinkKey.PAYMENT_SUCCESS_TOASTER, amount);
    return {
      icon: 'assets/jsons/patriotic_check.json',
      isJson: true,
      title,
      description: text ? `${description} <br><br> ${text}` : description,
      secondaryBtn: 'buttons.ok',
    };
  }

  /**
   * The card of a failure: with the operator's text for it, or the usual one. If nothing was sent, it says
   * that.
   */
  error(failure: unknown, usual: LinkKey = LinkKey.PAYMENT_DEFAULT_ERROR): PaymentFeedback {
    return {
      icon: ERROR_ICON,
      ...this.explain(failure, usual),
      primaryBtn: 'buttons.retry',
      secondaryBtn: 'buttons.ok',
    };
  }

  /**
   * The card of a payment whose end is not known. It does not offer to pay again before the payer has to
   * decide.
   */
  open({ payment, finding, hasWayBack }: OpenPaymentError, isPayersToJudge: boolean): PaymentFeedback {
    const { amount } = payment;
    const { balance } = finding;
    const key = isPayersToJudge ? 'late' : hasWayBack ? 'unanswered' : 'top-up';
    const texts: string[] = [this.translate.instant(`money-on-its-way.${key}`)];
    if (amount)
      texts.unshift(this.translate.instant('money-on-its-way.paid', { amount: writeAmount(amount) }));
    if (balance !== undefined) texts.splice(-1, 0, this.balanceText(balance));
    return {
      icon: ERROR_ICON,
      title: this.translate.instant('money-on-its-way.title'),
      description: texts.join(' '),
      primaryBtn: hasWayBack
        ? 'money-on-its-way.to-bank'
        : isPayersToJudge
          ? 'buttons.retry'
          : 'buttons.refresh',
      secondaryBtn: 'buttons.ok',
    };
  }

  /** The card of a payment that only the balance has shown. */
  arrived(balance?: number): PaymentFeedback {
    return {
      icon: 'check_hi_light',
      title: this.translate.instant('money-on-its-way.arrived'),
      description: balance === undefined ? '' : this.balanceText(balance),
      secondaryBtn: 'buttons.ok',
    };
  }

  /** The news that the money has come, with the offer of a gift for another top-up. */
  offer({ id, description = '', 'AGREE-BUTTON': topUp }: TopUpRtmOffer, paid: number): PaymentFeedback {
    const button: string = this.translate.instant('buttons.top-up-on');
    return {
      icon: 'bonus_hi_light',
      title: this.success(paid).description,
      description,
      primaryBtn: button.replace('{{cost}}', writeAmount(readPrice(topUp) || paid)),
      secondaryBtn: 'buttons.next-time',
      isRtmOffer: true,
      topUp: topUp ? String(topUp) : undefined,
      id,
    };
  }

  /** The end of the order for the monthly package that the money was for; null if there is no text. */
  package(state: string): PaymentFeedback | null {
    const key = packageTexts[state];
    return key ? this.packageCard(key) : null;
  }

  /** Tells that there is enough money for the package now. */
  packageIsPaid(amount: number): PaymentFeedback {
    return this.packageCard(LinkKey.EOK_PPM_LOW_BALANCE_INFO, amount);
  }

  /**
   * A line with the number that the money was for, unless the card's texts name it. New numbers have no line.
   */
  receiverOf(
    { receiver, isAccountPayment }: OpenPayment,
    { title = '', description = '' }: Partial<PaymentFeedback>,
  ): readonly ConfirmationCost[] {
    if (isAccountPayment && receiver === this.constants.newSaleTechnicalPersonalAccount()) return [];
    const amount = isAccountPayment ? receiver : this.formatPhone.transform(receiver);
    const text = isAccountPayment ? 'refill.receiver.account' : 'refill.receiver.number';
    return unlessSaid([title, description], { text, amount });
  }

  private explain(failure: unknown, usual: LinkKey): Pick<PaymentFeedback, 'title' | 'description'> {
    const code = errorCodeOf(failure);
    if (isOffline(failure)) return this.ownTexts('orders.unsent.title', 'orders.unsent.text');
    if (code && this.wording.findText(code)) return this.textsOf(code);
    // the payer has closed the bank's page without an answer
    const isUnanswered = readFailure(failure).body['status'] === PaymentStatus.INIT;
    if (isUnanswered) return this.ownTexts('refill.unanswered.title', 'refill.unanswered.text');
    return this.textsOf(usual);
  }

  private ownTexts(title: string, text: string): Pick<PaymentFeedback, 'title' | 'description'> {
    return { title: this.translate.instant(title), description: this.translate.instant(text) };
  }

  private balanceText(balance: number): string {
    return this.translate.instant('money-on-its-way.balance', {
      balance: this.formatMoney.transform(balance),
    });
  }

  private packageCard(key: LinkKey, cost?: number): PaymentFeedback {
    return { icon: 'check_hi_light', ...this.textsOf(key, cost), secondaryBtn: 'buttons.ok' };
  }

  private textsOf(key: string, cost?: number): Pick<PaymentFeedback, 'title' | 'description'> {
    const { name, link } = this.wording.getWording(key);
    if (cost === undefined) return { title: name, description: link };
    const values = { cost: writeAmount(cost) };
    return { title: fillHtml(name, values), description: fillHtml(link, values) };
  }
}

const packageTexts: Readonly<Record<string, LinkKey | undefined>> = {
  [PpmActivationResult.PASSED]: LinkKey.E_OK_PPM_ACTIVATION_PASSED,
  [PpmActivationResult.NEGATIVE]: LinkKey.E_OK_PPM_ACTIVATION_NEGATIVE,
  [PpmActivationResult.MANUAL_IS_NOT_ALLOWED]: LinkKey.E_OK_PPM_ACTIVATION_IS_NOT_ALLOWED,
};

/** The key of the operator's text for the failure, which the analytics use, too. */
export function errorCodeOf(failure: unknown): string {
  const { code } = readFailure(failure).body;
  return typeof code === 'string' ? code : '';
}
