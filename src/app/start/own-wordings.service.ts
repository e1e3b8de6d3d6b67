import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { EMPTY, catchError, defer, distinctUntilChanged, map, mergeMap, startWith, tap } from 'rxjs';

/** Brings our own words for what the operator words himself: his may not come, and nobody must read a key then. */
@Service()
export class OwnWordingsService {
  private readonly translate = inject(TranslateService);

  start(): void {
    this.translate.onLangChange
      .pipe(
        startWith(null),
        map(() => this.translate.getCurrentLang()),
        distinctUntilChanged(),
        mergeMap((language) => (language ? this.load(language) : EMPTY)),
      )
      .subscribe();
  }

  private load(language: string) {
    return defer(async () => (await fetch(`assets/i18n/wordings-${language}.json`)).json()).pipe(
      tap((texts) => this.translate.setTranslation(language, texts, true)),
      catchError(() => EMPTY),
    );
  }
}
