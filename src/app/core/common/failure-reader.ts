import { readJson } from '../storage/read-json';

/** What can be known of a failed call. */
export interface Failure {
  /** The HTTP status; 0 when the failure has none. */
  readonly status: number;
  /** The key under which the operator keeps a text for it, or nothing. */
  readonly errorKey: string;
  /** The server's own words, or nothing; an error page counts as nothing. */
  readonly text: string;
  /** The other fields that the server answered with. */
  readonly body: Readonly<Record<string, unknown>>;
}

/** Reads any failure, whatever was thrown and whatever the server answered. Never throws itself. */
export function readFailure(failure: unknown): Failure {
  const { status, error } = toRecord(failure);
  const body = toRecord(typeof error === 'string' ? readJson(error) : error);
  const plainText = typeof error === 'string' && !/^\s*[<{[]/.test(error) ? error : '';
  return {
    status: typeof status === 'number' ? status : 0,
    errorKey: firstText(body['errorKey'], body['error']),
    text: firstText(body['error_description'], body['message'], plainText),
    body,
  };
}

/** Nothing has left the phone, for want of a connection. */
export function isOffline(failure: unknown): boolean {
  return toRecord(failure)['isUnsent'] === true && readFailure(failure).status <= 0;
}

function toRecord(value: unknown): Record<string, unknown> {
  return typeof value === 'object' && value !== null ? { ...value } : {};
}

function firstText(...values: unknown[]): string {
  return values.find((value): value is string => typeof value === 'string' && value !== '') ?? '';
}
