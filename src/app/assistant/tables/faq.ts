/** One question that the assistant can answer, as the operator delivers it. */
export interface DeliveredFaqQuestion {
  readonly id: number;
  /** The key of a text of the app, or the text itself. */
  readonly question: string;
  /** What answers it; a piece of it tells what opens. */
  readonly link: string;
  /** The lowest comes first. */
  readonly priority?: number | string;
  readonly lightImageUrl?: string;
  readonly darkImageUrl?: string;
}

export interface FaqQuestion extends DeliveredFaqQuestion {
  /** The picture for the theme in which the questions were fetched. */
  readonly icon?: string;
}

export interface FaqContent<Question = FaqQuestion> {
  readonly questions: readonly Question[];
}

/** This one leads to the support chat in general; other questions come to it with a topic. */
export const GENERAL_CHAT_QUESTION = 20160703;

/** Pieces of links that tell what opens. The first one that a link holds decides. */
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

/** Nothing when the link is one that the app can follow as it stands. */
export function menuLinkType(link: string): NuboMenuLinkType | undefined {
  return Object.values(NuboMenuLinkType).find((piece) => link.includes(piece));
}
