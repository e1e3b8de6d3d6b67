import { Service, inject } from '@angular/core';
import { Observable, Subject, switchMap, tap } from 'rxjs';
import { EOkService } from '../../core/account/e-ok.service';
import { SessionService } from '../../core/session/session.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { Language, LanguageService } from '../../device/appearance/language.service';
import { PushNotificationService } from '../../device/notifications/push-notification.service';
import { WidgetsService } from '../../device/widgets/widgets.service';

/** Lets everything speak another language: the app, its widgets, and what the operator writes. */
@Service()
export class LanguageChangeService {
  private readonly diagnostics = inject(EOkService);
  private readonly language = inject(LanguageService);
  private readonly push = inject(PushNotificationService);
  private readonly widgets = inject(WidgetsService);
  private readonly changes$ = new Subject<void>();

  constructor() {
    const catalog = inject(CatalogService);
    const session = inject(SessionService);
    this.changes$
      // `switchMap` drops the settings in the old language, which could arrive last
      .pipe(switchMap(() => catalog.getAll()))
      // loads the figures again too, as the operator has named them in the old language
      .subscribe(() => session.changeSessionTrigger$.next(null));
  }

  /** Changes the language. Fails, and changes nothing, if the texts cannot be loaded. */
  change(language: Language): Observable<unknown> {
    return this.language.loadTexts(language).pipe(
      tap(() => {
        this.language.setLanguage(language);
        this.widgets.setLanguage(true);
        this.changes$.next();
        this.diagnostics.resetEOkData();
        this.push.updatePushId();
      }),
    );
  }
}
