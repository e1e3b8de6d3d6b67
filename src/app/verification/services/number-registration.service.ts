/*
 * Takes a number through registration: reads the shared document, confirms it, and tidies up on
 * success or on leaving. The stored status is what the getters show, and it is written both by
 * checks of the customer record and by a successful confirmation. A confirmation that fails
 * without a clear refusal is settled by reading the record again. Side work such as reminders and
 * statistics runs apart from the result, so its failure does not turn a registration into an
 * error.
 */
import { Service, inject } from '@angular/core';
import { NavController } from '@ionic/angular/common';
import { Observable, catchError, concat, map, of, switchMap, take, tap, throwError } from 'rxjs';
import { afterDone } from '../../core/common/after-done';
import { CachedRowWriterService } from '../../core/common/cached-row-writer.service';
import { readPrice } from '../../core/common/readers';
import { RefusalService } from '../../core/orders/refusal.service';
import { SessionService } from '../../core/session/session.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { StorageService } from '../../core/storage/storage.service';
import { MwProfile } from '../../core/tables/mw-profile';
import { DocumentSource, SimType, VerificationFlow } from '../../core/tables/product-order';
import { Routes } from '../../core/tables/routes';
import { SettingKey } from '../../core/tables/setting-key';
import { StatisticOperation } from '../../core/tables/statistic-operation';
import { StorageKey } from '../../core/tables/storage-key';
import { RegistrationStatus } from '../tables/diia';
import { PersonDocumentView } from '../tables/person';
import { DiiaLinkService } from './diia-link.service';
import { DiiaRequestsService } from './diia-requests.service';
import { CustomerRecord, DiiaService } from './diia.service';
import { RegistrationSideWorkService } from './registration-side-work.service';
import { LeaveReason, SharedDocument, VerificationHost } from './verification-host';

const { NUMBER_REGISTRATION } = VerificationFlow;
const { home, personRegistration } = Routes.main.pages;

/** Registers a prepaid number in its owner's name, with a document from Diia. */
@Service()
export class NumberRegistrationService implements VerificationHost {
  private readonly catalog = inject(CatalogService);
  private readonly diia = inject(DiiaService);
  private readonly links = inject(DiiaLinkService);
  private readonly navigation = inject(NavController);
  private readonly refusals = inject(RefusalService);
  private readonly requests = inject(DiiaRequestsService);
  private readonly rows = inject(CachedRowWriterService);
  private readonly session = inject(SessionService);
  private readonly sideWork = inject(RegistrationSideWorkService);
  private readonly storage = inject(StorageService);

  readonly flow = NUMBER_REGISTRATION;
  readonly eventParams = { initializer: NUMBER_REGISTRATION, index: SimType.DEFAULT, type: 'diia' };

  /** Whether the owner's number was registered when that was last checked. */
  get isRegistered(): boolean {
    // Answers from storage without a request, so it is as fresh as the last check or confirmation.
    return this.storage.get(StorageKey.IS_NUMBER_REGISTERED) === RegistrationStatus.REGISTERED;
  }

  /** With this, the page shows at once that the number is registered. */
  get isFinished(): boolean {
    return this.isRegistered;
  }

  /** A document was requested, and has not come yet. */
  get isNumberRegistrationFlowCanBeContinued(): boolean {
    return !!this.requests.idOf(NUMBER_REGISTRATION);
  }

  /** Reads the record of the owner's number, even if another one is in use, and stores its status. */
  checkCustomerRegistration(isAnew = false): Observable<CustomerRecord | undefined> {
    // Remembered before the request, as the parent session may change while it runs. If it starts
    // for owner A and B is the owner when the answer comes, the record is still passed on, but A's
    // status is not stored for B.
    const owner = this.session.getParentSession();
    return this.diia.checkCustomerRegistration(isAnew).pipe(
      tap((record) => {
        const isOwners = owner === this.session.getParentSession();
        // A missing record or status leaves the earlier stored value as it was.
        if (isOwners && record?.status) this.storage.set(StorageKey.IS_NUMBER_REGISTERED, record.status);
      }),
    );
  }

  goToPersonRegistrationPage(): void {
    void this.navigation.navigateForward(personRegistration.url);
  }

  /**
   * The reminder is set up only when a person has come; a null answer passes on without one.
   */
  readPerson(_source: DocumentSource, requestId: string): Observable<PersonDocumentView | null> {
    return this.diia
      .getCustomerRegistrationDocument(requestId)
      .pipe(afterDone((person) => (person ? this.sideWork.remind() : undefined)));
  }

