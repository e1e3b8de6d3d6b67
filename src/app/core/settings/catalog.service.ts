import { Service, inject, signal } from '@angular/core';
import {
  BehaviorSubject,
  Observable,
  catchError,
  defaultIfEmpty,
  filter,
  forkJoin,
  map,
  merge,
  of,
  switchMap,
  take,
  tap,
  timer,
} from 'rxjs';
import { SharedService } from '../bus/shared.service';
import { Environment } from '../common/environment';
import { MINUTE_MS } from '../common/times';
import { MwCacheOptions, MwRequest } from '../middleware/mw-request';
import { TransporterService } from '../middleware/transporter.service';
import { DbEntry } from '../storage/db-entry';
import { StorageService } from '../storage/storage.service';
import { HttpMethod } from '../tables/http';
import { LinkEntry, LinkKey } from '../tables/link-key';
import { MwProfile } from '../tables/mw-profile';
import { SettingKey, SettingValue } from '../tables/setting-key';
import { RefreshKey } from '../tables/storage-key';

/** The operator's settings by key: texts, but the built-in ones also hold numbers and a flag. */
export type Settings = Readonly<Record<string, string | number | boolean | undefined>>;
export type Links = Readonly<Record<string, LinkEntry | undefined>>;

/** The settings and wordings that are meant for the app. */
export const CatalogGroup = { ZUZUDUDURI: 'MYTL-APP' } as const;

export interface CatalogRequestOptions {
  /** Wordings instead of settings. */
  readonly isLinks: boolean;
  readonly groups: string;
  /** Minutes for which a stored answer counts as fresh. */
  readonly expired: number;
}

interface CatalogItem {
  key: string;
  value?: string;
  name?: string;
  link?: string;
}

interface CatalogAnswer {
  settings?: CatalogItem[];
  links?: CatalogItem[];
}

/** Minutes for which a stored answer may stand in for a failed load. */
const TimeToLive = { SETTINGS: 15, LINKS: 60 } as const;

/** Milliseconds for which somebody waits for the settings of a run. */
const PATIENCE = 5000;

export const DEFAULT_SETTINGS: Settings = {
  [SettingKey.ACTUAL_VERSION]: Environment.version,
  [SettingKey.TECH_SCREEN_MW]: false,
  [SettingKey.DB_TTL_MAIN]: 15,
  [SettingKey.DB_TTL_AVAILABLE_PLANS]: 15,
  [SettingKey.DB_TTL_FAQ]: 60,
  [SettingKey.PRP_MARK_CAT]: '1080',
};

const GATE_KEYS: readonly string[] = [SettingKey.ACTUAL_VERSION, SettingKey.TECH_SCREEN_MW];

const NO_LINKS: Links = {};

/** Settings that are read from storage, so that they hold before the first load of a run. */
const STORED_SETTING_KEYS: readonly string[] = [
  ...Object.values(RefreshKey),
  'Refresh_MK',
  'Refresh_links',
  'Refresh_settings',
  SettingKey.X_DEV_MODE,
  SettingKey.DB_TTL_MAIN,
  SettingKey.DB_TTL_FAQ,
  SettingKey.DB_TTL_AVAILABLE_PLANS,
];

/**
 * What the operator changes without a release: settings and wordings. Screens follow the signals; who decides something
 * once by a setting waits for `whenLoaded` before.
 */
@Service()
export class CatalogService {
  readonly options: CatalogRequestOptions = {
    isLinks: true,
    groups: CatalogGroup.ZUZUDUDURI,
    expired: 10,
  };

  private readonly transporter = inject(TransporterService);
  private readonly storage = inject(StorageService);
  private readonly shared = inject(SharedService);
  private readonly currentSettings = signal(DEFAULT_SETTINGS);
  private readonly currentLinks = signal(NO_LINKS);
  private readonly isLoaded$ = new BehaviorSubject(false);
  private readonly areLinksLoaded$ = new BehaviorSubject(false);

  /** How many loads in a row have failed. */
  readonly failures$ = new BehaviorSubject({ settings: 0, links: 0 });

  readonly settings = this.currentSettings.asReadonly();
  readonly links = this.currentLinks.asReadonly();

  /** True as soon as the settings have come, from the operator or from an earlier run; false when that takes too long. */
  whenLoaded(): Observable<boolean> {
    return soon(this.isLoaded$);
  }

  /**
   * Like `whenLoaded`, for the wordings. After a failed load nobody waits, as the app has texts of its own.
   */
  whenLinksLoaded(): Observable<boolean> {
    const failed$ = this.failures$.pipe(
      filter(({ links }) => links > 0),
      map(() => false),
    );
    return merge(soon(this.areLinksLoaded$), failed$).pipe(take(1));
  }

  /** Loads both at once. A load that fails contributes what is already there. */
  getAll(): Observable<[Settings, Links]> {
    return forkJoin([this.get({ isLinks: false }), this.get({ isLinks: true })]).pipe(
      map(() => [this.settings(), this.links()]),
    );
  }

