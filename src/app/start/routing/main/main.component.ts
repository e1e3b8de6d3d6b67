import { Component, DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { TranslateService } from '@ngx-translate/core';
import {
  EMPTY,
  Observable,
  catchError,
  distinctUntilChanged,
  filter,
  map,
  mergeMap,
  skip,
  startWith,
  switchMap,
  tap,
  timer,
} from 'rxjs';
import { PinPresentationService } from '../../../core/account/pin-presentation.service';
import { RelatedPartyService } from '../../../core/account/related-party.service';
import { SessionService } from '../../../core/session/session.service';
import { LanguageService } from '../../../device/appearance/language.service';
import { DynamicLinksService } from '../../../device/links/dynamic-links.service';
import { RedirectionService } from '../../../device/links/redirection.service';
import { PushNotificationService } from '../../../device/notifications/push-notification.service';
import { DrawerService } from '../../../kit/drawer/drawer.service';
import { OwnerReturnService } from './owner-return.service';
import { TopUpDrawerService } from './top-up-drawer.service';

const REGISTRATION_DELAY = 100;

/** The frame of all pages for signed-in subscribers. Starts the services that any of them may need. */
@Component({
  selector: 'app-main',
  imports: [IonRouterOutlet],
  providers: [OwnerReturnService, TopUpDrawerService],
  template: '<ion-router-outlet />',
})
export class MainComponent {
  private readonly destroyRef = inject(DestroyRef);
  private readonly links = inject(DynamicLinksService);
  private readonly push = inject(PushNotificationService);
  private readonly relatedParty = inject(RelatedPartyService);

  constructor() {
    inject(OwnerReturnService).start();
    inject(TopUpDrawerService).start();
    // without a subscription the selected account would not be remembered
    this.follow(inject(SessionService).getSelectedAccount());
    this.followNumbers();
    this.follow(
      this.links.trackOpening$.pipe(
        filter((link) => !!link),
        // a link counts only once, even if this frame is opened again
        tap(() => this.links.trackOpening$.next(null)),
        mergeMap((link) => this.links.send(link).pipe(catchError(() => EMPTY))),
      ),
    );
    this.registerForPush();
    // the server can end the session while a drawer is open, which would then stay over the sign-in
    const drawers = inject(DrawerService);
    this.destroyRef.onDestroy(() => drawers.dismissAll());
    if (!inject(PinPresentationService).isSettingInitializer) inject(RedirectionService).checkRedirectUrl();
  }

  private followNumbers(): void {
    this.follow(
      this.relatedParty.changes$.pipe(
        filter(Boolean),
        switchMap(() => {
          this.relatedParty.setRelatedPartyUpdate(true);
          return this.loadNumbers();
        }),
      ),
    );
    // the middleware names the numbers in the language of the app, so a new language needs a new list
    this.follow(
      inject(TranslateService).onLangChange.pipe(
        map(({ lang }) => lang),
        startWith(inject(LanguageService).getLanguage()),
        distinctUntilChanged(),
        skip(1),
        switchMap(() => {
          this.relatedParty.resetMemory();
          return this.loadNumbers();
        }),
      ),
    );
    this.follow(this.loadNumbers());
  }

  private loadNumbers(): Observable<unknown> {
    return this.relatedParty.getParentData().pipe(catchError(() => EMPTY));
  }

  /** Registers a phone that may show notifications, until the operator has taken its push token. */
  private registerForPush(): void {
    this.follow(
      this.push.checkPushNotificationPermissions().pipe(
        filter((permission) => permission === 'granted' && !this.push.isRegistered),
        switchMap(() => timer(REGISTRATION_DELAY)),
        switchMap(() => this.push.getPushNotificationPermissions()),
        catchError(() => EMPTY),
      ),
    );
  }

  private follow(stream: Observable<unknown>): void {
    stream.pipe(takeUntilDestroyed(this.destroyRef)).subscribe();
  }
}
