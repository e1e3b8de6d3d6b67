/*
 * Builds a Fastify server that answers an app's requests from one `Operator` and one `Journeys`,
 * which its routes share, so that a change made by one request shows in later ones. Each operation
 * becomes a route, and all of these run through one function: count, contract check, planned
 * trouble, permissions, then the operation's own answer. Refusals are thrown at any of these steps
 * and become JSON in one error handler. Breaches of the contract are also kept in the journey of
 * the request, where they outlast the answer.
 */
import type { IncomingMessage } from 'node:http';
import { setTimeout as wait } from 'node:timers/promises';
import Fastify, { type FastifyInstance, type FastifyReply, type FastifyRequest } from 'fastify';
import { supportCentre } from './chat/support-centre.ts';
import { breachesOf, callFrom, profileOf } from './contract.ts';
import { picture } from './content/pictures.ts';
import { identityPages } from './identity-pages.ts';
import { Journeys, lagOf, meetTrouble } from './journeys.ts';
import { jsonPatch, PlainRefusal, Refusal, type Call, type Operation } from './operation.ts';
import { operations } from './operations/operations.ts';
import { Operator } from './state/operator.ts';
import { international } from './state/subscriber.ts';
import { paymentProvider } from './payment-provider.ts';
import { testControl } from './test-control.ts';
import { otherSites, withOtherSites } from './web-page.ts';

export interface MiddlewareOptions {
  /** Milliseconds before each answer, as on a real network. */
  readonly delay?: number;
}

/** A small server that stands in for the operator's middleware, to use and test the app without it. */
export function createMiddleware({ delay = 0 }: MiddlewareOptions = {}): FastifyInstance {
  const operator = new Operator();
  const journeys = new Journeys();
  // Closing the server drops open connections too. A body may have 20 × 1024 × 1024 = 20,971,520
  // bytes, and a named part of a path 500 characters.
  const server = Fastify({
    forceCloseConnections: true,
    bodyLimit: 20 * 1024 * 1024,
    routerOptions: { maxParamLength: 500, constraints: { profile: profileStrategy } },
  });

  readForms(server);
  openToEveryOrigin(server);
  testControl(server, operator, journeys);
  paymentProvider(server, operator);
  otherSites(server);
  identityPages(server, operator);
  showPictures(server);
  supportCentre(server, journeys);
  for (const operation of operations) {
    const { profile } = operation;
    server.route({
      method: operation.method,
      url: operation.path,
      ...(profile && { constraints: { profile } }),
      handler: (request, reply) => answer(operation, request, reply),
    });
  }

  server.setNotFoundHandler((request, reply) => {
    // A known path with an unknown profile can end here as well, so the message names the profile
    // too.
    const asked = `${request.method} ${pathOf(request)}`;
    const breach = `${asked} with profile "${profileOf(request.raw) ?? ''}" is no operation`;
    note(breach, request);
    return reply.code(404).send({ error: 'not_found', error_description: breach });
  });

  server.setErrorHandler((error, request, reply) => {
    if (error instanceof Refusal) {
      // operations about tokens name their errors in another field than all others
      const isPlain =
        error instanceof PlainRefusal || error.status === 401 || request.url.startsWith('/uaa/');
      const field = isPlain ? 'error' : 'errorKey';
      const { key, message, params } = error;
      return reply.code(error.status).send({ [field]: key, error_description: message, message, params });
    }
    // Anything but a `Refusal` is unexpected: its details go to the console, and the app gets only
    // a general 500.
    console.error(`${request.method} ${pathOf(request)}`, error);
    return reply.code(500).send({ error: 'server_error' });
  });

  return server;

  async function answer(operation: Operation, request: FastifyRequest, reply: FastifyReply) {
    const call = callFrom(request, reply, operator, journeys);
    const { journey, profile } = call;
    const name = [operation.method, operation.path, operation.profile].filter(Boolean).join(' ');
    // Counted before any check, so refused and troubled requests are in the number too.
    journey.counts[name] = (journey.counts[name] ?? 0) + 1;

    const breaches = breachesOf(operation, request);
    for (const breach of breaches) note(`${name}: ${breach}`, request);
    // Thrown only after all breaches are noted, so a single 400 lists them together.
    if (breaches.length) throw new Refusal(400, 'contract', breaches.join('; '));

    // A request that breaks the contract never gets here and so uses up no trouble.
    const trouble = meetTrouble(journey, { method: request.method, path: pathOf(request), profile });
    // `??` passes over missing values but not zero: with a trouble's delay of 0, a journey's of
    // 200 and a server's of 50, the wait is 0.
    await wait(trouble?.delay ?? journey.delay ?? delay);
    // Hijacking tells Fastify that it must not reply itself, so the request stays open. A trouble
    // with neither silence nor a status only delays, and the normal answer follows.
    if (trouble?.isSilent) return reply.hijack();
    if (trouble?.status) return reply.code(trouble.status).send(trouble.body ?? '');

    // Even `anyone` needs a valid token. Whether somebody has signed in with it shows only when
    // `subscriber` or `owner` is read, as these getters throw their own 401.
    if (operation.caller !== 'app' && !call.token) throw new Refusal(401, 'invalid_token');
    if (operation.caller === 'owner' && call.subscriber !== call.owner) {
      note(`${name}: asked with the token of a linked number`, request);
      throw new Refusal(403, 'error.accessDenied');
    }
    const { id } = call.params;
    // The owner is read only if the path has an id, so that other requests do not need a sign-in
    // here.
    if (id && id !== international(call.owner.number)) throw new Refusal(403, 'error.accessDenied');
    const body = await operation.answer(asKnown(call, lagOf(journey, operation)));
    // A missing body becomes an empty answer and a string goes out as it is. `null` counts as an
    // object and takes the JSON way below.
    if (typeof body !== 'object') return reply.send(body ?? '');
    return reply.type('application/json').send(withOtherSites(JSON.stringify(body), call.origin));
  }

  /** For an answer that is out of date: the subscriber as he was this many seconds ago. */
  function asKnown(call: Call, lag: number): Call {
    // The spread reads the getters of the call and fixes their values. Without a lag the call is
    // passed on untouched, and they stay lazy.
    return lag ? { ...call, subscriber: operator.books.was(call.subscriber, lag) } : call;
  }

  function note(breach: string, request: FastifyRequest): void {
    journeys.of(request).breaches.push(breach);
    console.error(`✗ not in the contract: ${breach}`);
  }
}

