/*
 * Lists a number's charges and top-ups for a period, and requests the expense report or a monthly
 * bill by e-mail. Both lists come from the state, are cut to the period by isWithin and get their
 * common fields from toItem, to which each adds its own amount. The two POST operations answer
 * with an empty object, since their result goes to sendMessage. Where a request names a number or
 * an account itself, it is compared with the subscriber before data is returned or a message is
 * sent.
 */
import { operation, Refusal } from '../operation.ts';
import { chargesOf, topUpsOf } from '../state/history.ts';
import { sendMessage } from '../state/messages.ts';
import { international } from '../state/subscriber.ts';
import type { HistoryItem } from '../tables/history-item.ts';
import type { Language } from '../tables/text.ts';

const interaction = '/interaction/api/partyInteractionManagement/v1/partyInteraction';
/**
 * Form only. isWithin compares dates as text, which works because of this fixed width.
 */
const day = /^\d{4}-\d\d-\d\d$/;

/** The expenses and payments of a number, as a list or by e-mail. */
export const historyOperations = [
  operation({
    method: 'GET',
    path: interaction,
    profile: 'BALANCE-HISTORY-DETAILS',
    caller: 'subscriber',
    headers: { accept: /^application\/json$/ },
    query: { startPeriodDate: day, endPeriodDate: day },
    // A charge that also took extra money shows that balance twice: the present one with the
    // charge added back, then the present one. With extraMoney 30 and extraAmount 5 the text is
    // "35;30". If extraAmount is missing or 0, the field is left out.
    answer: ({ subscriber, query, language }) => ({
      interactionItem: chargesOf(subscriber)
        .filter(({ at }) => isWithin(at, query.startPeriodDate, query.endPeriodDate))
        .map((charge) => ({
          ...toItem(charge, language),
          cost: { amount: charge.amount },
          ...(charge.extraAmount && {
            amaBalance: `${subscriber.extraMoney + charge.extraAmount};${subscriber.extraMoney}`,
          }),
        })),
    }),
  }),
  operation({
    method: 'GET',
    path: `${interaction}/self`,
    profile: 'PAYMENT-HISTORY',
    caller: 'subscriber',
    // the address really contains "self?" twice
    query: {
      'self?interaction.id': /^380\d{9}$/,
      startDateTime: /^\d{4}-\d\d-\d\dT00:00:00Z$/,
      endDateTime: /^\d{4}-\d\d-\d\dT23:59:59Z$/,
    },
    answer: ({ subscriber, query, language }) => {
      // The pattern checks only the form of the number. This comparison ties it to the caller.
      if (query['self?interaction.id'] !== international(subscriber.number)) {
        throw new Refusal(403, 'error.accessDenied');
      }
      // The times are cut to their first ten characters, because isWithin compares whole days.
      return {
        interactionItem: topUpsOf(subscriber)
          .filter(({ at }) => isWithin(at, query.startDateTime.slice(0, 10), query.endDateTime.slice(0, 10)))
          .map((topUp) => ({ ...toItem(topUp, language), amount: topUp.amount })),
      };
    },
  }),
  operation({
    method: 'POST',
    path: '/communication/api/communicationManagement/v2/communicationMessage/send',
    profile: 'BalanceHistoryDetails',
    caller: 'subscriber',
    headers: { 'x-document-type': /^application\/(pdf|octet-stream)$/ },
    query: { startPeriodDate: day, endPeriodDate: day },
    body: {
      type: /^BalanceHistoryDetails$/,
      content: /^content$/,
      sender: { email: 'text', id: /^ZUZUDUDURI-APP$/ },
      receiver: [{ email: /@/, id: /^ZUZUDUDURI-APP$/ }],
    },
    answer: ({ body, query }) => {
      // Only the first receiver gets the message.
      sendMessage(body.receiver[0].email, `expenses from ${query.startPeriodDate} to ${query.endPeriodDate}`);
      return {};
    },
  }),
  operation({
    method: 'POST',
    path: '/customer/api/customerManagement/v3/customer',
    profile: 'SEND-BILL',
    caller: 'subscriber',
    body: {
      name: /^380\d{9}$/,
      accountNumber: /^\d{12}$/,
      email: /@/,
      startDate: /^\d{4}-\d\d-\d\dT00:00:00Z$/,
      endDate: /^\d{4}-\d\d-\d\dT23:59:59Z$/,
    },
    answer: ({ body, subscriber }) => {
      const isOwn = subscriber.accounts.some(({ id }) => id === body.accountNumber);
      if (!isOwn || body.name !== international(subscriber.number)) {
        throw new Refusal(403, 'error.accessDenied');
      }
      // a month has no bill before it has ended
      if (new Date(body.endDate) > new Date()) {
        // Ownership has been checked before this, so a foreign account is answered with 403
        // whatever its period is.
        throw new Refusal(400, 'error.customer.send.bill.invalid.date.range');
      }
      // The first seven characters are year and month, so the bill is named after the month in
      // which the period starts.
      sendMessage(body.email, `the bill of ${body.startDate.slice(0, 7)}`);
      return {};
    },
  }),
];

function isWithin(at: string, first: string, last: string): boolean {
  // Year, month and day in this order and at fixed width sort as text just as they do in the
  // calendar. Both end days count, and a period that ends before it starts contains nothing.
  const date = at.slice(0, 10);
  return first <= date && date <= last;
}

/**
 * Spreading a falsy value adds no field, so an item with 0 seconds has no duration, and one
 * without a party has no relatedParty.
 */
function toItem({ at, type, name, category, seconds, party }: HistoryItem, language: Language) {
  return {
    itemDate: at,
    type,
    name: name[language],
    item: { name: category[language] },
    ...(seconds && { duration: seconds }),
    ...(party && { relatedParty: [{ id: party }] }),
  };
}
