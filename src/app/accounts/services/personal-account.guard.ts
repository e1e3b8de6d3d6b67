import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { NavController } from '@ionic/angular/common';
import { catchError, finalize, map, of, switchMap, take } from 'rxjs';
import { RolesService } from '../../auth/services/roles.service';
import { MarketingCategoryService } from '../../core/account/marketing-category.service';
import { SpinnerService } from '../../core/bus/spinner.service';
import { ErrorToasterService } from '../../core/middleware/error-toaster.service';
import { SessionService } from '../../core/session/session.service';
import { WordingService } from '../../core/settings/wording.service';
import { LinkKey } from '../../core/tables/link-key';
import { ROLES_WITHOUT_ACCOUNTS } from '../../core/tables/related-party';
import { Routes } from '../../core/tables/routes';
import { homePageTransition } from '../../kit/transitions/home-page.transition';

const { home, personalAccountNoAccess } = Routes.main.pages;

/** Milliseconds before the spinner shows: a role that is known already, as on the way back, needs none. */
const PATIENCE = 300;

/** Lets those see the personal accounts whose role allows it; others are shown how to get another role. */
export const personalAccountGuard: CanActivateFn = () => {
  const errors = inject(ErrorToasterService);
  const marketingCategory = inject(MarketingCategoryService);
  const navigation = inject(NavController);
  const roles = inject(RolesService);
  const router = inject(Router);
  const session = inject(SessionService);
  const spinner = inject(SpinnerService);
  const wording = inject(WordingService);

  const askRole = () =>
    roles.getRoleByMSISDN(true).pipe(
      take(1),
      map((role) => {
        if (!role || !ROLES_WITHOUT_ACCOUNTS.includes(role.role)) return true;
        void navigation.navigateForward(personalAccountNoAccess.url, { animation: homePageTransition });
        return false;
      }),
    );

  const wait = setTimeout(() => (spinner.spinner = true), PATIENCE);
  // right after the sign-in it is not known yet whether the number has a contract
  return (session.getSessionSegment() ? of(null) : marketingCategory.get()).pipe(
    switchMap(() => {
      // `isPOP` is about the number in use, which may be a prepaid one of the family
      if (session.isPOP || session.isParenPOP) return askRole();
      void navigation.navigateRoot(home.url);
      return of(false);
    }),
    catchError((failure: unknown) => {
      errors.explain(failure, wording.getWording(LinkKey.MW_SERVER_ERROR).link);
      // if the app was opened with this address, there is no page to stay on
      return of(router.navigated ? false : router.parseUrl(home.url));
    }),
    finalize(() => {
      clearTimeout(wait);
      spinner.spinner = false;
    }),
  );
};
