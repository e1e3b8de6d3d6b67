/** One screen of what becomes of an eSIM. Texts may hold markup, buttons are translation keys; an empty one hides its button. */
export interface ESimStatusOptions {
  readonly icon?: string;
  readonly title: string;
  readonly description?: string;
  /** Shown one after another. */
  readonly arrayDescription?: readonly string[];
  /** A spinner stands in for the icon. */
  readonly isSpinner: boolean;
  readonly textButtonSubmit: string;
  readonly textButtonDecline: string;
}
