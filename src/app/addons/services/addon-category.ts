import { readPrice, sortByOrder } from '../../core/common/readers';
import { ServiceMarker } from '../../core/tables/addon';
import { AddonCategory } from '../../core/tables/addon-item';

interface Placed {
  readonly category?: AddonCategory;
  readonly productCharacteristics?: { readonly priority?: unknown };
}

/** A category as the bubbles over a list show it. */
export function toCategory(name?: string, type?: string, priority?: unknown): AddonCategory {
  return { name: name ?? '', type: type ?? '', priority: readPrice(priority) ?? 0 };
}

/** Category by category, each in its own order; what has no category comes last. */
export function orderByCategory<T extends Placed>(list: readonly T[]): T[] {
  const groups = new Map<string | undefined, T[]>();
  for (const item of list) {
    const type = item.category?.type;
    groups.set(type, [...(groups.get(type) ?? []), item]);
  }
  return sortByOrder([...groups.values()], ([{ category }]) => category?.priority).flatMap((group) =>
    sortByOrder(group, ({ productCharacteristics }) => productCharacteristics?.priority),
  );
}

/** The categories of what may be ordered, each once. */
export function getFilteredCategories(
  list: readonly (Placed & {
    readonly productCharacteristics?: { readonly isAllowedToActivate?: boolean };
  })[],
): AddonCategory[] {
  const categories = new Map<string, AddonCategory>();
  for (const { category, productCharacteristics } of list) {
    if (category && productCharacteristics?.isAllowedToActivate && !categories.has(category.type)) {
      categories.set(category.type, category);
    }
  }
  return [...categories.values()];
}

/** Finds an add-on by its code. Some are listed with a mark after the code. */
export function findByCode<T extends { readonly id: string }>(
  addons: readonly T[] = [],
  code: string | undefined,
): T | undefined {
  return addons.find(({ id }) => id === code || id === code + ServiceMarker.MIRROR_SUFFIX);
}
