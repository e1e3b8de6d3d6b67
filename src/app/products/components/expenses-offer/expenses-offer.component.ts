/*
 * Loads an offer shortly after creation and shows it in two stages: a peeking hint, then details
 * with two answers. The offer is held by ExpensesOfferService, so nothing is drawn until `texts`
 * finds a characteristic there. Each button pushes a function, not a result, into `answers`, and
 * the pipeline set up in the constructor runs it and follows a 'top-up' outcome with the payment
 * status. A failed load stays silent, while a failed answer is explained in a toaster. Destroying
 * the component ends these streams and makes the service forget.
 */
import { Component, DestroyRef, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { EMPTY, Observable, catchError, exhaustMap, finalize, Subject, switchMap, timer } from 'rxjs';
import { SECOND_MS } from '../../../core/common/times';
import { ErrorToasterService } from '../../../core/middleware/error-toaster.service';
import { CatalogConstants } from '../../../core/settings/catalog-constants';
import { CatalogService } from '../../../core/settings/catalog.service';
import { WordingService } from '../../../core/settings/wording.service';
import { LinkKey } from '../../../core/tables/link-key';
import { RtmButton } from '../../../core/tables/rtm';
import { SettingKey } from '../../../core/tables/setting-key';
import { ExpensesOfferEvent, OfferEvent } from '../../../device/analytics/tables/bonuses-event';
import { RkSideNuboComponent } from '../../../kit/side-nubo/rk-side-nubo.component';
import { DuaTemplateComponent } from '../../../shell/dua-template/dua-template.component';
import { ExpensesOfferService, OfferOutcome } from '../../services/expenses-offer.service';

/** Milliseconds before the offer is loaded, so that the subscriber sees the expenses first. */
const LOAD_DELAY = 1500;
/**
 * Used when the setting is missing, not a number or 0, as `||` rejects both NaN and 0.
 */
const DEFAULT_SECONDS = 5;

/** Nubo peeks in with the personal offer of the expenses tab, if there is one. */
@Component({
  selector: 'app-expenses-offer',
  imports: [DuaTemplateComponent, RkSideNuboComponent],
  template: `
    @if (texts(); as offer) {
      <rk-side-nubo
        [skinName]="constants.nuboSkinName() ?? ''"
        [description]="offer.nuboHint"
        [autoCloseDelay]="autoCloseDelay()"
        [detailsTemplate]="details"
        (triggerFullState)="service.logEvent(events.NUBO_OPEN)"
        (triggerAutoFullState)="service.logEvent(events.NUBO_OPEN_AUTO)"
        (triggerAutoClose)="service.logEvent(events.NUBO_CLOSE_AUTO)"
        (triggerDetails)="onNuboDetails()"
        (triggerCloseDetails)="onNuboCloseDetails()"
      />
      <ng-template #details>
        <app-dua-template
          [title]="offer.offerHeader"
          [imageUrl]="offer.offerImage"
          [description]="offer.offerDescription"
          [primaryBtn]="offer.offerOkBtn"
          [secondaryBtn]="offer.disagreeButton"
          [animationDelay]="500"
          [isPaddingTop]="false"
          [isWaiting]="isWaiting()"
          [isOrdered]="service.isOrdered()"
          (triggerPrimary)="answers.next(agree)"
          (triggerSecondary)="answers.next(decline)"
        />
      </ng-template>
    }
  `,
  styles: `
    /* keeps Nubo from covering the end of the list */
    rk-side-nubo {
      display: block;
      height: 84px;
    }
  `,
})
export class ExpensesOfferComponent {
  private readonly catalog = inject(CatalogService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly errors = inject(ErrorToasterService);
  private readonly wording = inject(WordingService);

  protected readonly service = inject(ExpensesOfferService);
  protected readonly constants = inject(CatalogConstants);
  protected readonly events = ExpensesOfferEvent;
  /**
   * Derived from the catalog settings, so a later change of them updates the delay. A setting of
   * '8' gives 8 * SECOND_MS; an absent one becomes NaN and gives 5 * SECOND_MS.
   */
  protected readonly autoCloseDelay = computed(() => {
    const seconds = Number(this.catalog.settings()[SettingKey.EXPENSES_NUBO_VOICE_TIME]);
    return (seconds || DEFAULT_SECONDS) * SECOND_MS;
  });
  /**
   * Undefined while there is no offer or it has no characteristic, which keeps the whole template
   * empty. An element that is absent becomes '', so the bindings get a string in every case.
   */
  protected readonly texts = computed(() => {
    const characteristic = this.service.offer()?.characteristic;
    const text = (element: string) => String(characteristic?.[element] ?? '');
    return (
      characteristic && {
        nuboHint: text('nuboHint'),
        offerHeader: text('offerHeader'),
        offerImage: text('offerImage'),
        offerDescription: text('offerDescription'),
        offerOkBtn: text('offerOkBtn'),
        disagreeButton: text('disagreeButton'),
      }
    );
  });

  /** The answers to the offer. While one is being sent, further taps are ignored. */
  protected readonly answers = new Subject<() => Observable<OfferOutcome>>();
  /**
   * True only while the chosen answer itself runs; the payment check that may follow a top-up does
   * not set it.
   */
  protected readonly isWaiting = signal(false);
  protected readonly agree = () => this.service.handleSubmit();
  protected readonly decline = () => this.service.handleCancel();

  constructor() {
    // The service is not provided by this component, so its state would otherwise outlast the tab;
    // ProductsComponent reads the same offer to place its scroll button.
    this.destroyRef.onDestroy(() => this.service.forget());
    // The emitted value is dropped, as the template reads `service.offer()` instead. Leaving the
    // tab within the delay cancels the timer, and then `getOffer` is never called.
    timer(LOAD_DELAY)
      .pipe(
        switchMap(() => this.service.getOffer()),
        // the tab works without an offer, so a failure is not shown
        catchError(() => EMPTY),
        takeUntilDestroyed(),
      )
      .subscribe();
    // `exhaustMap` drops taps while an answer is running, so a double tap sends one. The payment
    // check sits in a later `switchMap`, outside that guard: the outcome of a new answer replaces
    // a check that is still running. Errors are caught inside each step, because one that reached
    // this outer stream would end it, and later taps would do nothing.
    this.answers
      .pipe(
        exhaustMap((answer) => {
          // Set before the answer is created, and reset by `finalize`, which runs on completion,
          // failure and unsubscription alike.
          this.isWaiting.set(true);
          return this.orExplain(answer()).pipe(finalize(() => this.isWaiting.set(false)));
        }),
        switchMap((outcome) =>
          outcome === 'top-up' ? this.orExplain(this.service.handlePaymentStatus()) : EMPTY,
        ),
        takeUntilDestroyed(),
      )
      .subscribe();
  }

  /**
   * Opening the details logs the step and also sends a response in the background. A failure of
   * that response is swallowed, so it disturbs neither the panel nor the subscriber. `destroyRef`
   * is passed on because this runs outside the injection context.
   */
  protected onNuboDetails(): void {
    this.service.logEvent(ExpensesOfferEvent.NUBO_OPEN_DETAILS);
    this.service.logRtmOfferEvent(OfferEvent.DETAILS);
    this.service
      .sendDuaResponse(RtmButton.NUBO_RESPONSE)
      .pipe(
        catchError(() => EMPTY),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe();
  }

  protected onNuboCloseDetails(): void {
    this.service.logEvent(ExpensesOfferEvent.NUBO_DETAILS_CLOSE);
    this.service.logRtmOfferEvent(OfferEvent.CLOSE);
  }

  /** Shows why an answer has failed. The offer stays, so that it can be answered again. */
  private orExplain(answer: Observable<OfferOutcome>): Observable<OfferOutcome> {
    return answer.pipe(
      catchError((failure: unknown) => {
        // The wording is looked up at the moment of failure. Returning EMPTY completes the answer
        // without an outcome, so no payment check follows.
        this.errors.explain(failure, this.wording.getWording(LinkKey.ERROR_RESPONSE_DUA).link);
        return EMPTY;
      }),
    );
  }
}
