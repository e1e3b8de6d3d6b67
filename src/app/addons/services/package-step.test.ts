/*
 * Runs `toPackageStep` against a clock fixed at minute 100, so that the limits of 2 and 15 minutes
 * can be read off the table.
 */
import { COMING_PACKAGE } from '../../diagnostics/services/package-state';
import { PpmInfo, PpmIssueId } from '../../diagnostics/tables/ppm';
import { toPackageStep } from './package-step';

describe('toPackageStep', () => {
  const minutes = (count: number) => count * 60_000;
  const now = minutes(100);

  // Without `at` no order is known and the elapsed time is infinite, hence `activate`. Minute 99
  // is 1 minute ago, so 1 of 2 is left; minute 90 is 10 ago, `late`; minute 80 is 20 ago, past the
  // 15.
  it.each([
    { id: PpmIssueId.PPM_AVAILABLE, isActive: true, step: null },
    { id: PpmIssueId.PPM_ACTIVATION_AVAILABLE, step: { step: 'activate' } },
    { id: PpmIssueId.PPM_ACTIVATION_AVAILABLE, at: 99, step: { step: 'wait', remaining: minutes(1) } },
    { id: PpmIssueId.PPM_ACTIVATION_AVAILABLE, at: 90, step: { step: 'late' } },
    { id: PpmIssueId.PPM_ACTIVATION_AVAILABLE, at: 80, step: { step: 'activate' } },
    { id: PpmIssueId.NEED_TOP_UP_BEFORE_MANUAL_ACTIVATION, cost: '55', step: { step: 'top-up', cost: 55 } },
    { id: PpmIssueId.MANUAL_ACTIVATION_IS_NOT_AVAILABLE, step: { step: 'night' } },
    { id: null, step: null },
  ])('with the package "$id", activated at minute $at of 100', ({ id, isActive, at, cost, step }) => {
    const info = { id, isActive: isActive ?? null, cost: cost ?? null } as PpmInfo;
    expect(toPackageStep(info, at === undefined ? null : minutes(at), now)).toEqual(step);
  });

  // Minute 99 alone would give `wait`. The constant itself has to be passed, as it is recognized
  // by identity and a copy would not be.
  it('neither orders nor counts down for the package that comes with another plan', () => {
    expect(toPackageStep(COMING_PACKAGE, minutes(99), now)).toBeNull();
  });
});
