import { CometD, Message, TimeStampExtension } from 'cometd';
import { Environment } from '../../core/common/environment';
import { ChatChannelData } from '../tables/chat-protocol';
import type { ChatLine, ChatLineListener } from './chat-transport';

const URL = `${Environment.rkUrl}/chat/genesys/cometd`;
const CHANNEL = `/service/chatV2/${Environment.chatChannelName}`;

/** Milliseconds to wait for a websocket. Some networks block them: then plain requests are used. */
const WEBSOCKET_PATIENCE = 5000;
/** The longest pause between two tries, so that the chat soon goes on after a tunnel. */
const LONGEST_PAUSE = 5000;
/** Milliseconds until a line that the server has closed is opened again. */
const REVIVAL = 3000;

/** A line to the support centre by the Bayeux protocol. */
export function openBayeuxLine(listener: ChatLineListener): ChatLine {
  const client = new CometD();
  client.registerExtension('timestamp', new TimeStampExtension());
  client.websocketEnabled = true;
  // this transport would run the server's answers as scripts
  client.unregisterTransport('callback-polling');
  // after one failure the library would wrongly think that it may not ask another host, and give up polling
  const polling = client.findTransport('long-polling');
  if (polling) polling.accept = () => true;
  client.configure({
    url: URL,
    // with a lower level the library would log the texts of the chat
    logLevel: 'warn',
    connectTimeout: WEBSOCKET_PATIENCE,
    maxBackoff: LONGEST_PAUSE,
    // its worker would go on when the line is closed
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
  // the library recovers from most failures by itself, but after some it only stops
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
