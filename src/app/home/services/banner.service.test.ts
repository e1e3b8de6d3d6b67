/*
 * Follows what happens after the offer on the banner is used, by writing down each call to a
 * neighbouring service in its order. All the services are fakes that answer at once, so the whole
 * chain has run by the time the list of steps is returned. The cases differ in the template of the
 * offer, in whether the package gets ordered, in whether the operator refuses and in the page that
 * is open.
 */
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { of, throwError } from 'rxjs';
import { AnsweredOffersService } from '../../bonuses/services/answered-offers.service';
import { OfferNavigationService } from '../../bonuses/services/offer-navigation.service';
import { OffersService } from '../../bonuses/services/offers.service';
import { AskedNumberService } from '../../core/orders/asked-number.service';
import { SessionService } from '../../core/session/session.service';
import { RtmOffer } from '../../core/tables/offers';
import { AdditionalPPMService } from '../../diagnostics/services/additional-ppm.service';
import { ServicePackageService } from '../../diagnostics/services/service-package.service';
import { DrawerDismissEvent } from '../../kit/drawer/drawer-options';
import { BannerService } from './banner.service';

/**
 * The page on which the offer may go on to its own page; another url stops it after the reading.
 */
const HOME = '/primary/main/home';

interface Outcome {
  readonly isOrdered?: boolean;
  readonly isRefused?: boolean;
  /** Where the subscriber is when the operator answers. */
  readonly url?: string;
}

describe('the offer on the banner', () => {
  /** The steps that follow when the banner is used, in their order. */
  function use(templateId: string | undefined, { isOrdered, isRefused, url = HOME }: Outcome): string[] {
    const steps: string[] = [];
    // The step is recorded when the method is called, not when its result is subscribed to. The
    // answer comes synchronously, which keeps the order exact.
    const note = (step: string, answer: unknown = null) => {
      steps.push(step);
      return of(answer);
    };
    // This is what findOrder returns: 1 before the flow, and 2 after it if the package was
    // ordered.
    let orderedAt = 1;
    // The flow ends with the same dismiss event in both cases, so the event cannot tell whether
    // there was an order. Only the move from 1 to 2 can.
    const handleStartFlow = () => {
      if (isOrdered) orderedAt = 2;
      // a tap beside the question closes it, too
      return note('package', { event: DrawerDismissEvent.BACKDROP_DISMISS });
    };
    const session = {
      getSession: () => '671112233',
      changeSessionTrigger$: { next: () => note('new figures') },
    };
    TestBed.configureTestingModule({
      providers: [
        { provide: AdditionalPPMService, useValue: { handleStartFlow } },
        { provide: ServicePackageService, useValue: { findOrder: () => orderedAt } },
        { provide: AskedNumberService, useValue: { current: '671112233', isOnView: () => true } },
        { provide: Router, useValue: { url } },
        { provide: SessionService, useValue: session },
        { provide: OfferNavigationService, useValue: { open: () => note('page') } },
        { provide: AnsweredOffersService, useValue: { takeAway: () => note('removed') } },
        {
          provide: OffersService,
          useValue: {
            // A refusal leaves no step of its own, so the expected list holds just the failure
            // noted by the error handler.
            sendDuaResponse: () => (isRefused ? throwError(() => new Error('refused')) : note('answer')),
            setReadingRTMMessages: () => note('read', []),
          },
        },
      ],
    });
    // Only the fields that these cases need are filled in, hence the cast.
    const offer = { promotion: { campaignId: '1', characteristic: { templateId } } } as RtmOffer;
    TestBed.inject(BannerService)
      .handleDetails(offer)
      .subscribe({ error: () => steps.push('failure') });
    return steps;
  }

  // Each row gives a name, the template, the outcome and the full list of steps. As the lists are
  // compared whole, a step too many fails just like a missing one: without an order, neither the
  // removal nor the new figures may appear.
  it.each<[string, string | undefined, Outcome, string[]]>([
    ['opens its page once the operator knows', undefined, {}, ['answer', 'read', 'page']],
    ['disturbs nobody who has gone elsewhere', undefined, { url: '/primary/main/plans' }, ['answer', 'read']],
    ['stays as it was when the operator was not reached', 'PPM', { isRefused: true }, ['failure']],
    [
      'goes with the package that it has brought',
      'PPM',
      { isOrdered: true },
      ['answer', 'read', 'package', 'removed', 'new figures'],
    ],
    ['stays while the package is not ordered', 'PPM', {}, ['answer', 'read', 'package']],
  ])('%s', (_what, template, outcome, steps) => expect(use(template, outcome)).toEqual(steps));
});
