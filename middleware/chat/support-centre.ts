import cometd, { type ServerSession } from 'cometd-nodejs-server';
import type { FastifyInstance, FastifyRequest } from 'fastify';
import type { Journey, Journeys } from '../journeys.ts';
import { differences, type Value } from '../shape.ts';
import { Agent } from './agent.ts';
import { SupportChat } from './support-chat.ts';

const path = '/chat/genesys/cometd';
const channel = '/service/chatV2/RaraZazavorero';
/** Messages carry their time in the form that HTTP uses. */
const moment = /^\w{3}, \d\d \w{3} \d{4} \d\d:\d\d:\d\d GMT$/;

const published = {
  operation: /^(requestChat|requestNotifications|sendMessage|disconnect)$/,
  id: /^380\d{9}$/,
  nickname: /^380\d{9}$/,
  transcriptPosition: 'number',
  userData: {
    interests: /^javascript$/,
    push_notification_type: /^customhttp$/,
    push_notification_deviceid: 'text',
    FirstName: /^380\d{9}$/,
    PhoneNumber: /^380\d{9}$/,
    ChildNumber: /^$/,
    Version: /^\d+(\.\d+){3}$/,
  },
  'secureKey?': 'text',
  'message?': 'text',
} as const;
type Published = Value<typeof published>;

/** Plays the support centre: a chat over the Bayeux protocol, and a place for photos. */
export function supportCentre(server: FastifyInstance, journeys: Journeys): void {
  const chats = new Map<string, SupportChat>();
  const agents = new Map<SupportChat, Agent>();
  const latest = new Map<Journey, SupportChat>();
  const photos: Buffer[] = [];
  // All requests share one browser cookie, so to the library they are one browser; -1 lifts its
  // limit on sessions for each browser. An idle poll is held for up to 20 seconds.
  const bayeux = cometd.createCometDServer({ maxSessionsPerBrowser: -1, timeout: 20_000 });

  for (const address of [path, `${path}/*`]) {
    server.post(address, (request, reply) => {
      const isHandshake = (request.body as { channel: string }[])[0]?.channel === '/meta/handshake';
      if (isHandshake) count(journeys.of(request), 'handshake');
      noteMoments(request);
      reply.hijack();
      // After the hijack Fastify no longer writes the headers that its hooks have set, so they are
      // copied to the raw response before the library answers.
      for (const [name, value] of Object.entries(reply.getHeaders())) {
        if (value !== undefined) reply.raw.setHeader(name, value);
      }
      // the library tells browsers apart by this cookie, which they do not send to another site
      request.raw.headers.cookie = 'BAYEUX_BROWSER=app';
      // Fastify has already read the request stream, so the library gets the parsed body along
      // with the raw request.
      bayeux.handle(Object.assign(request.raw, { body: request.body }), reply.raw);
    });
  }

  // there is no websocket here: the refusal makes the app go on with plain requests
  server.get(path, (_, reply) => reply.code(426).send());

  bayeux
    .createServerChannel(channel)
    .addListener('message', (session, _channel, { data }: { data: Published }, done) => {
      // Looked up while the library still handles the message, as the context holds the request
      // then; `answer` runs later and gets the journey passed in.
      const journey = journeys.of(bayeux.context.request);
      const breaches = differences(data, published, 'chat');
      journey.breaches.push(...breaches);
      count(journey, data.operation);
      done();
      // later, as the app expects the confirmation of its message first
      setImmediate(() => answer(session, data, journey));
    });

  server.post<{ Body: { basefile: string } }>('/chat/photo', async ({ body, protocol, host }) => {
    photos.push(Buffer.from(body.basefile.replace(/^data:image\/jpeg;base64,/, ''), 'base64'));
    return { url: `${protocol}://${host}/chat/photos/${photos.length}.jpeg` };
  });
  server.get<{ Params: { name: string } }>('/chat/photos/:name', async ({ params }, reply) => {
    // The number in the name starts at 1: '2.jpeg' is parsed as 2 and gives photos[1]. A name that
    // does not begin with a number gives NaN, finds nothing and ends in 404.
    const photo = photos[parseInt(params.name) - 1];
    return photo ? reply.type('image/jpeg').send(photo) : reply.code(404).send();
  });

  steerAgents(server, (request) => latest.get(journeys.of(request)));
  server.addHook('onClose', async () => bayeux.close());

  function answer(session: ServerSession, data: Published, journey: Journey): void {
    if (data.operation === 'requestChat') return begin(session, data.id, journey);
    const chat = chats.get(data.secureKey ?? '');
    if (!chat) {
      session.deliver(null, channel, { statusCode: 2, errors: [{ code: 'no such chat' }] });
      return;
    }
    // Comes before the steps below so that what they send goes to the connection that has just
    // asked, perhaps a new one after a break.
    chat.follow(session);
    if (data.operation === 'requestNotifications') chat.retell(data.transcriptPosition);
    if (data.operation === 'disconnect') chat.end('Client');
    if (data.operation !== 'sendMessage') return;
    chat.happen('Client', 'Message', data.message);
    agents.get(chat)?.hear(data.message ?? '');
  }

  function begin(session: ServerSession, number: string, journey: Journey): void {
    const chat = new SupportChat(number, channel, session);
    chats.set(chat.key, chat);
    // A second chat of the same journey takes this place, so the steering routes then reach only
    // the new one; the old one can still be found by its key.
    latest.set(journey, chat);
    chat.happen('Client', 'ParticipantJoined');
    if (!journey.isAgentSteered) agents.set(chat, new Agent(chat));
  }

  function noteMoments(request: FastifyRequest): void {
    for (const { channel, timestamp } of request.body as { channel: string; timestamp?: string }[]) {
      if (moment.test(timestamp ?? '')) continue;
      journeys.of(request).breaches.push(`chat: a message on ${channel} has no moment`);
    }
  }
}

function count(journey: Journey, operation: string): void {
  const name = `chat ${operation}`;
  journey.counts[name] = (journey.counts[name] ?? 0) + 1;
}

interface Step {
  readonly does: 'join' | 'type' | 'say' | 'leave';
  readonly text?: string;
}

/** Lets tests play the agent, and read what has arrived. */
function steerAgents(
  server: FastifyInstance,
  chatOf: (request: FastifyRequest) => SupportChat | undefined,
): void {
  server.post<{ Body: Step }>('/stand-in/chat', async (request, reply) => {
    const chat = chatOf(request);
    if (!chat) return reply.code(404).send({ error: 'nobody has asked for a chat' });
    const { does, text } = request.body;
    if (does === 'join') chat.happen('Agent', 'ParticipantJoined');
    if (does === 'type') chat.happen('Agent', 'TypingStarted');
    if (does === 'say') chat.happen('Agent', 'Message', text);
    if (does === 'leave') chat.end('Agent');
    return { done: true };
  });

  server.get('/stand-in/chat', async (request) => {
    const chat = chatOf(request);
    const isText = ({ type, from }: SupportChat['events'][number]) =>
      type === 'Message' && from.type === 'Client';
    // Without a chat this gives no texts and false, where the POST route gives 404.
    return { texts: chat?.events.filter(isText).map(({ text }) => text) ?? [], hasEnded: !!chat?.hasEnded };
  });
}
