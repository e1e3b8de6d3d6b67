/*
 * Runs the real limits together with the real store and message list on a fake clock, while
 * settings, wording, notifications and permissions are replaced. Each test builds a chat in which
 * no agent has come yet, moves the clock, and reads which messages appeared and how often the
 * phone's reminder was booked or cancelled.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { EMPTY, of } from 'rxjs';
import { ChatStoreService } from '../../core/bus/chat-store.service';
import { MINUTE_MS } from '../../core/common/times';
import { CatalogService, Settings } from '../../core/settings/catalog.service';
import { ChatConnectionState } from '../../core/tables/chat';
import { LocalNotificationService } from '../../device/notifications/local-notification.service';
import { PermissionService } from '../../device/permissions/permission.service';
import { ChatLimitsService } from './chat-limits.service';
import { ChatMessagesService } from './chat-messages.service';

/**
 * Each text stands in the field that the service reads for it: `link` for the time limit, `name`
 * for the two about waiting.
 */
const links = {
  Chat_timeoutlim: { name: '', link: 'Two minutes left' },
  chatWaitingOperator: { name: 'Somebody comes', link: '' },
  chatWaitingOperatorPush: { name: 'Allow notifications', link: '' },
};

describe('ChatLimitsService', () => {
  function create(settings: Settings) {
    const remind = vi.fn(() => EMPTY);
    const cancel = vi.fn(() => EMPTY);
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: CatalogService, useValue: { settings: () => settings, links: () => links } },
        {
          provide: LocalNotificationService,
          useValue: { generateLocalNotification: remind, cancelScheduledNotification: cancel },
        },
        {
          provide: PermissionService,
          useValue: { getPushNotificationAuthorizationStatus: () => of('denied') },
        },
      ],
    });
    const store = TestBed.inject(ChatStoreService);
    // This status means waiting for an agent. It must be set before `setRunning`, which otherwise
    // would neither start the wait nor book a reminder.
    store.set('operatorStatus', ChatConnectionState.CONNECTION);
    const limits = TestBed.inject(ChatLimitsService);
    limits.begin();
    limits.setRunning(true);
    const said = () =>
      TestBed.inject(ChatMessagesService)
        .messages()
        .map(({ text }) => text);
    return { limits, remind, cancel, said, store };
  }

  // Faked before the service is created, so that its timers and `Date.now()` follow the same
  // clock.
  beforeEach(() => vi.useFakeTimers());
  afterEach(() => vi.useRealTimers());

  it('warns two minutes before the end, and tells who waits that somebody comes', () => {
    const { said, remind, cancel } = create({ Chat_timeout_minutes: '10', chatWaitingOperatorTime: '3' });
    // The reminder is booked as soon as the chat runs, for five seconds after the three minutes of
    // waiting.
    expect(remind).toHaveBeenCalledWith(
      '',
      'Somebody comes',
      expect.any(Number),
      expect.any(Date),
      'ChatPush',
    );
    vi.advanceTimersByTime(3 * MINUTE_MS);
    // The offer follows at once, since the replaced permission answers synchronously, is not
    // granted, and the subscriber still waits.
    expect(said()).toEqual(['Somebody comes', 'Allow notifications']);
    expect(cancel).toHaveBeenCalledOnce();
    vi.advanceTimersByTime(5 * MINUTE_MS);
    // Now 3 + 5 = 8 minutes have passed, which is the limit of 10 less the warning time of 2.
    expect(said()).toContain('Two minutes left');
  });

  it('is silent when an agent has come and the chat has ended', () => {
    const { limits, said, cancel } = create({ Chat_timeout_minutes: '10', chatWaitingOperatorTime: '3' });
    limits.stopWaiting();
    vi.advanceTimersByTime(4 * MINUTE_MS);
    limits.end();
    vi.advanceTimersByTime(20 * MINUTE_MS);
    // `stopWaiting` cancels the reminder and forgets it, so the second call, made by `end`, has
    // nothing left to cancel.
    expect([said(), cancel.mock.calls.length]).toEqual([[], 1]);
  });

  it('has no limits that the operator has not set', () => {
    const { limits, said, remind } = create({});
    // Missing settings become NaN, which fails the check for a time limit and ends the wait before
    // a reminder is booked.
    vi.advanceTimersByTime(100 * MINUTE_MS);
    expect([said(), remind.mock.calls.length, limits.isRateAllowed(100)]).toEqual([[], 0, false]);
  });
});
