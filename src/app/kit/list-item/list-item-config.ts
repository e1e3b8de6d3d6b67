/** Whose avatar leads a row. */
export interface AvatarConfig {
  readonly src?: string;
  readonly name?: string;
  readonly size?: string;
}

export interface IconConfig {
  readonly name: string;
  /** A length, such as "24px". */
  readonly size?: string;
}
