import { sortByOrder } from '../../core/common/readers';
import { AddonItem } from '../../core/tables/addon-item';

/** What changes comes first, in the order of the words for it; then what ends, the sooner the earlier. */
export function sortOwnAddons(addons: readonly AddonItem[]): AddonItem[] {
  const changes = [...new Set(addons.map(({ process }) => process?.toLowerCase()))].filter(Boolean).sort();
  const byEnd = sortByOrder(addons, ({ priorityByStatus = 0 }) => -priorityByStatus);
  return sortByOrder(byEnd, ({ process }) =>
    process ? changes.indexOf(process.toLowerCase()) : changes.length,
  );
}
