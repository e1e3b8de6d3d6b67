import { Plan } from '../../core/account/plan';
import { parseMoment } from '../../core/common/dates';
import { readFlag } from '../../core/common/readers';

/** The state of the package before an order, to find out later whether it was renewed. */
export interface PackageUse {
  readonly isActive: boolean;
  /** When the package ends, in milliseconds; null if that is not known. */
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
