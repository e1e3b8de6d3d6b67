import { MINUTE_MS } from '../../core/common/times';
import { COMING_PACKAGE } from '../../diagnostics/services/package-state';
import { PpmInfo, PpmIssueId } from '../../diagnostics/tables/ppm';

/** An add-on can follow the package this long after it was activated. */
export const PACKAGE_TIME = 2 * MINUTE_MS;
const LATE_TIME = 15 * MINUTE_MS;

/** What has to happen before an add-on can be ordered that works only with the monthly package. */
export type PackageStep =
  | { readonly step: 'activate' }
  | { readonly step: 'top-up'; readonly cost: number }
  /** It was activated just now; milliseconds until the next look. */
  | { readonly step: 'wait'; readonly remaining: number }
  /** It takes longer than usual. */
  | { readonly step: 'late' }
  /** It comes back by itself at night. */
  | { readonly step: 'night' };

/** `activatedAt` is when the subscriber has ordered the package; null when nothing stands in the way. */
export function toPackageStep(
  info: PpmInfo,
  activatedAt: number | null,
  now = Date.now(),
): PackageStep | null {
  const { id, cost, isActive } = info;
  // of one that comes with another plan the page tells by itself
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
