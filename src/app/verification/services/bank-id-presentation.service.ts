import { DestroyRef, Service, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { EMPTY, Observable, catchError, filter, finalize, of, switchMap, tap } from 'rxjs';
import { readFailure } from '../../core/common/failure-reader';
import { WordingService } from '../../core/settings/wording.service';
import { LinkKey } from '../../core/tables/link-key';
import { DocumentSource } from '../../core/tables/product-order';
import { AnalyticsService, EventParams } from '../../device/analytics/analytics.service';
import { BankIdEvent, PersonVerifyEvent } from '../../device/analytics/tables/verification-event';
import { BrowserService } from '../../device/browser.service';
import { IdentityAnswer, RedirectionService } from '../../device/links/redirection.service';
import { BankIdStep } from '../tables/bank-id';
import { PersonDocumentView } from '../tables/person';
import { BankIdService } from './bank-id.service';
import { PersonVerificationHost, isSale } from './verification-host';

const { BANK_ID } = DocumentSource;

/** What is reported when a step opens. */
const openings: Readonly<Partial<Record<BankIdStep, PersonVerifyEvent>>> = {
  [BankIdStep.AGREE_LIST]: PersonVerifyEvent.VERIFY_PERSON_CONSENT_OPEN,
  [BankIdStep.DATA_RESULT]: PersonVerifyEvent.ALMOST_DONE_OPEN,
};

/** Verifies a person by BankID. The bank opens in a browser, and leads back by a link for this try only. */
@Service({ autoProvided: false })
export class BankIdPresentationService {
  private readonly analytics = inject(AnalyticsService);
  private readonly bank = inject(BankIdService);
  private readonly browser = inject(BrowserService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly redirection = inject(RedirectionService);
  private readonly wording = inject(WordingService);

  private readonly current = signal(BankIdStep.AGREE_LIST);
  private readonly reason = signal<string>(LinkKey.MW_SERVER_ERROR);
  private readonly shared = signal<PersonDocumentView | null>(null);
  private readonly isWorking = signal(false);

  readonly step = this.current.asReadonly();
  /** The wording that explains the failure. */
  readonly errorKey = this.reason.asReadonly();
  readonly person = this.shared.asReadonly();
  readonly isBusy = this.isWorking.asReadonly();

  private host!: PersonVerificationHost;
  private chooseAgain!: () => void;
  private documentId = '';
  /** The bank was opened, but has not led back yet. */
  private isAwaited = false;

  constructor() {
    this.redirection.identityAnswer$
      .pipe(
        filter(() => this.isAwaited),
        tap(() => (this.isAwaited = false)),
        switchMap((answer) => this.receive(answer)),
        takeUntilDestroyed(),
      )
      .subscribe((person) => (person ? this.show(person) : this.explain(null)));
    this.destroyRef.onDestroy(() => (this.redirection.isExpectedRedirect = false));
  }

  /** `chooseAgain` leads back to the choice between Diia and BankID. */
  start(host: PersonVerificationHost, chooseAgain: () => void): void {
    this.host = host;
    this.chooseAgain = chooseAgain;
    const known = host.document?.source === BANK_ID ? host.document : null;
    if (!known) return this.setStep(BankIdStep.AGREE_LIST);
    this.documentId = known.requestId;
    this.show(known.person);
  }

  /** Opens the bank, now that the subscriber has agreed that it shares the data, and waits for its answer. */
  handleAgreeListAction(): void {
    const config = this.host.bankId;
    if (!config || this.isWorking()) return;
    this.isWorking.set(true);
    this.bank
      .getDeepLink(config)
      .pipe(
        switchMap(({ documentId, deeplink }) => {
          this.documentId = documentId;
          this.isAwaited = true;
          this.redirection.isExpectedRedirect = true;
          return this.browser.openBrowser(deeplink);
        }),
        finalize(() => this.isWorking.set(false)),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe({
        // the bank may have answered while it was still opening
        next: () => this.isAwaited && this.setStep(BankIdStep.DATA_WAITING),
        error: (failure: unknown) => this.explain(failure),
      });
  }

  /** Shows that no answer has come. One that comes later still counts. */
  stopWaiting(errorKey: string): void {
    this.reason.set(errorKey);
    this.setStep(BankIdStep.ERROR);
    this.logError('error.no.data');
  }

  confirm(): void {
    const person = this.shared();
    if (!person || this.isWorking()) return;
    this.isWorking.set(true);
    // not ended with the page: the confirmation has to go through even if it is left
    this.host
      .confirm({ source: BANK_ID, requestId: this.documentId, person })
      .pipe(finalize(() => this.isWorking.set(false)))
      .subscribe({ error: () => undefined });
  }

  setStep(step: BankIdStep): void {
    this.current.set(step);
    const event = openings[step];
    if (event) this.logEvent(event);
  }

  logEvent(name: string, params: EventParams = {}): void {
    this.analytics.logEvent(name, { ...this.host.eventParams, type: 'bankid', ...params });
  }

  private receive({ code, state }: IdentityAnswer): Observable<PersonDocumentView | null> {
    return this.browser.close().pipe(
      // closing fails if the subscriber has closed the browser already
      catchError(() => of(undefined)),
      switchMap(() => this.bank.sendCodeState(code, state)),
      switchMap(() => this.readPerson()),
      catchError((failure: unknown) => {
        this.explain(failure);
        return EMPTY;
      }),
    );
  }

  /** Reads the person's data. A sale has explained a failure already, so the choice just shows again. */
  private readPerson(): Observable<PersonDocumentView | null> {
    const reading = this.host.readPerson(BANK_ID, this.documentId);
    if (!isSale(this.host.flow)) return reading;
    return reading.pipe(
      catchError(() => {
        this.chooseAgain();
        return EMPTY;
      }),
    );
  }

  private show(person: PersonDocumentView): void {
    this.shared.set(person);
    this.host.report?.(BANK_ID, true);
    this.setStep(BankIdStep.DATA_RESULT);
  }

  private explain(failure: unknown): void {
    const { errorKey } = readFailure(failure);
    this.isAwaited = false;
    this.logError(errorKey);
    this.host.report?.(BANK_ID, false);
    // the texts for documents from Diia fit here too, as both are refused for the same reasons
    this.reason.set(this.wording.choose([errorKey, `DIIA.${errorKey}`], LinkKey.MW_SERVER_ERROR));
    this.setStep(BankIdStep.ERROR);
  }

  private logError(error_code: string): void {
    const { initializer } = this.host.eventParams;
    if (error_code) this.analytics.logEvent(BankIdEvent.ERROR, { initializer, error_code });
  }
}
