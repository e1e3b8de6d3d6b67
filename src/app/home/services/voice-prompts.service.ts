import { Service, inject } from '@angular/core';
import {
  EMPTY,
  Observable,
  catchError,
  defaultIfEmpty,
  defer,
  delay,
  filter,
  map,
  merge,
  of,
  switchMap,
  timeout,
} from 'rxjs';
import { NuboService } from '../../assistant/services/nubo.service';
import { RateAppVoiceService } from '../../assistant/services/rate-app-voice.service';
import { VoiceDelay, VoiceType } from '../../assistant/tables/voice';
import { ESimMemoryService } from '../../core/account/e-sim-memory.service';
import { SessionService } from '../../core/session/session.service';
import { CatalogConstants } from '../../core/settings/catalog-constants';
import { WordingService } from '../../core/settings/wording.service';
import { StorageService } from '../../core/storage/storage.service';
import { LinkKey } from '../../core/tables/link-key';
import { StorageKey } from '../../core/tables/storage-key';
import { UpdateService } from '../../device/update.service';
import { WidgetsService } from '../../device/widgets/widgets.service';
import { NuboAnimationState } from '../../kit/nubo/nubo-animation-state';
import { UnfinishedPromptService } from './unfinished-prompt.service';

/** Milliseconds. If the app store has not answered by then, no update is offered. */
const PATIENCE = 5000;
/** At every third start of the app, the assistant shows the national colours. */
const PATRIOTIC_OPENING = 3;
const PATRIOTIC_FILE = 4;

/** What the assistant has to say on the home page, and when. */
@Service()
export class VoicePromptsService {
  private readonly catalog = inject(CatalogConstants);
  private readonly nubo = inject(NuboService);
  private readonly rateApp = inject(RateAppVoiceService);
  private readonly session = inject(SessionService);
  private readonly eSim = inject(ESimMemoryService);
  private readonly storage = inject(StorageService);
  private readonly unfinished = inject(UnfinishedPromptService);
  private readonly update = inject(UpdateService);
  private readonly widgets = inject(WidgetsService);
  private readonly wording = inject(WordingService);

  /** The owner has begun to change to an eSIM in an earlier run of the app, and not finished it. */
  get isESimWaiting(): boolean {
    return (
      this.session.isParentSession &&
      this.eSim.get(StorageKey.E_SIM__NOT_END_FLOW) === true &&
      !this.storage.get(StorageKey.SHOW_NUBO_E_SIM_NEXT_TIME)
    );
  }

  /**
   * Called when the checks of the number are over. Gives only one thing to say, as a bubble must not change
   * under the finger: first what was left half done, the tutorial last.
   */
  getPrompts(): Observable<VoiceType> {
    return this.unfinished.find().pipe(switchMap((type) => (type ? of(type) : this.getNews())));
  }

  /** Shows the national colours now and then, unless the operator has dressed the assistant himself. */
  checkIsNuboPatriotic(): void {
    const { skinName, greetingEmotionName, animationOptions$ } = this.nubo;
    if (skinName || greetingEmotionName || this.rateApp.appOpeningsAmount % PATRIOTIC_OPENING) return;
    animationOptions$.next({ state: NuboAnimationState.PATRIOTIC, path: PATRIOTIC_FILE });
  }

  private getNews(): Observable<VoiceType> {
    const rating$ = this.rateApp.whenDue().pipe(
      map(() => VoiceType.RATE_APP),
      catchError(() => EMPTY),
    );
    return merge(this.getUpdatePrompt(), rating$).pipe(
      filter((_type, index) => index === 0),
      defaultIfEmpty(null),
      switchMap((type) => (type ? of(type) : this.getWidgetPrompt())),
    );
  }

  private getUpdatePrompt(): Observable<VoiceType> {
    return this.update.getAppUpdateInformation().pipe(
      timeout({ first: PATIENCE }),
      catchError(() => of(null)),
      filter(() => this.update.isUpdateAvailable && this.update.isUpdateRequestAvailable),
      delay(VoiceDelay.UPDATE_APP),
      map(() => VoiceType.UPDATE_APP),
    );
  }

  /** The tutorial for the new widgets. Subscribers with an old one see it at every start of the app. */
  private getWidgetPrompt(): Observable<VoiceType> {
    return defer(() => this.widgets.isOldWidgetInstalled()).pipe(
      filter((isOld) => isOld || this.isTutorialNew),
      filter(() => this.wording.hasOperatorWords(LinkKey.WIDGET_TUTORIAL_TEXT)),
      map(() => VoiceType.WIDGET_TUTORIAL),
    );
  }

  private get isTutorialNew(): boolean {
    return (
      this.catalog.widgetReworkShowTutorial() === 'true' &&
      !this.storage.get(StorageKey.WIDGET_TUTORIAL_IS_SHOWED)
    );
  }
}
