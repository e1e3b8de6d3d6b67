import { Service } from '@angular/core';
import { TranslateLoader, TranslationObject } from '@ngx-translate/core';
import { Observable, defer } from 'rxjs';

/** Fetches the texts of one language, which are shipped with the app. */
@Service()
export class TextLoader implements TranslateLoader {
  getTranslation(language: string): Observable<TranslationObject> {
    return defer(async (): Promise<TranslationObject> =>
      (await fetch(`assets/i18n/${language}.json`)).json(),
    );
  }
}
