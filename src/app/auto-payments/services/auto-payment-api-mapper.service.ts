/*
 * Turns the setups and rules from the middleware into what the pages show: sorted, with a status,
 * a readable reason and template rows. `autoPaymentParamsMapper` has to run first, because it
 * creates the rows and sets the status and reason that the later steps refine.
 * `paymentCardsMapper` then fills or drops the card row, `phonesMapper` adds the receiver's name,
 * and `restrictionsMapper` marks rules by bill or plan. The card and restriction steps both
 * overwrite `changeStatus` and `reason`, so for a rule that meets both conditions the later call
 * wins.
 */
import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { RelatedPartyEntry } from '../../core/account/related-party';
import { writeAmount } from '../../core/common/numbers';
import { sameNumber } from '../../core/common/phone-number';
import { fillText } from '../../core/common/placeholders';
import { CatalogService } from '../../core/settings/catalog.service';
import { WordingService } from '../../core/settings/wording.service';
import { LinkKey } from '../../core/tables/link-key';
import { PaymentSourceType, RecurrentKey } from '../../core/tables/payment';
import { SettingKey } from '../../core/tables/setting-key';
import { LanguageService } from '../../device/appearance/language.service';
import { AutoPaymentDataService } from '../../payments/services/auto-payment-data.service';
import {
  AutoPaymentAmountType,
  AutoPaymentParam,
  AutoPaymentRule,
  AutoPaymentStatus,
  AutoPaymentTemplateRow,
} from '../../payments/tables/auto-payment';
import { statusOf } from './auto-payment-order';

type Params = readonly AutoPaymentParam[];
/** What has to be known of a saved card to name it. */
interface KnownCard {
  /**
   * Compared with the `id` of a setup's payment method to find its card.
   */
  readonly token: string;
  readonly lastFourDigits: string;
}

/**
 * Has no global flag, so a replacement changes just the first date in a text.
 */
const DATE = /(\d{4})\.(\d{2})\.(\d{2})/;
const CARD_ICON = 'payment';
/**
 * Typed as plain strings so that `includes` accepts any payment method name.
 */
const WALLETS: readonly string[] = [PaymentSourceType.APPLE_PAY, PaymentSourceType.GOOGLE_PAY];

/** The three kinds of rule: name, amount and date. */
const KINDS: Readonly<Record<string, readonly [name: string, amount: LinkKey | null, date: LinkKey]>> = {
  [AutoPaymentDataService.RuleSignatureDirectDebit]: [
    'auto-payment.template.by-account',
    LinkKey.AUTO_PAYMENT_DD_AMOUNT_TEXT,
    LinkKey.AUTO_PAYMENT_DD_DATE_TEXT,
  ],
  [AutoPaymentDataService.RuleSignatureRegularFixed]: [
    'auto-payment.template.fixed-amount',
    null,
    LinkKey.AUTO_PAYMENT_RFD_DATE_TEXT,
  ],
  [AutoPaymentDataService.RuleSignatureRegularRatePlan]: [
    'auto-payment.template.by-tariff',
    LinkKey.AUTO_PAYMENT_TP_AMOUNT_TEXT,
    LinkKey.AUTO_PAYMENT_RRP_DATE_TEXT,
  ],
};

/** Makes what the middleware lists readable. Nothing that it is given is changed. */
@Service()
export class AutoPaymentApiMapperService {
  private readonly catalog = inject(CatalogService);
  private readonly data = inject(AutoPaymentDataService);
  private readonly language = inject(LanguageService);
  private readonly translate = inject(TranslateService);
  private readonly wording = inject(WordingService);

  /** Joins two lists, without duplicates. */
  combinedAutoPayment(one: Params, other: Params): AutoPaymentParam[] {
    // A setup that is in both lists is kept as `one` has it, and what `other` adds goes to the
    // end.
    const known = new Set(one.map(({ id }) => id));
    return [...one, ...other.filter(({ id }) => !known.has(id))];
  }

