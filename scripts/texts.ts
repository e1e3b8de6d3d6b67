import { readdirSync, readFileSync } from 'node:fs';

export interface Texts {
  [key: string]: string | Texts;
}

const languages = ['ua', 'en'] as const;
const folder = new URL('../src/assets/i18n/', import.meta.url);

/** Our texts for what the operator usually words: seldom needed, so they load after the first page. */
const lateFile = 'wordings.json';
export const isLate = (file: string) => file === lateFile;

/** Merges the files of each language into one. Two files may share a group, but not a key. */
export function mergedTexts(
  isWanted: (file: string) => boolean = () => true,
): Record<(typeof languages)[number], Texts> {
  const merged = { ua: {} as Texts, en: {} as Texts };
  for (const language of languages) {
    for (const file of readdirSync(new URL(`${language}/`, folder))
      .filter(isWanted)
      .sort()) {
      const texts = JSON.parse(readFileSync(new URL(`${language}/${file}`, folder), 'utf8')) as Texts;
      merge(merged[language], texts, `${language}/${file}`);
    }
  }
  return merged;
}

function merge(into: Texts, from: Texts, file: string, path = ''): void {
  for (const [key, value] of Object.entries(from)) {
    const present = into[key];
    if (present === undefined) {
      into[key] = typeof value === 'string' ? value : {};
    } else if (typeof value === 'string' || typeof present === 'string') {
      throw new Error(`${file}: the text "${path}${key}" stands in another file already`);
    }
    if (typeof value !== 'string') merge(into[key] as Texts, value, file, `${path}${key}.`);
  }
}
