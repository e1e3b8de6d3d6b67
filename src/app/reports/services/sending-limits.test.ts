/*
 * Runs one table of earlier sendings through both refusals. Each row gives the minutes since each
 * address was sent to, then the answers expected for a report and for a bill. The faked clock
 * keeps ages exact, so ten minutes still counts and eleven does not.
 */
import { LinkKey } from '../../core/tables/link-key';
import { RESEND_DELAY, refuseBill, refuseReport } from './sending-limits';

const {
  EXPENSES_EMAIL_ALREADY_SENDED: ONCE,
  EXPENSES_EMAIL_LATER: LATER,
  EXPENSES_EMAIL_SENDED: MANY,
} = LinkKey;
const limits = { count: 2, minutes: 10 };

describe('who sends documents again and again', () => {
  beforeEach(() => vi.useFakeTimers({ toFake: ['Date'] }));
  afterEach(() => vi.useRealTimers());

  // `expired` lies RESEND_DELAY after the sending: `own: 3` gives a time one minute ago.
  const sent = (minutesAgo: Record<string, number>) =>
    Object.entries(minutesAgo).map(([email, minutes]) => ({
      email,
      expired: Date.now() - minutes * 60_000 + RESEND_DELAY,
      ...{ period: '', phoneNumber: '', docType: '', accountNumber: '', date: '' },
    }));

  it.each<[string, Record<string, number>, LinkKey | null, LinkKey | null]>([
    ['nothing before', {}, null, null],
    ['the same address a minute ago', { own: 1 }, LATER, LATER],
    ['the same address three minutes ago', { own: 3 }, ONCE, null],
    ['two others a minute ago', { one: 1, two: 1 }, MANY, MANY],
    ['two others, the first ten minutes ago', { one: 10, two: 1 }, MANY, null],
    ['two others, the first eleven minutes ago', { one: 11, two: 1 }, null, null],
  ])('%s', (_, minutesAgo, report, bill) => {
    const attempts = sent(minutesAgo);
    expect(refuseReport(attempts, 'own', limits)).toBe(report);
    // The bill rule expects unexpired attempts. With `{ one: 10, two: 1 }` one remains, below the
    // count of 2.
    const recent = attempts.filter(({ expired }) => expired > Date.now());
    expect(refuseBill(recent, 'own', limits)).toBe(bill);
  });
});
