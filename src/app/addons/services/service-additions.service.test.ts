/*
 * Checks which event `logRestriction` sends for an id: one for an eSIM, another for a plastic
 * card, none for an add-on that is neither.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { ServiceAdditionsService } from './service-additions.service';

it.each([
  ['PRPWAESIM', ['R_addons_details_restriction_changeESim']],
  ['POPWSMRPL', ['R_addons_details_restriction_changeSim']],
  ['PRPMNTRNSFR', []],
])('tells that %s cannot be had now by %j', (id, events) => {
  const sent: string[] = [];
  // Only names are collected; each expected one is the common prefix joined with the event of the
  // card.
  const analytics = { logEvent: (name: string) => sent.push(name) };
  TestBed.configureTestingModule({
    providers: [provideTranslateService(), { provide: AnalyticsService, useValue: analytics }],
  });
  TestBed.inject(ServiceAdditionsService).logRestriction(id);
  expect(sent).toEqual(events);
});
