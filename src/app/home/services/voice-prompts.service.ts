import { Service, inject } from '@angular/core';
import {
  EMPTY,
  Observable,
  catchError,
  defer,
  filter,
  map,
  merge,
  of,
  switchMap,
  timeout,
  timer,
} from 'rxjs';
import { SessionService } from '../../core/session/session.service';
import { CatalogConstants } from '../../core/settings/catalog-constants';
import { StorageService } from '../../core/storage/storage.service';
import { StorageKey } from '../../core/tables/storage-key';
import { UpdateService } from '../../device/update.service';
import { WidgetsService } from '../../device/widgets/widgets.service';
import { NuboAnimationState } from '../../kit/nubo/nubo-animation-state';
import { NuboService } from '../../stories/services/nubo.service';
import { RateAppVoiceService } from '../../stories/services/rate-app-voice.service';
import { VoiceDelay, VoiceType } from '../../stories/tables/voice';

/** A store that has not answered by then has nothing new. */
const PATIENCE = 5000;
/** Every third one. */
const PATRIOTIC_OPENING = 3;
const PATRIOTIC_FILE = 4;

/** What the assistant has to say on the home page, and when. */
@Service()
export class VoicePromptsService {
  private readonly catalog = inject(CatalogConstants);
  private readonly nubo = inject(NuboService);
  private readonly rateApp = inject(RateAppVoiceService);
  private readonly session = inject(SessionService);
  private readonly storage = inject(StorageService);
  private readonly update = inject(UpdateService);
  private readonly widgets = inject(WidgetsService);

  /** A change to an eSIM waits since an earlier run of the app. It belongs to the owner. */
  get isESimWaiting(): boolean {
    return (
      this.session.isParentSession &&
      this.storage.get(StorageKey.E_SIM__NOT_END_FLOW) === true &&
      !this.storage.get(StorageKey.SHOW_NUBO_E_SIM_NEXT_TIME)
    );
  }

  /** Begins when the checks of the number are over. */
  getPrompts(): Observable<VoiceType> {
    const version$ = this.isUpdateDue().pipe(
      // the tutorial can wait for another day: a bubble must not change under the finger
      switchMap((isDue) => (isDue ? this.getUpdatePrompt() : this.getWidgetPrompt())),
    );
    const rating$ = this.rateApp.whenDue().pipe(map(() => VoiceType.RATE_APP));
    return merge(version$, rating$.pipe(catchError(() => EMPTY)));
  }

  /** Now and then he shows his colours, unless the operator has other plans for him. */
  checkIsNuboPatriotic(): void {
    const { skinName, greetingEmotionName, animationOptions$ } = this.nubo;
    if (skinName || greetingEmotionName || this.rateApp.appOpeningsAmount % PATRIOTIC_OPENING) return;
    animationOptions$.next({ state: NuboAnimationState.PATRIOTIC, path: PATRIOTIC_FILE });
  }

  private isUpdateDue(): Observable<boolean> {
    return this.update.getAppUpdateInformation().pipe(
      timeout({ first: PATIENCE }),
      catchError(() => of(null)),
      map(() => this.update.isUpdateAvailable && this.update.isUpdateRequestAvailable),
    );
  }

  private getUpdatePrompt(): Observable<VoiceType> {
    return timer(VoiceDelay.UPDATE_APP).pipe(map(() => VoiceType.UPDATE_APP));
  }

  /** Who still has a widget of the former kind needs to know at every start. */
  private getWidgetPrompt(): Observable<VoiceType> {
    return defer(() => this.widgets.isOldWidgetInstalled()).pipe(
      filter((isOld) => isOld || this.isTutorialNew),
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
