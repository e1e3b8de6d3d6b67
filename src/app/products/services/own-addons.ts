import { sortByOrder } from '../../core/common/readers';
import { AddonItem } from '../../core/tables/addon-item';

/** Sorts add-ons that are being changed to the front, and the others by their end, the earliest first. */
export function sortOwnAddons(addons: readonly AddonItem[]): AddonItem[] {
  const changes = [...new Set(addons.map(({ process }) => process?.toLowerCase()))].filter(Boolean).sort();
  const byEnd = sortByOrder(addons, ({ priorityByStatus = 0 }) => -priorityByStatus);
  return sortByOrder(byEnd, ({ process }) =>
    process ? changes.indexOf(process.toLowerCase()) : changes.length,
  );
}
