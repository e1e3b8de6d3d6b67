/*
 * Transfers money between subscribers by commands in the form of keypad codes. A first command
 * names the receiver and the amount, and begin checks them and starts the transfer. A second one
 * confirms it with a code, and a third asks for the code again. The pending transfer is held by
 * the operator's transfers under its owner, so the later commands need not repeat the receiver or
 * the amount.
 */
import { settings } from '../content/settings.ts';
import { wordings } from '../content/wordings.ts';
import { operation, Refusal, type Call } from '../operation.ts';
import type { Language, Text } from '../tables/text.ts';

/** As on the keypad: *150*0, the receiver with its zero, * and the amount. A second command has the code. */
const start = /^\*150\*00(\d{9})\*([1-9]\d*)#$/;
/**
 * Exactly four digits may stand between the asterisk and the hash, so a command that starts a
 * transfer cannot match.
 */
const code = /^\*150\*(\d{4})#$/;
const again = '*150*RESEND#';

/**
 * The satisfies clause checks that each entry has its texts but keeps the four names, from which
 * refuse takes the type of its reason.
 */
const refusals = {
  unknown: {
    ua: 'Переказати можна лише на номер Tarnello.',
    en: 'You can only send money to a Tarnello number.',
  },
  own: { ua: 'Це ваш власний номер.', en: 'This is your own number.' },
  money: { ua: 'На рахунку недостатньо коштів.', en: 'There is not enough money on your account.' },
  ended: { ua: 'Цей переказ уже завершено. Почніть новий.', en: 'This transfer has ended. Start a new one.' },
} satisfies Record<string, Text>;

export const transferOperations = [
  operation({
    method: 'POST',
    path: '/prepaybalance/tmf-api/prepayBalanceManagement/v4/transferBalance',
    caller: 'owner',
    body: {
      reason: /^\*150\*(00\d{9}\*[1-9]\d*|\d{4}|RESEND)#$/,
      channel: { id: /^MYTL_(IOS|ANDR)$/ },
      logicalResource: { id: /^380\d{9}$/ },
      usageType: /^monetary$/,
    },
    // A pattern that does not match gives null, and the empty list in its place leaves the parts
    // undefined. So *150*00123456789*50# gives the receiver 123456789 and the amount 50, while
    // *150*1234# gives no receiver and goes on to the confirmation.
    answer: (call) => {
      const { body, language, operator, owner } = call;
      const [, receiver, amount] = start.exec(body.reason) ?? [];
      const [, digits] = code.exec(body.reason) ?? [];
      if (receiver) begin(call, receiver, Number(amount));
      else if (body.reason === again) {
        if (!operator.transfers.sendAgain(owner)) refuse('ended', language);
      } else {
        const outcome = operator.transfers.confirm(owner, digits);
        if (outcome === 'money') refuse('money', language);
        // The text for a wrong code comes from the app's wordings in the caller's language, and
        // not from the refusals above.
        if (outcome === 'code') {
          throw new Refusal(400, 'error.transfer.code', wordings(language)['moneyTransferOTPerror'].link);
        }
      }
      return {};
    },
  }),
];

function begin(
  { owner, operator, language, journey }: Call<unknown, unknown>,
  number: string,
  amount: number,
): void {
  // The checks run in a fixed order: an unknown receiver, the owner's own number, then the money.
  // Nothing is started until all three have passed.
  const receiver = operator.subscribers.find(number);
  if (!receiver) return refuse('unknown', language);
  if (receiver === owner) return refuse('own', language);
  // The settings of the journey are spread last, so they override the common ones. The ranges are
  // a JSON text, and without it the list is empty and the commission is 0.
  const ranges = { ...settings, ...journey.settings }['moneyTransferCommission'];
  const commission = commissionOf(amount, JSON.parse(ranges ?? '[]'));
  // The owner pays the commission on top. With an amount of 100 and a commission of 5 he needs
  // 105, and exactly 105 is enough.
  if (owner.mainMoney < amount + commission) return refuse('money', language);
  operator.transfers.start(owner, { receiver, amount, commission });
}

interface Range {
  readonly amount: readonly [number, number];
  readonly commission: string;
}

function commissionOf(amount: number, ranges: readonly Range[]): number {
  // Both ends of a range belong to it, and where ranges overlap the last one wins. An amount
  // outside all ranges costs nothing.
  const price =
    ranges.findLast(({ amount: [from, to] }) => from <= amount && amount <= to)?.commission ?? '0';
  // A price with a percent sign is a share of the amount, and any other is a fixed sum: for 200,
  // the price 3% gives 6 and the price 3 gives 3.
  return price.endsWith('%') ? (amount * parseFloat(price)) / 100 : parseFloat(price);
}

/**
 * The reason is also the end of the error key, so money becomes error.transfer.money.
 */
function refuse(reason: keyof typeof refusals, language: Language): never {
  throw new Refusal(400, `error.transfer.${reason}`, refusals[reason][language]);
}
