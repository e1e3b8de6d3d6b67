/** What the subscriber can do about the role of a number. */
export enum AccessLevel {
  /** Ask the operator for one by e-mail. */
  NO_ACCESS,
  /** Call the contact centre. */
  CALL,
  /** Change it at once. */
  CHANGE,
}

/** A role that a number can have. */
export interface RoleEntry {
  readonly id: string;
  /** A `RelatedPartyRole`. */
  readonly role: string;
  readonly name: string;
  readonly description: string;
  /** The higher the role, the higher its order. */
  readonly order: number;
}

/** The role that a number has. */
export interface UserRole {
  readonly id: string;
  readonly role: string;
  readonly name?: string;
  readonly description?: string;
  readonly order?: string;
}

/** Which roles the drawer lists, and what it lets the subscriber do with them. */
export interface RoleDrawerParams {
  readonly type?: AccessLevel;
  /** Marked until another one is picked. */
  readonly currentRole?: UserRole;
  /** With it, all but the `sliceCount` highest roles are listed; else only those. No count lists all. */
  readonly sliceFromStart?: boolean;
  readonly sliceCount?: number;
  readonly selectable?: boolean;
  /** Translation keys; a button without a text is not shown. */
  readonly submitBtnText?: string;
  readonly cancelBtnText?: string;
  /** Where the number stands in the list of its account; comes back with the chosen role. */
  readonly offset?: number;
}

export interface ChosenRole extends RoleEntry {
  readonly offset?: number;
}
