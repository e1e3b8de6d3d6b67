import { Component, DestroyRef, computed, inject, input, model, output, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { forkJoin, take, timer } from 'rxjs';
import { SharedService } from '../../../core/bus/shared.service';
import { ErrorToasterService } from '../../../core/middleware/error-toaster.service';
import { AutotestId } from '../../../core/tables/autotest-id';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { TabBarEvent } from '../../../device/analytics/tables/home-event';
import { RkImageComponent } from '../../../kit/image/rk-image.component';
import { RkMotionDirective } from '../../../kit/motion/rk-motion.directive';
import { ToasterService } from '../../../kit/toaster/toaster.service';
import { RkTrayCardComponent } from '../../../kit/tray-card/rk-tray-card.component';
import { ActionCardComponent } from '../../../shell/action-card/action-card.component';
import { MenuActionService } from '../../services/menu-action.service';
import { MenuQuestionService } from '../../services/menu-question.service';
import { AppMenuCode, AppMenuItem } from '../../tables/app-menu';
import { PanelAnimations } from '../navigation-panel/panel-animations';

/** The entries, the question before something that cannot be undone, or how it ended. */
export type MenuView = 'list' | 'question' | 'result';

/** Milliseconds for which the spinner shows at least, or nobody would notice that the sessions are ended. */
const ENDING_TIME = 1000;

/** Entries of the bottom panel: each opens its page, or asks first. */
@Component({
  selector: 'app-menu',
  imports: [ActionCardComponent, RkImageComponent, RkMotionDirective, RkTrayCardComponent, TranslatePipe],
  templateUrl: './menu.component.html',
  styleUrls: ['../tray-list.scss', './menu.component.scss'],
})
export class MenuComponent {
  readonly appMenu = input.required<readonly AppMenuItem[]>();
  readonly view = model<MenuView>('list');

  readonly closePanel = output();
  readonly logoutTrigger = output();
  readonly endSessionTrigger = output();
  /** The subscriber wants to see the numbers. */
  readonly multiAccountTrigger = output();

  private readonly errors = inject(ErrorToasterService);
  private readonly actions = inject(MenuActionService);
  private readonly analytics = inject(AnalyticsService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly questions = inject(MenuQuestionService);
  private readonly shared = inject(SharedService);
  private readonly toaster = inject(ToasterService);

  protected readonly motion = PanelAnimations;
  protected readonly itemId = AutotestId.MY_NUMBERS_MENU_ITEM;
  protected readonly areSessionsEnded = signal(false);
  protected readonly cards = computed(() => this.questions.cards(this.asked()));
  protected readonly shownCard = computed(() => (this.view() === 'result' ? this.cards().length - 1 : 0));
  private readonly asked = signal(AppMenuCode.LOG_OUT);

  protected onClick(code: AppMenuCode): void {
    if (code === AppMenuCode.LOG_OUT || code === AppMenuCode.END_SESSION) {
      this.asked.set(code);
      this.view.set('question');
    } else if (code === AppMenuCode.MULTI_ACCOUNT) {
      this.multiAccountTrigger.emit();
    } else {
      this.closePanel.emit();
    }
    this.actions.handleAction(code);
  }

  protected onSubmit(): void {
    // the button can still be tapped while the question slides away
    if (this.view() !== 'question') return;
    this.view.set('result');
    if (this.asked() === AppMenuCode.END_SESSION) return this.endSessions();
    this.analytics.logEvent(TabBarEvent.LOGOUT_SUBMIT);
    this.logoutTrigger.emit();
  }

  protected onCancel(): void {
    const isLogout = this.asked() === AppMenuCode.LOG_OUT;
    this.analytics.logEvent(isLogout ? TabBarEvent.LOGOUT_CANCEL : TabBarEvent.END_SESSIONS_CANCEL);
    this.view.set('list');
  }

  private endSessions(): void {
    this.analytics.logEvent(TabBarEvent.END_SESSIONS_SUBMIT);
    this.areSessionsEnded.set(false);
    // a message about the last attempt is out of date
    this.toaster.destroy();
    forkJoin([this.shared.otherSessionsEnded$.pipe(take(1)), timer(ENDING_TIME)])
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe(([areEnded]) => {
        this.areSessionsEnded.set(areEnded);
        if (areEnded) return;
        this.view.set('question');
        this.errors.show(this.questions.failure);
      });
    this.endSessionTrigger.emit();
  }
}
