import { Observable } from 'rxjs';
import { DocumentSource, VerificationFlow } from '../../core/tables/product-order';
import { EventParams } from '../../device/analytics/analytics.service';
import { BankIdConfig } from '../tables/bank-id';
import { PersonDocumentView } from '../tables/person';
import { PersonVerificationWordings } from '../tables/verification-wordings';

/** A document that was shared, and whose it is. */
export interface SharedDocument {
  readonly source: DocumentSource;
  readonly requestId: string;
  readonly person: PersonDocumentView;
}

/** Why a verification is left: still to be asked about, asked already, read that it cannot go on, or done. */
export type LeaveReason = 'wanted' | 'confirmed' | 'failed' | 'done';

/** The flow for which a person is verified. It decides what a document means for its order. */
export interface VerificationHost {
  readonly flow: VerificationFlow;
  /** With every event goes who verifies whom. */
  readonly eventParams: EventParams;
  /** A person who was verified before, and has only to be confirmed. */
  readonly document?: SharedDocument | null;
  /** What the person was wanted for is done: nothing is asked for again. */
  readonly isFinished?: boolean;

  /**
   * Reads whose document was shared; nothing when there is none yet. A sale writes the request into its order, which then
   * knows the person, and has told the buyer of a failure already.
   */
  readPerson(source: DocumentSource, requestId: string): Observable<PersonDocumentView | null>;
  /** The subscriber finds the data right: does what comes next, to its end. */
  confirm(document: SharedDocument): Observable<unknown>;
  leave(reason: LeaveReason): void;
  /** How a verification has ended, for the flow's statistic. */
  report?(source: DocumentSource, isDone: boolean): void;
}

/** A flow that leaves the choice between Diia and BankID. */
export interface PersonVerificationHost extends VerificationHost {
  readonly wordings: PersonVerificationWordings;
  /** Nothing where only Diia is offered. */
  readonly bankId: BankIdConfig | null;
}

/** Guests buy as well, and what fails there is explained by the order. */
export function isSale(flow: VerificationFlow): boolean {
  return flow !== VerificationFlow.NUMBER_REGISTRATION && flow !== VerificationFlow.PRP_TO_POP_MIGRATION;
}
