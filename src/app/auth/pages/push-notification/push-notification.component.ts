/*
 * Shows a card that explains notifications, asks the phone for the permission when the user
 * agrees, and then shows how it went. One state signal chooses the icon, the texts and which of
 * the two buttons is visible. A first failure is explained and leaves the card as it is for
 * another try; a second one counts as a refusal. Leaving is a separate press, possible once the
 * result is shown.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { NavController } from '@ionic/angular/common';
import { Observable, map, of, switchMap } from 'rxjs';
import { SplashService } from '../../../core/account/splash.service';
import { ErrorToasterService } from '../../../core/middleware/error-toaster.service';
import { WordingService } from '../../../core/settings/wording.service';
import { LinkKey } from '../../../core/tables/link-key';
import { Routes } from '../../../core/tables/routes';
import { PushNotificationService } from '../../../device/notifications/push-notification.service';
import { ActionCardComponent } from '../../../shell/action-card/action-card.component';
import { PageComponent } from '../../../shell/page/page.component';
import { PinGateService } from '../../services/pin-gate.service';

/**
 * The keys double as the type of the state signal, so a new state needs its icon and wording here
 * before it can be set.
 */
const states = {
  asking: { icon: 'settings_hi_light', wording: LinkKey.SETTING_PUSH_ASKING_MODAL },
  allowed: { icon: 'check_hi_light', wording: LinkKey.CONNECTIONS_NOTIFICATIONS_ALLOWED },
  denied: { icon: 'settings_hi_light', wording: LinkKey.CONNECTIONS_NOTIFICATIONS_DENIED },
};

/** Explains what notifications are for before the phone asks for the permission. */
@Component({
  selector: 'app-push-notification',
  imports: [ActionCardComponent, PageComponent],
  template: `
    <app-page specialBackground="solid">
      <app-action-card
        page
        [imagesRoot]="[card().icon]"
        [title]="text().name"
        [description]="text().link"
        [submitBtnText]="isAsking() ? 'buttons.next' : undefined"
        [cancelBtnText]="isAsking() ? undefined : 'buttons.ok'"
        (submitBtnEvent)="handleSuccessAction()"
        (cancelBtnEvent)="handleRejectAction()"
      />
    </app-page>
  `,
  styles: `
    app-action-card {
      flex: 1;
      padding: var(--space-40) var(--space-16) calc(var(--sab) + var(--space-16));
    }
  `,
})
export class PushNotificationComponent {
  private readonly errors = inject(ErrorToasterService);
  private readonly gate = inject(PinGateService);
  private readonly navigation = inject(NavController);
  private readonly push = inject(PushNotificationService);
  private readonly wording = inject(WordingService);

  private readonly state = signal<keyof typeof states>('asking');
  /**
   * Remembered across presses and not reset, so the second failure ends the step even if it has
   * another cause.
   */
  private hasFailed = false;

  protected readonly isAsking = computed(() => this.state() === 'asking');
  /**
   * Both the card and its text follow from the state, so setting that one signal changes the whole
   * page.
   */
  protected readonly card = computed(() => states[this.state()]);
  protected readonly text = computed(() => this.wording.getWording(this.card().wording));

  constructor() {
    inject(SplashService).setSplashAnimationState(false);
  }

  protected handleSuccessAction(): void {
    // Registration follows only on 'granted'; any other answer becomes false and ends in the
    // denied card. Errors of the request and of the registration reach the same handler below.
    this.push
      .requestPushNotificationPermissions()
      .pipe(switchMap((permission) => (permission === 'granted' ? this.register() : of(false))))
      .subscribe({
        next: (isAllowed) => this.finish(isAllowed),
        error: (failure: unknown) => {
          // after a second failure the app goes on without the permission, or nobody would get past this page
          if (this.hasFailed) return this.finish(false);
          this.hasFailed = true;
          this.errors.explain(failure, this.wording.getWording(LinkKey.MW_SERVER_ERROR).link);
        },
      });
  }

  protected handleRejectAction(): void {
    // In the template this belongs to the OK button, which is hidden while asking, so it serves
    // the allowed and the denied card alike.
    void this.navigation.navigateRoot(Routes.biometric.url);
  }

  private finish(isAllowed: boolean): void {
    // Set for a refusal as well, since the step counts as done once the user has been asked. It
    // happens before the OK button appears, so the next page is opened with the flag already set.
    this.gate.isPermissionStepDone = true;
    this.state.set(isAllowed ? 'allowed' : 'denied');
  }

  private register(): Observable<boolean> {
    // The emitted value does not matter: that something arrives without an error counts as
    // allowed.
    return this.push.getPushNotificationPermissions().pipe(map(() => true));
  }
}
