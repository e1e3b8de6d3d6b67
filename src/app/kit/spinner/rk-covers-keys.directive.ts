import { DOCUMENT, DestroyRef, Directive, inject } from '@angular/core';

const ABOVE = 'rk-toaster';

/** For what covers the whole screen: keys, and the taps of a screen reader, would go on to what lies under it. */
@Directive({ selector: '[rkCoversKeys]' })
export class RkCoversKeysDirective {
  constructor() {
    const document = inject(DOCUMENT);
    const destroyRef = inject(DestroyRef);
    for (const name of ['keydown', 'keyup', 'click']) {
      document.addEventListener(name, stop, true);
      destroyRef.onDestroy(() => document.removeEventListener(name, stop, true));
    }
  }
}

function stop(event: Event): void {
  // the app's own clicks, as on a link that saves a file, are part of its work
  if (!event.isTrusted || (event.target instanceof Element && event.target.closest(ABOVE))) return;
  event.stopImmediatePropagation();
  // the browser's own keys, such as the one that loads the page anew, stay what they are
  if (event.type === 'click' || (event instanceof KeyboardEvent && event.key === 'Tab'))
    event.preventDefault();
}
