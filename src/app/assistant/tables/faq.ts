/** One question that the assistant can answer, as the operator delivers it. */
export interface DeliveredFaqQuestion {
  readonly id: number;
  /** The key of a text of the app, or the text itself. */
  readonly question: string;
  /** Tells what the question leads to: part of it names a `NuboMenuLinkType`. */
  readonly link: string;
  /** Questions with a lower number come first. */
  readonly priority?: number | string;
  readonly lightImageUrl?: string;
  readonly darkImageUrl?: string;
}

export interface FaqQuestion extends DeliveredFaqQuestion {
  /** The picture for the theme that was on when the questions were loaded. */
  readonly icon?: string;
}

export interface FaqContent<Question = FaqQuestion> {
  readonly questions: readonly Question[];
}

/** The id of the question that opens the support chat without a topic. */
export const GENERAL_CHAT_QUESTION = 20160703;

/** Parts of links that tell what a question opens. The first one that a link contains counts. */
export const NuboMenuLinkType = {
  CHANGE_TARIFF: 'availableTariffs',
  CHAT: 'chat',
  CHANGE_SIM: 'simOperations',
  SAVE_GB: 'availableServices',
  EXPENSES: 'expenses',
  ADD_ACCOUNT: 'MA',
  STORE: 'TarnelloShops',
} as const;
export type NuboMenuLinkType = (typeof NuboMenuLinkType)[keyof typeof NuboMenuLinkType];

/** Where the questions lead within the app. */
export const NuboMenuRoute = {
  TARIFF: '/change-tariff',
  SERVICES: '/all-services',
  EXPENSES: '/expenses',
} as const;

/** What the link opens; undefined if the app can follow it as it is. */
export function menuLinkType(link: string): NuboMenuLinkType | undefined {
  return Object.values(NuboMenuLinkType).find((piece) => link.includes(piece));
}
