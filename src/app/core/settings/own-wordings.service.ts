import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import {
  EMPTY,
  Observable,
  defer,
  distinctUntilChanged,
  map,
  merge,
  mergeMap,
  retry,
  shareReplay,
  startWith,
  take,
  takeUntil,
  tap,
  timer,
} from 'rxjs';

const FIRST_DELAY = 1000;
const LONGEST_DELAY = 60_000;
/** Nothing that could do with them waits longer. */
const PATIENCE = 2000;

/** Brings our own words for what the operator words himself: his may not come, and nobody must read a key then. */
@Service()
export class OwnWordingsService {
  private readonly translate = inject(TranslateService);

  private readonly texts$ = this.translate.onLangChange.pipe(
    startWith(null),
    map(() => this.translate.getCurrentLang()),
    distinctUntilChanged(),
    mergeMap((language) => (language ? this.load(language) : EMPTY)),
    shareReplay(1),
  );

  start(): void {
    this.texts$.subscribe();
  }

  /**
   * For whatever is worked out from wordings: his may lack one. True as soon as ours are there; when they take too long,
   * false before.
   */
  follow(): Observable<boolean> {
    const there$ = this.texts$.pipe(
      take(1),
      map(() => true),
    );
    return merge(
      there$,
      timer(PATIENCE).pipe(
        map(() => false),
        takeUntil(there$),
      ),
    );
  }

  private load(language: string) {
    return defer(async () => (await fetch(`assets/i18n/wordings-${language}.json`)).json()).pipe(
      // on the web site a file may not come at once
      retry({ delay: (_, count) => timer(Math.min(FIRST_DELAY * 2 ** (count - 1), LONGEST_DELAY)) }),
      tap((texts) => this.translate.setTranslation(language, texts, true)),
    );
  }
}
