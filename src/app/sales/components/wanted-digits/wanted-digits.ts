/** The seven digits after the operator's code. "X" stands for any digit. */
export const ANY_DIGITS = 'XXX XX XX';

export const FREE = 'X';
const ANYTHING = '*';

/** The text of the field, and where the caret stands in it. */
export interface WantedDigits {
  readonly text: string;
  readonly caret: number;
}

/**
 * What an edit of the field makes of the wanted digits: a digit takes the next place, a deleted one sets its place free
 * again, and everything else only moves the caret.
 * @param before The field's text before the edit.
 * @param after Its text and caret as the edit has left them.
 */
export function editWantedDigits(before: string, after: WantedDigits): WantedDigits {
  const end = Math.max(0, before.length - (after.text.length - after.caret));
  const typed = after.text.slice(0, after.caret);
  let start = 0;
  while (start < Math.min(typed.length, end) && typed[start] === before[start]) start++;

  const places = [...before];
  for (let place = start; place < end; place++) if (places[place] !== ' ') places[place] = FREE;
  const digits = typed.slice(start).replace(/\D/g, '');
  // after a tap behind the last place, the next digit goes to the first free one
  let caret = digits && start >= places.length ? places.indexOf(FREE) : start;
  if (caret < 0) return { text: before, caret: start };
  for (const digit of digits) {
    if (places[caret] === ' ') caret++;
    if (caret >= places.length) break;
    places[caret++] = digit;
  }
  return { text: places.join(''), caret };
}

/** The search query: "*" for any number, else seven digits or question marks. */
export function searchQueryOf(text: string): string {
  return text === ANY_DIGITS ? ANYTHING : text.replaceAll(' ', '').replaceAll(FREE, '?');
}
