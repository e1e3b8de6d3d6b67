/** What the subscriber can do about the role of a number. */
export enum AccessLevel {
  /** The subscriber can ask the operator for a role by e-mail. */
  NO_ACCESS,
  /** The subscriber can call the contact centre. */
  CALL,
  /** The subscriber can change the role at once. */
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
  /** The role that is marked until another one is picked. */
  readonly currentRole?: UserRole;
  /** If true, the `sliceCount` highest roles are left out; else only those are listed. */
  readonly sliceFromStart?: boolean;
  readonly sliceCount?: number;
  readonly selectable?: boolean;
  /** Translation keys; a button without a text is not shown. */
  readonly submitBtnText?: string;
  readonly cancelBtnText?: string;
  /** The position of the number in the list of its account. It is returned with the chosen role. */
  readonly offset?: number;
}

export interface ChosenRole extends RoleEntry {
  readonly offset?: number;
}
