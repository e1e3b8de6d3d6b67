/** One call to the middleware, as a service describes it. */
export interface MwRequest {
  /** The full address, with whatever query the caller builds itself. */
  url: string;
  /** Query values of GET and DELETE; the JSON body of PUT. */
  params?: Readonly<Record<string, unknown>>;
  headers: Readonly<Record<string, string>>;
  /** The JSON body of POST and PATCH. */
  body?: unknown;
  /** Acts for the number that signed in, with its token and its cached rows. */
  isParentRequest?: boolean;
  /** Acts for this other number, however it is written. */
  phone?: string;
  /** Is sent even before anyone has signed in. */
  isForceMode?: boolean;
  /** The call finds out whether the app may be used, so it does not wait for that answer itself. */
  isForAdmission?: boolean;
  /**
   * The call leaves before it is known whether the app may be used. If it is refused, the session does not
   * end.
   */
  isEarly?: boolean;
  /** Sends the remote setting in the header "X-Dev-Mode". */
  xDevMode?: boolean;
}

/** How long an answer may be reused. Times are minutes. */
export interface MwCacheOptions {
  /** The row's name below the number: the operation's profile, with qualifiers after a dot. */
  key?: string;
  /** How long the stored answer counts as fresh; 0 asks anew. */
  expired?: number;
  /** How long it may stand in for a failed call; with it a failed call is repeated once. */
  ttl?: number;
  /** An answer without a body means that there is none of this. For all other calls it is a failure. */
  canBeEmpty?: true;
}

/** What a failed call ends with. */
export interface MwFailure {
  /** The HTTP status; negative when there was no answer at all. */
  status: number;
  /** The text that the server answered with. */
  error?: string;
  /** "TimeoutError" when the server took too long. */
  name?: string;
  /** Nothing has left the phone: there is no connection, or no token. */
  isUnsent?: true;
  /** The answer had no body. */
  isEmpty?: true;
}
