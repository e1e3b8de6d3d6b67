import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { writeAmount } from '../../core/common/numbers';
import { fillText } from '../../core/common/placeholders';
import { WordingService } from '../../core/settings/wording.service';
import { LinkKey } from '../../core/tables/link-key';
import { PaymentFeedback } from '../../core/tables/payment';
import { FormatPhonePipe } from '../../kit/pipes/format-phone.pipe';
import { CurrencyFormatterPipe } from '../../shell/money/currency-formatter.pipe';
import { MoneyTransferDataService, OrderedTransfer } from './money-transfer-data.service';

/** The cards that tell what has become of a transfer. */
@Service()
export class MoneyTransferFeedbackService {
  private readonly data = inject(MoneyTransferDataService);
  private readonly formatMoney = inject(CurrencyFormatterPipe);
  private readonly formatPhone = inject(FormatPhonePipe);
  private readonly translate = inject(TranslateService);
  private readonly wording = inject(WordingService);

  /** The transfer in words, as part of a sentence. */
  nameOf({ account, amount }: OrderedTransfer): string {
    const number = this.formatPhone.inText(account);
    return this.translate.instant('money-transfer.name', { amount: writeAmount(amount), number }) as string;
  }

  success(transfer: OrderedTransfer): PaymentFeedback {
    const { name, link } = this.wording.getWording(LinkKey.MONEY_TRANSFER_SUCCESS_TEXT);
    return {
      icon: 'check_hi_light',
      title: name,
      description: fillText(link, this.valuesOf(transfer)),
      secondaryBtn: 'buttons.ok',
    };
  }

  /** The card for a refused transfer, in the operator's words if there are any. */
  refusal(reason: string): PaymentFeedback {
    const isWrongCode = !!reason && reason === this.wording.getWording(LinkKey.MONEY_TRANSFER_OTP_ERROR).link;
    return {
      icon: 'warning_hi_light',
      title: this.wording.getWording(LinkKey.MONEY_TRANSFER_ERROR_TEXT).link,
      description: reason || this.wording.getWording(LinkKey.MW_SERVER_ERROR).link,
      primaryBtn: isWrongCode && this.data.canStartAgain ? 'buttons.retry' : undefined,
      secondaryBtn: 'buttons.ok',
    };
  }

  /** The code got no answer, so the money may have gone: this card must not invite to send it again. */
  unknown(transfer: OrderedTransfer, balance?: number): PaymentFeedback {
    const known =
      balance === undefined
        ? ''
        : ` ${this.translate.instant('money-on-its-way.balance', { balance: this.formatMoney.transform(balance) })}`;
    return {
      icon: 'warning_hi_light',
      title: this.translate.instant('money-on-its-way.title'),
      description: this.translate.instant('money-on-its-way.transfer', this.valuesOf(transfer)) + known,
      secondaryBtn: 'buttons.ok',
    };
  }

  /** The values for the texts, which hold markup. */
  private valuesOf({ account, amount }: OrderedTransfer): { amount: string; number: string } {
    return {
      amount: `<b>${writeAmount(amount)} ${this.translate.instant('currency')}</b>`,
      number: `<br><b>${this.formatPhone.transform(account)}</b>`,
    };
  }
}
