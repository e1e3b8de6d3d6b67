import { ProductDescriptionKind } from '../tables/plan';

/** A row of a template as the operator wrote it. */
export interface DeliveredTemplateItem {
  iconDark?: string;
  iconLight?: string;
  /** May hold markup. */
  title?: string;
  description?: string;
  /** The amount is a number as text, "unlimited" or a place for a price. */
  value?: { amount?: string; unit?: string };
  /** The row's number in the template, by which the app picks single rows. */
  order?: number;
  shortTitle?: string;
  price?: { amount?: string; unit?: string };
}

/** A row of a template, ready to be shown. */
export interface TemplateItem extends Omit<DeliveredTemplateItem, 'price'> {
  icon?: string;
  isDarkTheme: boolean;
  costValue?: string;
  costUnit?: string;
  valueIcon?: string;
  priceData?: DeliveredTemplateItem['price'];
}

/** Something that belongs to a product. All texts may hold markup. */
export interface ProductDescriptionItem {
  iconLight?: string;
  iconDark?: string;
  title?: string;
  description?: string;
  paragraphs?: { title?: string; content?: string }[];
  order?: number;
  /** The amount is a number, also as text, or "unlimited". */
  value?: { amount?: string | number; unit?: string };
  price?: { unit?: string };
}

/** What a template says of one kind of product. */
export interface ProductDescription {
  applicableFor?: ProductDescriptionKind[];
  title?: string;
  items?: ProductDescriptionItem[];
}

/** The rows for one kind of product. */
export interface TemplateSection<Item = TemplateItem> {
  /** A `ProductDescriptionKind`. */
  type?: string;
  data?: Item[];
  [field: string]: unknown;
}

export interface ProductTemplate<Item = TemplateItem> {
  name?: string;
  data?: {
    templates?: TemplateSection<Item>[];
    productDescription?: ProductDescription[];
  };
}

/** The prices of the product at hand. */
export interface TemplateCosts {
  oneTimePrice?: string;
  recurrentPrice?: string;
  /** The number has the product already. */
  isActiveService?: boolean;
}
