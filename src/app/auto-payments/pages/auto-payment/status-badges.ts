import { RkBadgeType } from '../../../kit/button/rk-badge-type';
import { AutoPaymentStatus } from '../../../payments/tables/auto-payment';

interface StatusBadge {
  readonly type: RkBadgeType;
  /** A translation key. */
  readonly text: string;
}

const inactive: StatusBadge = { type: RkBadgeType.PRIMARY, text: 'auto-payment.badge.inactive' };

/** How a rule is doing; who is not listed has no badge. */
export const AutoPaymentStatusBadges: Readonly<Partial<Record<AutoPaymentStatus, StatusBadge>>> = {
  [AutoPaymentStatus.ACTIVATION]: { type: RkBadgeType.ACCENT, text: 'auto-payment.badge.activation' },
  [AutoPaymentStatus.INACTIVE]: inactive,
  [AutoPaymentStatus.ACTIVE]: { type: RkBadgeType.POSITIVE, text: 'auto-payment.badge.active' },
  [AutoPaymentStatus.NO_SAVED_CARD]: inactive,
};
