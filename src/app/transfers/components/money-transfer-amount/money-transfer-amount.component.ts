/*
 * Takes the amount of a balance transfer, works out the commission and the total, and starts the
 * transfer if the balance allows it. The typed text is reduced to digits in one signal, from which
 * the error, the commission, the total and the permission to submit are derived. A valid amount is
 * also written to the shared data service while it is typed, as the request is later started
 * without arguments. Submitting first asks for the balance and then either sends the request or
 * refuses, and a refusal lasts until the amount is edited.
 */
import { Component, DestroyRef, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { finalize, take } from 'rxjs';
import { groupThousands, writeAmount } from '../../../core/common/numbers';
import { fillText } from '../../../core/common/placeholders';
import { readPrice } from '../../../core/common/readers';
import { beforeOrder } from '../../../core/orders/refusal.service';
import { CatalogService } from '../../../core/settings/catalog.service';
import { WordingService } from '../../../core/settings/wording.service';
import { LinkKey } from '../../../core/tables/link-key';
import { SettingKey } from '../../../core/tables/setting-key';
import { MoneyTransferEvent } from '../../../device/analytics/tables/payments-event';
import { RkAvatarComponent } from '../../../kit/avatar/rk-avatar.component';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { CoinsIcon } from '../../../kit/icons/app-icons';
import { EditIcon } from '../../../kit/icons/common-icons';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { RkIconComponent } from '../../../kit/icons/rk-icon.component';
import { FormatPhonePipe } from '../../../kit/pipes/format-phone.pipe';
import { RkRefillInputComponent } from '../../../kit/refill-input/rk-refill-input.component';
import { ToasterType } from '../../../kit/toaster/toaster-options';
import { ToasterService } from '../../../kit/toaster/toaster.service';
import { CurrencyFormatterPipe } from '../../../shell/money/currency-formatter.pipe';
import { MoneyTransferAnalyticsService } from '../../services/money-transfer-analytics.service';
import { commissionOf } from '../../services/money-transfer-commission';
import { MoneyTransferDataService } from '../../services/money-transfer-data.service';
import { MoneyTransferService } from '../../services/money-transfer.service';
import { MoneyTransferAmountError } from '../../tables/money-transfer';

/** Allows for this error when amounts are compared, as sums of kopecks are not exact. */
const ROUNDING = 1e-6;

/** Who gets how much, and what it costs. */
@Component({
  selector: 'app-money-transfer-amount',
  imports: [
    CurrencyFormatterPipe,
    FormatPhonePipe,
    RkAvatarComponent,
    RkButtonComponent,
    RkIconComponent,
    RkRefillInputComponent,
    TranslatePipe,
  ],
  templateUrl: './money-transfer-amount.component.html',
  styleUrl: './money-transfer-amount.component.scss',
})
export class MoneyTransferAmountComponent {
  private readonly analytics = inject(MoneyTransferAnalyticsService);
  private readonly catalog = inject(CatalogService);
  private readonly data = inject(MoneyTransferDataService);
  private readonly destroyRef = inject(DestroyRef);
  /**
   * Injected to be called from code, which needs a provider; the imports of the component serve
   * only its template.
   */
  private readonly money = inject(CurrencyFormatterPipe);
  private readonly toaster = inject(ToasterService);
  private readonly transfer = inject(MoneyTransferService);
  private readonly translate = inject(TranslateService);
  private readonly wording = inject(WordingService);

  protected readonly account = this.data.account;
  /**
   * Digits only, or empty. The grouped form below is for display and is never calculated with.
   */
  protected readonly amountValue = signal('');
  protected readonly shownAmount = computed(() => groupThousands(this.amountValue()));
  /**
   * Keeps an untouched field from showing the error that its empty amount already has.
   */
  private readonly isTouched = signal(false);
  /** The balance was too low for this amount. */
  private readonly isRefused = signal(false);
  /**
   * Covers the time in which the balance is being fetched, before the transfer itself is started.
   */
  private readonly isChecking = signal(false);

  /**
   * A limit that is missing from the settings becomes Infinity, so that no amount exceeds it.
   */
  private readonly amountMaxValue = computed(
    () => readPrice(this.catalog.settings()[SettingKey.MONEY_TRANSFER_MAX_AMOUNT]) ?? Infinity,
  );
  /**
   * Number('') is 0, so an empty field and a typed zero give the same error. The limit itself is
   * still allowed: with a maximum of 500, 500 passes and 501 does not.
   */
  private readonly error = computed(() => {
    const amount = Number(this.amountValue());
    if (!(amount > 0)) return MoneyTransferAmountError.AMOUNT_EMPTY;
    return amount > this.amountMaxValue() ? MoneyTransferAmountError.AMOUNT_OVER : null;
  });
  protected readonly errorMessage = computed(() => {
    const error = this.isTouched() && this.error();
    return error
      ? fillText(this.translate.instant(error), { amount: writeAmount(this.amountMaxValue()) })
      : '';
  });
  /**
   * Stays 0 while the amount has an error, so the ranges are applied only to a positive amount
   * within the limit.
   */
  private readonly commissionValue = computed(() => {
    const ranges = String(this.catalog.settings()[SettingKey.MONEY_TRANSFER_COMMISSION] ?? '');
    return this.error() ? 0 : commissionOf(Number(this.amountValue()), ranges);
  });
  /**
   * What leaves the balance: an amount of 100 with a commission of 5 gives 105. This sum, not the
   * bare amount, is compared with the balance.
   */
  protected readonly finalAmountValue = computed(() =>
    this.error() ? 0 : Number(this.amountValue()) + this.commissionValue(),
  );
  protected readonly hintMessage = computed(
    () => this.translate.instant('money-transfer.commission') + this.money.transform(this.commissionValue()),
  );
  /** Locks the fields: what is being ordered must not change any more. */
  protected readonly isUnderWay = computed(() => this.isChecking() || this.transfer.isBusy());
  protected readonly canSubmit = computed(() => !this.error() && !this.isRefused() && !this.isUnderWay());

  constructor() {
    inject(IconRegistry).registerIcon([CoinsIcon, EditIcon]);
    this.analytics.logEvent(MoneyTransferEvent.OPEN_AMOUNT);
  }

  /**
   * Drops everything but digits, so "1 500" becomes "1500". The signals are set first because the
   * error read below is derived from them. An amount with an error returns early and leaves the
   * previous one in the data service; that one cannot be sent, as the same error blocks
   * submitting.
   */
  protected onChange(text: string): void {
    this.amountValue.set(text.replace(/\D/g, ''));
    this.isTouched.set(true);
    this.isRefused.set(false);
    const { MONEY_ISSUE, MONEY_ISSUE_TYPE_LIMIT_OPERATION, FILL_AMOUNT } = MoneyTransferEvent;
    if (this.error() === MoneyTransferAmountError.AMOUNT_OVER) {
      this.analytics.logEvent(MONEY_ISSUE, { error_code: MONEY_ISSUE_TYPE_LIMIT_OPERATION });
    }
    if (this.error()) return;
    this.analytics.logEvent(FILL_AMOUNT);
    this.data.amount = Number(this.amountValue());
  }

  /**
   * Checks the permission again by itself, so a second tap during the balance check or a running
   * transfer does nothing.
   */
  protected onSubmit(): void {
    if (!this.canSubmit()) return;
    this.analytics.logEvent(MoneyTransferEvent.AMOUNT_CONFIRM);
    this.isChecking.set(true);
    beforeOrder(this.transfer.getBalance())
      .pipe(
        take(1),
        // nothing is ordered if the drawer was closed before the balance was known
        takeUntilDestroyed(this.destroyRef),
        finalize(() => this.isChecking.set(false)),
      )
      .subscribe({
        // Runs before finalize releases the lock, so the fields are still locked at the moment the
        // request is started.
        next: (balance) => (this.isEnough(balance) ? this.transfer.sendRequest() : this.refuse()),
        error: (failure: unknown) => this.transfer.explain(failure),
      });
  }

  protected onChangeNumber(): void {
    this.analytics.logEvent(MoneyTransferEvent.EDIT_NUMBER);
    this.transfer.changeNumber();
  }

  /** If the balance is not known, nothing is sent. */
  private isEnough(balance = NaN): boolean {
    // Without a readable minimum the balance is not compared at all.
    const minimum = readPrice(this.catalog.settings()[SettingKey.MONEY_TRANSFER_MIN_BALANCE]);
    // The balance left after amount and commission may equal the minimum: 150 less 105 leaves 45,
    // which passes for a minimum of 45. An unknown balance is NaN, for which the comparison is
    // false, so the transfer is refused.
    return minimum === undefined || balance - this.finalAmountValue() > minimum - ROUNDING;
  }

  private refuse(): void {
    const { MONEY_ISSUE, MONEY_ISSUE_TYPE_NOT_ENOUGH_BALANCE } = MoneyTransferEvent;
    this.analytics.logEvent(MONEY_ISSUE, { error_code: MONEY_ISSUE_TYPE_NOT_ENOUGH_BALANCE });
    // Disables submitting for this amount; the next edit clears it, and the balance is asked for
    // again on the next submit.
    this.isRefused.set(true);
    const { link } = this.wording.getWording(LinkKey.MONEY_TRANSFER_MIN_BALANCE_TOASTER);
    this.toaster.init({ type: ToasterType.NEUTRAL, content: link, isAnimated: true });
  }
}
