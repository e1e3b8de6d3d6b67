import { readdirSync, readFileSync } from 'node:fs';

export interface Wording {
  readonly name: string;
  readonly link: string;
}

type Language = 'ua' | 'en';

const folder = new URL('wordings/', import.meta.url);
const all: Record<Language, Record<string, Wording>> = { ua: {}, en: {} };

for (const file of readdirSync(folder)) {
  const texts: Record<string, Record<Language, Wording>> = JSON.parse(
    readFileSync(new URL(file, folder), 'utf8'),
  );
  for (const [key, { ua, en }] of Object.entries(texts)) {
    all.ua[key] = ua;
    all.en[key] = en;
  }
}

/** The texts that the operator can change without a new version of the app. */
export function wordings(language: Language): Readonly<Record<string, Wording>> {
  return all[language];
}
