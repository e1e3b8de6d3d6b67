import { TestBed } from '@angular/core/testing';
import { of, throwError } from 'rxjs';
import { OfferNavigationService } from '../../bonuses/services/offer-navigation.service';
import { OffersService } from '../../bonuses/services/offers.service';
import { RtmOffer } from '../../bonuses/tables/offers';
import { AdditionalPPMService } from '../../eok/services/additional-ppm.service';
import { BannerService } from './banner.service';

interface Outcome {
  /** What closed the drawers of the package. */
  readonly result?: object | null;
  readonly isRefused?: boolean;
}

describe('the offer on the banner', () => {
  /** What becomes of it when the banner is used, in its order. */
  function use(templateId: string | undefined, { result = {}, isRefused }: Outcome): string[] {
    const steps: string[] = [];
    const note = (step: string, answer: unknown = null) => {
      steps.push(step);
      return of(answer);
    };
    TestBed.configureTestingModule({
      providers: [
        { provide: AdditionalPPMService, useValue: { handleStartFlow: () => note('package', result) } },
        { provide: OfferNavigationService, useValue: { open: () => note('page') } },
        {
          provide: OffersService,
          useValue: {
            sendDuaResponse: () => (isRefused ? throwError(() => new Error('refused')) : note('answer')),
            setReadingRTMMessages: () => note('read', []),
            updateDbStartAndOffer: () => note('removed'),
          },
        },
      ],
    });
    const offer = { promotion: { campaignId: '1', characteristic: { templateId } } } as RtmOffer;
    TestBed.inject(BannerService)
      .handleDetails(offer)
      .subscribe({ error: () => steps.push('failure') });
    return steps;
  }

  it.each<[string, string | undefined, Outcome, string[]]>([
    ['opens its page once the operator knows', undefined, {}, ['answer', 'read', 'page']],
    ['stays as it was when the operator was not reached', 'PPM', { isRefused: true }, ['failure']],
    ['goes with the package that it has brought', 'PPM', {}, ['answer', 'read', 'package', 'removed']],
    ['stays while the package is not paid', 'PPM', { result: null }, ['answer', 'read', 'package']],
    [
      'stays while the package is not wanted',
      'PPM',
      { result: { event: 'cancel' } },
      ['answer', 'read', 'package'],
    ],
  ])('%s', (_what, template, outcome, steps) => expect(use(template, outcome)).toEqual(steps));
});
