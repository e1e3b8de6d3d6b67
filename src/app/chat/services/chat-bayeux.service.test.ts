/*
 * Plays whole conversations against the chat service, with a scripted support centre in place of
 * the transport and a clock that moves when a test says so. `create` builds a new centre, storage
 * and service, so a test has to call it before it touches `centre`. Texts go in through `write`;
 * the centre records them as numbered events but reports nothing by itself, so a text stays
 * pending until the test calls `tell` or `retell`. The expectations then compare what reached the
 * centre with what the subscriber sees.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { BehaviorSubject, EMPTY, of } from 'rxjs';
import { StatisticService } from '../../core/account/statistic.service';
import { ChatStoreService } from '../../core/bus/chat-store.service';
import { SharedService } from '../../core/bus/shared.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { StorageService } from '../../core/storage/storage.service';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { NetworkService } from '../../device/network.service';
import { LocalNotificationService } from '../../device/notifications/local-notification.service';
import { PermissionService } from '../../device/permissions/permission.service';
import { ChatSender } from '../tables/chat-message';
import { ChatChannelData, ChatEvent, ChatRequestData } from '../tables/chat-protocol';
import { ChatBayeuxService } from './chat-bayeux.service';
import { ChatMessagesService } from './chat-messages.service';
import { ChatPartiesService } from './chat-parties.service';
import { CHAT_TRANSPORT, ChatLineListener } from './chat-transport';
import { LinkPreviewService } from './link-preview.service';

/**
 * The service begins a chat just for a number of at least nine digits, which this id satisfies.
 */
const PHONE = { id: '380671112233' };
const NOON = Date.UTC(2026, 5, 1, 12);
/**
 * With these values three texts bring up 'That was a lot', and a chat that nobody has joined after
 * five minutes (300,000 ms) ends with 'Nobody was free'.
 */
const settings = { chatTimeOut: '5', RateAfterChatMessages: '1', Chat_messagelimit_count: '3' };
const links = {
  ChatBye: { name: 'Bye', link: '' },
  chatTimeOutFarewell: { name: '', link: 'Nobody was free' },
  Chat_messagelim: { name: '', link: 'That was a lot' },
};

/** Stands in for the support centre. It records what happens, and answers when a test tells it to. */
class SupportCentre {
  /**
   * One entry for each line that was opened, so its length also shows whether a second chat was
   * begun by mistake.
   */
  readonly lines: { isClosed: boolean }[] = [];
  renewals = 0;
  /**
   * Requests that reached the centre, including those whose answer got lost, but not those made
   * while the network was gone.
   */
  readonly asked: ChatRequestData[] = [];
  readonly events: ChatEvent[] = [];
  /**
   * Set when the service opens a line, which happens with the first text. Before that there is
   * nobody to tell, and a later line replaces the listener of the earlier one.
   */
  listener!: ChatLineListener;
  /** Whether messages arrive, arrive without an answer, or get lost. */
  network: 'good' | 'answers lost' | 'gone' = 'good';

  /**
   * An arrow function, because `centre.open` is handed over as a bare value and would otherwise
   * lose its `this`.
   */
  readonly open = (listener: ChatLineListener) => {
    const line = { isClosed: false };
    this.lines.push(line);
    this.listener = listener;
    return {
      publish: (data: ChatRequestData, done: (isAccepted: boolean) => void) => {
        // Returns before anything is recorded: a lost request leaves no trace in `asked` or
        // `events`.
        if (this.network === 'gone') return done(false);
        this.asked.push(data);
        // The text enters the transcript before its answer is given. With lost answers the service
        // thus hears of a failure although the text has arrived, which is the doubt that several
        // tests are about.
        if (data.operation === 'sendMessage') this.note('Client', 'Message', data.message);
        done(this.network === 'good');
      },
      renew: () => this.renewals++,
      close: () => (line.isClosed = true),
    };
  };

  get texts() {
    return this.asked.filter(({ operation }) => operation === 'sendMessage').map(({ message }) => message);
  }

  note(type: string, event: ChatEvent['type'], text = ''): ChatEvent {
    const from = {
      type,
      nickname: type === 'Agent' ? '7;Olena' : '',
      participantId: type === 'Agent' ? 7 : 1,
    };
    // Events count from 1, the position of the subscriber's own arrival, and lie one second apart:
    // the third one has index 3 and the time NOON + 3000.
    const index = this.events.length + 1;
    const noted = { type: event, from, index, utcTime: NOON + index * 1000, text };
    this.events.push(noted);
    return noted;
  }

