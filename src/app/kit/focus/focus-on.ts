export const HEADING = 'h1, h2, h3';

/** Moves the focus there for keyboard and screen reader users. Answers whether that worked. */
export function focusOn(place: Element): boolean {
  // a text field would bring the on-screen keyboard up again
  if (!(place instanceof HTMLElement) || place.matches('input, textarea')) return false;
  if (place.matches(HEADING)) place.tabIndex = -1;
  place.focus({ preventScroll: true });
  return place === document.activeElement;
}