  get(changes: Partial<CatalogRequestOptions> = {}): Observable<Settings | Links> {
    const options = { ...this.options, ...changes };
    return this.catalog(options).pipe(
      tap((list) => list && (options.isLinks ? this.setLinks(list) : this.setSettings(list))),
      catchError(() => of(null)),
      tap((list) => this.countFailure(options.isLinks ? 'links' : 'settings', !list)),
      switchMap((list) => (list ? of(null) : this.restore())),
      map(() => (options.isLinks ? this.links() : this.settings())),
      tap(() => this.storeSettings()),
    );
  }

  /**
   * Takes over what an earlier run has stored, unless newer data are there. Answers whether the settings are
   * recent enough to close the app; null if there are none.
   */
  restore(): Observable<{ isRecent: boolean } | null> {
    return forkJoin([this.stored(false), this.stored(true)]).pipe(
      map(([settings, links]) => {
        if (links?.data.links && this.links() === NO_LINKS) this.setLinks(links.data.links);
        if (!settings?.data.settings) return null;
        const timeLeft = (settings.ttl ?? 0) - Date.now();
        const isRecent = timeLeft > 0 && timeLeft <= TimeToLive.SETTINGS * MINUTE_MS;
        // if the next load fails, these settings stay, and old ones must not close the app
        const list = settings.data.settings.filter(({ key }) => isRecent || !GATE_KEYS.includes(key));
        if (this.settings() === DEFAULT_SETTINGS) this.setSettings(list);
        return { isRecent };
      }),
    );
  }

  /**
   * Stores what is read without this service: after every load, and after a wipe of the storage. An empty setting leaves
   * the stored copy as it was; the time-out alone is forgotten with its setting.
   */
  storeSettings(): void {
    const settings = this.settings();
    for (const key of STORED_SETTING_KEYS) {
      if (settings[key]) this.storage.set(key, settings[key]);
    }
    this.storage.set(SettingKey.TIMEOUT_REDESIGN, settings[SettingKey.TIMEOUT_REDESIGN] ?? null);
  }

  isFeatureAvailable(key: string): boolean {
    return this.settings()[key] === SettingValue.TRUE;
  }

  private countFailure(kind: 'settings' | 'links', isFailure: boolean): void {
    const counts = this.failures$.value;
    const count = isFailure ? counts[kind] + 1 : 0;
    if (count !== counts[kind]) this.failures$.next({ ...counts, [kind]: count });
  }

  private catalog(options: CatalogRequestOptions): Observable<CatalogItem[] | null> {
    const { request, cache } = toCall(options);
    return this.transporter.of<CatalogAnswer>(HttpMethod.GET, request, cache).pipe(
      take(1),
      map((answer) => answer?.[options.isLinks ? 'links' : 'settings'] ?? null),
      defaultIfEmpty(null),
    );
  }

  private stored(isLinks: boolean): Observable<DbEntry<CatalogAnswer> | null> {
    const { request, cache } = toCall({ ...this.options, isLinks });
    return this.transporter.peek<CatalogAnswer>(request, cache);
  }

  private setSettings(list: CatalogItem[]): void {
    this.currentSettings.set(byKey(list, ({ value }) => value));
    this.isLoaded$.next(true);
  }

  private setLinks(list: CatalogItem[]): void {
    const links = byKey(list, ({ name = '', link = '' }): LinkEntry => ({ name, link }));
    this.currentLinks.set(links);
    this.areLinksLoaded$.next(true);
    const timeout = links[LinkKey.TIMEOUT_MESSAGE];
    if (timeout) this.storage.set(LinkKey.TIMEOUT_MESSAGE, timeout.name);
    this.shared.links$.next(links);
  }
}

function toCall({ isLinks, groups, expired }: CatalogRequestOptions): {
  request: MwRequest;
  cache: MwCacheOptions;
} {
  const profile = isLinks ? MwProfile.LINKS : MwProfile.SETTINGS;
  return {
    request: {
      url: `${Environment.rkUrl}/entity/api/functions/${profile}`,
      params: { groups },
      headers: { profile },
      isParentRequest: true,
      isForceMode: true,
      isForAdmission: true,
    },
    cache: {
      key: `${profile}.${groups}`,
      expired,
      ttl: isLinks ? TimeToLive.LINKS : TimeToLive.SETTINGS,
    },
  };
}

/** Blanks in keys become "_"; the later of two items with one key holds. */
function byKey<T>(list: CatalogItem[], read: (item: CatalogItem) => T): Record<string, T> {
  return Object.fromEntries(list.map((item) => [item.key.replaceAll(' ', '_'), read(item)]));
}

function soon(isLoaded$: Observable<boolean>): Observable<boolean> {
  return merge(isLoaded$.pipe(filter(Boolean)), timer(PATIENCE).pipe(map(() => false))).pipe(take(1));
}
