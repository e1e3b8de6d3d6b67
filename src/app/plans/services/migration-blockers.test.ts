/*
 * Checks the date arithmetic behind the billing and age blockers with tables of settings and days.
 * The moment is passed in as an argument, so no fake clock is needed.
 */
import { afterBilling, isBillingDay, isTooNew, readBillingPeriod } from './migration-blockers';

/**
 * Without a zone the text is read as local time, which getDate and setDate also use.
 */
const at = (text: string) => new Date(`${text}T14:30:00`);

describe('the way to a contract', () => {
  it.each([
    ['1,2,3,-5', '2027-01-02', true, '2027-01-04'],
    ['1,2,3,-5', '2027-01-04', false, ''],
    ['1,2,3,-5', '2027-01-31', true, '2027-02-04'],
    ['1,2,3,-5', '2027-02-23', false, ''],
    ['1,2,3,-5', '2027-02-24', true, '2027-03-04'],
    ['5', '2027-12-31', true, '2028-01-01'],
    // a month whose end is open
    ['1,2,3,0', '2027-01-03', true, '2027-01-04'],
    ['1,2,3,0', '2027-01-31', false, ''],
    ['', '2027-01-31', false, ''],
  ])('with the billing days "%s" on %s is closed: %s; open again on %s', (setting, today, isClosed, next) => {
    const period = readBillingPeriod(setting);
    expect(isBillingDay(period, at(today))).toBe(isClosed);
    if (next) expect(afterBilling(period, at(today))).toEqual(at(next));
  });

  // From midnight on 1 January to noon on the 31st is 30.5 days, floored to 30 and still too new;
  // one day more gives 31.
  it.each([
    ['2027-01-01', 30, true],
    ['2026-12-31', 30, false],
    [undefined, 30, false],
    ['2027-01-01', undefined, false],
  ])('for a number in use since %s that needs %s days is too long yet: %s', (since, days, isNew) => {
    expect(isTooNew(since && `${since}T00:00:00Z`, days, Date.parse('2027-01-31T12:00:00Z'))).toBe(isNew);
  });
});
