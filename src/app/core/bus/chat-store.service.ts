import { Service, inject } from '@angular/core';
import { Observable, Subject, filter, map, startWith } from 'rxjs';
import { SessionAccount } from '../session/session-account';
import { StorageService } from '../storage/storage.service';
import { ChatConnectionState, ChatStorageKey } from '../tables/chat';

const CHAT_STORE = 'CHAT_STORE';

export interface ChatState extends Record<ChatStorageKey, unknown> {
  isChatHidden: boolean;
  isChatInit: boolean;
  isSessionActive: boolean;
  operatorStatus: ChatConnectionState;
  operatorNickname: string;
  selectedPhone: SessionAccount;
  sessionSecureKey: string;
  sessionSecureKeyStatistic: string;
}

/** The state of the support chat: stored, so that the chat goes on wherever the subscriber looks. */
@Service()
export class ChatStoreService {
  private readonly storage = inject(StorageService);
  private readonly changed$ = new Subject<ChatStorageKey>();

  get<K extends ChatStorageKey>(key: K): ChatState[K] | undefined {
    return this.state[key];
  }

  set<K extends ChatStorageKey>(key: K, value: ChatState[K]): void {
    this.storage.set(CHAT_STORE, { ...this.state, [key]: value });
    this.changed$.next(key);
  }

  /** The value now and after every change of it. */
  get$<K extends ChatStorageKey>(key: K): Observable<ChatState[K] | undefined> {
    return this.changed$.pipe(
      startWith(key),
      filter((changed) => changed === key),
      map(() => this.get(key)),
    );
  }

  /** Forgets everything; who listens hears of it with the next change. */
  remove(): void {
    this.storage.remove(CHAT_STORE);
  }

  private get state(): Partial<ChatState> {
    return this.storage.get<Partial<ChatState>>(CHAT_STORE) ?? {};
  }
}
