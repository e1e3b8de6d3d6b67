/** What a list of steps is for; the pages around it draw the expanded ones themselves. */
export enum WhatUNeedBlockType {
  /** One card that leads on. */
  ACTION,
  STATIC,
  EXPANDED,
}

/** Where a list that can be tapped leads. */
export enum WhatUNeedAction {
  PLANS,
  CONTRACT,
  DIIA,
  BANK_ID,
}

/** Texts are translation keys or markup. */
export interface StepListItem {
  /** A registered icon. */
  readonly iconName?: string;
  readonly imageUrl?: string;
  readonly title?: string;
  readonly description?: string;
  /** The price of a part that was chosen already, and can be changed. */
  readonly cost?: string | number;
  /** How long the cost holds. */
  readonly period?: string;
  /** Class of a link in the texts that the app follows itself. */
  readonly targetClass?: string;
  readonly isTitleBold?: boolean;
}
