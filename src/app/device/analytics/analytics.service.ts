import { Service, inject } from '@angular/core';
import { NavigationEnd, PRIMARY_OUTLET, Router } from '@angular/router';
import { Observable, Subject, catchError, concat, defer, filter, from, map, of } from 'rxjs';
import type { DeviceInfo } from '@capacitor/device';
import { Environment } from '../../core/common/environment';
import { SessionService } from '../../core/session/session.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { StorageService } from '../../core/storage/storage.service';
import { ConfirmationKind } from '../../core/tables/modal-role';
import { SettingKey } from '../../core/tables/setting-key';
import { StorageKey } from '../../core/tables/storage-key';
import { LanguageService } from '../appearance/language.service';
import { BRIDGE } from '../plugins/bridge';
import { MOBILE_ANALYTICS, MOBILE_ANALYTICS_NAME } from '../plugins/mobile-analytics';
import { WINDOW } from '../plugins/window';
import { toEventName } from './event-name';
import { AnalyticsUserProperty } from './tables/analytics-property';
import { CommonEvent } from './tables/common-event';
import { ConfirmSubject } from './tables/confirm-event';

export type EventParams = Readonly<Record<string, string | number | boolean | null | undefined>>;

/** An analytics event as it was sent, without the page that is added to it. */
export interface SentEvent {
  readonly key: string;
  readonly params: Readonly<Record<string, string | number | boolean>>;
}

/** Milliseconds within which a second tap counts as the same. */
const REPEAT_WINDOW = 200;

const confirmSubjects: Readonly<Partial<Record<ConfirmationKind, ConfirmSubject>>> = {
  [ConfirmationKind.BONUS]: ConfirmSubject.BONUS,
  [ConfirmationKind.ADD_ONS]: ConfirmSubject.ADDON,
  [ConfirmationKind.PLAN]: ConfirmSubject.TARIFF,
  [ConfirmationKind.RTM_PLAN]: ConfirmSubject.TARIFF,
  [ConfirmationKind.BLOCK_NUMBER]: ConfirmSubject.BLOCKING,
  [ConfirmationKind.RTM_FRIENDS]: ConfirmSubject.FRIENDS,
};

/** Tells the analytics service what is done in the app, and on what kind of phone. */
@Service()
export class AnalyticsService {
  private readonly analytics = inject(MOBILE_ANALYTICS);
  private readonly bridge = inject(BRIDGE);
  private readonly catalog = inject(CatalogService);
  private readonly language = inject(LanguageService);
  private readonly router = inject(Router);
  private readonly session = inject(SessionService);
  private readonly storage = inject(StorageService);
  private readonly window = inject(WINDOW);

  /** Every event that was sent. */
  readonly event$ = new Subject<SentEvent>();

  private routeName = '';
  private lastName = '';
  private lastTime = 0;

  /** Stands for the subscriber where the number must not be told. Empty unless the operator asks for it. */
  getUuid(): Observable<string> {
    const isWanted = this.catalog.isFeatureAvailable(SettingKey.SENDING_NUMBER_TO_STATISTIC_IS_ENABLE);
    return isWanted ? this.getStatisticId() : of('');
  }

  /** The same number gives the same text on every phone. */
  getStatisticId(): Observable<string> {
    const number = this.session.getSession() ?? '';
    return from(import('./statistic-id')).pipe(
      map((file) => file.toStatisticId(number)),
      // the code of the id could not be loaded, as without a network: no statistics can be sent then either
      catchError(() => of('')),
    );
  }

  /** A repeat right after the event counts as one tap, unless `force` is set. */
  logEvent(name: string, params: EventParams = {}, force = false): void {
    const isRepeat = name === this.lastName && Date.now() - this.lastTime < REPEAT_WINDOW;
    if (isRepeat && !force) return;
    this.lastName = name;
    if (!this.bridge.isPluginAvailable(MOBILE_ANALYTICS_NAME)) return;

    this.lastTime = Date.now();
    const event: SentEvent = { key: toEventName(name), params: withoutGaps(params) };
    this.send(
      this.analytics.logEvent({ name: event.key, params: { ...event.params, route: this.routeName } }),
    );
    this.event$.next(event);
    if (Environment.isDiagnosticMode) void mirrorToCrashReporter(event);
  }

  /** `type` is one of `EntityDetailsType`. */
  logEntityDetailsEvent(params: EventParams): void {
    this.logEvent(CommonEvent.TO_DETAILS, params);
  }

  /** Ends when the service has taken the value, so that callers can set several one after the other. */
  setUserProperty(key: AnalyticsUserProperty, value: string): Observable<void> {
    return defer(() => this.analytics.setUserProperty({ key, value })).pipe(catchError(() => of(undefined)));
  }

  setEnabled(enabled: boolean): void {
    const { screen, innerWidth, innerHeight } = this.window;
    const device = this.storage.get<DeviceInfo>(StorageKey.DEVICE_INFO);
    concat(
      defer(() => this.analytics.setEnabled({ enabled })).pipe(catchError(() => of(undefined))),
      this.setUserProperty(AnalyticsUserProperty.DISPLAY_RATIO, `${screen.availWidth}x${screen.availHeight}`),
      this.setUserProperty(AnalyticsUserProperty.WINDOW_RATIO, `${innerWidth}x${innerHeight}`),
      this.setUserProperty(AnalyticsUserProperty.DEVICE_MANUFACTURER, device?.manufacturer ?? ''),
      this.setUserProperty(AnalyticsUserProperty.DEVICE_MODEL, device?.model ?? ''),
      this.setUserProperty(AnalyticsUserProperty.WEB_VIEW_VERSION, device?.webViewVersion ?? ''),
      this.setUserProperty(AnalyticsUserProperty.REDESIGN_VERSION_4, 'true'),
    ).subscribe();
  }

  /** Reports every page from now on. */
  routerListener(): void {
    this.router.events.pipe(filter((event) => event instanceof NavigationEnd)).subscribe((event) => {
      const page = this.router.parseUrl(event.urlAfterRedirects).root.children[PRIMARY_OUTLET];
      this.routeName = page?.segments.at(-1)?.path ?? '';
      this.logRoutes(this.routeName);
    });
  }

  logRoutes(segment: string): void {
    if (!segment) return;
    this.trackScreen(`${segment}_${this.language.getLanguage()}`);
    this.logEvent(`open_${segment}`);
  }

  trackScreen(screenName: string): void {
    this.send(this.analytics.setCurrentScreen({ screenName, screenClassOverride: screenName }));
  }

  /** What a confirmation of this kind is called in events; some are not logged. */
  getEventName(kind: ConfirmationKind): ConfirmSubject | undefined {
    return confirmSubjects[kind];
  }

  /** An event that cannot be sent is dropped: no part of the app depends on it. */
  private send(sent: Promise<void>): void {
    sent.catch(() => {});
  }
}

/** The analytics service drops empty values, which would hide that a parameter was there. */
function withoutGaps(params: EventParams): SentEvent['params'] {
  return Object.fromEntries(Object.entries(params).map(([key, value]) => [key, value || 'emptyProperty']));
}

async function mirrorToCrashReporter({ key, params }: SentEvent): Promise<void> {
  try {
    const { captureEvent } = await import('@sentry/angular');
    captureEvent({ message: key, tags: params, level: 'log' });
  } catch (error) {
    console.warn('The crash reporter did not take the event', error);
  }
}
