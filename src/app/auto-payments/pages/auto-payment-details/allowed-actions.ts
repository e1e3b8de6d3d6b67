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

/** What others have set up can be undone by whoever is topped up, and changed for the numbers of the account only. */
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
