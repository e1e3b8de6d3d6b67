/*
 * Logs one request full of personal data under different values of the setting, and checks both
 * whether anything is written and what the tags contain.
 */
import { TestBed } from '@angular/core/testing';
import { CatalogService } from '../../core/settings/catalog.service';
import { BayeuxTraceType, ChatLogsService } from './chat-logs.service';

describe('ChatLogsService', () => {
  // The setting is compared exactly, so "TRUE" in capitals leaves the log switched off.
  it.each([
    ['true', 1],
    ['TRUE', 0],
    [undefined, 0],
  ])(
    'notes, with the setting %s, how a chat runs, and nothing of what was said and by whom',
    (chatLogSentry, times) => {
      const settings = () => ({ chatLogSentry });
      TestBed.configureTestingModule({ providers: [{ provide: CatalogService, useValue: { settings } }] });
      // Counts the calls and keeps the output quiet. The local name hides the global `console`
      // from here on.
      const console = vi.spyOn(globalThis.console, 'warn').mockImplementation(() => undefined);
      const from = { nickname: '380671112233', participantId: 1 };
      TestBed.inject(ChatLogsService).log(BayeuxTraceType.REQUEST, 'sendMessage', {
        operation: 'sendMessage',
        id: '380671112233',
        userData: { PhoneNumber: '380671112233', push_notification_deviceid: 'push', Version: '4.4.8.0' },
        secureKey: 'key',
        message: 'My secret',
        messages: [{ type: 'Message', from, index: 7, text: 'My secret' }],
      });
      expect(console).toHaveBeenCalledTimes(times);
      if (!times) return;
      const noted = JSON.stringify(console.mock.calls);
      // The quotes make the pattern hit the values "push" and "key", but not the harmless tag name
      // "log.key".
      expect(noted).not.toMatch(/secret|67111|push"|"key"/);
      // The second argument holds the tags. Their names are paths from the root "_", with list
      // positions as steps.
      expect(console.mock.calls[0][1]).toMatchObject({
        '_.operation': 'sendMessage',
        '_.userData.Version': '4.4.8.0',
        '_.messages.0.index': 7,
      });
    },
  );
});
