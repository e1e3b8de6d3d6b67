/*
 * Shows the messages and questions of a sale as toasters or drawers and hands the buyer's answer
 * back as an observable. The drawer methods go through `open`, by way of `tell` with one OK button
 * or `ask` with two, and `open` resolves the text before it asks. Nothing appears until the caller
 * subscribes, except for the toasters, which start on the call itself. Failures take a path of
 * their own: they are marked as explained, shown, and then thrown again, so a caller's success
 * path never runs after one.
 */
import { Service, inject } from '@angular/core';
import { Observable, of, switchMap, throwError } from 'rxjs';
import { readFailure } from '../../../core/common/failure-reader';
import { QuestionDrawerService } from '../../../core/common/question-drawer.service';
import { ErrorToasterService } from '../../../core/middleware/error-toaster.service';
import { isExplained, markExplained } from '../../../core/middleware/explained-failures';
import { RefusalService } from '../../../core/orders/refusal.service';
import { CatalogService } from '../../../core/settings/catalog.service';
import { WordingService } from '../../../core/settings/wording.service';
import { ConfirmationStep } from '../../../core/tables/confirmation-step';
import { LinkEntry, LinkKey } from '../../../core/tables/link-key';
import { DrawerDismissResult } from '../../../kit/drawer/drawer-options';
import { ToasterType } from '../../../kit/toaster/toaster-options';
import { ToasterService } from '../../../kit/toaster/toaster.service';

type Answer = Observable<DrawerDismissResult | undefined>;

const QUESTION = 'question_hi_light';
const WARNING = 'warning_hi_light';
const OK = 'buttons.ok';
/**
 * Ready text rather than a key, so `open` shows it without waiting for the catalog.
 */
const NOTHING_SENT: LinkEntry = { name: 'orders.unsent.title', link: 'orders.unsent.text' };
const GENERAL_FAILURE = 'error.internalServerError';
/** Milliseconds: longer than usual, as it is about money. */
const TOASTER_TIME = 15_000;

/** All questions and messages of a sale. What follows from the answers is decided by the callers. */
@Service()
export class NewSaleModalService {
  private readonly catalog = inject(CatalogService);
  private readonly errors = inject(ErrorToasterService);
  private readonly questions = inject(QuestionDrawerService);
  private readonly refusals = inject(RefusalService);
  private readonly toaster = inject(ToasterService);
  private readonly wording = inject(WordingService);

  handleNotificationToaster(isGranted: boolean): void {
    const key = isGranted
      ? LinkKey.CONNECTIONS_NOTIFICATIONS_ALLOWED
      : LinkKey.CONNECTIONS_NOTIFICATIONS_DENIED;
    const { name, link } = this.wording.getWording(key);
    this.toaster.init({ type: ToasterType.INFO, content: `${name}<br>${link}`, isAnimated: true });
  }

  /** Says that the code from the e-mail was wrong. */
  handleWarningToaster(): void {
    // Shows just the longer text of the entry; its title is left out.
    this.errors.show(this.wording.getWording(LinkKey.CHECKING_OTP_ERROR).link);
  }

  /** Explains a failure, unless that was done already. Then it fails with the same. */
  handleWarningModal(failure: unknown): Observable<never> {
    // Built once for both exits, so the caller gets the same failure object whether or not a
    // drawer was shown.
    const fail$ = throwError(() => failure);
    if (isExplained(failure)) return fail$;
    // Marked on the call, before the drawer opens, so that a second handler of the same failure
    // passes it on silently. A wrong code, for example, is marked by `NewSaleCallsService` after
    // its toaster and then gets no drawer here.
    markExplained(failure);
    const { errorKey } = readFailure(failure);
    // Both branches give a finished entry, not a key, so the explanation does not wait for texts
    // that are still loading.
    const text = this.refusals.isUnsent(failure)
      ? NOTHING_SENT
      : this.wording.getWording(this.wording.choose([errorKey, GENERAL_FAILURE], LinkKey.MW_SERVER_ERROR));
    // The failure goes on once the drawer has given its result, whatever that is; the caller's
    // error handling therefore starts after the message.
    return this.tell(text, WARNING, true).pipe(switchMap(() => fail$));
  }

  handleWaitingAccountNumberModal(): Answer {
    return this.tell(LinkKey.NEW_SALE_WAITING_ACCOUNT_NUMBER_MODAL, 'clock_hi_light');
  }

  handleFailedModal(): Answer {
    return this.tell(LinkKey.NEW_SALE_FAILED_STATE, WARNING, true);
  }

  /** Tells in a toaster that the order has failed, as the buyer is on another page. */
  handleFailedToaster(): void {
    // Subscribes here because the method returns nothing that a caller could subscribe to.
    this.whenWorded(LinkKey.NEW_SALE_FAILED_STATE).subscribe(() => {
      const { name, link } = this.wording.getWording(LinkKey.NEW_SALE_FAILED_STATE);
      this.toaster.init({
        type: ToasterType.ERROR,
        content: `${name}<br>${link}`,
        duration: TOASTER_TIME,
        isAnimated: true,
      });
    });
  }

  handleExpireModal(): Answer {
    return this.tell(LinkKey.NEW_SALE_EXPIRE_MODAL, WARNING, true);
  }

  handleChangePlanModal(): Answer {
    return this.ask(LinkKey.NEW_SALE_CHANGE_PLAN, 'buttons.change', 'buttons.left');
  }

  handleLoginModal(): Answer {
    return this.ask(LinkKey.NEW_SALE_LOGIN_MODAL, 'buttons.approve-login', 'buttons.cancel');
  }

  handleCloseModal(): Answer {
    // Both are translation keys in an entry, so this question opens at once.
    const text = { name: 'new-sale.abort.title', link: 'new-sale.abort.description' };
    return this.ask(text, 'buttons.yes', 'buttons.no');
  }

  handlePushNotificationPermissionModal(): Answer {
    const text = this.wording.getWording(LinkKey.SETTING_PUSH_ASKING_MODAL);
    return this.open(text, { icon: 'settings_hi_light', primaryBtn: 'buttons.continue' });
  }

  private tell(text: LinkKey | LinkEntry, icon: string, isFill = false): Answer {
    return this.open(text, { icon, secondaryBtn: OK }, isFill);
  }

  private ask(text: LinkKey | LinkEntry, primaryBtn: string, secondaryBtn: string): Answer {
    return this.open(text, { icon: QUESTION, primaryBtn, secondaryBtn });
  }

  private open(text: LinkKey | LinkEntry, step: ConfirmationStep, isFill = false): Answer {
    // A string is a key whose words may have to load first; an entry is already complete. The
    // emitted boolean is not checked, so the drawer opens on `false` as well.
    return (typeof text === 'string' ? this.whenWorded(text) : of(true)).pipe(
      switchMap(() => {
        // Looked up after the wait, since an earlier lookup could miss the operator's words.
        const { name: title, link: description } =
          typeof text === 'string' ? this.wording.getWording(text) : text;
        return this.questions.ask(
          { confirmationProperties: [{ ...step, title, description }], isFill },
          { isDismissible: true, isFill },
        );
      }),
    );
  }

  /** Waits for the operator's texts, as they may load later than the question is asked. */
  private whenWorded(key: LinkKey): Observable<boolean> {
    return this.wording.hasOperatorWords(key) ? of(true) : this.catalog.whenLinksLoaded();
  }
}
