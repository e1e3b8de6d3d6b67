const ABOVE = 'rk-toaster';

/**
 * A cover over the page stops taps, but not keys or the clicks of a screen reader: this does. Call the
 * returned function to let them through again.
 */
export function lockKeys(document: Document): () => void {
  const events = ['keydown', 'keyup', 'click'];
  for (const name of events) document.addEventListener(name, stop, true);
  return () => events.forEach((name) => document.removeEventListener(name, stop, true));
}

function stop(event: Event): void {
  // clicks made by the app itself, such as on a link that saves a file, are part of its work
  if (!event.isTrusted || (event.target instanceof Element && event.target.closest(ABOVE))) return;
  event.stopImmediatePropagation();
  // keys of the browser, such as the one that reloads the page, keep working
  if (event.type === 'click' || (event instanceof KeyboardEvent && event.key === 'Tab'))
    event.preventDefault();
}
