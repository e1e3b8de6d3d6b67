import { Service, inject } from '@angular/core';
import { NavController } from '@ionic/angular/common';
import { Observable, Subject, catchError, map, of, switchMap, take, tap, timeout } from 'rxjs';
import { MarketingCategoryService } from '../../core/account/marketing-category.service';
import { SharedService } from '../../core/bus/shared.service';
import { maskSecrets } from '../../core/common/secret-mask';
import { ErrorToasterService } from '../../core/middleware/error-toaster.service';
import { SessionService } from '../../core/session/session.service';
import { TokenService } from '../../core/session/token.service';
import { WordingService } from '../../core/settings/wording.service';
import { StorageService } from '../../core/storage/storage.service';
import { LinkKey } from '../../core/tables/link-key';
import { Routes } from '../../core/tables/routes';
import { StorageKey } from '../../core/tables/storage-key';
import { ToasterType } from '../../kit/toaster/toaster-options';
import { ToasterService } from '../../kit/toaster/toaster.service';
import { AnalyticsService } from '../analytics/analytics.service';
import { DeepLinkEvent } from '../analytics/tables/common-event';
import { UtmAnalyticsService } from '../analytics/utm-analytics.service';
import { LINKS } from '../plugins/links';
import { DynamicLinksService } from './dynamic-links.service';
import { linkTarget } from './link-target';
import { NavigatorService } from './navigator.service';
import { DeepLinkPath } from './tables/deep-link-path';

const REDIRECT_URL = 'redirectUrl';

/** The home screen needs this long before it can do what a link asks of it. */
const HOME_DELAY = 1200;

/** Milliseconds to wait for the kind of number. Nobody expects the page any more if it opens later. */
const PATIENCE = 10_000;

/** The subscriber's number in a link, which must not get into the analytics. */
const PHONE_VALUE = /(msisdn=)[^&]*/gi;

/** What the identity provider hands back to the app. */
export interface IdentityAnswer {
  readonly code: string;
  readonly state: string;
}

/** Follows links into the app: those that the phone hands over and those within the app. */
@Service()
export class RedirectionService {
  private readonly links = inject(LINKS);
  private readonly navigator = inject(NavigatorService);
  private readonly dynamicLinks = inject(DynamicLinksService);
  private readonly utm = inject(UtmAnalyticsService);
  private readonly analytics = inject(AnalyticsService);
  private readonly categories = inject(MarketingCategoryService);
  private readonly errors = inject(ErrorToasterService);
  private readonly navigation = inject(NavController);
  private readonly session = inject(SessionService);
  private readonly shared = inject(SharedService);
  private readonly storage = inject(StorageService);
  private readonly toaster = inject(ToasterService);
  private readonly tokens = inject(TokenService);
  private readonly wording = inject(WordingService);

  /** While true, the next link is the identity provider's answer and opens no page. */
  isExpectedRedirect = false;
  /** The identity provider's answers. */
  readonly identityAnswer$ = new Subject<IdentityAnswer>();

  /** Follows the links that open the app. They wait for the sign-in and the PIN. */
  startListener(): void {
    this.links
      .listen((link) => this.open(link))
      .catch((error: unknown) => console.warn('Links do not open the app', error));
    this.navigator.ready$.subscribe(() => this.checkRedirectUrl());
  }

  /** Follows the link, or keeps it until the sign-in. Without a link, it follows the one that was kept. */
  checkRedirectUrl(link?: string, delay?: number): void {
    if (!link) {
      // the first signed-in page is still opening, and calls this once more when it is there
      if (!this.navigator.isReady) return;
      const waiting = this.storage.get<string>(REDIRECT_URL);
      this.storage.remove(REDIRECT_URL);
      if (waiting) this.urlMapper(waiting, delay);
      return;
    }
    this.noticeWebsite(link);
    // this link also works for guests, who show their documents when they buy a number
    const isForAnybody = toRelative(link).split('?')[0] === DeepLinkPath.DIIA_REGISTRATION;
    if (this.navigator.isReady || isForAnybody) this.urlMapper(link, delay);
    else this.storage.set(REDIRECT_URL, link);
  }

