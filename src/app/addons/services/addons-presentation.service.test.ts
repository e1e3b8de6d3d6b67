/*
 * Checks which code and state `buildChangeServiceParams` chooses for an add-on, with the other
 * services replaced by stubs.
 */
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { StorageService } from '../../core/storage/storage.service';
import { LocalNotificationService } from '../../device/notifications/local-notification.service';
import { AddonChange } from '../tables/addon-change';
import { AddonRenewalService } from './addon-renewal.service';
import { AddonRowService } from './addon-row.service';
import { AddonUltraService } from './addon-ultra.service';
import { AddonsApiService } from './addons-api.service';
import { AddonsPresentationService } from './addons-presentation.service';

describe('AddonsPresentationService', () => {
  const active = { isAllowedToDeactivate: true };

  // Reactivation is decided before `isAllowedToDeactivate` is looked at. That is why the last row
  // yields 'TV active' although the add-on could be switched off, and the row before it takes the
  // mirror code M instead of TV.
  it.each<[what: string, characteristics: object, flags: Partial<AddonChange>, expected: string]>([
    ['switches off what can be switched off', active, {}, 'TV terminated'],
    ['switches on all else', {}, {}, 'TV active'],
    [
      'switches on again by another code',
      { ...active, mirrorService: 'M' },
      { isReactivation: true },
      'M active',
    ],
    ['never switches off who wants it again', active, { isReactivation: true }, 'TV active'],
  ])('%s', (_what, productCharacteristics, flags, expected) => {
    // The service injects these as it is created, but no row here calls them, so empty objects
    // will do. `AddonsApiService` needs a real subject, because a field initializer calls
    // `asObservable` on `changed$`.
    const none = [
      AddonRenewalService,
      AddonRowService,
      AddonUltraService,
      LocalNotificationService,
      StorageService,
    ];
    TestBed.configureTestingModule({
      providers: [
        { provide: AddonsApiService, useValue: { changed$: new Subject() } },
        ...none.map((provide) => ({ provide, useValue: {} })),
      ],
    });
    const addon = { id: 'TV', productCharacteristics } as AddonChange['addon'];
    const service = TestBed.inject(AddonsPresentationService);
    const { serviceCode, state, initialCode } = service.buildChangeServiceParams({ addon, ...flags });
    expect(`${serviceCode} ${state}`).toBe(expected);
    // The code of the add-on itself is kept even when the mirror code is ordered.
    expect(initialCode).toBe('TV');
  });
});