  /** Succeeds only if the number is registered. If the answer was lost, this is checked. */
  confirm({ requestId, person }: SharedDocument): Observable<void> {
    // The second look stands before tap, so a registration found that way counts as a success and
    // is finished like any other. The error branch starts its statistic separately, and the caller
    // gets the failure without waiting for it.
    return this.diia.createCustomerRegistrationRequest(requestId, person.buildingId).pipe(
      catchError((failure: unknown) => this.lookAgain(failure)),
      tap({
        next: () => this.finishRegistration(),
        error: () =>
          this.sideWork
            .setStatistic(StatisticOperation.DIIA_REGISTER_SUCCESS, { status: StatisticOperation.ERROR })
            .subscribe(),
      }),
    );
  }

  leave(reason: LeaveReason): void {
    // After 'done' the request is just forgotten, since a successful confirmation has done the
    // rest. Any other reason also withdraws it. The way home does not wait for that.
    this.finishPersonRegistration(reason !== 'done');
    void this.navigation.navigateForward(home.url);
  }

  /** Forgets the requested document. `isDeleted` also deletes it at the operator. */
  finishPersonRegistration(isDeleted: boolean): void {
    // Nothing but the local request goes here; the reminder, the add-on and the operator's side
    // are left alone.
    if (!isDeleted) return this.requests.forget(NUMBER_REGISTRATION);
    // The cancellation is counted after the withdrawal has answered, so a failed withdrawal is not
    // counted.
    const withdrawal$ = this.links
      .withdraw(NUMBER_REGISTRATION)
      .pipe(switchMap(() => this.sideWork.setStatistic(StatisticOperation.DIIA_REGISTER_CANCEL)));
    // each works by itself, as what the phone shows must not wait for the operator
    for (const work$ of [this.sideWork.markAddon(false), this.sideWork.cancelReminder(), withdrawal$]) {
      // Separate subscriptions keep a failure in one from stopping the other two. It is logged and
      // goes no further, as the owner has already left.
      work$.subscribe({
        error: (failure: unknown) => console.warn('The registration leaves traces', failure),
      });
    }
  }

  private lookAgain(failure: unknown): Observable<void> {
    // A refusal is a definite answer, so it is passed on at once. Other failures leave open
    // whether the operator registered the number.
    if (this.refusals.isRefusal(failure)) return throwError(() => failure);
    // Asks anew and takes the first record. A failed check becomes undefined, so the caller sees
    // the original failure and not that of the check. The throw comes after catchError on purpose:
    // placed before it, it would be swallowed. If the connection breaks but the record says
    // REGISTERED, confirm succeeds; with another status it fails with the first error.
    return this.checkCustomerRegistration(true).pipe(
      take(1),
      catchError(() => of(undefined)),
      map((record) => {
        if (record?.status !== RegistrationStatus.REGISTERED) throw failure;
      }),
    );
  }

  private finishRegistration(): void {
    // These two local changes happen at once, before the caller of confirm hears of the success,
    // so a page opened next already finds the number registered.
    this.requests.forget(NUMBER_REGISTRATION);
    this.storage.set(StorageKey.IS_NUMBER_REGISTERED, RegistrationStatus.REGISTERED);
    const minutes = readPrice(this.catalog.settings()[SettingKey.DIIA_EXPIRATION_TIME]);
    // The key joins the owner's number and the profile name, so the cached record of the parent
    // session is changed, even when another number is selected.
    const row = `${this.session.getParentSession()}.${MwProfile.MSISDN_REGISTRATION}`;
    const { SUCCESS, DIIA_REGISTER_CONFIRM, DIIA_REGISTER_SUCCESS } = StatisticOperation;
    // Runs in this order, each after the one before has completed. A failure skips what follows,
    // including the change of the cached row, and is logged; the stored status above is already
    // set.
    concat(
      this.sideWork.cancelReminder(),
      this.sideWork.setStatistic(DIIA_REGISTER_SUCCESS, { status: SUCCESS }),
      this.sideWork.setStatistic(DIIA_REGISTER_CONFIRM),
      this.rows.change<CustomerRecord[]>(row, markRegistered, minutes),
    ).subscribe({ error: (failure: unknown) => console.warn('The registration shows late', failure) });
  }
}

/**
 * Returns a new list in which the first record is a copy with the new status and the others are
 * unchanged: [a, b] becomes [a as registered, b]. An empty list stays empty, so no record is made
 * up.
 */
function markRegistered([first, ...others]: CustomerRecord[]): CustomerRecord[] {
  return first ? [{ ...first, status: RegistrationStatus.REGISTERED }, ...others] : [];
}
