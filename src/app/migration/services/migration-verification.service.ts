/*
 * Gives the identity check what it needs for a move from prepaid to contract: settings, wordings
 * and callbacks gathered in one host object. Control comes back through those callbacks: a
 * document is read into a person, the shared document goes on to create the order, and each
 * outcome is told to the flow. A foreign passport can end the flow instead of yielding a person.
 * No state is kept here; settings and session are looked up when they are needed.
 */
import { Service, inject } from '@angular/core';
import { EMPTY, Observable, of, switchMap } from 'rxjs';
import { phoneWithCountryCode } from '../../core/common/phone-number';
import { SessionService } from '../../core/session/session.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { LinkKey } from '../../core/tables/link-key';
import {
  ConnectionInitializer,
  DocumentSource,
  SimType,
  VerificationFlow,
} from '../../core/tables/product-order';
import { SettingKey } from '../../core/tables/setting-key';
import { StatisticOperation } from '../../core/tables/statistic-operation';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { PlanMigrationEvent } from '../../device/analytics/tables/plans-event';
import { DiiaService } from '../../verification/services/diia.service';
import {
  LeaveReason,
  PersonVerificationHost,
  SharedDocument,
} from '../../verification/services/verification-host';
import { BankIdConfig, BankIdProcessType } from '../../verification/tables/bank-id';
import { PassportType, PersonDocumentView } from '../../verification/tables/person';
import { MIGRATION_VERIFICATION_WORDINGS } from '../../verification/tables/verification-wordings';
import { MigrationContractService } from './migration-contract.service';
import { MigrationFlowService } from './migration-flow.service';

const { PRP_TO_POP_MIGRATION: initializer } = ConnectionInitializer;

/** Finds out who wants the contract. The order begins with that person's document. */
@Service()
export class MigrationVerificationService {
  private readonly analytics = inject(AnalyticsService);
  private readonly catalog = inject(CatalogService);
  private readonly contract = inject(MigrationContractService);
  private readonly diia = inject(DiiaService);
  private readonly flow = inject(MigrationFlowService);
  private readonly session = inject(SessionService);

  hostFor(leave: (reason: LeaveReason) => void): PersonVerificationHost {
    // read later, as after a restart the settings load after the page
    const bankId = () => this.bankId;
    return {
      flow: VerificationFlow.PRP_TO_POP_MIGRATION,
      wordings: MIGRATION_VERIFICATION_WORDINGS,
      // Inside this getter "this" is the host object, not the service, so the value comes through
      // the arrow function above.
      get bankId() {
        return bankId();
      },
      eventParams: { initializer, index: SimType.DEFAULT },
      readPerson: (source, requestId) => this.readPerson(source, requestId),
      confirm: (document: SharedDocument) => this.contract.createOrder(document),
      report: (source, isDone) => this.report(source, isDone),
      leave,
    };
  }

  /**
   * Null while the setting is off. Otherwise the user is the parent session's number, written with
   * its country code.
   */
  private get bankId(): BankIdConfig | null {
    if (!this.catalog.isFeatureAvailable(SettingKey.PRP_TO_POP_MIGRATION_IS_BANK_ID_ENABLED)) return null;
    const userId = phoneWithCountryCode(this.session.getParentSession());
    return { initializer, userId, processType: BankIdProcessType.PRP_TO_POP_MIGRATION };
  }

  /** Reads the person from the document; a foreign passport is enough only where the operator says so. */
  private readPerson(source: DocumentSource, requestId: string): Observable<PersonDocumentView | null> {
    return this.diia.getCustomerRegistrationDocument(requestId, source).pipe(
      switchMap((person) => {
        // A null person does not count as foreign, so null is passed on to the caller below.
        const isForeign = person?.documentType === PassportType.EXTERNAL_PASSPORT;
        const isEnough = this.catalog.isFeatureAvailable(
          SettingKey.PRP_TO_POP_MIGRATION_VIA_EXTERNAL_PASSPORT_IS_ENABLE,
        );
        // Only a foreign passport with the setting off goes past this line; a foreign one with the
        // setting on is returned like any other document.
        if (!isForeign || isEnough) return of(person);
        this.analytics.logEvent(PlanMigrationEvent.TARIFFS_MIGRATION_ERROR_EXTERNAL_PASSPORT);
        this.flow.fail(LinkKey.PERSON_CONFIRMATION_PASSPORT_DATA_EMPTY_ERROR);
        // Completes without a value, so the caller gets neither a person nor null after the flow
        // has failed. Code that waits for a value must allow for that.
        return EMPTY;
      }),
    );
  }

  /**
   * Any source other than BANK_ID is counted as a Diia confirmation, so a new source would need
   * its own case here.
   */
  private report(source: DocumentSource, isDone: boolean): void {
    const { ERROR, PRP_TO_POP_BANK_ID_CONFIRM, PRP_TO_POP_DIIA_CONFIRM, SUCCESS } = StatisticOperation;
    const isBankId = source === DocumentSource.BANK_ID;
    this.flow.tell(isBankId ? PRP_TO_POP_BANK_ID_CONFIRM : PRP_TO_POP_DIIA_CONFIRM, {
      status: isDone ? SUCCESS : ERROR,
    });
  }
}
