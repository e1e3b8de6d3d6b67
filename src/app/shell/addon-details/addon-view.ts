import { ServiceState } from '../../core/tables/addon';
import { RkBadgeType } from '../../kit/button/rk-badge-type';

/** The fields of an add-on that its page and its card show. */
export interface AddonView {
  readonly name?: string;
  readonly category?: { readonly type?: string };
  /** Translation keys: of a badge, and of the change that is under way. */
  readonly label?: string | false;
  readonly process?: string;
  /** When the add-on ends, in words. */
  readonly endDate?: string;
  /** The button offers to go on with an order that was begun earlier. */
  readonly continue?: boolean;
  readonly isExpiredSoon?: boolean;
  readonly productCharacteristics?: { readonly imageUrl?: string };
}

/** A part of what is written of an add-on, which was opened or closed. */
export interface ToldDescription {
  readonly title: string;
  readonly isOpen: boolean;
}

/** Apps and subscriptions to contents are drawn in their own way. */
export function isContentService(addon: Pick<AddonView, 'category'> | null | undefined): boolean {
  return addon?.category?.type?.toLowerCase() === ServiceState.CONTENT;
}

export function addonBadgeType(addon: AddonView | null | undefined): RkBadgeType | undefined {
  if (!addon) return undefined;
  if (addon.continue || addon.isExpiredSoon || addon.label) return RkBadgeType.NEUTRAL;
  return addon.process ? RkBadgeType.ACCENT : RkBadgeType.POSITIVE;
}
