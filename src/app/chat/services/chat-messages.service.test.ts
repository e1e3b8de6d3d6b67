/*
 * Starts the message service several times over one shared storage, as if the app were opened
 * again, and checks which messages come back for which phone number and with what delivery state.
 */
import { TestBed } from '@angular/core/testing';
import { EMPTY } from 'rxjs';
import { StorageService } from '../../core/storage/storage.service';
import { ChatSender, MessageDeliveryState } from '../tables/chat-message';
import { ChatMessagesService } from './chat-messages.service';
import { ChatPartiesService } from './chat-parties.service';
import { LinkPreviewService } from './link-preview.service';

const { AGENT, CLIENT, SYSTEM } = ChatSender;

describe('ChatMessagesService', () => {
  it('finds what was said about a number, in either of its forms, and says what never arrived', () => {
    const stored = new Map<string, string>();
    // Goes through JSON, so what is restored is a copy rather than the same objects; an unknown
    // key gives null.
    const storage = {
      get: (key: string) => JSON.parse(stored.get(key) ?? 'null'),
      set: (key: string, value: unknown) => stored.set(key, JSON.stringify(value)),
    };
    const start = (id: string) => {
      // Discards all services of the previous start, so that only `stored` carries anything over.
      // The number is set before `restore`, which looks up the history that belongs to it.
      TestBed.resetTestingModule();
      TestBed.configureTestingModule({
        providers: [
          { provide: StorageService, useValue: storage },
          { provide: LinkPreviewService, useValue: { getLinkPreview: () => EMPTY } },
        ],
      });
      TestBed.inject(ChatPartiesService).phone.set({ id });
      const messages = TestBed.inject(ChatMessagesService);
      messages.restore();
      return messages;
    };

    const first = start('380671112233');
    first.add({ sender: CLIENT, text: 'Mum', isGreeting: true });
    first.add({ sender: SYSTEM, text: 'Welcome', isGreeting: true });
    first.add({ sender: AGENT, text: 'Hi' });
    first.add({ sender: CLIENT, text: 'Cut off', messageStatus: MessageDeliveryState.PENDING });

    expect(start('380502223344').messages()).toEqual([]);
    // The number of the first start without its leading 380 must lead to the same history.
    const second = start('671112233');
    const shown = () => second.messages().map(({ text, messageStatus }) => `${text}: ${messageStatus}`);
    // The system's greeting is gone, messages without a state count as delivered, and the one
    // still pending has turned into an error.
    const history = ['Mum: delivered', 'Hi: delivered', 'Cut off: error'];
    expect(shown()).toEqual(history);
    // a greeting without an answer is not stored
    second.add({ sender: CLIENT, text: 'Mum', isGreeting: true });
    // Reads the storage again: had the new greeting been saved, "Mum" would now appear twice.
    second.restore();
    expect(shown()).toEqual(history);
  });
});
