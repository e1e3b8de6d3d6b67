/*
 * Turns the step that is left into an analytics event name, joined from a part for the step and,
 * in most cases, one for the direction. The month alone adds parameters. The function keeps no
 * state.
 */
import { FileType } from '../../core/tables/report';
import { EventParams } from '../../device/analytics/analytics.service';
import { ExpensesEvent } from '../../device/analytics/tables/products-event';
import { EmailStep } from '../../products/tables/email-report';

interface Chosen {
  readonly isBill: boolean;
  readonly format: FileType;
  /** First day of the month. */
  readonly period: string;
}

/** What is reported when a step is left. */
export function stepEvent(
  step: EmailStep,
  isBack: boolean,
  { isBill, format, period }: Chosen,
): [name: string, params?: EventParams] {
  const direction = isBack ? ExpensesEvent.BACK : ExpensesEvent.NEXT;
  switch (step) {
    // Ends in NEXT whatever `isBack` says; the kind of document takes the middle place.
    case 'category': {
      const category = isBill ? ExpensesEvent.INVOICE_CATEGORY : ExpensesEvent.DETAIL_CATEGORY;
      return [ExpensesEvent.EXPENSES_CATEGORY + category + ExpensesEvent.NEXT];
    }
    case 'account':
      return [ExpensesEvent.EXPENSES_SEND_ACCOUNT + direction];
    case 'month':
      return [ExpensesEvent.EXPENSES_SEND_MONTH + direction, { period }];
    case 'format':
      // Excel is spelled out, while other formats enter the name with their own value.
      return [
        `${ExpensesEvent.EXPENSES_SEND_FORMAT}${direction}_${format === FileType.EXCEL ? 'excel' : format}`,
      ];
    case 'email':
      return [ExpensesEvent.EXPENSES_SEND_EMAIL + direction];
  }
}
