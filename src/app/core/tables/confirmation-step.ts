import { OperationServiceGroup } from './addon';

/** What a question is about, as far as its card and the analytics read it. */
export interface ConfirmationProduct {
  readonly id?: string;
  readonly name?: string;
  readonly title?: string;
  /** A personally offered plan. */
  readonly isRTM?: boolean;
  readonly offerHeader1?: string;
}

/** One line of what a yes costs. */
export interface ConfirmationCost {
  /** Translation key. */
  readonly text: string;
  /** With its currency and period, such as "250 грн на 4 тижні". */
  readonly amount: string;
}

/** One card of the confirmation drawer. Texts are translation keys, remote wordings or markup. */
export interface ConfirmationStep {
  /** Name of a picture; with `isJson`, the file of an animation. */
  readonly icon?: string;
  readonly isJson?: boolean;
  /** A picture from the net in place of the icon. */
  readonly imageUrl?: string;
  readonly title?: string;
  readonly description?: string;
  /** What is paid now and later, or what is missing. */
  readonly costs?: readonly ConfirmationCost[];
  readonly primaryBtn?: string;
  /** What follows its first dot is the answer that it gives: "buttons.ok" answers "ok". */
  readonly secondaryBtn?: string;
  /** The secondary button is the better choice, and shows it. */
  readonly isCancelAdvised?: boolean;
  /** Text of the button that calls the operator. */
  readonly linkButton?: string;
  readonly product?: ConfirmationProduct;
  /** Which flow of its own the product has. */
  readonly serviceAdditions?: { readonly specificService?: OperationServiceGroup };
  /** The primary button carries out what is asked and moves on to the second step. */
  readonly isStepper?: boolean;
  /** A spinner stands in for the card. */
  readonly isProcessing?: boolean;
  readonly processingText?: string;
  /** On the second step: the drawer closes by itself when all is done. */
  readonly autoDismiss?: boolean;
}
