/*
 * Checks which app-wide messages outlive the moment they are sent, and how the chat store reports
 * changes of a single key.
 */
import { TestBed } from '@angular/core/testing';
import { StorageService } from '../storage/storage.service';
import { ChatStoreService } from './chat-store.service';
import { SharedService } from './shared.service';

describe('app-wide state', () => {
  // Both values are sent before anyone subscribes. The story is kept and replaces the initial
  // null; the payment status is lost.
  it('keeps the data of the next screen for it, but tells of a payment only who waits for it', () => {
    const shared = TestBed.inject(SharedService);
    const heard: unknown[] = [];
    shared.setStoryFromPush('7');
    shared.setPaymentStatus(true);
    shared.getStoryFromPush().subscribe((story) => heard.push(story));
    shared.getPaymentStatus().subscribe((status) => heard.push(status));
    expect(heard).toEqual(['7']);
  });

  it('keeps the wish to end other sessions until the app listens', () => {
    const shared = TestBed.inject(SharedService);
    const heard = vi.fn();
    shared.setEndSession();
    shared.getEndSession().subscribe(heard);
    expect(heard).toHaveBeenCalledOnce();
  });

  it('stores the chat key by key and follows one of them', () => {
    let stored: unknown = null;
    const storage: Partial<StorageService> = {
      get: <T>() => stored as T,
      set: (_key, value) => (stored = value),
      remove: () => (stored = null),
    };
    // Must come before the chat store is injected, because the store already reads the storage
    // while it is being created.
    TestBed.configureTestingModule({ providers: [{ provide: StorageService, useValue: storage }] });
    const chat = TestBed.inject(ChatStoreService);
    const hidden: unknown[] = [];
    chat.get$('isChatHidden').subscribe((value) => hidden.push(value));
    chat.set('isChatInit', true);
    chat.set('isChatHidden', true);
    expect(stored).toEqual({ isChatInit: true, isChatHidden: true });
    // Removing sends no event, so the first subscriber stays silent; the last `undefined` comes
    // from the new subscription. The first came on subscribing, and the change of `isChatInit` was
    // filtered out.
    chat.remove();
    chat.get$('isChatHidden').subscribe((value) => hidden.push(value));
    expect(hidden).toEqual([undefined, true, undefined]);
  });
});