  /** Puts the owner's number first, and adds the texts that describe each rule. */
  autoPaymentParamsMapper(params: Params): AutoPaymentParam[] {
    const isOwn = ({ receiverMsisdn, portalAccount }: AutoPaymentParam) =>
      receiverMsisdn === portalAccount?.id;
    // The outer list is copied because `sort` works in place. Numbers that are equally own or
    // foreign keep their order. The rules have to be sorted before `describe` runs, as it turns
    // dates into day.month.year, whose digits no longer sort by time.
    return [...params]
      .sort((one, other) => Number(isOwn(other)) - Number(isOwn(one)))
      .map((param) => ({
        ...param,
        rules: [...(param.rules ?? [])].sort(compareRules).map((rule) => this.describe(param, rule)),
      }));
  }

  /**
   * Names the cards, and marks rules whose card was deleted. `cards` is null if the cards could not be
   * loaded.
   */
  paymentCardsMapper(params: Params, cards: readonly KnownCard[] | null): AutoPaymentParam[] {
    return params.map((param) => {
      const { id = '', name = '' } = param.paymentMethod ?? {};
      // The check of `token` keeps a card without a token from matching a setup without a payment
      // method id.
      const digits = cards?.find(({ token }) => token && token === id)?.lastFourDigits;
      const isWallet = WALLETS.includes(name) || id.includes(RecurrentKey.RECURRENT_ID);
      // A card counts as deleted only if the list was loaded, has no match, the method is no
      // wallet and the payer is surely the owner. An unknown `isOwner` is not enough.
      const isCardGone = !!cards && !digits && !isWallet && param.portalAccount?.isOwner === true;
      const missing = this.wording.getWording(LinkKey.AUTO_PAYMENT_NO_CARD).link;
      // nothing is known about cards of other payers
      const unnamed = param.portalAccount?.isOwner === false ? '' : name;
      const wallet = WALLETS.includes(name) ? this.translate.instant(`refill.${name}`) : unnamed;
      // The digits of a found card win, then the notice of the deleted card, then the name of the
      // wallet or method. If nothing is left, the card row is dropped below.
      const value = digits || (isCardGone ? missing : wallet);
      return {
        ...param,
        rules: param.rules.map((rule) => ({
          ...rule,
          ...(isCardGone && { changeStatus: AutoPaymentStatus.NO_SAVED_CARD, reason: missing }),
          template: rule.template
            ?.map((row) => (row.icon === CARD_ICON ? { ...row, value } : row))
            .filter((row) => row.icon !== CARD_ICON || row.value),
        })),
      };
    });
  }

  phonesMapper(params: Params, phones: readonly RelatedPartyEntry[]): AutoPaymentParam[] {
    return params.map((param) => {
      // The name carries its own trailing space, so a number without a known name adds no stray
      // gap.
      const text = phones.find(({ id }) => sameNumber(id, param.receiverMsisdn))?.text;
      return { ...param, receiverText: text ? `${text} ` : '' };
    });
  }

  /** Marks the rules that cannot pay for the active number now. The wording says why. */
  restrictionsMapper(params: Params, wordingKey: LinkKey): AutoPaymentParam[] {
    const reason = this.wording.getWording(wordingKey).link;
    const mark = { changeStatus: AutoPaymentStatus.INACTIVE, reason };
    // Setups for other numbers are passed on as the same objects, and rules with a fixed amount
    // stay unmarked, since they don't depend on the bill or plan.
    return params.map((param) =>
      sameNumber(param.receiverMsisdn, this.data.session)
        ? { ...param, rules: param.rules.map((rule) => (isByBill(rule) ? { ...rule, ...mark } : rule)) }
        : param,
    );
  }

  private describe(param: AutoPaymentParam, rule: AutoPaymentRule): AutoPaymentRule {
    return {
      ...rule,
      changeStatus: statusOf(rule),
      reason: this.toReason(rule.reason ?? ''),
      template: this.toRows(param, rule),
    };
  }

