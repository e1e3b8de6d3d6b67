import { CometD, Message, TimeStampExtension } from 'cometd';
import { Environment } from '../../core/common/environment';
import { ChatChannelData } from '../tables/chat-protocol';
import type { ChatLine, ChatLineListener } from './chat-transport';

const URL = `${Environment.rkUrl}/chat/genesys/cometd`;
const CHANNEL = `/service/chatV2/${Environment.chatChannelName}`;

/** Some networks swallow what belongs to a websocket; then the line goes by plain requests. */
const WEBSOCKET_PATIENCE = 5000;
/** Whoever comes out of a tunnel does not wait longer than this. */
const LONGEST_PAUSE = 5000;
/** A line that the server has closed is opened again after this. */
const REVIVAL = 3000;

/** A line to the support centre by the Bayeux protocol. */
export function openBayeuxLine(listener: ChatLineListener): ChatLine {
  const client = new CometD();
  client.registerExtension('timestamp', new TimeStampExtension());
  client.websocketEnabled = true;
  // it would run the answers as scripts
  client.unregisterTransport('callback-polling');
  // after one failure it would take the middleware's host for one that it may not ask
  const polling = client.findTransport('long-polling');
  if (polling) polling.accept = () => true;
  client.configure({
    url: URL,
    // what else it notes has texts in it
    logLevel: 'warn',
    connectTimeout: WEBSOCKET_PATIENCE,
    maxBackoff: LONGEST_PAUSE,
    // its worker would outlive it
    useWorkerScheduler: false,
  });

  let isClosed = false;
  const tell = (notice: () => void) => {
    if (!isClosed) notice();
  };
  const revive = () => tell(() => client.isDisconnected() && client.handshake());
  client.addListener('/meta/handshake', (reply: Message & { secureKey?: string }) =>
    tell(() => listener.onHandshake(!!reply.successful, reply.secureKey)),
  );
  client.addListener('/meta/connect', ({ successful }) => tell(() => listener.onConnect(!!successful)));
  client.addListener('/meta/disconnect', ({ successful }) => {
    listener.onDisconnect(!!successful, isClosed);
    setTimeout(revive, REVIVAL);
  });
  // most failures it repairs by itself; after others it rests
  client.addListener('/meta/unsuccessful', () => setTimeout(revive, REVIVAL));
  client.addListener(CHANNEL, ({ data }: { data?: ChatChannelData }) =>
    tell(() => data && listener.onData(data)),
  );

  client.handshake();

  return {
    publish: (data, done) => {
      if (client.isDisconnected()) return done(false);
      client.publish(CHANNEL, data, (reply) => tell(() => done(!!reply.successful)));
    },
    renew: () => client.getTransport()?.abort(),
    close: () => {
      isClosed = true;
      client.disconnect();
    },
  };
}
