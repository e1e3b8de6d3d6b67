import { Component, DestroyRef, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import {
  EMPTY,
  ReplaySubject,
  catchError,
  defaultIfEmpty,
  defer,
  delay,
  filter,
  forkJoin,
  from,
  of,
  switchMap,
  take,
  timer,
} from 'rxjs';
import type { Question } from '../../core/common/question-drawer.service';
import { ConfirmationStep } from '../../core/tables/confirmation-step';
import { ConfirmationKind, ModalRole } from '../../core/tables/modal-role';
import { ConfirmEvent } from '../../device/analytics/tables/confirm-event';
import { VibrationService } from '../../device/vibration.service';
import { RkIconButtonComponent } from '../../kit/button/rk-icon-button.component';
import { DrawerRef } from '../../kit/drawer/drawer-ref';
import { IconRegistry } from '../../kit/icons/icon-registry';
import { CloseIcon } from '../../kit/icons/kit-icons';
import { ActionCardComponent } from '../action-card/action-card.component';
import { ConfirmationEventsService } from './confirmation-events.service';

/** Milliseconds for which the spinner shows at least, even if the answer comes sooner. */
const PROCESSING_TIME = 3000;
const RESULT = 1;
const WARNING_ICON = 'warning_hi_light';
/** What the secondary button may answer: the second word of its text's key. All others cancel. */
const ANSWERS = [ModalRole.OK, ModalRole.DELETE, ModalRole.PAYMENT] as const;

/**
 * The drawer of every question, warning and result. A confirmed question slides on to its result, which shows only
 * when the order has gone through. Open it by `QuestionDrawerService`.
 */
@Component({
  selector: 'app-confirmation',
  imports: [ActionCardComponent, RkIconButtonComponent, TranslatePipe],
  templateUrl: './confirmation.component.html',
  styleUrl: './confirmation.component.scss',
  host: { '[class.fill]': 'isFill()', '[class.noPadding]': 'isNoPaddingContent()' },
})
export class ConfirmationComponent {
  readonly confirmationProperties = input<readonly ConfirmationStep[]>([]);
  readonly type = input<ConfirmationKind>();
  /** Sends the order of the primary button. Answers true once the order was accepted. */
  readonly carryOut = input<Question['carryOut']>();
  readonly outdated$ = input<Question['outdated$']>();
  readonly isDeactivation = input(false);
  readonly isFill = input(false);
  /** Shows a close button, except while the order is under way. */
  readonly isDismissible = input(false);
  readonly isNoPaddingContent = input(false);

  private readonly closed$ = new ReplaySubject<void>(1);
  private readonly destroyRef = inject(DestroyRef);
  private readonly drawer: DrawerRef = inject(DrawerRef);
  private readonly events = inject(ConfirmationEventsService);
  private readonly vibration = inject(VibrationService);

  protected readonly closeIcon = CloseIcon.name;
  protected readonly selectedIndex = signal(0);
  protected readonly selectedStep = computed(() => this.confirmationProperties()[this.selectedIndex()]);
  protected readonly isProcessing = linkedSignal(() => !!this.selectedStep()?.isProcessing);

  constructor() {
    inject(IconRegistry).registerIcon([CloseIcon]);
    this.destroyRef.onDestroy(() => this.closed$.next());
    toObservable(this.outdated$)
      .pipe(
        switchMap((outdated$) => outdated$ ?? EMPTY),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.drawer.dismiss());
  }

  protected handleSuccessAction(step: ConfirmationStep): void {
    // the question slides away after the first tap: a second one on it would order again
    if (step !== this.selectedStep()) return;
    const carryOut = this.carryOut();
    // a question that orders nothing has no result to show
    if (!step.isStepper || !carryOut) return this.drawer.dismiss({ event: ModalRole.SUBMIT });
    this.selectedIndex.set(RESULT);
    this.order(carryOut);
  }

  protected handleRejectAction(step: ConfirmationStep): void {
    if (step === this.selectedStep()) this.drawer.dismiss({ event: this.getAction(step) });
  }

  private order(carryOut: NonNullable<Question['carryOut']>): void {
    this.logEvent(ConfirmEvent.CONFIRM);
    const outcome = new ReplaySubject<boolean>();
    // the order runs to its end even if the drawer closes at once; `closed$` tells it of that
    const closed$ = from(Promise.resolve()).pipe(switchMap(() => this.closed$));
    defer(() => carryOut(closed$))
      .pipe(
        defaultIfEmpty(false),
        catchError(() => of(false)),
      )
      .subscribe(outcome);

    const answer = outcome.pipe(take(1), takeUntilDestroyed(this.destroyRef));
    const accepted = answer.pipe(filter(Boolean));
    forkJoin([accepted, timer(PROCESSING_TIME)])
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe(() => this.showSuccess());
    // the phone vibrates once more when the order was accepted
    accepted
      .pipe(delay(PROCESSING_TIME), takeUntilDestroyed(this.destroyRef))
      .subscribe(() => this.vibration.vibrate());
    // after a failure the drawer closes at once: whoever opened it shows the reason in another one
    answer.pipe(filter((isAccepted) => !isAccepted)).subscribe(() => this.drawer.dismiss());
  }

  private showSuccess(): void {
    if (this.selectedStep()?.autoDismiss) return this.drawer.dismiss({ event: ModalRole.SUBMIT });
    this.isProcessing.set(false);
    this.vibration.vibrate();
  }

  private getAction({ icon, secondaryBtn = '' }: ConfirmationStep): ModalRole {
    const [, word] = secondaryBtn.split('.');
    const answer = ANSWERS.find((known) => known === word) ?? ModalRole.CANCEL;
    if (answer === ModalRole.OK && icon !== WARNING_ICON) this.logEvent(ConfirmEvent.OK_AFTER_ACTION);
    return answer;
  }

  private logEvent(button: Parameters<ConfirmationEventsService['logEvent']>[0]): void {
    const [{ product }] = this.confirmationProperties();
    this.events.logEvent(button, this.type(), this.isDeactivation(), product);
  }
}
