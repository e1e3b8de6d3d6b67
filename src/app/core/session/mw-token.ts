/** A stored access token. Its times are instants in milliseconds. */
export interface MwToken {
  access_token?: string;
  token_type?: string;
  refresh_token?: string;
  expires_in?: number;
  refresh_token_expires_in?: number;
  /** When it was stored. */
  stored_at?: number;
  /** Contains the number that the token belongs to. */
  user_key?: string;
  data?: { role?: string };
}

/** The record that a request for an SMS code answered with. */
export interface OtpRecord {
  id?: string | number;
  [field: string]: unknown;
}
