/*
 * Counts openings of the home page and, once there are enough, asks the owner for a verdict on the
 * app. The count and the refusal to be asked live in the phone's storage under keys that begin
 * with the session's number. whenDue raises the count and tells when to ask; init shows the card
 * and picks the follow-up by the text of the tapped button. Like and dislike are passed to the
 * drawer subject, while a refusal goes to the operator before the phone remembers it.
 */
import { Service, inject } from '@angular/core';
import { EMPTY, Observable, catchError, delay, filter, map, switchMap, tap } from 'rxjs';
import { ModuleInjectorService } from '../../core/common/module-injector.service';
import { ErrorToasterService } from '../../core/middleware/error-toaster.service';
import { SessionService } from '../../core/session/session.service';
import { CatalogConstants } from '../../core/settings/catalog-constants';
import { WordingService } from '../../core/settings/wording.service';
import { StorageService } from '../../core/storage/storage.service';
import { LinkKey } from '../../core/tables/link-key';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { SupportEvent } from '../../device/analytics/tables/chat-event';
import { NuboAnimationState } from '../../kit/nubo/nubo-animation-state';
import { ToasterType } from '../../kit/toaster/toaster-options';
import { ToasterService } from '../../kit/toaster/toaster.service';
import { RkVoiceCardComponent } from '../../kit/voice/rk-voice-card.component';
import { RkVoiceService } from '../../kit/voice/rk-voice.service';
import { RkVoiceEvent, RkVoiceResult } from '../../kit/voice/voice-result';
import { RateAppAnswer, RateAppStorageKey } from '../tables/rate-app';
import { VoiceDelay, VoiceType } from '../tables/voice';
import { NuboService } from './nubo.service';
import { RateAppService } from './rate-app.service';

/** Asks the owner how he likes the app, when he has opened it often enough. */
@Service()
export class RateAppVoiceService {
  private readonly analytics = inject(AnalyticsService);
  private readonly bubbles = inject(RkVoiceService);
  private readonly catalog = inject(CatalogConstants);
  private readonly errors = inject(ErrorToasterService);
  private readonly modules = inject(ModuleInjectorService);
  private readonly nubo = inject(NuboService);
  private readonly rateApp = inject(RateAppService);
  private readonly session = inject(SessionService);
  private readonly storage = inject(StorageService);
  private readonly toaster = inject(ToasterService);
  private readonly wording = inject(WordingService);

  /** How often the home page was opened since the owner last answered the question. */
  get appOpeningsAmount(): number {
    // A missing count or one that is no number ends as 0 here, so the first opening stores 1.
    return Number(this.storage.get(this.keyOf(RateAppStorageKey.APP_OPENINGS_AMOUNT))) || 0;
  }

  get neverAskState(): boolean {
    // Only a stored boolean true counts as a refusal; with no value the owner may be asked.
    return this.storage.get(this.keyOf(RateAppStorageKey.NEVER_ASK_STATE)) === true;
  }

  appOpeningsAmountUp(): void {
    this.storage.set(this.keyOf(RateAppStorageKey.APP_OPENINGS_AMOUNT), this.appOpeningsAmount + 1);
  }

  resetOpeningAmount(): void {
    this.storage.set(this.keyOf(RateAppStorageKey.APP_OPENINGS_AMOUNT), 0);
  }

  /** Counts that the home page was opened. Emits if it is time for the question; else it only completes. */
  whenDue(): Observable<void> {
    // The order matters: unless the operator's record allows the question nothing is counted, and
    // an unsubscribe during the wait leaves the count as it was. Counting comes before the
    // comparison, so with a threshold of 3 and a stored 2 this opening makes 3 and emits.
    return this.rateApp.get().pipe(
      filter(Boolean),
      delay(VoiceDelay.RATE_APP),
      map(() => this.appOpeningsAmountUp()),
      filter(() => !this.neverAskState && this.appOpeningsAmount >= this.catalog.rateAppOpeningsMaxAmount()),
    );
  }

  /** Asks the question in a bubble. Completes when the answer has been dealt with. */
  init(host: HTMLElement): Observable<unknown> {
    // The texts serve both as button labels and as keys of the answers below, so they must differ:
    // of two equal keys the later one would win.
    const [yes, no, never] = ['buttons.yes', 'buttons.no', 'buttons.do-not-want-to-rate'].map((key) =>
      this.wording.getTranslation(key),
    );
    const answers: Readonly<Partial<Record<RkVoiceResult['event'], () => Observable<unknown>>>> = {
      [yes]: () => this.follow(RateAppAnswer.LIKE, NuboAnimationState.SMILING),
      [no]: () => this.follow(RateAppAnswer.DISLIKE, NuboAnimationState.FROWNING_FULL),
      [never]: () => this.askNoMore(),
    };
    this.show(NuboAnimationState.WINKING);
    return this.bubbles
      .init(RkVoiceCardComponent, host, {
        icon: 'heart_hi_light',
        title: this.wording.getWording(LinkKey.RATE_APP_FIRST_STEP).name,
        primaryButtonText: yes,
        secondaryButtonText: no,
        tertiaryButtonText: never,
      })
      .pipe(
        switchMap((result) => {
          // another bubble has replaced the question, which comes again with the next home page
          if (!result) return EMPTY;
          const { event } = result;
          // A tap beside the bubble starts the count over and logs no action. It has no entry in
          // the answers either, so nothing follows it.
          if (event === RkVoiceEvent.BACKDROP_DISMISS) this.resetOpeningAmount();
          else
            this.analytics.logEvent(SupportEvent.NUBO_ACTION, {
              initializer: VoiceType.RATE_APP,
              action: event,
            });
          return answers[event]?.() ?? EMPTY;
        }),
      );
  }

  private follow(answer: RateAppAnswer, state: NuboAnimationState): Observable<never> {
    this.show(state);
    this.modules.injectionDrawer$.next(answer);
    // Ends the question without waiting for what the drawer does with the answer.
    return EMPTY;
  }

  private askNoMore(): Observable<unknown> {
    // Built before the request is sent, so the flag belongs to the number that answered even if
    // the session changes meanwhile.
    const key = this.keyOf(RateAppStorageKey.NEVER_ASK_STATE);
    return this.rateApp.set([{ name: RateAppAnswer.NEVERASK, value: null }]).pipe(
      tap(() => {
        // Reached only when the operator took the refusal, as RateAppService.set fails on a null
        // answer.
        this.storage.set(key, true);
        const content = this.wording.getWording(LinkKey.NEVER_ASK_MESSAGE).link;
        this.toaster.init({ type: ToasterType.INFO, isAnimated: true, content });
        this.show(NuboAnimationState.NEUTRAL);
      }),
      catchError((failure: unknown) => {
        this.errors.explain(failure, this.wording.getWording(LinkKey.MW_SERVER_ERROR).link);
        // A failure ends as a normal completion with the flag unwritten, so the question can come
        // again.
        return EMPTY;
      }),
    );
  }

  private show(state: NuboAnimationState): void {
    this.nubo.animationOptions$.next({ state });
  }

  private keyOf(key: RateAppStorageKey): string {
    return `${this.session.getParentSession()}.${key}`;
  }
}
