/*
 * Checks which issue, cost and activity flag toPpmInfo derives from a plan, a balance and a
 * reserve. Each case passes a plan fragment to one helper, which adds a price of 150 and a wording
 * stub. The stub returns the issue id as name and a text with tokens as link, so an expected
 * message shows what was filled in.
 */
import { Plan } from '../../core/account/plan';
import { HOUR_MS } from '../../core/common/times';
import { PpmIssueId } from '../tables/ppm';
import { COMING_PACKAGE, PackageFacts, toPpmInfo } from './package-state';

describe('toPpmInfo', () => {
  // The end is counted from the current clock, so the hours choose the branch: below 48 gives the
  // 1-day issue, below 72 the 2-day one, and 80 no warning.
  const active = (hours: number): Partial<Plan> => ({
    monthlyPackageActive: 'true',
    monthlyPackageEndDate: new Date(Date.now() + hours * HOUR_MS).toISOString(),
  });
  const available = { monthlyPackageActive: 'false', monthlyPackageAvailable: true };
  const state = (
    plan: Partial<Plan>,
    balance: number,
    reserve = 0,
    more?: Pick<PackageFacts, 'yearOfServiceEnd' | 'isYearUnknown' | 'isPlanChanging'>,
  ) =>
    toPpmInfo(
      { plan: { paymentSchema: 'PRP', recurrentCost: 150, ...plan }, balance, reserve, ...more },
      (id) => ({ name: id, link: links[id] ?? 'COST_TOKEN PRICE_ACT_TOKEN' }),
    );
  const links: Readonly<Partial<Record<PpmIssueId, string>>> = {
    [PpmIssueId.PPM_AVAILABLE]: 'until DATE_TOKEN',
    [PpmIssueId.GBA_AVAILABLE]: 'until DATE_TP_TOKEN, DATE_GBA_TOKEN',
  };

  // At a price of 150, a balance of 100.5 leaves 49.5, rounded up to 50; a reserve of 5 makes it
  // 55, but adds nothing when no money is short.
  it.each([
    ['short of money', available, 100.5, 0, PpmIssueId.NEED_TOP_UP_BEFORE_MANUAL_ACTIVATION, '50', null],
    ['with a reserve', available, 100.5, 5, PpmIssueId.NEED_TOP_UP_BEFORE_MANUAL_ACTIVATION, '55', null],
    ['in debt', available, -20, 0, PpmIssueId.NEED_TOP_UP_BEFORE_MANUAL_ACTIVATION, '170', null],
    ['with enough', available, 150, 5, PpmIssueId.PPM_ACTIVATION_AVAILABLE, null, null],
    ['tomorrow', active(30), 130, 0, PpmIssueId.NEED_TOP_UP_BEFORE_AUTO_ACTIVATION_1_DAY, '20', false],
    ['in two days', active(60), 130, 0, PpmIssueId.NEED_TOP_UP_BEFORE_AUTO_ACTIVATION_2_DAYS, '20', false],
    [
      'tomorrow, paid for',
      active(30),
      150,
      0,
      PpmIssueId.NEED_TOP_UP_BEFORE_AUTO_ACTIVATION_1_DAY,
      '0',
      true,
    ],
    ['far from its end', active(80), 0, 0, PpmIssueId.PPM_AVAILABLE, null, true],
    ['not to be had', {}, 500, 0, PpmIssueId.MANUAL_ACTIVATION_IS_NOT_AVAILABLE, null, null],
    ['of a contract', { paymentSchema: 'POP' as const }, 0, 0, null, null, null],
  ])('knows a package %s', (_, plan, balance, reserve, id, cost, isActive) => {
    expect(state(plan, balance, reserve)).toMatchObject({ id, cost, isActive });
  });

  // Without the package end the whole text is dropped, even if the end of the year is known.
  it.each([
    ['2030-04-19T23:59:59+03:00', undefined, 'until 19.04.2030'],
    ['2030-04-19T23:59:59+03:00', '2031-01-31T23:59:59+02:00', 'until 19.04.2030, 31.01.2031'],
    // the operator sends no end
    [undefined, undefined, ''],
    [undefined, '2031-01-31T23:59:59+02:00', ''],
  ])(
    'names the days of Kyiv wherever the phone is: package until %s, year until %s',
    (monthlyPackageEndDate, yearOfServiceEnd, message) => {
      // 23:59:59+03:00 is already 05:59:59 on 20 April in Tokyo, so formatting in the device's
      // zone would name the wrong day.
      vi.stubEnv('TZ', 'Asia/Tokyo');
      const plan = { monthlyPackageActive: 'true', monthlyPackageEndDate };
      expect(state(plan, 150, 0, { yearOfServiceEnd }).message).toBe(message);
      vi.unstubAllEnvs();
    },
  );

  it('a year of service counts before all warnings', () => {
    expect(state(active(30), 0, 0, { yearOfServiceEnd: '2030-01-01' })).toMatchObject({
      id: PpmIssueId.GBA_AVAILABLE,
      isActive: true,
    });
  });

  it.each([available, active(30)])(
    'says nothing of the old package while another plan brings a new one',
    (plan) => {
      // Identity matters: PpmService compares with this very object to withdraw old issues, which
      // an equal copy would not trigger.
      expect(state(plan, 500, 0, { isPlanChanging: true })).toBe(COMING_PACKAGE);
    },
  );

  it('asks nobody for money who may have paid for a year', () => {
    expect(state(active(30), 0, 0, { isYearUnknown: true })).toMatchObject({
      id: PpmIssueId.PPM_AVAILABLE,
      action: null,
    });
  });
});
