/*
 * Drives the notice service through one billing period and into the next, with the clock frozen
 * and the device services stubbed. Storage is not stubbed, because the remembered moment of the
 * reminder is what decides between the offer and the bare promise.
 */
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { CatalogService } from '../../core/settings/catalog.service';
import { WordingService } from '../../core/settings/wording.service';
import { SettingKey } from '../../core/tables/setting-key';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { RedirectionService } from '../../device/links/redirection.service';
import { LocalNotificationService } from '../../device/notifications/local-notification.service';
import { PermissionService } from '../../device/permissions/permission.service';
import { PermissionStatus } from '../../device/tables/permission';
import { MigrationNoticeService } from './migration-notice.service';

const billing = { isGrace: false, isBilling: true, isExperience: false, isPlan: false };

describe('MigrationNoticeService', () => {
  beforeEach(() => {
    vi.useFakeTimers({ now: new Date('2027-01-02T12:00:00+02:00') });
    localStorage.clear();
  });
  afterEach(() => void vi.useRealTimers());

  it('promises a reminder for one billing, also after a look at another number, and offers it at the next', () => {
    const generateLocalNotification = vi.fn(() => of(undefined));
    // The closing 0 adds no days at the end of the month, so billing covers the 1st to the 3rd.
    const settings = { [SettingKey.PRP_TO_POP_MIGRATION_BILLING_PERIOD]: '1,2,3,0' };
    const getPushNotificationAuthorizationStatus = () => of(PermissionStatus.GRANTED);
    TestBed.configureTestingModule({
      providers: [
        { provide: AnalyticsService, useValue: { logEvent: vi.fn() } },
        { provide: CatalogService, useValue: { settings: () => settings } },
        { provide: LocalNotificationService, useValue: { generateLocalNotification } },
        { provide: PermissionService, useValue: { getPushNotificationAuthorizationStatus } },
        { provide: RedirectionService, useValue: {} },
        { provide: WordingService, useValue: { getWording: () => ({ name: '', link: '' }) } },
      ],
    });
    const notices = TestBed.inject(MigrationNoticeService);
    // Both notices have content, but the promise that a reminder is set comes without a button.
    const isOffered = () => !!notices.notice()?.buttonText;
    notices.follow(billing);
    expect(isOffered()).toBe(true);
    notices.accept();
    // The latest billing day is 3, so the reminder falls on the 4th and keeps the time of day of
    // the frozen clock.
    const at = new Date('2027-01-04T12:00:00');
    expect(generateLocalNotification).toHaveBeenCalledWith('', '', expect.any(Number), at);
    // Null stands for the other number: it clears the notice but must leave the stored moment
    // alone.
    notices.follow(null);
    notices.follow(billing);
    expect(isOffered()).toBe(false);

    // This is past the stored 4 January, so the offer returns although no follow outside billing
    // has removed that moment.
    vi.setSystemTime(new Date('2027-02-01T12:00:00+02:00'));
    notices.follow(billing);
    expect(isOffered()).toBe(true);
  });
});
