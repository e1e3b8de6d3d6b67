import type { IncomingMessage } from 'node:http';
import type { FastifyReply, FastifyRequest } from 'fastify';
import type { Journeys } from './journeys.ts';
import { Refusal, type Call, type Operation } from './operation.ts';
import { differences, type Fields } from './shape.ts';
import type { Operator } from './state/operator.ts';

/** Headers of every request. Only the token endpoint gets no language. */
const commonHeaders: Fields = {
  'x-app-version': /^\d+(\.\d+){3}$/,
  // these are empty if the phone has not told its model in time
  'x-device-source': 'text',
  'x-device-manufacture': 'text',
  'x-dev-mode': /\S/,
  'x-zuzududuri-app-source': /^application$/,
};
const appHeaders: Fields = { ...commonHeaders, authorization: /^Basic / };
const callHeaders: Fields = { ...commonHeaders, authorization: /^Bearer \S/, 'accept-language': /^(uk|en)$/ };

/** The profile of a request. It is a header, but for a few operations part of the address. */
export function profileOf(request: Pick<IncomingMessage, 'headers' | 'url'>): string | undefined {
  const header = request.headers['profile'];
  if (typeof header === 'string') return header.toLowerCase();
  return new URLSearchParams(request.url?.split('?')[1]).get('profile')?.toLowerCase();
}

/** What a request has too much, or lacks, compared with the contract. */
export function breachesOf(operation: Operation, request: FastifyRequest): string[] {
  const expected = { ...(operation.caller === 'app' ? appHeaders : callHeaders), ...operation.headers };
  const names = Object.keys(expected).map((name) => name.replace('?', ''));
  const headers = Object.fromEntries(names.map((name) => [name, request.headers[name]]));
  return [
    ...differences(headers, expected, 'headers'),
    ...profileBreaches(operation, request),
    ...contentTypeBreaches(operation, request),
    ...differences(request.query, { 'profile?': 'text', ...operation.query }, 'query'),
    ...(operation.body ? differences(request.body, operation.body, 'body') : []),
  ];
}

function profileBreaches({ profile, caller }: Operation, request: FastifyRequest): string[] {
  const sent = profileOf(request.raw);
  return profile || caller === 'app' || !sent ? [] : [`profile "${sent}" is unknown here`];
}

function contentTypeBreaches(operation: Operation, request: FastifyRequest): string[] {
  const sent = request.headers['content-type']?.split(';')[0];
  const expected = operation.contentType ?? 'application/json';
  return !operation.body || sent === expected ? [] : [`content type is ${sent}, not ${expected}`];
}

export function callFrom(
  request: FastifyRequest,
  reply: FastifyReply,
  operator: Operator,
  journeys: Journeys,
): Call {
  const token = operator.tokens.byAccess(bearerOf(request));
  const signedIn = <T>(person: T | undefined): T => {
    if (!person) throw new Refusal(401, 'invalid_token');
    return person;
  };
  return {
    query: request.query as Record<string, string>,
    params: request.params as Record<string, string>,
    body: request.body,
    language: request.headers['accept-language'] === 'en' ? 'en' : 'ua',
    profile: profileOf(request.raw) ?? '',
    token,
    get subscriber() {
      return signedIn(token?.subscriber);
    },
    get owner() {
      return signedIn(token?.owner);
    },
    app: request.headers.origin,
    origin: `${request.protocol}://${request.host}`,
    operator,
    address: pictureAddress(request),
    journey: journeys.of(request),
    setHeader: (name, value) => void reply.header(name, value),
  };
}

/** The address of the pictures. Its host needs a name, as the app loads none from an IP address. */
function pictureAddress({ host, protocol }: FastifyRequest): string {
  return `${protocol}://${host.replace(/^127\.0\.0\.1/, 'pictures.localhost')}`;
}

function bearerOf(request: Pick<FastifyRequest, 'headers'>): string {
  return request.headers.authorization?.replace(/^Bearer /, '') ?? '';
}
