import type { FastifyInstance } from 'fastify';
import type { Journey, Journeys, Trouble } from './journeys.ts';
import type { Operator } from './state/operator.ts';
import { national, type Subscriber } from './state/subscriber.ts';

type Changes = Partial<Omit<Journey, 'name' | 'breaches' | 'counts' | 'troubles'>>;

/**
 * Requests that only tests send, under a path of their own. Tests name their journey in the header
 * "x-journey", which the app's requests of this journey carry too.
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

  /** Creates a subscriber whom no other journey uses. */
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

  /** Moves the clock of some numbers forward: their orders go on, and late answers catch up. */
  server.post<{ Body: { numbers: string[]; seconds: number } }>('/stand-in/time', async ({ body }) => {
    for (const number of body.numbers) events.skip(national(number), body.seconds);
    return { done: true };
  });

  /** Ends every session of a number, as another phone could. */
  server.delete<{ Params: { number: string } }>('/stand-in/tokens/:number', async ({ params }) => {
    tokens.revoke(({ subscriber }) => subscriber?.number === national(params.number));
    return { done: true };
  });

  /** The payments of this journey. */
  server.get('/stand-in/payments', async (request) => payments.of(journeys.of(request).name));

  /** What the journey has done so far: requests that do not fit the contract, and how often each was sent. */
  server.get('/stand-in/journey', async (request) => journeys.of(request));

  /** Changes settings, wordings, lives of tokens, delays or orders for this journey only. */
  server.patch<{ Body: Changes }>('/stand-in/journey', async (request) => {
    const journey = journeys.of(request);
    const { settings, wordings, ...rest } = request.body;
    Object.assign(journey.settings, settings);
    Object.assign(journey.wordings, wordings);
    return Object.assign(journey, rest);
  });

  /** Lets the next requests of an operation fail, take long, or get no answer. */
  server.post<{ Body: Trouble }>('/stand-in/troubles', async (request) => {
    journeys.of(request).troubles.push(request.body);
    return { done: true };
  });
}
