import { DOCUMENT, DestroyRef, ElementRef, Injector, afterNextRender, effect, inject } from '@angular/core';
import { focusOn } from '../../kit/focus/focus-on';
import { injectOnView } from '../../core/common/on-view';

/**
 * Moves the focus to the heading of a new page, and of each new step on it: the button that led there is
 * gone, and keyboard and screen reader users would start again at the top. Whatever on the page already has
 * the focus keeps it.
 */
export function focusHeadings(step: () => unknown = () => null): void {
  const document = inject(DOCUMENT);
  const injector = inject(Injector);
  const isOnView = injectOnView();
  const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  const takeFocus = () => {
    const page = host.closest('.ion-page');
    if (!page || !isOnView() || page.contains(document.activeElement)) return;
    const heading = host.querySelector('h1, h2') ?? page.querySelector('h1, h2');
    if (heading) focusOn(heading);
  };

  // waits for the next frame, as new content has to be drawn first and may take the focus by itself
  const takeFocusOnceDrawn = () => requestAnimationFrame(() => setTimeout(takeFocus));

  let isNew = true;
  effect(() => {
    step();
    if (!isNew) afterNextRender(takeFocusOnceDrawn, { injector });
    isNew = false;
  });
  // on the first drawing the page has not arrived yet: its heading gets the focus when it has
  const onEnter = ({ target }: Event) => target === host.closest('.ion-page') && takeFocusOnceDrawn();
  document.addEventListener('ionViewDidEnter', onEnter, true);
  inject(DestroyRef).onDestroy(() => document.removeEventListener('ionViewDidEnter', onEnter, true));
}
