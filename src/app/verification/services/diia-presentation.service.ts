import { DestroyRef, Service, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Observable, Subscription, finalize } from 'rxjs';
import { readFailure } from '../../core/common/failure-reader';
import { ErrorToasterService } from '../../core/middleware/error-toaster.service';
import { WordingService } from '../../core/settings/wording.service';
import { LinkKey } from '../../core/tables/link-key';
import { SignatureKind } from '../../core/tables/one-time-password';
import { OrderErrorKey } from '../../core/tables/order-error-key';
import { DocumentSource, VerificationFlow } from '../../core/tables/product-order';
import { AnalyticsService, EventParams } from '../../device/analytics/analytics.service';
import { DiiaEvent, PersonVerifyEvent } from '../../device/analytics/tables/verification-event';
import { ToasterService } from '../../kit/toaster/toaster.service';
import { DiiaErrorKey, DiiaStep } from '../tables/diia';
import { PersonDocumentView } from '../tables/person';
import { DiiaAppService } from './diia-app.service';
import { DiiaLinkService } from './diia-link.service';
import { DiiaRequestsService } from './diia-requests.service';
import { DiiaTextsService } from './diia-texts.service';
import { DiiaService } from './diia.service';
import { OtpLimiterService } from './otp-limiter.service';
import { VerificationHost, isSale } from './verification-host';

const { DIIA } = DocumentSource;
const { DIIA_SIGNATURE } = SignatureKind;

/** After these errors the code can be typed again. All others end the attempt. */
const WRONG_CODE_KEYS: readonly string[] = [DiiaErrorKey.OTP_CHECK_ERROR, DiiaErrorKey.BUSINESS__ERROR];
const LINK_KEYS: readonly string[] = [DiiaErrorKey.SESSION_TOKEN_ERROR, DiiaErrorKey.CREATE_ERROR];

/**
 * Leads somebody through Diia, from the request to the person's data. The app is not told when a document was
 * shared: it asks when the subscriber is back and taps the button.
 */
@Service({ autoProvided: false })
export class DiiaPresentationService {
  private readonly analytics = inject(AnalyticsService);
  private readonly app = inject(DiiaAppService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly diia = inject(DiiaService);
  private readonly limiter = inject(OtpLimiterService);
  private readonly links = inject(DiiaLinkService);
  private readonly notices = inject(ToasterService);
  private readonly requests = inject(DiiaRequestsService);
  private readonly texts = inject(DiiaTextsService);
  private readonly toaster = inject(ErrorToasterService);
  private readonly wording = inject(WordingService);

  private readonly flow = signal<VerificationFlow>(VerificationFlow.NUMBER_REGISTRATION);
  private readonly current = signal(DiiaStep.SPINNER);
  private readonly errorKey = signal('');
  private readonly shared = signal<PersonDocumentView | null>(null);
  private readonly isConfirming = signal(false);

  readonly step = this.current.asReadonly();
  readonly person = this.shared.asReadonly();
  /** The confirmed data are being sent. */
  readonly isBusy = this.isConfirming.asReadonly();
  readonly stepParams = computed(() => this.texts.getStepProps(this.current(), this.flow(), this.errorKey()));

  private host!: VerificationHost;
  /** Leads back to the choice between Diia and BankID, if there was one. */
  private chooseAgain?: () => void;
  private codeId = '';
  private deepLink = '';
  /** The document was asked for once already, and was not there. */
  private wasEarly = false;
  private wasOpened = false;
  private question?: Subscription;

  constructor() {
    this.limiter.limitReached
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.fail(LinkKey.CHECKING_OTP_ERROR));
  }

  get isRegistration(): boolean {
    return this.host.flow === VerificationFlow.NUMBER_REGISTRATION;
  }

  get eventParams(): EventParams {
    return { ...this.host.eventParams, type: 'diia' };
  }

  /** Starts, or goes on with a request that was made before the phone closed the app. */
  start(host: VerificationHost, chooseAgain?: () => void): void {
    this.host = host;
    this.chooseAgain = chooseAgain;
    this.flow.set(host.flow);
    this.requests.returnFlow = host.flow;
    this.deepLink = this.requests.linkOf(host.flow);
    const known = host.document?.source === DIIA ? host.document : null;
    if (host.isFinished) this.setStep(DiiaStep.SUCCESS);
    else if (known) this.show(known.person);
    else if (this.requests.idOf(host.flow)) this.readDocument();
    else this.begin();
  }

