import { MINUTE_MS } from '../../core/common/times';
import { LinkKey } from '../../core/tables/link-key';
import { EmailAttempt, InvoiceAttempt } from '../../products/tables/email-report';

export interface SendingLimits {
  /** To how many different addresses a document may be sent. */
  readonly count: number;
  /** For how many minutes nothing is sent after that. */
  readonly minutes: number;
}

/** Milliseconds before the same address can be sent to again. */
export const RESEND_DELAY = 120_000;

/** The key of the text that says why a report is not sent. An address gets the report of a month once. */
export function refuseReport(
  sent: readonly EmailAttempt[],
  email: string,
  { count, minutes }: SendingLimits,
): LinkKey | null {
  const now = Date.now();
  const same = sent.filter((attempt) => attempt.email === email);
  if (same.some(({ expired }) => expired > now)) return LinkKey.EXPENSES_EMAIL_LATER;
  if (same.length) return LinkKey.EXPENSES_EMAIL_ALREADY_SENDED;
  const recent = sent.filter(({ expired }) => now - (expired - RESEND_DELAY) <= minutes * MINUTE_MS);
  return recent.length >= count ? LinkKey.EXPENSES_EMAIL_SENDED : null;
}

/** Like `refuseReport`, for the bill of a month. Only what was sent in the last minutes counts. */
export function refuseBill(
  recent: readonly InvoiceAttempt[],
  email: string,
  { count }: SendingLimits,
): LinkKey | null {
  if (recent.some((attempt) => attempt.email === email)) return LinkKey.EXPENSES_EMAIL_LATER;
  return recent.length >= count ? LinkKey.EXPENSES_EMAIL_SENDED : null;
}
