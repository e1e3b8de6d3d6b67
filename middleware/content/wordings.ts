import { readFileSync } from 'node:fs';
import { mergedTexts } from '../../scripts/texts.ts';
import type { Language } from '../tables/text.ts';

/** Usually a title and a text. Both may hold markup and placeholders. */
export interface Wording {
  readonly name: string;
  readonly link: string;
}

/** The file may hold data instead of a text. It is sent as JSON. */
type Written = Readonly<Record<Language, Readonly<Partial<Record<keyof Wording, unknown>>>>>;

const silent: Wording = { name: '', link: '' };
const file = new URL('wordings.json', import.meta.url);

/**
 * The texts that the operator can change: ours, unless he has another one. They are read anew each time, so
 * that a changed file shows with the next request.
 */
export function wordings(language: Language): Readonly<Record<string, Wording>> {
  const ours = appWordings(language);
  const his = Object.entries(operatorWordings(language)).map(
    ([key, text]) => [key, { ...silent, ...ours[key], ...text }] as const,
  );
  return { ...ours, ...Object.fromEntries(his) };
}

/** The app's own texts, for wordings without one of the operator's. */
export function appWordings(language: Language): Readonly<Record<string, Wording>> {
  const links = mergedTexts()[language]['links'] as Readonly<Record<string, Partial<Wording>>>;
  return Object.fromEntries(Object.entries(links).map(([key, text]) => [key, { ...silent, ...text }]));
}

/** The wordings for which the operator has other texts than the app, or which only he can know. */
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