  requestCode(): void {
    this.ask(this.diia.getOTP(), ({ id }) => {
      this.codeId = String(id);
      this.setStep(DiiaStep.OTP);
    });
  }

  /** Requests the document. To register a number, a code from an SMS is needed as well. */
  requestLink(otp?: string): void {
    const code = otp === undefined ? undefined : { id: this.codeId, otp };
    this.notices.destroy();
    this.ask(this.links.create(this.host.flow, code), (address) => {
      this.deepLink = address;
      // opens Diia at once if it was just chosen; otherwise a page asks first
      if (this.chooseAgain) this.openDiia();
      else this.setStep(DiiaStep.DIIA_OPEN_CONFIRM);
    });
  }

  /** Opens Diia with the request, or offers to install it. */
  goToDiia(): void {
    this.app
      .isDiiaAvailable()
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe((isAvailable) => {
        if (!isAvailable) return this.offerDiia();
        this.logEvent(PersonVerifyEvent.VERIFY_PERSON_ACTION, { action: 'confirm' });
        this.openDiia();
      });
  }

  /** Asks whether the document was shared, and reads the person's data from it. */
  readDocument(): void {
    const requestId = this.requests.idOf(this.host.flow);
    // the request has expired while the subscriber was away
    if (!requestId) return this.begin();
    this.ask(
      this.host.readPerson(DIIA, requestId),
      (person) => {
        if (!person) return this.wait(LinkKey.RETRIEVE_DOCUMENT_ERROR);
        this.host.report?.(DIIA, true);
        this.show(person);
      },
      (failure) => this.explainDocument(failure),
    );
  }

  confirm(): void {
    const person = this.shared();
    const requestId = this.host.document?.requestId ?? this.requests.idOf(this.host.flow);
    if (this.isConfirming() || !person) return;
    if (!requestId) return this.begin();
    // a message about an earlier failure would seem to speak of this try
    this.notices.destroy();
    this.isConfirming.set(true);
    // not ended with the page: the confirmation has to go through even if it is left
    this.host
      .confirm({ source: DIIA, requestId, person })
      .pipe(finalize(() => this.isConfirming.set(false)))
      .subscribe({
        next: () => this.isRegistration && this.setStep(DiiaStep.SUCCESS),
        error: (failure: unknown) => this.isRegistration && this.explainOrder(failure),
      });
  }

  /** Leaves the page with the error: to the choice, to another attempt of a sale, or out of the flow. */
  leaveFailed(): void {
    // the document was only late: it can still be shared for the same request
    const isEarly = this.errorKey() === LinkKey.RETRIEVE_DOCUMENT_ERROR;
    if (isEarly && this.requests.idOf(this.host.flow)) return this.awaitDocument();
    // without an answer nothing was refused, so a buyer stays here and tries again
    const isLost = this.errorKey() === LinkKey.MW_SERVER_ERROR;
    if (this.chooseAgain) {
      this.links.withdraw(this.host.flow).subscribe({ error: () => undefined });
      this.chooseAgain();
    } else if (isSale(this.host.flow)) {
      this.begin();
    }
    const isLeft = isSale(this.host.flow) ? !isLost : !this.chooseAgain;
    if (isLeft) this.host.leave('failed');
  }

  setStep(step: DiiaStep): void {
    if (step === DiiaStep.DIIA_RESULT_CONFIRM) this.logEvent(PersonVerifyEvent.ALMOST_DONE_OPEN);
    if (step === DiiaStep.ERROR) this.limiter.resetAttemptCounter(DIIA_SIGNATURE);
    this.current.set(step);
  }

  logEvent(name: string, params: EventParams = {}): void {
    this.analytics.logEvent(name, { ...this.eventParams, ...params });
  }

  private begin(): void {
    this.requests.forget(this.host.flow);
    if (this.isRegistration) this.requestCode();
    else this.requestLink();
  }

  /** Sends a request and shows the spinner. The answer to an earlier request no longer counts. */
  private ask<T>(
    call: Observable<T>,
    use: (answer: T) => void,
    explain = (failure: unknown) => this.explain(failure),
  ): void {
    this.question?.unsubscribe();
    this.setStep(DiiaStep.SPINNER);
    this.question = call.pipe(takeUntilDestroyed(this.destroyRef)).subscribe({ next: use, error: explain });
  }

