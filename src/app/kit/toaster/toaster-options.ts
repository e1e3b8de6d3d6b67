export enum ToasterType {
  NEUTRAL = 'neutral',
  ERROR = 'error',
  SUCCESS = 'success',
  INFO = 'info',
}

export enum ToasterHeaderPosition {
  TOP = 'top',
  LEFT = 'left',
}

/** A short notice over the page. */
export interface ToasterOptions {
  readonly type?: ToasterType;
  /** Text or HTML. Anything in it that could run code is taken out. */
  readonly content: string;
  readonly isAnimated?: boolean;
  /** Milliseconds on screen, 8000 unless given. */
  readonly duration?: number;
  /** Widest extent as a CSS length. */
  readonly maxWidth?: string;
  readonly headerPosition?: ToasterHeaderPosition;
}
