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
  /** The steps of the whole flow stand on top. */
  readonly isStepper?: boolean;
  /** Translation keys; a step without one has no such button. */
  readonly primaryBtn?: string;
  readonly secondaryBtn?: string;
  readonly isPrimaryButtonDisabled?: boolean;
}
