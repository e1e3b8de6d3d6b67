import { Injector, inject } from '@angular/core';
import { ResolveFn } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { catchError, from, map, of, switchMap, timeout } from 'rxjs';

/** Milliseconds to wait for the texts. Then the page opens without them, as its figures are useful too. */
const PATIENCE = 10_000;

/** Pages that may need texts of the operator. The home page and the sign-in bring their own. */
const WORDED_PAGE = /\/(?:connections|main\/(?!home))/;

/** Opens a page only when its texts are there: it would show their keys, and some would stay. */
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
