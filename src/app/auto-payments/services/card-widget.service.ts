import { Service, inject } from '@angular/core';
import { Observable, Subject, defer, map } from 'rxjs';
import { Environment } from '../../core/common/environment';
import { LanguageService } from '../../device/appearance/language.service';
import { ThemeService } from '../../device/appearance/theme.service';
import { CARD_WIDGET, CardTokenRecord, CardWidget, CardWidgetOptions } from './card-widget';

const CardWidgetStyle = { LIGHT: 'tarnello_light', DARK: 'tarnello_dark' } as const;

/** The payment provider's own form for a new card. Each page that shows it has a form of its own. */
@Service({ autoProvided: false })
export class CardWidgetService {
  private readonly language = inject(LanguageService);
  private readonly load = inject(CARD_WIDGET);
  private readonly theme = inject(ThemeService);

  private readonly token$ = new Subject<CardTokenRecord>();
  private widget: CardWidget | null = null;

  /** Draws the form into the element with this id. Fails when the provider cannot be reached. */
  initWidget(selector: string): Observable<void> {
    return defer(() => this.load()).pipe(
      map((factory) => {
        this.widget ??= factory.init(this.optionsFor(selector));
        this.widget.open();
      }),
    );
  }

  /** Emits every card that was entered. */
  observeOnToken(): Observable<CardTokenRecord> {
    return this.token$.asObservable();
  }

  /** Closes the form, so that the next one begins empty. */
  close(): void {
    this.widget?.close();
    this.widget = null;
  }

  private optionsFor(selector: string): CardWidgetOptions {
    const style = this.theme.isDarkTheme ? CardWidgetStyle.DARK : CardWidgetStyle.LIGHT;
    return {
      key: Environment.rozetkaWidgetKey,
      selector,
      lang: this.language.getLanguage(true),
      mode: 'inline',
      template: 'tarnello',
      style,
      properties: { theme: style },
      locale: { uk: { submit: 'Зберегти' }, en: { submit: 'Save' } },
      onToken: (record) => this.token$.next(record),
    };
  }
}
