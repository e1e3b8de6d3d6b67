import { Service, computed, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Observable, Subject, filter, map, startWith } from 'rxjs';
import { StorageService } from '../storage/storage.service';
import { ChatConnectionState, ChatStorageKey } from '../tables/chat';
import { StorageKey } from '../tables/storage-key';

export interface ChatState extends Record<ChatStorageKey, unknown> {
  isChatHidden: boolean;
  isChatInit: boolean;
  operatorStatus: ChatConnectionState;
}

/** The state of the support chat for the rest of the app. The chat itself listens only to `ownerLeft$`. */
@Service()
export class ChatStoreService {
  private readonly storage = inject(StorageService);
  private readonly changed$ = new Subject<ChatStorageKey>();

  /** Messages that nobody has seen yet. */
  readonly unread = signal(0);
  /** Another page covers the chat, so the subscriber hears of new messages as if the chat were hidden. */
  readonly isCovered = signal(false);
  /** The chat has lost its connection: nobody knows whether the agent is still there. */
  readonly isCutOff = signal(false);
  private readonly operatorStatus = toSignal(this.get$('operatorStatus'));
  /** The state of the agent that the subscriber sees. */
  readonly shownStatus = computed(() =>
    this.isCutOff() && this.operatorStatus() === ChatConnectionState.ONLINE
      ? ChatConnectionState.CONNECTION
      : this.operatorStatus(),
  );
  /** The subscriber has signed out: nothing of the chat may be left for the next one. */
  readonly ownerLeft$ = new Subject<void>();

  get<K extends ChatStorageKey>(key: K): ChatState[K] | undefined {
    return this.state[key];
  }

  set<K extends ChatStorageKey>(key: K, value: ChatState[K]): void {
    this.storage.set(StorageKey.CHAT_STORE, { ...this.state, [key]: value });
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

  /** Forgets everything. Listeners get no event for this, but with the next change. */
  remove(): void {
    this.storage.remove(StorageKey.CHAT_STORE);
  }

  private get state(): Partial<ChatState> {
    return this.storage.get<Partial<ChatState>>(StorageKey.CHAT_STORE) ?? {};
  }
}
