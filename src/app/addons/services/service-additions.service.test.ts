import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { ServiceAdditions } from '../tables/addon-change';
import { AddonItem } from '../tables/addon-item';
import { ServiceAdditionsService } from './service-additions.service';

it.each([
  ['PRPWAESIM', 'Switch that off first', ['R_addons_details_restriction_changeESim']],
  ['POPWSMRPL', 'Switch that off first', ['R_addons_details_restriction_changeSim']],
  ['POPWSMRPL', '', []],
  ['PRPMNTRNSFR', 'Too little money', []],
])('tells of %s with the notice "%s": %j', (id, notification, events) => {
  const sent: string[] = [];
  const analytics = { logEvent: (name: string) => sent.push(name) };
  TestBed.configureTestingModule({
    providers: [provideTranslateService(), { provide: AnalyticsService, useValue: analytics }],
  });
  TestBed.inject(ServiceAdditionsService).logRestriction(
    { id } as AddonItem,
    { notification } as ServiceAdditions,
  );
  expect(sent).toEqual(events);
});
