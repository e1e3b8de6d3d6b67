import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { catchError, finalize, map, of, tap } from 'rxjs';
import { SpinnerService } from '../../core/bus/spinner.service';
import { readFailure } from '../../core/common/failure-reader';
import { NavigationDataService } from '../../core/common/navigation-data.service';
import { ErrorToasterService } from '../../core/middleware/error-toaster.service';
import { SessionService } from '../../core/session/session.service';
import { WordingService } from '../../core/settings/wording.service';
import { LinkKey } from '../../core/tables/link-key';
import { Routes } from '../../core/tables/routes';
import { ESimErrorKey } from '../tables/e-sim';
import { ApiESimService } from './api-e-sim.service';
import { PresentationViewESimService } from './presentation-view-e-sim.service';

const eSimPage = Routes.main.pages.addons.pages.esim.url;

/**
 * Loads the state of an order that was begun earlier, and hands it to the page. If that fails, the page does
 * not open.
 */
export const esimReservationGuard: CanActivateFn = () => {
  const errors = inject(ErrorToasterService);
  const flow = inject(PresentationViewESimService);
  const navigationData = inject(NavigationDataService);
  const router = inject(Router);
  const session = inject(SessionService);
  const spinner = inject(SpinnerService);
  const wording = inject(WordingService);

  navigationData.set(eSimPage, null);
  if (!flow.reserveId) return true;
  spinner.spinner = true;
  return inject(ApiESimService)
    .getProductByID(flow.reserveId)
    .pipe(
      tap((order) => order.status && navigationData.set(eSimPage, order)),
      map(() => true),
      catchError((failure: unknown) => {
        // an order is only known under the owner's number, so for others this error does not mean that it is
        // gone
        if (readFailure(failure).errorKey === ESimErrorKey.ORDER_NOT_FOUND && session.isParentSession) {
          flow.removeReserveCompleteId();
          return of(true);
        }
        errors.explain(failure, wording.getWording(LinkKey.MW_SERVER_ERROR).link);
        // without a page before this one, home opens instead
        return of(router.navigated ? false : router.parseUrl(Routes.main.pages.home.url));
      }),
      finalize(() => (spinner.spinner = false)),
    );
};