  private toReason(reason: string): string {
    const translated = this.language.isEnglishLanguage() ? this.toEnglish(reason) : reason;
    return translated.replace(DATE, '$3.$2.$1');
  }

  private toEnglish(reason: string): string {
    // The setting is a comma-separated list of wording keys. Splitting an empty setting still
    // gives one empty key, which the filter below removes.
    const keys = String(this.catalog.settings()[SettingKey.AUTO_PAYMENT_STATUS_REASONS] ?? '').split(',');
    const known = keys
      .filter(Boolean)
      .map((key) => this.wording.getWording(key))
      .find(({ name }) => name && reason.includes(name));
    // The replacement is a function so that a `$` in the wording is taken literally. Without a
    // known phrase or its translation the reason stays as it came.
    return known?.link ? reason.replace(known.name, () => known.link) : reason;
  }

  private toRows(
    { portalAccount }: AutoPaymentParam,
    { cycle, amount, ...rule }: AutoPaymentRule,
  ): AutoPaymentTemplateRow[] {
    // A signature that is not in `KINDS` gives undefined, and the name, amount and date then stay
    // empty instead of failing.
    const kind = KINDS[AutoPaymentDataService.getRuleSignature({ ...rule, cycle, amount })];
    const [name, amountKey, dateKey] = kind ?? [];
    // Used only for the kind whose amount key is null: a fixed value of "100" is written as 100
    // followed by the currency.
    const sum = `${writeAmount(Number(amount?.fixedValue))} ${this.translate.instant('currency')}`;
    const date = dateKey ? this.wording.getWording(dateKey).link : '';
    const rows = [
      ['top_up', 'debit-type', name ?? ''],
      ['coins', 'debit-amount', amountKey ? this.wording.getWording(amountKey).link : kind ? sum : ''],
      ['calendar', 'debit-date', fillText(date, { date: cycle.dayOfTheMonth })],
      [CARD_ICON, 'payment-card', ''],
      ...(portalAccount?.isOwner === false
        ? [['settings', 'configured-by', 'auto-payment.template.another-subscriber']]
        : []),
    ];
    // The name and `configured-by` values are still translation keys here, while amount and date
    // are finished texts. The card row is left empty for `paymentCardsMapper`.
    return rows.map(([icon, label, value]) => ({ icon, label: `auto-payment.template.${label}`, value }));
  }
}

/** The rule that pays for the plan comes first. Those with a fixed amount follow by their date. */
function compareRules(one: AutoPaymentRule, other: AutoPaymentRule): number {
  const [isOnePlan, isOtherPlan] = [one, other].map(
    ({ amount }) => amount?.amountType === AutoPaymentAmountType.RATE_PLAN,
  );
  // With a plan rule on one side only, the result is -1 or 1. Two plan rules tie and keep their
  // order.
  if (isOnePlan || isOtherPlan) return Number(isOtherPlan) - Number(isOnePlan);
  const [first, second] = [one, other].map((rule) => (isFixed(rule) ? digitsOf(rule.reason) : NaN));
  // A rule that is not fixed gives NaN, which `|| 0` turns into a tie.
  return first - second || 0;
}

function digitsOf(text = ''): number {
  // "Наступне поповнення 2027.04.02" becomes 20270402. This orders by time only while the date is
  // the sole number in the text and is written year first.
  return Number(text.replace(/\D/g, ''));
}

function isFixed({ amount }: AutoPaymentRule): boolean {
  return amount?.amountType === AutoPaymentAmountType.FIXED;
}

/** Whether the amount comes from the bill or the price of the plan. */
export function isByBill(rule: AutoPaymentRule): boolean {
  const signature = AutoPaymentDataService.getRuleSignature(rule);
  return (
    signature === AutoPaymentDataService.RuleSignatureDirectDebit ||
    signature === AutoPaymentDataService.RuleSignatureRegularRatePlan
  );
}
