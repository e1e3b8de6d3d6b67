import { AutoPaymentParam, AutoPaymentRule, AutoPaymentStatus } from '../../../payments/tables/auto-payment';

export interface AllowedActions {
  readonly change: boolean;
  readonly resend: boolean;
  readonly delete: boolean;
}

const CHANGEABLE: readonly (AutoPaymentStatus | undefined)[] = [
  AutoPaymentStatus.ACTIVE,
  AutoPaymentStatus.NO_SAVED_CARD,
];

/**
 * A rule that others have set up can be removed by whoever it tops up, and changed only for numbers on the
 * account.
 */
export function toAllowedActions(
  { portalAccount }: AutoPaymentParam,
  { changeStatus, status }: AutoPaymentRule,
  { isActiveNumber, isOnAccount }: { isActiveNumber: boolean; isOnAccount: boolean },
): AllowedActions {
  const isAllowed = portalAccount?.isOwner === true || isActiveNumber;
  return {
    change: isAllowed && isOnAccount && CHANGEABLE.includes(changeStatus),
    resend: isAllowed && isOnAccount && status === AutoPaymentStatus.INACTIVE,
    delete: isAllowed,
  };
}
