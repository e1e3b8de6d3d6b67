/*
 * Shows one question or result of the automatic top-up drawer at a time and carries out the answer
 * to it. The confirmation service supplies the page as a signal, and the page's kind picks a pair
 * of actions from a table, one for each button. An answer is first logged and then run: it moves
 * within the drawer, closes it, places an order or leaves for another page. Orders go through the
 * work service, while the facade supplies the calls.
 */
import { Component, DestroyRef, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { timer } from 'rxjs';
import { RefillService } from '../../../core/account/refill.service';
import { fillHtml } from '../../../core/common/placeholders';
import { readPrice } from '../../../core/common/readers';
import { WordingService } from '../../../core/settings/wording.service';
import { LinkKey } from '../../../core/tables/link-key';
import { AutoTopUpEvent } from '../../../device/analytics/tables/payments-event';
import { DrawerDismissEvent } from '../../../kit/drawer/drawer-options';
import { DrawerRef } from '../../../kit/drawer/drawer-ref';
import { FormatPhonePipe } from '../../../kit/pipes/format-phone.pipe';
import { ToasterType } from '../../../kit/toaster/toaster-options';
import { AutoPaymentDataService } from '../../../payments/services/auto-payment-data.service';
import { AutoPaymentPresentationService } from '../../../payments/services/auto-payment-presentation.service';
import { AutoPaymentDrawerStep, AutoPaymentModalType as Kind } from '../../../payments/tables/auto-payment';
import { ActionCardComponent } from '../../../shell/action-card/action-card.component';
import { AutoPaymentAnalyticsService } from '../../services/auto-payment-analytics.service';
import { AutoPaymentConfirmationService } from '../../services/auto-payment-confirmation.service';
import { AutoPaymentDrawerService } from '../../services/auto-payment-drawer.service';
import { AutoPaymentFacadeService } from '../../services/auto-payment-facade.service';
import { AutoPaymentWorkService } from '../../services/auto-payment-work.service';
import { AutoPaymentDrawerPages } from '../../tables/auto-payment-pages';

/** Milliseconds until the wizard has closed, and the top-up can open. */
const CLOSING = 500;

/**
 * The actions behind the two buttons. The keys are also the words that the template passes to
 * answer(), so they have to be renamed together.
 */
interface Answers {
  readonly confirm: () => void;
  readonly cancel: () => void;
}

/** Asks before something is done, and tells what came of it or why it cannot be. */
@Component({
  selector: 'app-auto-payment-confirmation',
  imports: [ActionCardComponent],
  template: `
    @if (params(); as page) {
      <app-action-card
        [imagesRoot]="[page.icon]"
        [title]="page.title"
        [description]="page.description"
        [costs]="page.costs"
        [submitBtnText]="page.confirmButtonText"
        [cancelBtnText]="page.cancelButtonText"
        (submitBtnEvent)="answer(page.page, 'confirm')"
        (cancelBtnEvent)="answer(page.page, 'cancel')"
      />
    }
  `,
})
export class AutoPaymentConfirmationComponent {
  private readonly analytics = inject(AutoPaymentAnalyticsService);
  private readonly data = inject(AutoPaymentDataService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly drawer = inject(AutoPaymentDrawerService);
  private readonly facade = inject(AutoPaymentFacadeService);
  private readonly formatPhone = inject(FormatPhonePipe);
  private readonly presentation = inject(AutoPaymentPresentationService);
  private readonly ref: DrawerRef = inject(DrawerRef);
  private readonly refill = inject(RefillService);
  private readonly wording = inject(WordingService);
  private readonly work = inject(AutoPaymentWorkService);

  /**
   * Undefined until the service has emitted its first page; until then the template draws no card.
   */
  protected readonly params = toSignal(inject(AutoPaymentConfirmationService).observeOnPageParams());

  /**
   * These actions are arrow functions in fields, as the table below hands them on without their
   * object and a plain method would lose its this. They must stay above chooseAgain and answers,
   * which read them while the component is being built.
   */
  private readonly back = () => this.drawer.navigateBack();
  private readonly close = () => this.ref.dismiss({ event: DrawerDismissEvent.CLOSE_DISMISS });
  /**
   * Closing alone would leave the subscriber on the page beneath the drawer, so the redirect is
   * part of the action.
   */
  private readonly goHome = () => {
    this.presentation.redirectToHome();
    this.close();
  };
  private readonly showRules = () => {
    this.presentation.redirectToAutoPayment();
    this.close();
  };
  /**
   * For refusals that another choice can resolve: confirming goes one step back in the drawer, and
   * cancelling leaves for the home page.
   */
  private readonly chooseAgain: Answers = { confirm: this.back, cancel: this.goHome };

  /**
   * The record type demands an entry for each kind, so a kind added to the enum does not compile
   * until its two answers are given here.
   */
  private readonly answers: Readonly<Record<Kind, Answers>> = {
    [Kind.ACTIVATE]: {
      confirm: () =>
        this.drawer.navigateForward(
          AutoPaymentDrawerPages[AutoPaymentDrawerStep.NUMBER_SELECTION],
          undefined,
          true,
        ),
      cancel: this.goHome,
    },
    [Kind.PPD]: this.chooseAgain,
    [Kind.GBA]: this.chooseAgain,
    [Kind.RULES_LIMIT_DIRECT_DEBIT]: { confirm: this.close, cancel: this.goHome },
    [Kind.RULES_LIMIT_REGULAR_FIXED]: this.chooseAgain,
    [Kind.RULES_LIMIT_REGULAR_RATE_PLAN]: this.chooseAgain,
    [Kind.RULES_LIMIT_MA_PHONE_NUMBER]: this.chooseAgain,
    [Kind.AUTO_PAYMENT_NOT_SAVED]: this.chooseAgain,
    [Kind.NEW_PAYMENT_CARD]: {
      // Cancelling this kind goes one step back, unlike most results, where it leads home.
      confirm: () => this.work.order(this.facade.createAutoPayment(false)),
      cancel: this.back,
    },
    [Kind.ORDER_ACCEPTED]: { confirm: this.showRules, cancel: this.goHome },
    [Kind.DELETE_ALL]: { confirm: () => this.delete(true), cancel: this.close },
    [Kind.DELETE_ONE]: { confirm: () => this.delete(false), cancel: this.close },
    [Kind.INFO_G_PAY_APPLE_PAY]: {
      confirm: () => this.work.order(this.facade.createAutoPaymentGPayApplePay()),
      cancel: this.back,
    },
    [Kind.PPM_ONE_DAY_BEFORE]: { confirm: () => this.topUp(), cancel: this.goHome },
  };

  /**
   * The kind comes from the page that was on screen when the button was tapped. Logging comes
   * first, because the action may close the drawer or replace the page.
   */
  protected answer(page: Kind, answer: keyof Answers): void {
    this.log(page, answer === 'cancel');
    this.answers[page][answer]();
  }

  private delete(isAll: boolean): void {
    // read now, as deleting the last rule also clears the wizard's data
    const number = this.formatPhone.inText(this.data.receiver);
    // The toast is shown whether or not the drawer is still open; only the change of page depends
    // on that.
    this.work.order(this.facade.deleteAutoPayment(isAll), () => {
      const { link } = this.wording.getWording(LinkKey.AUTO_PAYMENT_DELETE_RULE_TOASTER);
      this.presentation.initToaster(fillHtml(link, { number }), ToasterType.SUCCESS);
      // with the drawer closed, no page opens: the subscriber does something else by now
      if (!this.destroyRef.destroyed) this.showRules();
    });
  }

  /** Opens the top-up: the new rule can only pay for the plan from the next time on. */
  private topUp(): void {
    // The receiver and the cost are read before the drawer closes, so what happens to the wizard's
    // data in the 500 ms afterwards cannot change the top-up.
    const contact = { phoneNumber: this.data.receiver };
    // A cost that cannot be read becomes null, whereas a cost of 0 stays 0, since ?? replaces only
    // null and undefined.
    const cost = readPrice(this.facade.isPPMOneDayBefore?.cost) ?? null;
    this.close();
    // Deliberately not tied to the life of this component: the drawer is closing, and ending the
    // timer with it would mean that the top-up never opens. The timer fires once and completes, so
    // nothing is left running.
    timer(CLOSING).subscribe(() => this.refill.setTopUpState({ contact, cost }));
  }

  /**
   * Three kinds are logged, and for the others this does nothing. Cancelling is logged as well,
   * marked by the flag; for example, cancelling ORDER_ACCEPTED logs the confirmation step with
   * true.
   */
  private log(page: Kind, isCancel: boolean): void {
    const step = AutoPaymentDrawerStep.CONFIRMATION;
    if (page === Kind.ACTIVATE) this.analytics.logAfterSuccessTopUpEvent(isCancel);
    if (page === Kind.ORDER_ACCEPTED) this.analytics.logNextStepEvent(step, isCancel);
    if (page === Kind.INFO_G_PAY_APPLE_PAY) {
      this.analytics.logNextStepEvent(step, isCancel, AutoTopUpEvent.AUTO_TOP_UP_METHOD_OK);
    }
  }
}
