/** How a drawer looks and closes. */
export interface DrawerOptions {
  readonly title?: string;
  /** Shows the close control in the header. */
  readonly isDismissible?: boolean;
  /** A tap beside the sheet closes the drawer, unless this is false. */
  readonly isBackdropDismissible?: boolean;
  readonly isBackdropHidden?: boolean;
  /** The sheet grows and shrinks smoothly with its content. */
  readonly isAdaptiveHeightAvailable?: boolean;
  readonly isFill?: boolean;
  /** Inputs of the shown component. */
  readonly bindings?: Readonly<Record<string, unknown>>;
}

export enum DrawerDismissEvent {
  CLOSE_DISMISS,
  BACKDROP_DISMISS,
  BACKDROP_TRIGGER,
}

/** What the opener hears. The back key closes a drawer without any result. */
export interface DrawerDismissResult<Data = unknown> {
  readonly event: DrawerDismissEvent | string;
  readonly data?: Data;
}
