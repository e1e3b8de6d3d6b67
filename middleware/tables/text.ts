/** A text in both languages. */
export interface Text {
  readonly ua: string;
  readonly en: string;
}

export type Language = 'ua' | 'en';
