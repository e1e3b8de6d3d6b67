export interface IconDefinition {
  readonly name: string;
  /** Markup of one "svg" element, the app's own drawing. */
  readonly data: string;
}
