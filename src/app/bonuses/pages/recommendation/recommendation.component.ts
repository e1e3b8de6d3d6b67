/*
 * Leads through the steps of a gift to a friend and then starts the flow that sends it. The texts
 * and pictures come from RecommendationService; a tap on an earlier step swaps in the next one,
 * and a tap on the last goes into starts. The pipeline behind starts runs one flow at a time,
 * keeps isWaiting true for as long as it lasts and closes the page when the flow emits. The gift
 * and the isReacted mark live in the service and not in the page, so the mark is reset on leaving.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavController } from '@ionic/angular/common';
import { EMPTY, Subject, catchError, defer, exhaustMap, filter, finalize, timer } from 'rxjs';
import { readFailure } from '../../../core/common/failure-reader';
import { injectLeft, injectOnView } from '../../../core/common/on-view';
import { ErrorToasterService } from '../../../core/middleware/error-toaster.service';
import { OpenOrdersService } from '../../../core/orders/open-orders.service';
import { WordingService } from '../../../core/settings/wording.service';
import { ToolbarType } from '../../../core/tables/appearance';
import { LinkKey } from '../../../core/tables/link-key';
import { OrderKind } from '../../../core/tables/orders';
import { Routes } from '../../../core/tables/routes';
import { FriendsGiftEvent, OfferEvent } from '../../../device/analytics/tables/bonuses-event';
import { DuaTemplateComponent } from '../../../shell/dua-template/dua-template.component';
import { PageComponent } from '../../../shell/page/page.component';
import { ToolbarComponent } from '../../../shell/toolbar/toolbar.component';
import { OffersService } from '../../services/offers.service';
import { RecommendationFlowService } from '../../services/recommendation-flow.service';
import { RecommendationService, RecommendationStepData } from '../../services/recommendation.service';

/** Milliseconds until the page has slid in, and the animation can begin. */
const ANIMATION_DELAY = 500;
const SERVER_ERROR = 500;

/** Something to pass on to a friend, in one step or two. */
@Component({
  selector: 'app-recommendation',
  imports: [DuaTemplateComponent, PageComponent, ToolbarComponent],
  template: `
    <app-toolbar isBackShow title="recommendation.title" [toolbarType]="toolbarType" [isCloseShow]="false" />
    <app-page specialBackground="solid" isScrollEvents [hasToolbar]="false">
      <div page>
        @if (service.gift) {
          <!-- a new element for each step, so that it slides in -->
          @for (step of [step()]; track step) {
            <app-dua-template
              [title]="step.title"
              [imageUrl]="step.imageUrl"
              [description]="step.description"
              [primaryBtn]="step.buttonText"
              [animationOptions]="animation()"
              [isWaiting]="isWaiting()"
              [isOrdered]="isOrdered()"
              (triggerPrimary)="onSubmit(step)"
            />
          }
        }
      </div>
    </app-page>
  `,
})
export class RecommendationComponent {
  private readonly errors = inject(ErrorToasterService);
  private readonly flow = inject(RecommendationFlowService);
  private readonly isOnView = injectOnView();
  private readonly left$ = injectLeft();
  private readonly navigation = inject(NavController);
  private readonly openOrders = inject(OpenOrdersService);
  private readonly wording = inject(WordingService);
  /**
   * Taps on the last step. The subscription in the constructor turns them into flows.
   */
  private readonly starts = new Subject<void>();

  protected readonly service = inject(RecommendationService);
  protected readonly toolbarType = ToolbarType.ACTIONS;
  protected readonly step = signal(this.service.getStepData());
  protected readonly isWaiting = signal(false);
  /** A gift is under way, maybe since before a restart, and maybe to another friend. */
  protected readonly isOrdered = computed(() => {
    const { campaignId, responseConfig } = this.service.gift ?? {};
    return !!this.openOrders.find(OrderKind.FRIEND_GIFT, responseConfig?.number ?? null, campaignId);
  });
  /**
   * Undefined until the page has slid in. A change of step clears it, so that the new step does
   * not play the animation of the one before.
   */
  protected readonly animation = signal<{ readonly path: string } | undefined>(undefined);

  constructor() {
    // an earlier gift was accepted after all
    inject(OffersService)
      .removed$.pipe(
        filter(({ campaignId }) => campaignId === this.service.gift?.campaignId && !this.isWaiting()),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.isOnView() && void this.navigation.pop());
    timer(ANIMATION_DELAY)
      .pipe(takeUntilDestroyed())
      .subscribe(() => {
        // Read when the timer fires, not when it starts. After a tap within the first 500 ms it is
        // the path of the step that is shown by then.
        const path = this.step().animationUrl;
        if (path) this.animation.set({ path });
      });
    // Failures are caught inside exhaustMap. Further out, the first failure would end this
    // subscription, and later taps would do nothing.
    this.starts
      .pipe(
        // a second tap must not send a second gift
        exhaustMap(() =>
          defer(() => {
            // Set inside defer, so a tap that exhaustMap ignores does not touch it. An exception
            // thrown while the flow is being started also ends up in catchError.
            this.isWaiting.set(true);
            return this.flow.handleStartFlow(this.left$);
          }).pipe(
            catchError((failure: unknown) => {
              // EMPTY after the explanation means that nothing is emitted, so the page stays open
              // for another try.
              this.explain(failure);
              return EMPTY;
            }),
            finalize(() => this.isWaiting.set(false)),
          ),
        ),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.isOnView() && void this.navigation.pop());
  }

  /** After a reload the offer is not known any more, so the list of offers opens. */
  ionViewDidEnter(): void {
    if (!this.service.gift) void this.navigation.navigateBack(Routes.main.pages.offers.url);
  }

  ionViewWillLeave(): void {
    // The mark is read first and reset afterwards. If it stayed true, leaving the next gift
    // without a reaction would not be logged.
    if (!this.service.isReacted) this.service.logRtmOfferEvent(OfferEvent.CLOSE);
    this.service.isReacted = false;
  }

  protected onSubmit({ isLastStep, title: offerTitle }: RecommendationStepData): void {
    if (isLastStep) {
      this.service.logEvent(FriendsGiftEvent.CHOOSE_FRIEND, { offerTitle });
      // Returns before the step is changed, so the last step stays on view while the flow runs.
      return this.starts.next();
    }
    this.service.logEvent(FriendsGiftEvent.RECOMMENDED_NEXT, { offerTitle });
    this.animation.set(undefined);
    // The template tracks the step by identity, so a new object is needed here for the new element
    // to slide in.
    this.step.set(this.service.getStepData(true));
  }

  private explain(failure: unknown): void {
    // Just this one status is logged. A 504, for example, is explained to the subscriber but
    // leaves no event.
    if (readFailure(failure).status === SERVER_ERROR) {
      this.service.logEvent(FriendsGiftEvent.RTM_FOR_FRIENDS_ERROR);
    }
    this.errors.explain(failure, this.wording.getWording(LinkKey.ERROR_RESPONSE_DUA).link);
  }
}
