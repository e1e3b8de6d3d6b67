import { Injector, inject } from '@angular/core';
import { ResolveFn } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { catchError, from, map, of, switchMap, timeout } from 'rxjs';

/** Whoever has waited so long for the texts may still use the figures. */
const PATIENCE = 10_000;

/** Home and the sign-in have their texts with them; whatever else the app begins with may be worded by the operator. */
const WORDED_PAGE = /\/(?:connections|main\/(?!home))/;

/** A page that is drawn before its texts shows their keys, and keeps some of them. */
export const textsArrived: ResolveFn<boolean> = (_route, { url }) => {
  const injector = inject(Injector);
  return inject(TranslateService)
    .get('currency')
    .pipe(
      map(() => true),
      timeout({ first: PATIENCE }),
      switchMap(() => (WORDED_PAGE.test(url) ? from(ownWordings(injector)) : of(true))),
      catchError(() => of(false)),
    );
};

async function ownWordings(injector: Injector): Promise<boolean> {
  const { OwnWordingsService } = await import('../../core/settings/own-wordings.service');
  return injector.get(OwnWordingsService).whenThere();
}
