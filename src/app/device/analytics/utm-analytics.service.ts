import { Service, inject } from '@angular/core';
import { EMPTY, Observable, concat } from 'rxjs';
import { StorageService } from '../../core/storage/storage.service';
import { StorageKey } from '../../core/tables/storage-key';
import { AnalyticsService } from './analytics.service';
import { AnalyticsUserProperty } from './tables/analytics-property';

export const UtmParam = { SOURCE: 'utm_source', MEDIUM: 'utm_medium', CAMPAIGN: 'utm_campaign' } as const;

/** The campaign whose link opened the app. */
export type UtmRecord = Record<(typeof UtmParam)[keyof typeof UtmParam], string>;

const NO_TAG = 'none';

/** Remembers which campaign brought the subscriber first, and which one last. */
@Service()
export class UtmAnalyticsService {
  private readonly storage = inject(StorageService);
  private readonly analytics = inject(AnalyticsService);

  /** Takes the campaign tags of an opened link. */
  handleParams(link: string): void {
    const query = new URLSearchParams(link.split('?')[1]);
    const tags = Object.values(UtmParam).map((name) => [name, query.get(name)] as const);
    if (!tags.some(([, value]) => value)) return;
    const record = Object.fromEntries(tags.map(([name, value]) => [name, value || NO_TAG]));
    const isFirst = !this.storage.get(StorageKey.FIRST_UTM);
    this.storage.set(isFirst ? StorageKey.FIRST_UTM : StorageKey.LAST_UTM, record);
  }

  setUserProperties(): Observable<void> {
    const first = this.storage.get<UtmRecord>(StorageKey.FIRST_UTM);
    if (!first) return EMPTY;
    const last = this.storage.get<UtmRecord>(StorageKey.LAST_UTM) ?? first;
    return concat(
      this.analytics.setUserProperty(AnalyticsUserProperty.FIRST_SOURCE, first.utm_source),
      this.analytics.setUserProperty(AnalyticsUserProperty.FIRST_MEDIUM, first.utm_medium),
      this.analytics.setUserProperty(AnalyticsUserProperty.FIRST_CAMPAIGN, first.utm_campaign),
      this.analytics.setUserProperty(AnalyticsUserProperty.LAST_SOURCE, last.utm_source),
      this.analytics.setUserProperty(AnalyticsUserProperty.LAST_MEDIUM, last.utm_medium),
      this.analytics.setUserProperty(AnalyticsUserProperty.LAST_CAMPAIGN, last.utm_campaign),
    );
  }
}