  tell(messages: readonly ChatEvent[], more: Partial<ChatChannelData> = {}): void {
    // `more` comes last so that a test can override the defaults, even with `secureKey: undefined`
    // for an answer without a key.
    this.listener.onData({ secureKey: 'key', statusCode: 0, messages, ...more });
  }

  /**
   * The handshake makes the service request the chat, and the arrival lets it in. Texts that were
   * waiting leave during the last call, so they are in `events` when it returns.
   */
  welcome(): void {
    this.listener.onHandshake(true);
    this.listener.onConnect(true);
    this.tell([this.note('Client', 'ParticipantJoined')]);
  }

  /**
   * Starts at 2 by default, like the service when it resumes a chat, and so leaves out the
   * arrival.
   */
  retell(from = 2): void {
    this.tell(this.events.filter(({ index }) => index >= from));
  }

  breakDown(): void {
    // Has to come before the listener is told, as the service may publish within that call. The
    // same goes for `recover`, where the transcript is requested at once.
    this.network = 'gone';
    this.listener.onConnect(false);
  }

  recover(): void {
    this.network = 'good';
    this.listener.onConnect(true);
  }
}

describe('ChatBayeuxService', () => {
  let centre: SupportCentre;
  let stored: Map<string, unknown>;
  // Shared by all tests, unlike `centre` and `stored`, and therefore put back to true before each
  // one.
  const isNetworkConnected$ = new BehaviorSubject(true);

  function create() {
    centre = new SupportCentre();
    stored = new Map();
    const nothing = () => EMPTY;
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: CHAT_TRANSPORT, useValue: centre.open },
        {
          provide: StorageService,
          useValue: {
            get: (key: string) => stored.get(key) ?? null,
            set: (key: string, value: unknown) => stored.set(key, value),
          },
        },
        { provide: CatalogService, useValue: { settings: () => settings, links: () => links } },
        {
          provide: NetworkService,
          useValue: {
            isNetworkConnected$,
            // A getter, so that the service reads the present value and not the one from the time
            // of the setup.
            get isNetworkConnected() {
              return isNetworkConnected$.value;
            },
          },
        },
        { provide: AnalyticsService, useValue: { logEvent: () => undefined } },
        { provide: StatisticService, useValue: { set: () => of(true) } },
        { provide: LinkPreviewService, useValue: { getLinkPreview: nothing } },
        { provide: PermissionService, useValue: { getPushNotificationAuthorizationStatus: nothing } },
        {
          provide: LocalNotificationService,
          useValue: { generateLocalNotification: nothing, cancelScheduledNotification: nothing },
        },
      ],
    });
    // Without a phone the service drops a text silently, and with the status 'offline' it takes
    // none. Both are therefore set before the service is created.
    TestBed.inject(ChatPartiesService).phone.set(PHONE);
    TestBed.inject(ChatStoreService).set('operatorStatus', 'connection');
    const chat = TestBed.inject(ChatBayeuxService);
    const messages = TestBed.inject(ChatMessagesService);
    return {
      chat,
      messages,
      write: (...texts: string[]) => texts.forEach((text) => chat.handleSendingMessage(text)),
      shown: () => messages.messages().map(({ text, messageStatus }) => `${text}: ${messageStatus}`),
      status: () => TestBed.inject(ChatStoreService).get('operatorStatus'),
      shownStatus: TestBed.inject(ChatStoreService).shownStatus,
    };
  }

  beforeEach(() => {
    // The clock starts at the time from which the events are counted, and the pauses of the
    // service pass just by `advanceTimersByTime`.
    vi.useFakeTimers({ now: NOON });
    isNetworkConnected$.next(true);
  });
  afterEach(() => vi.useRealTimers());

  it('opens one chat for texts that are written while it is set up, and sends them in their order', () => {
    const { chat, write, shown } = create();
    write('One', 'Two');
    centre.listener.onHandshake(true);
    write('Three');
    // The accepted request alone does not let texts out: they wait for the arrival, which is told
    // next.
    expect([chat.phase(), centre.texts]).toEqual(['starting', []]);
    expect(shown()).toEqual(['One: pending', 'Two: pending', 'Three: pending']);
    centre.tell([centre.note('Client', 'ParticipantJoined')]);
    expect(centre.texts).toEqual(['One', 'Two', 'Three']);
    expect(centre.asked.filter(({ operation }) => operation === 'requestChat')).toMatchObject([
      { id: PHONE.id, nickname: PHONE.id, transcriptPosition: 0, secureKey: '' },
    ]);
    expect(centre.lines).toHaveLength(1);
    centre.retell();
    expect(shown()).toEqual(['One', 'Two', 'Three', 'That was a lot'].map((text) => `${text}: delivered`));
  });

  // Three ways for a chat to fail before it has begun: the limit of five handshakes, status code 2
  // with an error, and 30 seconds without an arrival after an accepted request.
  it.each([
    ['five failed handshakes', () => [1, 2, 3, 4, 5].forEach(() => centre.listener.onHandshake(false))],
    ['a refusal', () => centre.tell([], { statusCode: 2, errors: ['no'] })],
    [
      'an arrival that never comes',
      () => {
        centre.listener.onHandshake(true);
        vi.advanceTimersByTime(30_000);
      },
    ],
  ])('says after %s that the texts have not arrived, and begins anew with the next one', (_, fail) => {
    const { chat, write, shown, messages } = create();
    write('Hello');
    fail();
    expect([chat.phase(), shown(), centre.lines]).toEqual(['idle', ['Hello: error'], [{ isClosed: true }]]);
    // Resending removes the failed message and writes its text anew. That opens a second line, so
    // `welcome` now speaks to the new listener.
    chat.handleResendingMessage(messages.messages()[0]);
    centre.welcome();
    expect([centre.texts, shown()]).toEqual([['Hello'], ['Hello: pending']]);
  });

  it('waits for the network as long as there is none', () => {
    const { write, shown } = create();
    isNetworkConnected$.next(false);
    write('Hello');
    // Twenty failures are far beyond the limit of five, but they do not count while the network is
    // reported as missing.
    for (let count = 0; count < 20; count++) centre.listener.onHandshake(false);
    isNetworkConnected$.next(true);
    expect(centre.renewals).toBe(1);
    centre.welcome();
    expect([centre.texts, shown()]).toEqual([['Hello'], ['Hello: pending']]);
  });

  it('lets texts of a tunnel leave after it, once and in their order', () => {
    const { write, shown } = create();
    write('Before');
    centre.welcome();
    // the text arrives but its answer is lost: only then does the phone notice the tunnel
    centre.network = 'answers lost';
    write('One');
    centre.breakDown();
    write('Two', 'Two', 'Three');
    // The retry timer does nothing without a connection, so five minutes leave these four texts
    // waiting: One, Two, Two and Three.
    vi.advanceTimersByTime(300_000);
    expect(shown().filter((text) => text.endsWith('pending'))).toHaveLength(4);

    centre.recover();
    // The connection is back, but it is still open whether 'One' has arrived. The texts behind it
    // are held until the transcript tells, or they could overtake it.
    expect(centre.texts).toEqual(['Before', 'One']);
    // Repeats events 2 and 3, 'Before' and 'One'. This settles the doubt, so 'One' is not sent
    // again and the other three leave, both equal texts included.
    centre.retell();
    expect(centre.texts).toEqual(['Before', 'One', 'Two', 'Two', 'Three']);
    // The first repetition brings the last three texts back as events 4 to 6; the second one has
    // nothing new and must not add messages.
    centre.retell();
    centre.retell();
    expect(shown().filter((text) => !text.startsWith('That'))).toEqual(
      ['Before', 'One', 'Two', 'Two', 'Three'].map((text) => `${text}: delivered`),
    );
  });

  it('sends no text twice by itself while nobody tells whether it has arrived', () => {
    const { write, shown } = create();
    write('Hello');
    centre.welcome();
    centre.retell();
    centre.network = 'answers lost';
    write('One', 'Two');
    centre.network = 'good';
    // The pause before a retry. Instead of sending 'One' again, the service asks for the
    // transcript.
    vi.advanceTimersByTime(2000);
    expect(centre.asked.at(-1)?.operation).toBe('requestNotifications');
    // The wait for a transcript, which never comes here. 'One' is then given up as failed, and
    // 'Two' may leave.
    vi.advanceTimersByTime(10_000);
    expect(centre.texts).toEqual(['Hello', 'One', 'Two']);
    expect(shown()).toEqual(expect.arrayContaining(['One: error', 'Two: pending']));
  });

  it('says of a text that does not come back that it has not arrived, until it does', () => {
    const { write, shown } = create();
    write('Hello');
    centre.welcome();
    // The limit is 20 seconds: one millisecond earlier the text is still pending.
    vi.advanceTimersByTime(19_999);
    expect(shown()).toEqual(['Hello: pending']);
    vi.advanceTimersByTime(1);
    expect(shown()).toEqual(['Hello: error']);
    // A late report wins over the error, so the failed state is not final.
    centre.retell();
    expect(shown()).toEqual(['Hello: delivered']);
  });

  it('counts what is told twice once, and leaves the messages of a resumed chat where they are', () => {
    const { write, messages, shown, status } = create();
    messages.add({ sender: ChatSender.SYSTEM, text: 'Welcome', isGreeting: true });
    write('Hello');
    centre.welcome();
    const news = [centre.note('Agent', 'ParticipantJoined'), centre.note('Agent', 'Message', 'Hi')];
    // Event 2 is the subscriber's own text, which becomes delivered by it; events 3 and 4 are the
    // agent's arrival and message.
    centre.tell([centre.events[1], ...news]);
    centre.tell(news);
    expect(status()).toBe('online');
    const before = messages.messages();
    // Coming back to the app makes a connected service ask for the transcript from event 2,
    // although no connection was lost.
    TestBed.inject(SharedService).setAppState({ isActive: true });
    expect(centre.asked.at(-1)).toMatchObject({
      operation: 'requestNotifications',
      transcriptPosition: 2,
      secureKey: 'key',
      message: '',
    });
    // Contains even the arrival, event 1. Handling it as a new beginning would change the list
    // that is compared next.
    centre.retell(1);
    expect(messages.messages()).toEqual(before);
    expect(shown()).toEqual(['Welcome: delivered', 'Hello: delivered', 'Hi: delivered']);
  });

  it('shows nobody as online whom a lost connection may hide', () => {
    const { write, shownStatus } = create();
    write('Hello');
    centre.welcome();
    centre.tell([centre.note('Agent', 'ParticipantJoined')]);
    centre.breakDown();
    // Shorter than the three seconds after which a break is shown. The recovery stops that timer,
    // so the ten seconds that follow change nothing.
    vi.advanceTimersByTime(1000);
    centre.recover();
    vi.advanceTimersByTime(10_000);
    expect(shownStatus()).toBe('online');
    isNetworkConnected$.next(false);
    vi.advanceTimersByTime(3000);
    expect(shownStatus()).toBe('connection');
    centre.recover();
    expect(shownStatus()).toBe('online');
  });

  it('begins a new chat after one that was refused, and leaves the greeting where it is', () => {
    const { write, messages, shown } = create();
    messages.add({ sender: ChatSender.SYSTEM, text: 'Welcome', isGreeting: true });
    write('Hello');
    centre.welcome();
    centre.retell();
    // Unlike a refusal at the start, this one hits a running chat. The service ends it and returns
    // to idle with the status 'connection', so that the next text is accepted.
    centre.tell([], { secureKey: undefined, statusCode: 2, errors: ['no such chat'] });
    write('Again');
    centre.listener.onHandshake(true);
    // A new chat numbers its events from 1 again, whereas `note` would go on with 3. The arrival
    // is therefore a copy of the first event with a later time.
    const arrival = { ...centre.events[0], utcTime: NOON + 60_000 };
    centre.tell([arrival], { secureKey: 'other key' });
    expect(shown()).toEqual(['Welcome: delivered', 'Hello: delivered', 'Again: pending']);
  });

  it('ends with the support centre, and lets nobody write into the void', () => {
    const { chat, write, shown, status, messages } = create();
    write('Hello');
    centre.welcome();
    centre.retell();
    centre.tell([centre.note('Agent', 'ParticipantJoined'), centre.note('Agent', 'Message', 'Hi')]);
    // Reaches the centre but is never told back, so the end of the chat turns it into an error.
    write('Late');
    centre.tell([centre.note('Agent', 'ParticipantLeft')], { chatEnded: true });
    // The status is 'offline' by now, so this text is dropped before it becomes a message and is
    // missing from the list below.
    write('Too late');
    expect(shown()).toEqual(['Hello: delivered', 'Hi: delivered', 'Late: error', 'Bye: delivered']);
    expect(messages.find(({ text }) => text === 'Bye')).toMatchObject({ isRateAllowed: true });
    expect([chat.phase(), status(), centre.lines]).toEqual(['ended', 'offline', [{ isClosed: true }]]);
  });

  it('tells who waited in vain that nobody was free', () => {
    const { write, shown } = create();
    write('Hello');
    centre.welcome();
    centre.retell();
    // Five minutes without an agent, as in `chatTimeOut`. The farewell then differs from the usual
    // 'Bye'.
    vi.advanceTimersByTime(300_000);
    centre.tell([], { chatEnded: true });
    expect(shown()).toContain('Nobody was free: delivered');
  });

  it('keeps a text that did not arrive when no chat takes it any more, and sends it once in the next one', () => {
    const { chat, write, shown, messages } = create();
    write('Hello');
    centre.welcome();
    centre.tell([centre.note('Agent', 'ParticipantLeft')], { chatEnded: true });
    const late = messages.messages()[0];
    // Nothing may happen while the status is 'offline': removing the message first would lose the
    // text, as it could not be written again.
    chat.handleResendingMessage(late);
    expect(shown()).toEqual(['Hello: error', 'Bye: delivered']);

    TestBed.inject(ChatStoreService).set('operatorStatus', 'connection');
    chat.handleResendingMessage(late);
    // The first call has replaced the message by one with another id, so the second finds nothing
    // to resend. The old farewell has gone with the new beginning.
    chat.handleResendingMessage(late);
    expect(shown()).toEqual(['Hello: pending']);
  });

  it('begins no chat for what comes after its window has gone', () => {
    const { chat, write } = create();
    // Also clears the phone, and without one a text that comes late is ignored.
    chat.reset();
    write('https://photos.example/1.jpeg');
    expect([chat.phase(), centre.lines]).toEqual(['idle', []]);
  });

  it('keeps a new chat when the old one, which was left in a tunnel, is no longer known', () => {
    const { chat, write, shown } = create();
    write('Old');
    centre.welcome();
    centre.breakDown();
    // The goodbye cannot leave now, so it is kept with the key of the old chat and outlives the
    // start of the next one.
    chat.disconnect();
    TestBed.inject(ChatStoreService).set('operatorStatus', 'connection');
    write('New');
    centre.network = 'good';
    centre.listener.onHandshake(true);
    // The old chat is ended first, on the new line, and then the new one is requested.
    expect(centre.asked.map(({ operation }) => operation).slice(-2)).toEqual(['disconnect', 'requestChat']);
    // Answers the late goodbye. It bypasses `tell`, which would add a key, and must not be taken
    // for a refusal of the chat that is just starting.
    centre.listener.onData({ statusCode: 2, errors: ['no such chat'] });
    centre.tell([centre.note('Client', 'ParticipantJoined')], { secureKey: 'new' });
    expect([chat.phase(), centre.texts, shown()]).toEqual([
      'active',
      ['Old', 'New'],
      ['Old: error', 'New: pending'],
    ]);
  });

  it('ends a chat that was left without a connection as soon as there is one', () => {
    const { chat, write } = create();
    write('Hello');
    centre.welcome();
    centre.breakDown();
    chat.disconnect();
    // The chat is over for the subscriber, yet its line stays open, because the goodbye still has
    // to go out on it.
    expect([chat.isRunning(), centre.lines[0].isClosed]).toEqual([false, false]);
    centre.recover();
    // The key comes from the stored goodbye, as the service has cleared its own. The position -1
    // asks for no events.
    expect(centre.asked.at(-1)).toMatchObject({
      operation: 'disconnect',
      secureKey: 'key',
      transcriptPosition: -1,
    });
    expect(centre.lines[0].isClosed).toBe(true);
  });

  it('leaves nothing for the next subscriber, whatever still arrives', () => {
    const { chat, write, shown } = create();
    write('Secret');
    centre.welcome();
    const { listener } = centre;
    TestBed.inject(ChatStoreService).ownerLeft$.next();
    // Empties the storage after the sign-out, so that whatever is found in it at the end was
    // written too late.
    stored.clear();
    expect(centre.asked.at(-1)).toMatchObject({ operation: 'disconnect', secureKey: 'key' });
    expect([chat.phase(), shown(), centre.lines[0].isClosed]).toEqual(['idle', [], true]);
    listener.onData({ secureKey: 'key', statusCode: 0, messages: [centre.note('Agent', 'Message', 'Late')] });
    // Ten minutes, longer than the pauses of the service, so that a timer left running would show
    // itself by a message or a stored value.
    vi.advanceTimersByTime(600_000);
    expect([shown(), [...stored]]).toEqual([[], []]);
  });
});
