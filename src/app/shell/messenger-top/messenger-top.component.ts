import { Component, inject } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { delay, distinctUntilChanged, filter, map, skipWhile, startWith, switchMap, timer } from 'rxjs';
import { MessengerService } from '../../core/bus/messenger.service';
import { NetworkIssueIcon, NetworkSuccessIcon, UserIcon } from '../../kit/icons/first-icons';
import { IconRegistry } from '../../kit/icons/icon-registry';
import { RkIconComponent } from '../../kit/icons/rk-icon.component';
import { firstKitAnimations } from '../../kit/motion/first-kit-animations';
import { RkMotionDirective } from '../../kit/motion/rk-motion.directive';

const NOTICE_DURATION = 5000;
const UNFOLDING = 500;

/** The strip at the very top that shows the app's short notices, such as a lost connection. */
@Component({
  selector: 'app-messenger-top',
  imports: [RkIconComponent, RkMotionDirective, TranslatePipe],
  template: `
    @let notice = messenger();
    @if (notice.message) {
      <div class="messenger show" [class]="notice.style" [rkMotion]="unfold" [rkMotionParams]="timing">
        @if (notice.icon) {
          <rk-icon class="messenger__icon" [name]="notice.icon" />
        }
        <span class="messenger__text">{{ notice.message | translate }}</span>
      </div>
    }
    @if (isMoving()) {
      <div class="guard"></div>
    }
  `,
  styleUrl: './messenger-top.component.scss',
  host: { role: 'status' },
})
export class MessengerTopComponent {
  private readonly service = inject(MessengerService);

  protected readonly messenger = toSignal(this.service.getMessageView(), { requireSync: true });
  protected readonly unfold = firstKitAnimations.heightWithOpacity;
  protected readonly timing = { enterDuration: UNFOLDING, leaveDuration: UNFOLDING };
  /** While the strip opens or closes it moves the page: a tap would hit what has just come under it. */
  protected readonly isMoving = toSignal(
    this.service.getMessageView().pipe(
      map(({ message }) => !!message),
      distinctUntilChanged(),
      skipWhile((isShown) => !isShown),
      switchMap(() =>
        timer(UNFOLDING).pipe(
          map(() => false),
          startWith(true),
        ),
      ),
    ),
    { initialValue: false },
  );

  constructor() {
    inject(IconRegistry).registerIcon([NetworkIssueIcon, NetworkSuccessIcon, UserIcon]);
    // the delay comes after `takeUntilDestroyed`: a notice has to end on time although its page was left
    this.service
      .getMessageView()
      .pipe(
        takeUntilDestroyed(),
        filter(({ message }) => !!message),
        delay(NOTICE_DURATION),
      )
      .subscribe(() => this.service.setMessageView(''));
  }
}
