/** The stories as the operator writes them. */
export interface StoriesContent {
  stories?: ContentStory[] | null;
}

export interface ContentStory {
  id: number | string;
  title?: string;
  icon?: string;
  storyPriority?: number;
  steps?: ContentStep[] | null;
  background?: { gradient?: string[]; url?: string };
  allowShare?: boolean;
  share?: { title?: string; desc?: string; link?: string };
  allowRtm?: boolean;
  campaignIdRtm?: string;
}

export interface ContentStep {
  templates?: ContentTemplate[] | null;
}

/** An item of a step. Its content is the first of `value`, `href` and `title` that is not empty. */
export interface ContentTemplate {
  type?: string;
  value?: string;
  href?: string;
  title?: string;
  link?: string;
  openInBrowser?: boolean;
  showArrow?: boolean;
  iosAppId?: string;
  androidAppId?: string;
  answers?: ContentAnswer[] | null;
  /** The quiz has several correct answers. */
  multi?: boolean;
  titleAfterDone?: string;
  bodyAfterDone?: string;
  /** A colour without its "#". */
  titleBackground?: string;
  ussd?: string;
}

export interface ContentAnswer {
  title?: string;
  titleAfterSelection?: string;
  bodyAfterSelection?: string;
  isCorrect?: boolean;
}
