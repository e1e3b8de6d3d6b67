import {
  Component,
  ElementRef,
  Signal,
  afterRenderEffect,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  signal,
  viewChild,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { Observable, filter, finalize, map } from 'rxjs';
import { SharedService } from '../../../core/bus/shared.service';
import { whileOnView } from '../../../core/common/on-view';
import { SessionService } from '../../../core/session/session.service';
import { CatalogConstants } from '../../../core/settings/catalog-constants';
import { RtmOffer } from '../../../core/tables/offers';
import { RkNotifyCardComponent } from '../../../kit/notify-card/rk-notify-card.component';
import { NumberPurchaseService } from '../../../sales/services/begin/number-purchase.service';
import { BannerService } from '../../services/banner.service';
import { NextSteps } from '../../services/home-blocks';
import { HomeStoriesService } from '../../services/home-stories.service';
import { NextTapsService } from '../../services/next-taps.service';
import { ShortcutsService } from '../../services/shortcuts.service';
import { EndDateComponent } from '../end-date/end-date.component';
import { QuickAccessComponent } from '../quick-access/quick-access.component';
import { StoriesComponent } from '../stories/stories.component';

/** What follows the money on the dashboard: the next payment, the best offer, and the ways to what is used most. */
@Component({
  selector: 'app-home-feed',
  imports: [EndDateComponent, QuickAccessComponent, RkNotifyCardComponent, StoriesComponent, TranslatePipe],
  templateUrl: './home-feed.component.html',
  styleUrl: './home-feed.component.scss',
})
export class HomeFeedComponent {
  readonly steps = input.required<NextSteps>();

  private readonly purchase = inject(NumberPurchaseService);
  private readonly session = inject(SessionService);
  private readonly shortcuts = inject(ShortcutsService);
  private readonly translate = inject(TranslateService);
  private readonly scrollPosition = toSignal(inject(SharedService).getScrollPosition());
  private readonly card = viewChild<string, ElementRef<HTMLElement>>('banner', { read: ElementRef });

  protected readonly banners = inject(BannerService);
  protected readonly homeStories = inject(HomeStoriesService);
  protected readonly taps = inject(NextTapsService);
  protected readonly dynamicQuickAccess = computed(() => this.shortcuts.getDynamic(this.steps()));
  protected readonly menuQuickAccess = computed(() => this.shortcuts.getMenu(this.steps()));
  /** A number is being bought. Read again after each page, as the sale may have begun or ended there. */
  protected readonly isSaleUnderWay = toSignal(
    inject(Router).events.pipe(
      filter((event) => event instanceof NavigationEnd),
      whileOnView(),
      map(() => this.purchase.isUnderWay),
    ),
    { initialValue: this.purchase.isUnderWay },
  );
  protected readonly saleTitle = inject(CatalogConstants).newCustomerLoginScreenCardContinueText;
  protected readonly offer = computed(() => {
    const { bestOffer } = this.steps();
    return bestOffer?.promotion.name ? bestOffer : null;
  });
  /** Keeps room for the date, which comes with the package or, for postpaid numbers, with the plan. */
  protected readonly isDateAwaited = computed(() => {
    const { ppmInfo, dynamicCards, hasNoPlan, isQuickAccessReady } = this.steps();
    return !isQuickAccessReady && (!ppmInfo || !(dynamicCards || hasNoPlan));
  });
  protected readonly isOfferLate = this.comesLate(() => !!this.offer());
  protected readonly areStoriesLate = this.comesLate(() => !!this.steps().stories?.length);
  /** Also true while the stories load, to keep their place. It ends when the shortcuts show. */
  protected readonly areStoriesShown = computed(() => {
    const { stories, isQuickAccessReady } = this.steps();
    return stories ? stories.length > 0 : !isQuickAccessReady;
  });
  /** What the subscriber has said to the offer, until the operator has heard it. */
  protected readonly answer = signal<'open' | 'decline' | null>(null);
  /** The number whose banner was last reported as seen. */
  private watchedNumber: string | null = null;

  constructor() {
    effect(() => {
      if (!this.steps().isQuickAccessReady) return;
      this.shortcuts.logDynamicQuickAccessExistEvent(this.dynamicQuickAccess(), (key) =>
        this.translate.instant(key),
      );
    });
    afterRenderEffect(() => this.noticeWatched());
  }

  protected openOffer(offer: RtmOffer, isCard: boolean): void {
    this.send('open', () => this.taps.handleOfferDetails(offer, isCard));
  }

  protected declineOffer(offer: RtmOffer): void {
    this.send('decline', () => this.taps.handleOfferDecline(offer));
  }

  protected textOf(element: unknown): string | undefined {
    return typeof element === 'string' ? element : undefined;
  }

  /**
   * Whether something comes after the shortcuts. It then stands below them, so that nothing moves under a
   * finger.
   */
  private comesLate(isThere: () => boolean): Signal<boolean> {
    return linkedSignal<{ number: string | null; isThere: boolean; isReady: boolean }, boolean>({
      source: () => ({
        number: this.session.getSession(),
        isThere: isThere(),
        isReady: this.steps().isQuickAccessReady,
      }),
      computation: (now, previous) => {
        if (previous?.source.number !== now.number) return false;
        return previous.source.isThere ? previous.value : now.isThere && previous.source.isReady;
      },
    });
  }

  /** Sends the subscriber's answer to the offer, unless another one is on its way. */
  private send(answer: 'open' | 'decline', send: () => Observable<unknown>): void {
    if (this.answer()) return;
    this.answer.set(answer);
    send()
      .pipe(finalize(() => this.answer.set(null)))
      .subscribe();
  }

  /** Reports the banner as seen, once for each number, when all of it was on the screen. */
  private noticeWatched(): void {
    this.scrollPosition();
    const offer = this.offer();
    const banner = this.card()?.nativeElement;
    const number = this.session.getSession();
    if (!offer || !banner || this.watchedNumber === number) return;
    if (!this.banners.isBannerInViewPort(banner)) return;
    this.watchedNumber = number;
    this.taps.logWatched(offer);
  }
}
