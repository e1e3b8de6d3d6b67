import { RelatedPartyRole } from '../tables/related-party';

const roles: readonly (string | undefined)[] = Object.values(RelatedPartyRole);

/** The smaller, the higher the role of a corporate number; -2 for what is no role. */
export function getRoleIndex(role: string | undefined): number {
  return roles.indexOf(role) - 1;
}