  private show(person: PersonDocumentView): void {
    this.shared.set(person);
    this.setStep(DiiaStep.DIIA_RESULT_CONFIRM);
  }

  private openDiia(): void {
    this.wasEarly = false;
    this.wasOpened = true;
    this.setStep(DiiaStep.DIIA_WAITING);
    this.app.openDiia(this.deepLink).subscribe((hasOpened) => hasOpened || this.offerDiia());
  }

  /** Waits for the document. If Diia was not opened in this visit, the page offers to open it. */
  private awaitDocument(): void {
    const isLeft = !this.wasOpened && !!this.deepLink;
    this.setStep(isLeft ? DiiaStep.DIIA_OPEN_CONFIRM : DiiaStep.DIIA_WAITING);
  }

  private offerDiia(): void {
    // after installing Diia, the subscriber comes back to the button that opens it
    this.setStep(DiiaStep.DIIA_OPEN_CONFIRM);
    this.app.handleDiiaInstallModal(this.host.flow, this.eventParams).subscribe();
  }

  /** Shows the reason, and lets the subscriber ask for the document again. */
  private wait(reason: LinkKey, failure?: unknown): void {
    this.setStep(DiiaStep.DIIA_WAITING);
    this.toaster.explain(failure, this.wording.getWording(reason).link);
  }

  private explainDocument(failure: unknown): void {
    const { status, errorKey } = readFailure(failure);
    if (!isSale(this.host.flow)) {
      if (status === 400) this.explain(failure);
      else this.wait(LinkKey.MW_SERVER_ERROR, failure);
    } else if (status !== 400) {
      // the document was not refused: it can be asked for again
      this.setStep(DiiaStep.DIIA_WAITING);
    } else if (errorKey === OrderErrorKey.RETRIEVE_DOCUMENT_REQUEST && !this.wasEarly) {
      this.wasEarly = true;
      this.awaitDocument();
    } else {
      // the subscriber has refused to share the document, and can start again, also with a bank
      this.requests.forget(this.host.flow);
      if (this.chooseAgain) this.chooseAgain();
      else this.begin();
    }
  }

  /** Explains why the registration has failed. If only its answer was lost, it can be sent again. */
  private explainOrder(failure: unknown): void {
    if (readFailure(failure).status === 400) return this.explain(failure);
    this.toaster.explain(failure, this.wording.getWording(LinkKey.MW_SERVER_ERROR).link);
  }

  private explain(failure: unknown): void {
    const { status, errorKey } = readFailure(failure);
    if (LINK_KEYS.includes(errorKey)) this.host.report?.(DIIA, false);
    if (status !== 400) return this.fail(LinkKey.MW_SERVER_ERROR);

    this.logEvent(DiiaEvent.DIIA_ERROR, { error_code: errorKey });
    this.limiter.handleAttempt(DIIA_SIGNATURE);
    const canRetry = this.isRegistration && WRONG_CODE_KEYS.includes(errorKey);
    if (!canRetry || this.limiter.isAttemptBarrier(DIIA_SIGNATURE)) {
      return this.fail(this.wordingKey(errorKey));
    }
    this.setStep(DiiaStep.OTP);
    this.logEvent(DiiaEvent.DIIA_OTP_ERROR);
    this.toaster.show(this.wording.getWording(LinkKey.CHECKING_OTP_ERROR).link);
  }

  private wordingKey(errorKey: string): string {
    const isMigration = this.host.flow === VerificationFlow.PRP_TO_POP_MIGRATION;
    if (isMigration && errorKey === DiiaErrorKey.PASSPORT_DATA_EMPTY_ERROR) {
      return LinkKey.PERSON_CONFIRMATION_PASSPORT_DATA_EMPTY_ERROR;
    }
    const key = `DIIA.${errorKey}`;
    const isLimit = errorKey === DiiaErrorKey.GENERATE_OTP_ERROR && !this.wording.hasOperatorWords(key);
    return isLimit ? LinkKey.PERSONAL_REQUEST_CONFIRM_OTP_ERROR : key;
  }

  private fail(key: string): void {
    this.errorKey.set(key);
    this.setStep(DiiaStep.ERROR);
  }
}
