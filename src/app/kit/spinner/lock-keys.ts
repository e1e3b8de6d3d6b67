const ABOVE = 'rk-toaster';

/**
 * Under a cover no tap arrives, but keys and the taps of a screen reader would. Answers what lets them through again.
 */
export function lockKeys(document: Document): () => void {
  const events = ['keydown', 'keyup', 'click'];
  for (const name of events) document.addEventListener(name, stop, true);
  return () => events.forEach((name) => document.removeEventListener(name, stop, true));
}

function stop(event: Event): void {
  // the app's own clicks, as on a link that saves a file, are part of its work
  if (!event.isTrusted || (event.target instanceof Element && event.target.closest(ABOVE))) return;
  event.stopImmediatePropagation();
  // the browser's own keys, such as the one that loads the page anew, stay what they are
  if (event.type === 'click' || (event instanceof KeyboardEvent && event.key === 'Tab'))
    event.preventDefault();
}
