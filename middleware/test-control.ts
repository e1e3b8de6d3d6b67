import type { FastifyInstance } from 'fastify';
import type { Journey, Journeys, Trouble } from './journeys.ts';
import type { Operator } from './state/operator.ts';
import { national, type Subscriber } from './state/subscriber.ts';

type Changes = Partial<Omit<Journey, 'name' | 'breaches' | 'counts' | 'troubles'>>;

/**
 * What only tests ask, under a path of its own. They name their journey in the header "x-journey";
 * the app's requests of that journey carry the same header.
 */
export function testControl(
  server: FastifyInstance,
  { subscribers, codes, events, payments, tokens }: Operator,
  journeys: Journeys,
) {
  /** The last code that was sent to a number or an address. */
  server.get<{ Querystring: { receiver: string } }>('/stand-in/code', async ({ query }, reply) => {
    const code = codes.lastFor(query.receiver);
    return code ? { code } : reply.code(404).send({ error: 'no code was sent there' });
  });

  /** Somebody whom no other journey knows. */
  server.post<{ Body?: Partial<Subscriber> }>('/stand-in/subscribers', async ({ body }) =>
    subscribers.add(body ?? {}),
  );

  server.get<{ Params: { number: string } }>('/stand-in/subscribers/:number', async ({ params }) =>
    subscribers.find(params.number),
  );

  server.patch<{ Params: { number: string }; Body: Partial<Subscriber> }>(
    '/stand-in/subscribers/:number',
    async ({ params, body }) => Object.assign(subscribers.find(params.number) ?? {}, body),
  );

  /** Time passes at once for some numbers: their orders go on, and what is late catches up. */
  server.post<{ Body: { numbers: string[]; seconds: number } }>('/stand-in/time', async ({ body }) => {
    for (const number of body.numbers) events.skip(national(number), body.seconds);
    return { done: true };
  });

  /** Ends every session of a number, as another phone could. */
  server.delete<{ Params: { number: string } }>('/stand-in/tokens/:number', async ({ params }) => {
    tokens.revoke(({ subscriber }) => subscriber?.number === national(params.number));
    return { done: true };
  });

  /** What was paid in this journey, or may yet be. */
  server.get('/stand-in/payments', async (request) => payments.of(journeys.of(request).name));

  /** What the journey met so far: requests that the contract lacks, and how often it asked for what. */
  server.get('/stand-in/journey', async (request) => journeys.of(request));

  /** Other settings, wordings, lives of tokens, delays or ends of orders for this journey alone. */
  server.patch<{ Body: Changes }>('/stand-in/journey', async (request) => {
    const journey = journeys.of(request);
    const { settings, wordings, ...rest } = request.body;
    Object.assign(journey.settings, settings);
    Object.assign(journey.wordings, wordings);
    return Object.assign(journey, rest);
  });

  /** The next calls of an operation fail, wait or hang. */
  server.post<{ Body: Trouble }>('/stand-in/troubles', async (request) => {
    journeys.of(request).troubles.push(request.body);
    return { done: true };
  });
}
