/*
 * Keeps a card in one of two steps and turns the step into what the dashboard shows. After a
 * failed attempt the card counts down until its refresh button is enabled; a refresh brings the
 * price and the button to activate. The step lives twice: in the storage under a key of the
 * number, with the moment it expires, and in step$, which drives the open card. show() and clear()
 * change both together.
 */
import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { BehaviorSubject, Observable, defer, endWith, map, of, switchMap } from 'rxjs';
import { readPrice } from '../../core/common/readers';
import { ReverseTimerService } from '../../core/common/reverse-timer.service';
import { MINUTE_MS, SECOND_MS } from '../../core/common/times';
import { SessionService } from '../../core/session/session.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { WordingService } from '../../core/settings/wording.service';
import { StorageService } from '../../core/storage/storage.service';
import { CardAction, EOkDashboardCard } from '../../core/tables/e-ok';
import { LinkKey } from '../../core/tables/link-key';
import { OperationPurpose } from '../../core/tables/process';
import { SettingKey } from '../../core/tables/setting-key';
import { StorageKey } from '../../core/tables/storage-key';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { TimeoutCardEvent } from '../../device/analytics/tables/eok-event';
import { activationText, refreshText } from './dashboard-card.service';
import { ServicePackageService } from './service-package.service';

/**
 * Minutes, used when the setting reads as 0 or as no number.
 */
const DEFAULT_LIFE = 15;
/** Milliseconds that the operator needs after a failed attempt, before it is worth to look again. */
const WAITING_TIME = 2 * MINUTE_MS;

/**
 * These numbers are stored, so a changed value would misread cards already saved. FAILED is 0 and
 * thus falsy, which is why steps are compared with null.
 */
const Step = { FAILED: 0, REFRESHED: 1 } as const;
type Step = (typeof Step)[keyof typeof Step];

/**
 * The stored form. validFor is a moment on the clock of Date.now(), not a span.
 */
interface CardState {
  /** Milliseconds. */
  readonly validFor: number;
  readonly step: Step;
}

/** How the analytics name what a button of the card does. */
const ACTION_NAMES: Readonly<Partial<Record<CardAction, string>>> = {
  [CardAction.REFRESH]: 'renew',
  [CardAction.ACTIVATE]: 'agree',
  [CardAction.CANCEL]: 'cancel',
};

/** The card that offers to reconnect the package once more. It outlives the app, and every number has its own. */
@Service()
export class AdditionalPpmCardService {
  private readonly analytics = inject(AnalyticsService);
  private readonly catalog = inject(CatalogService);
  private readonly countdown = inject(ReverseTimerService);
  private readonly packages = inject(ServicePackageService);
  private readonly session = inject(SessionService);
  private readonly storage = inject(StorageService);
  private readonly translate = inject(TranslateService);
  private readonly wording = inject(WordingService);

  private readonly step$ = new BehaviorSubject<Step | null>(null);

  /** The card as it changes; null for none. */
  getConfig$(): Observable<EOkDashboardCard | null> {
    // The storage is read at each subscription, and there the expiry is checked. The step is set
    // before step$ is returned, so the subscriber starts with the step of the active number and
    // not with an older one.
    return defer(() => {
      const state = this.storage.get<CardState>(this.key);
      const step = state && state.validFor > Date.now() ? state.step : null;
      if (step !== null) this.log(TimeoutCardEvent.EXISTENCE);
      this.step$.next(step);
      return this.step$.pipe(switchMap((current) => this.follow(current)));
    });
  }

  /**
   * REFRESH returns early, as the card goes on with its next step. Any other action clears the
   * card, and INIT then shows it anew; clearing first resets the countdown, so a new failure waits
   * the full two minutes.
   */
  handleAction(action: CardAction): void {
    if (action === CardAction.INIT) this.log(TimeoutCardEvent.EXISTENCE);
    else this.log(TimeoutCardEvent.ACTION, ACTION_NAMES[action]);

    if (action === CardAction.REFRESH) return this.show(Step.REFRESHED);
    this.clear();
    if (action === CardAction.INIT) this.show(Step.FAILED);
  }

  /** Removes the card. The number has got its package in another way, and must not pay for one more. */
  forget(number: string): void {
    // step$ and the countdown belong to the active number, so for another one only the storage is
    // touched. The number must be written as getSession() writes it, or the comparison fails.
    if (number === this.session.getSession()) this.clear();
    else this.storage.remove(keyOf(number));
  }

  private get key(): string {
    return keyOf(this.session.getSession());
  }

  private show(step: Step): void {
    const life = readPrice(this.catalog.settings()[SettingKey.RECONNECT_PPM_CARD_CACHE]) || DEFAULT_LIFE;
    // Each step starts a new life: with the default of 15 the card is valid for 900,000 ms from
    // now.
    this.storage.set(this.key, { validFor: Date.now() + life * MINUTE_MS, step });
    this.step$.next(step);
  }

  private clear(): void {
    // The null goes first: switchMap then lets go of the countdown before it is reset.
    this.step$.next(null);
    this.storage.remove(this.key);
    this.countdown.reset(OperationPurpose.ADDITIONAL_PPM);
  }

  private follow(step: Step | null): Observable<EOkDashboardCard | null> {
    const { name, link } = this.wording.getWording(LinkKey.RECONNECT_PPM_CARD);
    if (step === null) return of(null);
    if (step === Step.REFRESHED) {
      return this.packages.findPrice().pipe(
        map((price) => ({
          content: link,
          price,
          buttonText: activationText(this.translate, price),
          secondaryButtonText: this.translate.instant('buttons.not-now'),
          isButtonDisabled: false,
          additionalPPMAction: CardAction.ACTIVATE,
        })),
      );
    }
    // A rest of 90,000 ms passes 90 seconds to the text and keeps the button disabled; at 0 it is
    // enabled.
    return this.rest$.pipe(
      map((rest) => ({
        content: name,
        buttonText: refreshText(this.translate, rest / SECOND_MS),
        secondaryButtonText: '',
        isButtonDisabled: rest > 0,
        additionalPPMAction: CardAction.REFRESH,
      })),
    );
  }

  private get rest$(): Observable<number> {
    // A countdown that has already ended is not started again, so a reopened card can be refreshed
    // at once.
    if (this.countdown.isCompletedByKey(OperationPurpose.ADDITIONAL_PPM)) return of(0);
    // a phone that slept misses the last second
    return this.countdown.reverseTimer(WAITING_TIME, OperationPurpose.ADDITIONAL_PPM).pipe(endWith(0));
  }

  private log(event: TimeoutCardEvent, action?: string): void {
    // The last part of the path names the page: '/main/home' gives 'home'. An action without a
    // name is left out of the event.
    const templateId = location.pathname.split('/').at(-1);
    this.analytics.logEvent(event, { ...(action && { action }), templateId, initializer: 'additional-ppm' });
  }
}

function keyOf(number: string | null): string {
  return `${number}.${StorageKey.ADDITIONAL_PPM_CARD_STATE}`;
}
