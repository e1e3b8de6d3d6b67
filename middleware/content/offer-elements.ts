import type { Language, Text } from '../tables/text.ts';

/** Where offers stand: home, the inbox, the add-ons and the expenses. Offered plans come from the plans. */
export type Place = 'START' | 'OFFER' | 'SERVICES' | 'EXPENSES';

/** Something that the operator proposes to single numbers. */
export interface PersonalOffer {
  readonly code: string;
  readonly places: readonly Place[];
  /** The name of the offer. The home page shows only offers that have one. */
  readonly name?: Text;
  readonly about?: Text;
  /** One template for each screen that shows the offer. The first one is the screen it begins with. */
  readonly templates: readonly OfferTemplate[];
}

export interface OfferTemplate {
  readonly screen: keyof typeof screens;
  readonly elements: Readonly<Record<string, string | Text>>;
}

/** Keys by which the app knows what a template is for. */
export const screens = {
  banner: 'standard-banner',
  quiz: 'story-quiz',
  gift: 'ab2dad5a-7dc0-fa6e-2d5a-b713cfd85960',
  giftForFriend: '9143e423-16c6-b11d-f09a-4d7468fa82ce',
  quickAccess: 'b2610fba-5863-04ea-3eef-f2399ad6fd7a',
  addonList: 'edbd172b-8b97-ddc5-a2b3-03bb9f309fbe',
  addonCard: '817e10b7-49eb-fd78-b284-a5e9030fd2ea',
  addonDetails: '62576231-79db-9123-5083-36c788c641d6',
} as const;

/** What the operator understands when an element of an offer is used. */
const meanings: Readonly<Record<string, string>> = {
  submitButton1: 'GO_TO_DETAIL',
  submitButton2: 'REFUSE_SHORT',
  promotionResponse: 'GO_TO_DETAIL',
  responseOffer: 'GO_TO_DETAIL',
  nuboResponse: 'GO_TO_DETAIL',
  offerAgreeButton: 'AGREE_DETAIL',
  offerOkBtn: 'AGREE_DETAIL',
  offerCancelButton: 'REFUSE_DETAIL',
  disagreeButton: 'DISAGREE',
  offerLeaveDetailButton: 'LEAVE_DETAIL',
  confirmButton: 'CONFIRMED',
  quizGoToDetail: 'GO_TO_DETAIL',
  quizResultNotSuccess: 'REFUSE_DETAIL',
};

export const seeMore = {
  submitButton1: { ua: 'Докладніше', en: 'See more' },
  submitButton2: { ua: 'Не цікаво', en: 'Not interested' },
} as const;

/** Elements whose text is never shown. They only tell the app what to answer. */
export const silent = { offerLeaveDetailButton: 'leave' } as const;

export const standard = {
  ...seeMore,
  ...silent,
  templateId: 'STANDART',
  offerAgreeButton: { ua: 'Хочу', en: 'Yes, please' },
  offerCancelButton: { ua: 'Не цікаво', en: 'Not interested' },
  offerCancelHeader: { ua: 'Гаразд', en: 'All right' },
  offerCancelText: { ua: 'Більше не пропонуватимемо.', en: 'We won’t offer it again.' },
} as const;

/** Elements whose values are names of drawings. */
const pictures: readonly string[] = ['offerLink', 'offerImage', 'offerImage1', 'offerImage2'];

/** The elements as they are sent. */
export function elementsOf({ elements }: OfferTemplate, language: Language, address: string) {
  return Object.entries(elements).map(([name, content]) => {
    const text = typeof content === 'string' ? content : content[language];
    const type = meanings[name];
    return {
      name,
      value: pictures.includes(name) ? `${address}/pictures/${text}.cover.svg` : text,
      ...(type && { response: { type, isPropagated: true } }),
    };
  });
}
