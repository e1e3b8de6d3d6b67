import { writeAmount } from './numbers';

export type PlaceholderValues = Readonly<Record<string, string | number | null | undefined>>;

const PLACEHOLDER = /\{\{\s*(\w+)\s*\}\}|\{(\w+)\}/g;
/** An amount and its currency stay on one line. */
const BEFORE_CURRENCY = /\} (?=грн|UAH)/g;
const ENTITIES: Readonly<Record<string, string>> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  "'": '&#39;',
};

/**
 * Puts values into the places "{{name}}" and "{name}" of a text; places without a value of that name stay. A number is
 * written as an amount.
 */
export function fillText(text: string, values: PlaceholderValues): string {
  return fill(text, values, (value) => value);
}

/** Does so in a text that is shown as markup: markup in the values is shown as plain text. */
export function fillHtml(text: string, values: PlaceholderValues): string {
  return fill(text, values, escapeHtml);
}

/** Lets a text be part of a markup and stay text. */
export function escapeHtml(text: string): string {
  return text.replace(/[&<>"']/g, (character) => ENTITIES[character]);
}

function fill(text: string, values: PlaceholderValues, show: (value: string) => string): string {
  return text
    .replace(BEFORE_CURRENCY, '}\u00a0')
    .replace(PLACEHOLDER, (place: string, double?: string, single?: string) => {
      const name = double ?? single ?? '';
      if (!Object.hasOwn(values, name)) return place;
      const value = values[name];
      return show(typeof value === 'number' ? writeAmount(value) : (value ?? ''));
    });
}
