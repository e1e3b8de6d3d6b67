/** One cached row. */
export interface DbEntry<T = unknown> {
  data: T;
  /** The instant until which the row is fresh, as a date-time text. */
  expireTime: string;
  /** The instant in milliseconds until which the row may stand in for a failed call. */
  ttl?: number;
  /** The interface language when the row was written. */
  language: string;
}

export interface DbRow {
  key: string;
  value: DbEntry | null;
}