  /** Opens what the link means. `delay` is how long the home screen needs before it can act. */
  urlMapper(link: string, delay = HOME_DELAY): void {
    this.toPath(link)
      .pipe(switchMap((path) => this.whenReadable(path).pipe(map((isReadable) => isReadable && path))))
      .subscribe((path) => path !== false && this.follow(path, delay));
  }

  /**
   * Add-ons differ for numbers with a contract, and right after the sign-in the kind of number is not known
   * yet. Waits for it, and shows an error if it cannot be had.
   */
  private whenReadable(path: string): Observable<boolean> {
    if (!path.includes(DeepLinkPath.SERVICES) || this.session.getSessionSegment()) return of(true);
    return this.categories.get().pipe(
      take(1),
      timeout(PATIENCE),
      catchError(() => of(null)),
      map(() => !!this.session.getSessionSegment()),
      tap((isKnown) => {
        if (!isKnown) this.errors.show(this.wording.getWording(LinkKey.MW_SERVER_ERROR).link);
      }),
    );
  }

  private follow(path: string, delay: number): void {
    this.log(path);
    const target = linkTarget(path, {
      isSignedIn: this.tokens.isParentTokenExist,
      isPostpaid: this.session.isPOP,
      number: this.session.getSession() ?? '',
      accountNumber: this.session.accountNumber ?? '',
      delay,
    });
    if (!target) return;
    const opened = target.keepsPage ? this.navigator.open(target) : this.navigator.openFromHome(target);
    opened.catch((error: unknown) => console.warn('The link was not followed', error));
  }

  /** Opens the home page and says there that the thing in the link does not exist. `key` is the wording. */
  entityNotFound(key: string): void {
    void this.navigation.navigateRoot(Routes.main.pages.home.url);
    this.toaster.init({
      type: ToasterType.NEUTRAL,
      isAnimated: true,
      content: this.wording.getWording(key).link,
    });
    this.analytics.logEvent(DeepLinkEvent.ENTITY_NOT_FOUND);
  }

  private open(url: string): void {
    const address = parse(url);
    const link = toRelative(url);
    this.utm.handleParams(link);
    const code = address?.searchParams.get('code');
    const state = address?.searchParams.get('state');
    if (code && state) {
      // only whoever waits for this answer gets it; it is never stored, as it holds a secret code
      if (this.isExpectedRedirect) this.identityAnswer$.next({ code, state });
    } else if (link !== '/' && !this.isExpectedRedirect) {
      this.checkRedirectUrl(url);
    }
  }

  private toPath(link: string): Observable<string> {
    return parse(link) ? this.dynamicLinks.toDeepLinkSlug(link) : of(link);
  }

  /** Notices links from the operator's web site, which say so and name the number they were made for. */
  private noticeWebsite(link: string): void {
    const url = toRelative(link);
    const [baseUrl, query = ''] = url.split('?');
    const parts = query.split('/');
    const params = parts.length === 2 ? ['', ...parts] : parts;
    if (params[1] !== DeepLinkPath.WEBSITE) return;
    this.shared.setWebsiteRedirection({ url, baseUrl, params });
    this.storage.set(StorageKey.IS_WEBSITE_REDIRECTION, true);
  }

  private log(path: string): void {
    const [link, query] = maskSecrets(path).replace(PHONE_VALUE, '$1***').split('?');
    const isWebsite = this.storage.get(StorageKey.IS_WEBSITE_REDIRECTION);
    this.analytics.logEvent(DeepLinkEvent.DEEP_LINK_OPEN, {
      source: isWebsite ? DeepLinkPath.WEBSITE : 'other',
      code: query ? query.split('/')[0] : 'none',
      link,
    });
  }
}

function toRelative(link: string): string {
  const address = parse(link);
  return address ? address.pathname + address.search : link;
}

/** Links within the app are paths; those from outside are addresses of the web. */
function parse(link: string): URL | null {
  return /^https?:/i.test(link) && URL.canParse(link) ? new URL(link) : null;
}
