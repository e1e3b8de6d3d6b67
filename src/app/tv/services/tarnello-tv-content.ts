/*
 * Turns the loosely filled texts of the operator into the shapes that the TV pages draw. The
 * functions are pure: they take what was loaded and return new objects. Missing strings become
 * empty ones, while a missing section or head gives null, so that a caller can tell an absent
 * block from an empty one. Steps and questions are found by the order number of their section, the
 * header by its place among the blocks.
 */
import {
  TarnelloTvFaqData,
  TarnelloTvHeaderData,
  TarnelloTvParagraph,
  TarnelloTvStepsData,
  TarnelloTvTariffTemplate,
  TarnelloTvTemplateFeature,
} from '../../addons/tables/tarnello-tv';
import { ProductDescription, ProductTemplate, TemplateItem } from '../../core/settings/product-template';

/** One part of what the operator writes about TV; its order says which. */
export interface TvSection {
  /**
   * Optional, but a section without it cannot be found, since findSection compares it strictly
   * with the wanted number.
   */
  readonly order?: number;
  readonly title?: string;
  readonly iconDark?: string;
  readonly iconLight?: string;
  readonly paragraphs?: readonly TarnelloTvParagraph[];
}

/** What is written about each tariff. */
export interface TvTariffContents {
  readonly title: string;
  readonly tariffs: readonly {
    readonly id: number;
    readonly cardId: string;
    readonly template: ProductTemplate | null;
  }[];
}

export type TemplateBlocks = NonNullable<NonNullable<ProductTemplate['data']>['templates']>;
type Descriptions = readonly ProductDescription[] | null | undefined;

export const TvSectionOrder = { TARIFFS: 0, STEPS: 1, FAQ: 2 } as const;

/** Names of icons that stand for "included" and "not included". */
const FEATURE_ICONS = ['check', 'close'];

/**
 * Joins the items of all descriptions into one list and takes the first with the given order;
 * later duplicates are ignored. Items that are not an array count as none. The cast checks
 * nothing, which is why the fields of TvSection are optional.
 */
export function findSection(descriptions: Descriptions, order: number): TvSection | undefined {
  const sections = (descriptions ?? []).flatMap(
    ({ items }) => (Array.isArray(items) ? items : []) as TvSection[],
  );
  return sections.find((section) => section.order === order);
}

/** The head of the page, and the slides that follow it; null without any. */
export function toHeader(blocks: TemplateBlocks | null | undefined): TarnelloTvHeaderData | null {
  // Only the first entry of each block is used. The first block is the head and the others are
  // slides, so their sequence matters. If the first block has no entry the result is null, even
  // when slides follow; a slide without an entry is skipped.
  const [head, ...slides] = (blocks ?? []).map(({ data }) => data?.[0]);
  if (!head) return null;
  return {
    title: head.title ?? '',
    headerImgSrc: head.icon ?? '',
    buttonText: head.shortTitle ?? '',
    tariffId: '',
    sliderData: slides.flatMap((slide) =>
      slide ? { imgSrc: slide.icon ?? '', title: slide.title ?? '' } : [],
    ),
  };
}

export function toSteps(descriptions: Descriptions): TarnelloTvStepsData | null {
  const section = findSection(descriptions, TvSectionOrder.STEPS);
  if (!section) return null;
  // The fields change their roles here: the content of a paragraph is the text of the step, and
  // its title is the source of the picture.
  const steps = (section.paragraphs ?? []).map(({ content = '', title = '' }) => ({
    title: content,
    imgSrc: title,
  }));
  return { title: section.title ?? '', steps };
}

export function toFaq(descriptions: Descriptions): TarnelloTvFaqData | null {
  const section = findSection(descriptions, TvSectionOrder.FAQ);
  if (!section) return null;
  // Each paragraph becomes a question with a single answer, whose own title stays empty because
  // the question already carries it. The order is passed on, not used for sorting.
  const items = (section.paragraphs ?? []).map(({ title = '', content, order }) => ({
    title,
    paragraphs: [{ title: '', content, order }],
  }));
  return { title: section.title ?? '', items };
}

/** What a tariff has in figures, and what it includes or leaves out. */
export function toTariffTemplate(template: ProductTemplate | null): TarnelloTvTariffTemplate {
  // Only the first block of the template is read. A null template gives an empty name and two
  // empty lists.
  const features = (template?.data?.templates?.[0]?.data ?? []).map(toFeature);
  return {
    name: template?.name ?? '',
    characteristics: features.filter(({ isIcon }) => !isIcon),
    additionalFeatures: features.filter(({ isIcon }) => isIcon),
  };
}

/**
 * The short title does double duty: it is either text or the name of an icon. With "close" the
 * feature is an icon in the disabled colour and goes to the additional features. With an empty
 * short title and a cost value of "120" the description is "120", and the feature goes to the
 * characteristics.
 */
function toFeature({ title, shortTitle, costValue, order, icon }: TemplateItem): TarnelloTvTemplateFeature {
  return {
    title: title ?? '',
    description: shortTitle || costValue || '',
    isDisabledIconColor: shortTitle === 'close',
    order,
    isIcon: FEATURE_ICONS.includes(shortTitle ?? ''),
    titleIcon: icon,
  };
}
