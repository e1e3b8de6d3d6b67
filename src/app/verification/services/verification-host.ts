import { Observable } from 'rxjs';
import { DocumentSource, VerificationFlow } from '../../core/tables/product-order';
import { EventParams } from '../../device/analytics/analytics.service';
import { BankIdConfig } from '../tables/bank-id';
import { PersonDocumentView } from '../tables/person';
import { PersonVerificationWordings } from '../tables/verification-wordings';

/** A shared document, with the person it belongs to. */
export interface SharedDocument {
  readonly source: DocumentSource;
  readonly requestId: string;
  readonly person: PersonDocumentView;
}

/** Why a verification is left: still to be confirmed, confirmed already, after a failure, or at its end. */
export type LeaveReason = 'wanted' | 'confirmed' | 'failed' | 'done';

/** The flow that needs to know a person. It decides what the document means for its order. */
export interface VerificationHost {
  readonly flow: VerificationFlow;
  /** Parameters for every event that is reported. */
  readonly eventParams: EventParams;
  /** A person who was verified earlier, and only has to be confirmed. */
  readonly document?: SharedDocument | null;
  /** The flow has got what it needs: nothing is asked for again. */
  readonly isFinished?: boolean;

  /**
   * Reads the person from the shared document; null if there is none yet. A sale adds the document to its
   * order, and explains a failure itself.
   */
  readPerson(source: DocumentSource, requestId: string): Observable<PersonDocumentView | null>;
  /** The subscriber has confirmed the data. Does what the flow needs next, to its end. */
  confirm(document: SharedDocument): Observable<unknown>;
  leave(reason: LeaveReason): void;
  /** Tells the flow's statistic how the verification has ended. */
  report?(source: DocumentSource, isDone: boolean): void;
}

/** A flow in which the subscriber can choose between Diia and BankID. */
export interface PersonVerificationHost extends VerificationHost {
  readonly wordings: PersonVerificationWordings;
  /** Null if only Diia is offered. */
  readonly bankId: BankIdConfig | null;
}

/** Whether the flow sells a number. Sales are open to guests, and explain their failures themselves. */
export function isSale(flow: VerificationFlow): boolean {
  return flow !== VerificationFlow.NUMBER_REGISTRATION && flow !== VerificationFlow.PRP_TO_POP_MIGRATION;
}
