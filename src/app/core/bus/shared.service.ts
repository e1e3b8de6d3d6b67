import { Service } from '@angular/core';
import { BehaviorSubject, Observable, ReplaySubject, Subject } from 'rxjs';
import { LogoIcon } from '../tables/appearance';
import { LinkEntry } from '../tables/link-key';
import { ProcessStatus } from '../tables/process';
import { RoamingCountry } from '../tables/roaming-country';
import { AppState, ProductsTabData, RedirectUrlData, ScrollPoint, WebsiteRedirection } from './messages';

/**
 * Where features meet that do not know each other. A stream with a first value keeps the latest for who comes
 * later; the others tell only who listens at that moment.
 */
@Service()
export class SharedService {
  readonly roamingCountry$ = new BehaviorSubject<RoamingCountry | null>(null);
  /** The subscriber looks at the details of another number, which is active only for that time. */
  readonly isSilentSwitchingAccounts$ = new BehaviorSubject(false);
  /** The operator's wordings. */
  readonly links$ = new BehaviorSubject<Readonly<Record<string, LinkEntry>>>({});
  /** Asks for the assistant. */
  readonly nuboRedirection$ = new Subject<void>();
  /** A push about available add-ons arrived. */
  readonly addonPush$ = new Subject<true>();
  /** Whether the sessions on other devices have ended, each time that `setEndSession` has asked for it. */
  readonly otherSessionsEnded$ = new Subject<boolean>();

  private readonly brandLogo$ = new BehaviorSubject<LogoIcon>(LogoIcon.BASE);
  private readonly scrollPosition$ = new BehaviorSubject<number>(0);
  private readonly scrollToPoint$ = new Subject<ScrollPoint>();
  private readonly isHandleScroll$ = new Subject<true>();
  private readonly tarnelloTvTariffTransfer$ = new BehaviorSubject<unknown>(null);
  private readonly productsTabData$ = new BehaviorSubject<ProductsTabData | null>(null);
  private readonly redirectUrlData$ = new BehaviorSubject<RedirectUrlData | null>(null);
  private readonly storyFromPush$ = new BehaviorSubject<string | null>(null);
  private readonly websiteRedirection$ = new BehaviorSubject<WebsiteRedirection | null>(null);
  private readonly changePlanStatus$ = new BehaviorSubject<ProcessStatus | null>(null);
  private readonly topUpValue$ = new Subject<number>();
  private readonly paymentStatus$ = new Subject<boolean>();
  /** Replayed, as the listener may still be loading when the owner says yes. */
  private readonly endSession$ = new ReplaySubject<void>(1);
  private readonly isBarcode$ = new Subject<boolean>();
  private readonly appState$ = new Subject<AppState>();

  /** The logo that fits the theme. */
  setBrandLogo(value: LogoIcon): void {
    this.brandLogo$.next(value);
  }

  getBrandLogo(): Observable<LogoIcon> {
    return this.brandLogo$.asObservable();
  }

  /** How far the current page is scrolled, in pixels. */
  setScrollPosition(value: number): void {
    this.scrollPosition$.next(value);
  }

  getScrollPosition(): Observable<number> {
    return this.scrollPosition$.asObservable();
  }

  /** Asks the current page to scroll. */
  setScrollToPoint(value: ScrollPoint): void {
    this.scrollToPoint$.next(value);
  }

  getScrollToPoint(): Observable<ScrollPoint> {
    return this.scrollToPoint$.asObservable();
  }

  /** Asks the current page to scroll to its top. */
  setHandleScrolling(): void {
    this.isHandleScroll$.next(true);
  }

  getHandleScrolling(): Observable<true> {
    return this.isHandleScroll$.asObservable();
  }

  /** The TV tariff whose details open next. */
  setTarnelloTvTariffTransfer(value: unknown): void {
    this.tarnelloTvTariffTransfer$.next(value);
  }

  getTarnelloTvTariffTransfer(): Observable<unknown> {
    return this.tarnelloTvTariffTransfer$.asObservable();
  }

  /** The tab with which the products page opens; it clears this after use. */
  setProductsTabData(value: ProductsTabData | null): void {
    this.productsTabData$.next(value);
  }

  getProductsTabData(): Observable<ProductsTabData | null> {
    return this.productsTabData$.asObservable();
  }

  /** What a link, push or notification wants opened; its target clears this after use. */
  setRedirectUrlData(value: RedirectUrlData | null): void {
    this.redirectUrlData$.next(value);
  }

  getRedirectUrlData(): Observable<RedirectUrlData | null> {
    return this.redirectUrlData$.asObservable();
  }

  /** The story to open; the strip of stories clears this after use. */
  setStoryFromPush(value: string | null): void {
    this.storyFromPush$.next(value);
  }

  getStoryFromPush(): Observable<string | null> {
    return this.storyFromPush$.asObservable();
  }

  /** The web site from which the app was opened. */
  setWebsiteRedirection(value: WebsiteRedirection | null): void {
    this.websiteRedirection$.next(value);
  }

  getWebsiteRedirection(): Observable<WebsiteRedirection | null> {
    return this.websiteRedirection$.asObservable();
  }

  /** How far a change of plan has come. */
  handleChangePlanStatus(value: ProcessStatus | null): void {
    this.changePlanStatus$.next(value);
  }

  getChangePlanStatus(): Observable<ProcessStatus | null> {
    return this.changePlanStatus$.asObservable();
  }

  /** The amount that just reached the active number. */
  setTopUpValue(value: number): void {
    this.topUpValue$.next(value);
  }

  getTopUpValue(): Observable<number> {
    return this.topUpValue$.asObservable();
  }

  /** Whether a payment succeeded. */
  setPaymentStatus(value: boolean): void {
    this.paymentStatus$.next(value);
  }

  getPaymentStatus(): Observable<boolean> {
    return this.paymentStatus$.asObservable();
  }

  /** The owner wants the sessions on all other devices to end. The app itself listens, whatever page is shown. */
  setEndSession(): void {
    this.endSession$.next();
  }

  getEndSession(): Observable<void> {
    return this.endSession$.asObservable();
  }

  /** Whether the camera looks for a barcode. */
  setBarcodeScanStatus(value: boolean): void {
    this.isBarcode$.next(value);
  }

  getBarcodeScanStatus(): Observable<boolean> {
    return this.isBarcode$.asObservable();
  }

  /** The app came to the foreground or left it. */
  setAppState(value: AppState): void {
    this.appState$.next(value);
  }

  getAppState(): Observable<AppState> {
    return this.appState$.asObservable();
  }
}
