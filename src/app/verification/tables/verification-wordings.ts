/*
 * Gathers the text keys of a verification into one shape and fills it once for a sale and once for
 * a move to a contract. A host passes one of these sets along as its `wordings`, so screens can
 * read the same fields whichever flow they run in. No field is optional, so a set for another flow
 * compiles only when it is complete.
 */
import { LinkKey } from '../../core/tables/link-key';

/** The keys of the operator's texts for a verification, which differ between flows. */
export interface PersonVerificationWordings {
  readonly methodSelection: {
    readonly contentMessage: LinkKey;
    readonly confirmationBankId: LinkKey;
    readonly confirmationDiia: LinkKey;
  };
  /**
   * Six of these are link keys for the operator's wordings; the last is a plain string for the
   * translations, so the two kinds need different lookups.
   */
  readonly bankId: {
    readonly agreeList: LinkKey;
    readonly confirmWaiting: LinkKey;
    readonly personWrongData: LinkKey;
    readonly agreeListAboveButtonsText: LinkKey;
    readonly dataResultAboveButtonsText: LinkKey;
    readonly errorCodeState: LinkKey;
    /** A translation key. */
    readonly wrongDataPrimaryText: string;
  };
}

/**
 * For sales: on wrong data the primary button's text speaks of cancelling the connection.
 */
export const NEW_SALE_VERIFICATION_WORDINGS: PersonVerificationWordings = {
  methodSelection: {
    contentMessage: LinkKey.NEW_SALE_PERSON_VERIFICATION_METHOD_SELECTION,
    confirmationBankId: LinkKey.NEW_SALE_PERSON_CONFIRMATION_BANK_ID,
    confirmationDiia: LinkKey.NEW_SALE_PERSON_CONFIRMATION_DIIA,
  },
  bankId: {
    agreeList: LinkKey.NEW_SALE_PERSON_VERIFICATION_AGREE_LIST,
    confirmWaiting: LinkKey.BANK_ID_CONFIRM_WAITING,
    personWrongData: LinkKey.NEW_SALE_BANK_ID_PERSON_WRONG_DATA,
    agreeListAboveButtonsText: LinkKey.NEW_SALE_BANK_ID_AGREE_LIST_ABOVE_BUTTONS_TEXT,
    dataResultAboveButtonsText: LinkKey.NEW_SALE_BANK_ID_2_AGREE_LIST_ABOVE_BUTTONS_TEXT,
    errorCodeState: LinkKey.NEW_SALE_BANK_ID_ERROR_CODE_STATE,
    wrongDataPrimaryText: 'buttons.cancel-connection',
  },
};

/**
 * For the move to a contract. It shares only the `confirmWaiting` key with the sale, so a change
 * to that wording shows in both flows.
 */
export const MIGRATION_VERIFICATION_WORDINGS: PersonVerificationWordings = {
  methodSelection: {
    contentMessage: LinkKey.PRP_TO_POP_PERSON_VERIFICATION_METHOD_SELECTION,
    confirmationBankId: LinkKey.PRP_TO_POP_PERSON_CONFIRMATION_BANK_ID,
    confirmationDiia: LinkKey.PRP_TO_POP_PERSON_CONFIRMATION_DIIA,
  },
  bankId: {
    agreeList: LinkKey.PRP_TO_POP_PERSON_VERIFICATION_AGREE_LIST,
    confirmWaiting: LinkKey.BANK_ID_CONFIRM_WAITING,
    personWrongData: LinkKey.PRP_TO_POP_BANK_ID_PERSON_WRONG_DATA,
    agreeListAboveButtonsText: LinkKey.PRP_TO_POP_BANK_ID_AGREE_LIST_ABOVE_BUTTONS_TEXT,
    dataResultAboveButtonsText: LinkKey.PRP_TO_POP_BANK_ID_2_AGREE_LIST_ABOVE_BUTTONS_TEXT,
    errorCodeState: LinkKey.PRP_TO_POP_BANK_ID_ERROR_CODE_STATE,
    wrongDataPrimaryText: 'buttons.cancel-number-migration',
  },
};
