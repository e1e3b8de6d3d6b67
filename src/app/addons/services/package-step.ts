import { MINUTE_MS } from '../../core/common/times';
import { COMING_PACKAGE } from '../../diagnostics/services/package-state';
import { PpmInfo, PpmIssueId } from '../../diagnostics/tables/ppm';

/** Milliseconds between the activation of the package and the time when an add-on can be ordered. */
export const PACKAGE_TIME = 2 * MINUTE_MS;
const LATE_TIME = 15 * MINUTE_MS;

/** What the monthly package needs, before an add-on can be ordered that works only with it. */
export type PackageStep =
  | { readonly step: 'activate' }
  | { readonly step: 'top-up'; readonly cost: number }
  /** The package was activated just now. `remaining` is in milliseconds, until it is worth to look again. */
  | { readonly step: 'wait'; readonly remaining: number }
  /** The activation takes longer than usual. */
  | { readonly step: 'late' }
  /** The package comes back by itself at night. */
  | { readonly step: 'night' };

/** `activatedAt` is when the package was ordered. Null if the add-on can be ordered. */
export function toPackageStep(
  info: PpmInfo,
  activatedAt: number | null,
  now = Date.now(),
): PackageStep | null {
  const { id, cost, isActive } = info;
  // the page itself tells that the package will come with another plan
  if (isActive || info === COMING_PACKAGE) return null;
  const elapsed = now - (activatedAt ?? -Infinity);
  if (elapsed < PACKAGE_TIME) return { step: 'wait', remaining: PACKAGE_TIME - elapsed };
  switch (id) {
    case PpmIssueId.PPM_ACTIVATION_AVAILABLE:
      return { step: elapsed < LATE_TIME ? 'late' : 'activate' };
    case PpmIssueId.NEED_TOP_UP_BEFORE_MANUAL_ACTIVATION:
      return { step: 'top-up', cost: Number(cost) || 0 };
    case PpmIssueId.MANUAL_ACTIVATION_IS_NOT_AVAILABLE:
      return { step: 'night' };
    default:
      return null;
  }
}
