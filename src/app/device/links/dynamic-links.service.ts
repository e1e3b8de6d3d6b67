import { Service, inject } from '@angular/core';
import type { DeviceInfo } from '@capacitor/device';
import { BehaviorSubject, Observable, map, of } from 'rxjs';
import { Environment } from '../../core/common/environment';
import { phoneWithCountryCode } from '../../core/common/phone-number';
import { TransporterService } from '../../core/middleware/transporter.service';
import { SessionService } from '../../core/session/session.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { StorageService } from '../../core/storage/storage.service';
import { ContentType, HttpMethod } from '../../core/tables/http';
import { StorageKey } from '../../core/tables/storage-key';
import { BRIDGE } from '../plugins/bridge';

/** Short links: what they stand for, and that somebody followed them. */
@Service()
export class DynamicLinksService {
  private readonly catalog = inject(CatalogService);
  private readonly transporter = inject(TransporterService);
  private readonly session = inject(SessionService);
  private readonly storage = inject(StorageService);
  private readonly bridge = inject(BRIDGE);

  /** The short links of the brand that opened the app. */
  readonly trackOpening$ = new BehaviorSubject<string | null>(null);

  /** The path and query that an address means within the app; short links are resolved. */
  toDeepLinkSlug(address: string): Observable<string> {
    const [brandHost, productHost] = Environment.shortLinkHosts;
    const { host, pathname, search } = new URL(address);
    const isBrand = host === brandHost;
    if (isBrand) this.trackOpening$.next(address);
    // On Android the phone resolves the links of the product itself.
    const isShort = isBrand || (host === productHost && this.bridge.platform === 'ios');
    if (!isShort) return of(pathname + search);
    return this.catalog.whenLoaded().pipe(map(() => this.mapFromRemote(pathname.split('/').at(-1) ?? '')));
  }

  /** The operator's settings tell what a short link stands for. */
  private mapFromRemote(slug: string): string {
    const path = this.catalog.settings()[`deepLink${slug}`];
    return path ? `/${path}` : slug;
  }

  /** Reports that a short link was followed. */
  send(shortLink: string | null): Observable<unknown> {
    const device = this.storage.get<DeviceInfo>(StorageKey.DEVICE_INFO);
    if (!shortLink || !device?.osVersion) return of(null);
    return this.transporter.of(HttpMethod.POST, {
      url: `${Environment.rkUrl}/dynamiclinks/api/dynamicLinksEventManagement/v1/event`,
      headers: { 'Content-Type': ContentType.JSON },
      body: {
        '@type': 'DynamicLinksEvent',
        eventId: crypto.randomUUID(),
        eventType: 'DynamicLinksEventCreateNotification',
        timeOccurred: new Date().toISOString(),
        relatedParty: {
          id: phoneWithCountryCode(this.session.getSession()),
          '@referredType': 'MSISDN',
        },
        reportingSystem: { id: 'ZuZududuriApp', name: `ZuZududuriApp-${Environment.version}` },
        analyticCharacteristic: [
          { name: 'shortLink', value: shortLink },
          { name: 'operationSystem', value: this.bridge.platform === 'ios' ? 'IOS' : 'Android' },
          { name: 'osVersion', value: device.osVersion },
        ],
        event: ['FOLLOW_LINK'],
      },
    });
  }
}
