import { AccessLevel, UserRole } from '../../auth/tables/role';
import { getRoleIndex } from '../../core/account/role-index';
import { RelatedPartyRole } from '../../core/tables/related-party';

interface Roles {
  /** The role of the subscriber who has signed in. */
  readonly owner: string | undefined;
  readonly number: UserRole | null | undefined;
  readonly isOwn: boolean;
  readonly isPersonalAccount: boolean;
}

/** The order of the role "Holding Administrator", which cannot be changed in the app. */
const HOLDING_ORDER = 6;

/** What the owner can do about the role of a number: change it, call the contact centre or write to it. */
export function roleDrawerType({ owner, number, isOwn, isPersonalAccount }: Roles): AccessLevel {
  const rank = getRoleIndex(owner);
  if (isOwn && rank > getRoleIndex(RelatedPartyRole.PA_ADMINISTRATOR)) return AccessLevel.NO_ACCESS;
  const isChangeable = isPersonalAccount && !isOwn && Number(number?.order) !== HOLDING_ORDER;
  return isChangeable && rank <= getRoleIndex(number?.role) ? AccessLevel.CHANGE : AccessLevel.CALL;
}
