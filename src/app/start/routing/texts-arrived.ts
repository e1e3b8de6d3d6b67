import { inject } from '@angular/core';
import { ResolveFn } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { catchError, map, of, timeout } from 'rxjs';

/** Whoever has waited so long for the texts may still use the figures. */
const PATIENCE = 10_000;

/** A page that is drawn before its texts shows their keys, and keeps some of them. */
export const textsArrived: ResolveFn<boolean> = () =>
  inject(TranslateService)
    .get('currency')
    .pipe(
      map(() => true),
      timeout({ first: PATIENCE }),
      catchError(() => of(false)),
    );
