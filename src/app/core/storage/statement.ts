export type SqlValue = string | number | null;

/** What the page asks the database's worker to run. */
export interface Statement {
  id: number;
  statement: string;
  values: readonly SqlValue[];
  /** Begins with a new file first. */
  isRenewal?: boolean;
}

export interface StatementReply {
  id: number;
  rows?: Record<string, unknown>[];
  failure?: { message: string; code?: number };
}

/** Makes deleted rows unreadable in the file: names and balances must not outlive a sign-out. */
export const ERASE = 'PRAGMA secure_delete = ON';
