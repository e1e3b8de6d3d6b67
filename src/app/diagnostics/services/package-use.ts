import { Plan } from '../../core/account/plan';
import { parseMoment } from '../../core/common/dates';
import { readFlag } from '../../core/common/readers';

/** How the package stood when it was ordered; by this one tells later whether it was. */
export interface PackageUse {
  readonly isActive: boolean;
  /** Milliseconds; null where nobody knows. */
  readonly end: number | null;
}

export function toPackageUse(plan: Plan | null): PackageUse | undefined {
  if (!plan) return undefined;
  const end = parseMoment(String(plan['monthlyPackageEndDate'] ?? '')).getTime();
  return {
    isActive: readFlag(plan['monthlyPackageActive']),
    end: Number.isNaN(end) ? null : end,
  };
}

/** A package that was not in use before, or ends later now, was paid anew; null when that cannot be told. */
export function isRenewed(before: PackageUse | undefined, now: PackageUse | undefined): boolean | null {
  if (!now) return null;
  if (!now.isActive) return false;
  if (!before) return null;
  if (!before.isActive) return true;
  return before.end === null || now.end === null ? null : now.end > before.end;
}
