/*
 * Takes the buyer through e-mail address, signature and processing, with `sale.detail` choosing
 * the step. An effect prepares each step as it is entered: title, analytics, the draft of the
 * contract, or the start of the handover. The e-mail and the signature go to the order through
 * `carryOut`, which runs one request at a time. The handover has its own stream, which survives a
 * failure and can be started again, and its success is what ends this component's work.
 */
import { Component, computed, effect, inject, output, signal, untracked } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { EMPTY, Observable, ReplaySubject, catchError, defer, filter, finalize, switchMap } from 'rxjs';
import { whileShown } from '../../../core/common/while-shown';
import { WordingService } from '../../../core/settings/wording.service';
import { LinkKey } from '../../../core/tables/link-key';
import { StorageKey } from '../../../core/tables/storage-key';
import { NewSaleEvent } from '../../../device/analytics/tables/sales-event';
import { KeyboardService } from '../../../device/keyboard.service';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { RkStickyWrapperComponent } from '../../../kit/layout/rk-sticky-wrapper.component';
import { ToasterType } from '../../../kit/toaster/toaster-options';
import { ToasterService } from '../../../kit/toaster/toaster.service';
import { ProjectOfContractService } from '../../../migration/services/project-of-contract.service';
import { EmailStepComponent } from '../../../shell/select-email/email-step.component';
import { SignatureStepComponent } from '../../../shell/signature-step/signature-step.component';
import { ProcessingStatusComponent } from '../../../shell/status/processing-status.component';
import { StatusComponent } from '../../../shell/status/status.component';
import { AvailablePlansPresentationService } from '../../services/choose/available-plans-presentation.service';
import { NewSalePresentationService } from '../../services/order/new-sale-presentation.service';
import { NewSaleDetail } from '../../services/order/new-sale-view';
import { NewSaleContractService } from '../../services/sign/new-sale-contract.service';

/**
 * The steps from the e-mail address for the contract to its account. The order decides which one comes next.
 */
@Component({
  selector: 'app-contract-step',
  imports: [
    EmailStepComponent,
    ProcessingStatusComponent,
    RkButtonComponent,
    RkStickyWrapperComponent,
    SignatureStepComponent,
    StatusComponent,
    TranslatePipe,
  ],
  templateUrl: './contract-step.component.html',
  styles: `
    app-processing-status,
    app-status {
      margin-block: auto;
    }
  `,
})
export class ContractStepComponent {
  /** The contract's account is open. */
  readonly triggerCompletion = output();

  private readonly draft = inject(ProjectOfContractService);
  private readonly keyboard = inject(KeyboardService);
  private readonly plans = inject(AvailablePlansPresentationService);
  private readonly sale = inject(NewSalePresentationService);
  private readonly toaster = inject(ToasterService);
  private readonly wording = inject(WordingService);

  protected readonly contract = inject(NewSaleContractService);
  protected readonly details = NewSaleDetail;
  protected readonly detail = this.sale.detail;
  /**
   * `requireSync` demands that the stream emits on subscription; otherwise `toSignal` throws while
   * the component is being created.
   */
  protected readonly keyboardHeight = toSignal(this.keyboard.keyboardHeight$, { requireSync: true });

  protected readonly email = this.sale.typedEmail;
  protected readonly isEmailMissing = signal(true);
  /**
   * The picture last drawn; a falsy value means there is nothing to sign with.
   */
  protected readonly signature = signal('');
  protected readonly isTooShort = signal(false);
  /**
   * Shared by the e-mail and the signature, so neither can start while the other is being sent.
   */
  protected readonly isBusy = signal(false);
  /**
   * Set when a handover fails and cleared as the next one starts.
   */
  protected readonly isSubmissionFailed = signal(false);

  protected readonly contactsText = computed(() => {
    const key = this.sale.isParentTokenExist
      ? LinkKey.NEW_SALE_CONTACTS_DESCRIPTION_PA
      : LinkKey.NEW_SALE_CONTACTS_DESCRIPTION;
    return this.wording.getWording(key).link;
  });
  protected readonly processing = computed(() => this.wording.getWording(LinkKey.NEW_SALE_PROCESSING));
  /**
   * The wording holds several texts in one string, parted by commas: 'a,b' becomes two entries. A
   * comma inside a sentence would therefore split it.
   */
  protected readonly processingTexts = computed(() => this.processing().link.split(','));
  protected readonly failure = computed(() => this.wording.getWording(LinkKey.MW_SERVER_ERROR));

  /** Emits for every try to hand the contract over. Replayed when the page is shown again. */
  private readonly completions = new ReplaySubject<void>(1);

