/*
 * Builds the steps of the question drawers for reconnecting the package and opens them. The texts
 * come from WordingService, with the number and the amounts filled in, while the buttons are given
 * as translation keys. Methods that return an Answer open a drawer through QuestionDrawerService;
 * successPaymentFeedback() only builds a step, which its caller has to show.
 */
import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Observable } from 'rxjs';
import { writeAmount } from '../../core/common/numbers';
import { fillHtml } from '../../core/common/placeholders';
import { Question, QuestionDrawerService } from '../../core/common/question-drawer.service';
import { SessionService } from '../../core/session/session.service';
import { WordingService } from '../../core/settings/wording.service';
import { ConfirmationCost, ConfirmationProduct, ConfirmationStep } from '../../core/tables/confirmation-step';
import { LinkKey } from '../../core/tables/link-key';
import { ConfirmationKind } from '../../core/tables/modal-role';
import { DrawerDismissResult } from '../../kit/drawer/drawer-options';
import { FormatPhonePipe } from '../../kit/pipes/format-phone.pipe';

/**
 * May be undefined, so callers must allow for a drawer that closes without a result.
 */
type Answer = Observable<DrawerDismissResult | undefined>;

const QUESTION_ICON = 'question_hi_light';

/** What is asked and told while the package is reconnected. */
@Service()
export class AdditionalPpmModalService {
  private readonly formatPhone = inject(FormatPhonePipe);
  private readonly questions = inject(QuestionDrawerService);
  private readonly session = inject(SessionService);
  private readonly translate = inject(TranslateService);
  private readonly wording = inject(WordingService);

  /** Whether to pay what is missing: with the money the package of this price is ordered, too. */
  getTopUp$(amount: number, price: number, isWanted: Question['isWanted']): Answer {
    // The two sums go to different places: with 25 missing for a package of 100, the description
    // names 25 and the row of costs 100.
    const { name, link } = this.wording.getWording(LinkKey.RECONNECT_PPM_TOP_UP);
    const step: ConfirmationStep = {
      icon: QUESTION_ICON,
      title: name,
      description: fillHtml(link, { amount: writeAmount(amount) }),
      costs: [
        { text: 'costs.package', amount: `${writeAmount(price)} ${this.translate.instant('currency')}` },
      ],
      primaryBtn: 'buttons.top-up',
      secondaryBtn: 'buttons.cancel',
    };
    // isWanted is handed on as it is; this method does not call it.
    return this.ask(step, isWanted);
  }

  /** Whether to reconnect the package; a yes orders it, and what was accepted shows as done. */
  confirmation$(
    product: ConfirmationProduct,
    costs: readonly ConfirmationCost[],
    order: Pick<Question, 'carryOut' | 'findChange' | 'isWanted'>,
    news?: string,
  ): Answer {
    const { name, link } = this.wording.getWording(LinkKey.RECONNECT_PPM_CONFIRMATION);
    // The title is `news` if given, else the usual wording. As ?? is used, an empty string would
    // count as given.
    const question: ConfirmationStep = {
      icon: QUESTION_ICON,
      title: news ?? name,
      description: fillHtml(link, { number: this.number }),
      costs,
      primaryBtn: 'buttons.ok',
      secondaryBtn: 'buttons.cancel',
      isStepper: true,
      product,
    };
    const processingText = this.wording.getWording(LinkKey.TARNELLO_VOICE_ACTIVATION_MESSAGE).link;
    // Two steps are passed at once: the question, and the success text marked as processing, with
    // its own text for the wait. The functions in `order` are spread into the question, so the
    // drawer service gets them from the caller unchanged.
    return this.questions.ask(
      {
        confirmationProperties: [question, { ...this.success, isProcessing: true, processingText }],
        type: ConfirmationKind.ADD_ONS,
        ...order,
        isDismissible: true,
      },
      { isDismissible: false },
    );
  }

  /**
   * The same text as the second step of confirmation$(), but without the processing part, for an
   * order that is already done.
   */
  success$(): Answer {
    return this.ask(this.success);
  }

  /** What the top-up says once the missing money is paid. */
  successPaymentFeedback(amount: number): ConfirmationStep {
    // The amount is the money that was paid in, not the price of the package.
    const { name, link } = this.wording.getWording(LinkKey.RECONNECT_PPM_TOP_UP_SUCCESS);
    return {
      isJson: false,
      icon: 'check_hi_light',
      title: name,
      description: fillHtml(link, { number: this.number, amount: writeAmount(amount) }),
      secondaryBtn: 'buttons.ok',
      isProcessing: true,
    };
  }

  /**
   * Read anew for each step, so the text names the number that is active when the step is built.
   */
  private get number(): string {
    return this.formatPhone.inText(this.session.getSession());
  }

  /**
   * A new object at each read: confirmation$() spreads it and adds its own fields without changing
   * what success$() shows.
   */
  private get success(): ConfirmationStep {
    const { name, link } = this.wording.getWording(LinkKey.E_OK_PPM_ACTIVATION_PASSED);
    return { icon: 'check_hi_light', title: name, description: link, secondaryBtn: 'buttons.ok' };
  }

  /**
   * Opens a drawer of a single step that may be dismissed, unlike confirmation$(), which passes
   * false in the options. Without the second argument isWanted is undefined.
   */
  private ask(step: ConfirmationStep, isWanted?: Question['isWanted']): Answer {
    return this.questions.ask({ confirmationProperties: [step], isWanted }, { isDismissible: true });
  }
}
