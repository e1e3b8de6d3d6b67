import { Component, inject, signal } from '@angular/core';
import { NavController } from '@ionic/angular/common';
import { TranslateService } from '@ngx-translate/core';
import { take } from 'rxjs';
import { SharedService } from '../../../core/bus/shared.service';
import { ErrorToasterService } from '../../../core/middleware/error-toaster.service';
import { WordingService } from '../../../core/settings/wording.service';
import { LinkKey } from '../../../core/tables/link-key';
import { Routes } from '../../../core/tables/routes';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { TabBarEvent } from '../../../device/analytics/tables/home-event';
import { ToasterService } from '../../../kit/toaster/toaster.service';
import { ActionCardComponent } from '../../../shell/action-card/action-card.component';
import { PageComponent } from '../../../shell/page/page.component';

const QUESTION = 0;
const RESULT = 1;
/** Milliseconds for which the spinner shows before the result. */
const CONFIRMATION_DELAY = 1000;

/** Lets the owner end the sessions on all other devices, and tells whether they have ended. */
@Component({
  selector: 'app-end-sessions',
  imports: [ActionCardComponent, PageComponent],
  template: `
    <app-page specialBackground="solid" [hasToolbar]="false">
      <div page class="steps" [style.translate]="-100 * selectedIndex() + '%'">
        <app-action-card
          submitBtnText="buttons.end-sessions"
          cancelBtnText="buttons.cancel"
          [attr.inert]="selectedIndex() === 0 ? null : ''"
          [imagesRoot]="['end_session_hi_light']"
          [title]="question.name"
          [description]="question.link"
          (submitBtnEvent)="handleEndSessions()"
          (cancelBtnEvent)="handleClose()"
        />
        <app-action-card
          cancelBtnText="buttons.ok"
          [attr.inert]="selectedIndex() === 1 ? null : ''"
          [imagesRoot]="['check_hi_light']"
          [title]="success.name"
          [description]="success.link"
          [isProcessing]="isProcessing()"
          (cancelBtnEvent)="handleClose()"
        />
      </div>
    </app-page>
  `,
  styleUrl: './end-sessions.component.scss',
})
export class EndSessionsComponent {
  private readonly errors = inject(ErrorToasterService);
  private readonly analytics = inject(AnalyticsService);
  private readonly navigation = inject(NavController);
  private readonly shared = inject(SharedService);
  private readonly toaster = inject(ToasterService);
  private readonly translate = inject(TranslateService);
  private readonly wordings = inject(WordingService);

  protected readonly question = this.wordings.getWording(LinkKey.END_SESSION);
  protected readonly success = this.wordings.getWording(LinkKey.KILL_ALL_SUCCESS);
  protected readonly selectedIndex = signal(QUESTION);
  protected readonly isProcessing = signal(true);

  protected handleEndSessions(): void {
    if (this.selectedIndex() === RESULT) return;
    this.analytics.logEvent(TabBarEvent.END_SESSIONS_SUBMIT);
    this.toaster.destroy();
    this.isProcessing.set(true);
    this.selectedIndex.set(RESULT);
    // not bound to the page: the sessions have to end even if the subscriber leaves it now
    setTimeout(() => {
      this.shared.otherSessionsEnded$
        .pipe(take(1))
        .subscribe((isDone) => (isDone ? this.isProcessing.set(false) : this.askAgain()));
      this.shared.setEndSession();
    }, CONFIRMATION_DELAY);
  }

  protected handleClose(): void {
    this.analytics.logEvent(TabBarEvent.END_SESSIONS_CANCEL);
    void this.navigation.navigateRoot(Routes.main.pages.home.url);
  }

  private askAgain(): void {
    this.selectedIndex.set(QUESTION);
    this.errors.show(this.translate.instant('end-sessions.failed'));
  }
}