  constructor() {
    // `switchMap` lets go of an earlier try when a new one starts, so two results cannot both
    // arrive. A false result is not passed on, and the page stays in processing.
    whileShown(() => this.completions.pipe(switchMap(() => this.handOver())))
      .pipe(filter(Boolean))
      .subscribe(() => this.triggerCompletion.emit());
    // Runs for the first detail and again whenever it changes. `untracked` keeps signals read in
    // `enter`, such as the order's values, from becoming dependencies; otherwise a changed value
    // would enter the same step again and could repeat its event or its handover.
    effect(() => {
      const detail = this.detail();
      untracked(() => this.enter(detail));
    });
  }

  protected sendEmail(): void {
    this.keyboard.close().subscribe();
    this.sale.logEvent(NewSaleEvent.CONTACTS_NEXT);
    this.carryOut(this.sale.updateOrderByEmail(this.email()));
  }

  protected showContract(): void {
    this.sale.logEvent(NewSaleEvent.SIGN_CONTRACT);
    this.draft.init(StorageKey.NEW_SALE_PROJECT_OF_CONTRACT).subscribe();
  }

  /**
   * Receives each change of the drawing. A new picture lifts the too-short mark, which would
   * otherwise go on blocking `sign`; a falsy one counts as clearing and is logged.
   */
  protected takeSignature(picture: string): void {
    this.signature.set(picture);
    if (picture) this.isTooShort.set(false);
    else this.sale.logEvent(NewSaleEvent.SIGN_CLEAR);
  }

  protected sign(): void {
    // A missing or too short signature ends here with a message, before anything is sent or
    // `isBusy` is set.
    if (this.isTooShort() || !this.signature()) {
      this.sale.logEvent(NewSaleEvent.SIGN_ERROR);
      const content = this.wording.getWording(LinkKey.SIGNATURE_WRONG).link;
      return this.toaster.init({ type: ToasterType.NEUTRAL, isAnimated: true, content });
    }
    this.sale.logEvent(NewSaleEvent.SIGN_CONFIRM);
    // The upload waits for a truthy answer from `whenReadable`. The signature is read at that
    // moment, not at the tap, so the picture uploaded is the current one. If the stream ends
    // without such an answer, nothing is uploaded and `isBusy` is released.
    this.carryOut(
      this.draft.whenReadable().pipe(
        filter(Boolean),
        switchMap(() => this.sale.uploadSign(this.signature())),
      ),
    );
  }

  /** Hands the contract over. If that was done before, it only waits for the account. */
  protected complete(): void {
    this.completions.next();
  }

  private handOver(): Observable<boolean> {
    // `defer` puts the reset and the call into each subscription, so a retry first hides the old
    // failure. An exception thrown by `complete` itself also reaches `catchError`.
    return defer(() => {
      this.isSubmissionFailed.set(false);
      return this.contract.complete();
    }).pipe(
      catchError(() => {
        // The error is caught inside the inner stream. If it reached the outer one, that would
        // end, and later calls of `complete` would do nothing.
        this.isSubmissionFailed.set(true);
        return EMPTY;
      }),
    );
  }

  private enter(detail: NewSaleDetail): void {
    switch (detail) {
      case NewSaleDetail.CONTACTS:
        this.sale.pageTitle.set('new-sale.contacts.title');
        return this.sale.logEvent(NewSaleEvent.CONTACTS_OPEN);
      case NewSaleDetail.SIGNATURE:
        this.sale.pageTitle.set('new-sale.contract.title');
        // The draft is filled before the buyer can ask to see it. Without a plan the name is
        // passed as undefined.
        this.plans.getSelectedPlan().subscribe((plan) => {
          const contract = this.draft.mapData(this.sale.values(), plan?.name);
          this.draft.updateData(StorageKey.NEW_SALE_PROJECT_OF_CONTRACT, contract);
        });
        return;
      case NewSaleDetail.PROCESSING:
        this.sale.pageTitle.set('');
        this.sale.logEvent(NewSaleEvent.PROCESSING_OPEN);
        // The handover starts on entering, with no tap needed.
        return this.complete();
    }
  }

  /** Takes a step. If it fails, that was explained, and the step can be taken again. */
  private carryOut(step: Observable<unknown>): void {
    if (this.isBusy()) return;
    this.isBusy.set(true);
    // `finalize` frees the steps after success and failure alike. The empty handler keeps RxJS
    // from reporting the error as unhandled.
    step.pipe(finalize(() => this.isBusy.set(false))).subscribe({ error: () => undefined });
  }
}
