import { readFileSync } from 'node:fs';
import { mergedTexts } from '../../scripts/texts.ts';
import type { Language } from '../tables/text.ts';

/** A title and a text, by convention; either may hold markup and placeholders. */
export interface Wording {
  readonly name: string;
  readonly link: string;
}

/** A few wordings carry data in place of prose; it travels as JSON text. */
type Written = Readonly<Record<Language, Readonly<Partial<Record<keyof Wording, unknown>>>>>;

const silent: Wording = { name: '', link: '' };
const file = new URL('wordings.json', import.meta.url);

/**
 * The texts that the operator can change without a new version of the app: ours, but for those that he words himself. Read
 * anew each time: what somebody has just changed shows as soon as the app asks again.
 */
export function wordings(language: Language): Readonly<Record<string, Wording>> {
  const ours = appWordings(language);
  const his = Object.entries(operatorWordings(language)).map(
    ([key, text]) => [key, { ...silent, ...ours[key], ...text }] as const,
  );
  return { ...ours, ...Object.fromEntries(his) };
}

/** What the app says where the operator has no words. */
export function appWordings(language: Language): Readonly<Record<string, Wording>> {
  const links = mergedTexts()[language]['links'] as Readonly<Record<string, Partial<Wording>>>;
  return Object.fromEntries(Object.entries(links).map(([key, text]) => [key, { ...silent, ...text }]));
}

/** What he says in other words than the app, or what only he can say: a title, a text or both. */
export function operatorWordings(language: Language): Readonly<Record<string, Partial<Wording>>> {
  const all: Readonly<Record<string, Written>> = JSON.parse(readFileSync(file, 'utf8'));
  return Object.fromEntries(
    Object.entries(all).map(([key, { [language]: text }]) => [
      key,
      Object.fromEntries(Object.entries(text).map(([part, written]) => [part, toText(written)])),
    ]),
  );
}

function toText(written: unknown): string {
  return typeof written === 'string' ? written : JSON.stringify(written);
}
