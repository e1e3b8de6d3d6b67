/** Texts and buttons of one step of a verification or a move to a contract; texts are translation keys or wordings. */
export interface StepParams {
  readonly title: string;
  readonly description: string;
  /** Markup. */
  readonly processingText?: string;
  readonly aboveButtonsText?: string;
  /** Name of a picture. */
  readonly icon?: string;
  readonly isProcessing?: boolean;
  /** Shows at the top how far the whole flow is. */
  readonly isStepper?: boolean;
  /** Translation keys of the buttons. A button without one does not show. */
  readonly primaryBtn?: string;
  readonly secondaryBtn?: string;
  readonly isPrimaryButtonDisabled?: boolean;
}
