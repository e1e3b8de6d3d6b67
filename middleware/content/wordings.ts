import { readdirSync, readFileSync } from 'node:fs';
import type { Language } from '../tables/text.ts';

/** A title and a text, by convention; either may hold markup and placeholders. */
export interface Wording {
  readonly name: string;
  readonly link: string;
}

/** A few wordings carry data in place of prose; it travels as JSON text. */
type Written = Readonly<Record<Language, Readonly<Record<keyof Wording, unknown>>>>;

const folder = new URL('wordings/', import.meta.url);
const all: Record<Language, Record<string, Wording>> = { ua: {}, en: {} };

for (const file of readdirSync(folder)) {
  const wordings: Record<string, Written> = JSON.parse(readFileSync(new URL(file, folder), 'utf8'));
  for (const [key, { ua, en }] of Object.entries(wordings)) {
    all.ua[key] = { name: toText(ua.name), link: toText(ua.link) };
    all.en[key] = { name: toText(en.name), link: toText(en.link) };
  }
}

/** The texts that the operator can change without a new version of the app. */
export function wordings(language: Language): Readonly<Record<string, Wording>> {
  return all[language];
}

function toText(written: unknown): string {
  return typeof written === 'string' ? written : JSON.stringify(written);
}
