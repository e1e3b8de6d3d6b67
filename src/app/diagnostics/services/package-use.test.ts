/*
 * Checks how isRenewed compares the package state before an order with the present one, with null
 * for what cannot be decided.
 */
import { PackageUse, isRenewed } from './package-use';

const from = (isActive: boolean, end: number | null = null): PackageUse => ({ isActive, end });

// A bare from(true) has a null end, so two active states cannot be compared and the result is
// null.
it.each<[what: string, before: PackageUse | undefined, now: PackageUse | undefined, isPaid: boolean | null]>([
  ['was not in use before', from(false), from(true), true],
  ['ends later than before', from(true, 1), from(true, 2), true],
  ['ends when it did before', from(true, 1), from(true, 1), false],
  ['is not in use', undefined, from(false), false],
  ['is in use, and maybe was before', undefined, from(true, 1), null],
  ['is in use until nobody knows when', from(true), from(true, 2), null],
  ['cannot be read', from(false), undefined, null],
])('a package that %s', (_what, before, now, isPaid) => {
  expect(isRenewed(before, now)).toBe(isPaid);
});
