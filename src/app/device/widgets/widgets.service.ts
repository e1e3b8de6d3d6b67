import { Service, inject } from '@angular/core';
import { Observable, catchError, defer, map, of, tap, throwError } from 'rxjs';
import { MwAuthService } from '../../core/middleware/mw-auth.service';
import { MwToken } from '../../core/session/mw-token';
import { SessionService } from '../../core/session/session.service';
import { TokenService } from '../../core/session/token.service';
import { StorageService } from '../../core/storage/storage.service';
import { LanguageService } from '../appearance/language.service';
import { PREFERENCES } from '../plugins/preferences';
import { WIDGETS } from '../plugins/widgets';
import { WidgetEvent } from '../tables/widget-event';

const NEW_WIDGET_LOGIN = 'newWidgetLogin';

/** Minutes for which a widget trusts the balance that the app gives it. */
const BALANCE_MINUTES = 10;

/** Tells the widgets on the phone's home screen what they show; they read it from the shared preferences. */
@Service()
export class WidgetsService {
  private readonly preferences = inject(PREFERENCES);
  private readonly widgets = inject(WIDGETS);
  private readonly auth = inject(MwAuthService);
  private readonly language = inject(LanguageService);
  private readonly session = inject(SessionService);
  private readonly storage = inject(StorageService);
  private readonly tokens = inject(TokenService);

  /** Gives the widgets a token of their own; a failure signs them out. */
  login(): Observable<MwToken | null> {
    return defer(() => {
      if (!this.tokens.isWidgetTokenExpired) {
        const token = this.tokens.getWidgetToken();
        if (token?.access_token && !this.storage.get(NEW_WIDGET_LOGIN)) this.writeLogin();
        return of(token);
      }
      this.tokens.removeWidgetToken();
      return this.auth.getWidgetTokenRequest().pipe(
        tap((token) => token && this.writeLogin()),
        catchError((error: unknown) => {
          this.logout();
          this.tokens.removeWidgetToken();
          return throwError(() => error);
        }),
      );
    });
  }

  logout(): void {
    this.storage.remove(NEW_WIDGET_LOGIN);
    for (const key of Object.keys(this.loginData())) this.quietly(this.preferences.remove({ key }));
    this.widgetCallback(WidgetEvent.LOGOUT);
  }

  /** Whether a widget of the former kind is on the home screen. */
  isOldWidgetInstalled(): Observable<boolean> {
    return defer(() => this.preferences.get({ key: 'oldWidgetIsInstalled' })).pipe(
      map(({ value }) => !!value),
      catchError(() => of(false)),
    );
  }

  /** `notify` tells the widgets at once, as when the subscriber has changed the language. */
  setLanguage(notify = false): void {
    this.write('widget.language', this.language.getLanguage(true));
    if (notify) this.widgetCallback(WidgetEvent.LOCALE_CHANGED);
  }

  /** Tells the widgets which zone of allowances the active number shows first. */
  setCurrentRegion(zone: string): void {
    this.write(`widget.region.380${this.session.getSession()}`, zone);
    this.widgetCallback(WidgetEvent.COUNTERS_CHANGED_REGION);
  }

  updateBalance(balance: number, number: string): void {
    const until = new Date();
    until.setMinutes(until.getMinutes() + BALANCE_MINUTES);
    this.write(
      `widget.balance.${number}`,
      JSON.stringify({ value: String(balance), validFor: until.getTime() }),
    );
    this.widgetCallback(WidgetEvent.UPDATE_BALANCE);
  }

  changeNumberMA(): void {
    this.widgetCallback(WidgetEvent.CHANGE_NUMBER_MA);
  }

  deleteNumberMA(number: string): void {
    this.write('widget.deletedNumber', number);
    this.widgetCallback(WidgetEvent.DELETE_NUMBER_MA);
  }

  widgetCallback(event: WidgetEvent): void {
    this.quietly(this.widgets.onUpdateWidget({ value: event }));
  }

  private writeLogin(): void {
    for (const [key, value] of Object.entries(this.loginData())) this.write(key, value);
    // the language was deleted with everything else at the last sign-out
    this.setLanguage();
    this.storage.set(NEW_WIDGET_LOGIN, true);
    this.widgetCallback(WidgetEvent.LOGIN);
  }

  private loginData(): Record<string, string> {
    const token = this.tokens.getWidgetToken();
    return {
      'widget.rkAccessToken': token?.access_token ?? '',
      'widget.rkRefreshToken': token?.refresh_token ?? '',
      'widget.rkAccessTokenTTL': String(token?.expires_in ?? 0),
      'widget.rkRefreshTokenTTL': String(token?.refresh_token_expires_in ?? 0),
      'widget.parentSession': this.session.getParentSession() ?? '',
    };
  }

  private write(key: string, value: string): void {
    this.quietly(this.preferences.set({ key, value }));
  }

  /** A failure is ignored: the widgets then keep what they show. */
  private quietly(done: Promise<unknown>): void {
    done.catch(() => {});
  }
}
