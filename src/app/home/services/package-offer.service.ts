import { Service, inject } from '@angular/core';
import { Observable, defer, finalize, of, switchMap } from 'rxjs';
import { AnsweredOffersService } from '../../bonuses/services/answered-offers.service';
import { SessionService } from '../../core/session/session.service';
import { RtmOffer } from '../../core/tables/offers';
import { RtmContext } from '../../core/tables/rtm';
import { AdditionalPPMService } from '../../diagnostics/services/additional-ppm.service';
import { ServicePackageService } from '../../diagnostics/services/service-package.service';

/** The offer of the monthly package has no page: it asks at once. */
@Service()
export class PackageOfferService {
  private readonly answered = inject(AnsweredOffersService);
  private readonly packages = inject(ServicePackageService);
  private readonly reconnection = inject(AdditionalPPMService);
  private readonly session = inject(SessionService);

  /** Ends when the subscriber has decided. */
  start({ promotion }: RtmOffer): Observable<unknown> {
    return defer(() => {
      const number = this.session.getSession();
      const orderedAt = this.packages.findOrder(number);
      return this.reconnection.handleStartFlow().pipe(
        switchMap(() => {
          // the offer stays if the package was not ordered
          if (this.packages.findOrder(number) === orderedAt) return of(null);
          const places = [RtmContext.START, RtmContext.OFFER];
          return this.answered.takeAway(promotion.campaignId, places, number).pipe(
            // home has to load again, as the package was paid from its balance
            finalize(() => this.session.changeSessionTrigger$.next(null)),
          );
        }),
      );
    });
  }
}
