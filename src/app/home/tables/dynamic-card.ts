export enum DynamicCardType {
  OFFER,
  EXPENSES,
  BONUSES,
  ADDONS,
}

/** A small card beside the balance. Without a title it is still loading. */
export interface DynamicCardOptions {
  readonly icon: string;
  readonly title: string;
  /** The translation key of the title; by it the products page knows which tab to open. */
  readonly titleKey: string;
  /** A figure, or a short label. */
  readonly text: string;
  readonly isAccent: boolean;
  /** The text is a label. */
  readonly isLightText: boolean;
  /** The page that a tap opens. */
  readonly url: string;
  readonly type: DynamicCardType;
  readonly isPallo: boolean;
}