/**
 * Lets several routes share a method and path. Profiles are compared in small letters on both
 * sides, so `SERVICES` and `services` reach the same handler. As a match is not compulsory, a
 * route without a profile still takes requests that carry one.
 */
const profileStrategy = {
  name: 'profile',
  mustMatchWhenDerived: false,
  validate: () => {},
  deriveConstraint: (request: IncomingMessage) => profileOf(request) ?? '',
  storage: () => {
    const handlers = new Map<unknown, never>();
    return {
      get: (profile: unknown) => handlers.get(lowerCase(profile)) ?? null,
      set: (profile: unknown, handler: never) => void handlers.set(lowerCase(profile), handler),
    };
  },
};

function lowerCase(profile: unknown): string {
  return String(profile).toLowerCase();
}

function pathOf(request: FastifyRequest): string {
  return request.url.split('?')[0];
}

function readForms(server: FastifyInstance): void {
  const text = { parseAs: 'string' } as const;
  // If a field comes twice, the last one wins: `a=1&a=2` gives `{ a: '2' }`.
  const readForm = async (_: FastifyRequest, form: string) => Object.fromEntries(new URLSearchParams(form));
  // An empty body counts as no body; `JSON.parse` would throw on it.
  const readJson = async (_: FastifyRequest, json: string) => (json ? JSON.parse(json) : undefined);
  server.addContentTypeParser('application/x-www-form-urlencoded', text, readForm);
  server.addContentTypeParser(['application/json', jsonPatch], text, readJson);
}

/** Serves the pictures in the answers. They are requested without the app's headers. */
function showPictures(server: FastifyInstance): void {
  server.get<{ Params: { file: string } }>('/pictures/:file', async ({ params }, reply) => {
    const svg = picture(params.file);
    if (!svg) return reply.code(404).send();
    // Browsers may keep a picture for 86400 seconds, which is one day.
    return reply.headers({ 'content-type': 'image/svg+xml', 'cache-control': 'max-age=86400' }).send(svg);
  });
}

function openToEveryOrigin(server: FastifyInstance): void {
  server.addHook('onRequest', async (request, reply) => {
    reply.headers({
      // the support chat uses cookies, which browsers allow only if the origin is named
      'access-control-allow-origin': request.headers.origin ?? '*',
      'access-control-allow-credentials': 'true',
      'access-control-expose-headers': 'x-total-count, link',
    });
    // Preflight requests are answered within the hook, so they reach no operation and are neither
    // counted nor checked against the contract.
    if (request.method !== 'OPTIONS') return;
    reply.headers({
      'access-control-allow-methods': 'GET, POST, PUT, PATCH, DELETE',
      'access-control-allow-headers': request.headers['access-control-request-headers'] ?? '*',
      'access-control-max-age': '600',
    });
    return reply.code(204).send();
  });
}
