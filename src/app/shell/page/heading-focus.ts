import { DOCUMENT, DestroyRef, ElementRef, Injector, afterNextRender, effect, inject } from '@angular/core';
import { focusOn } from '../../kit/focus/focus-on';
import { injectOnView } from '../../core/common/on-view';

/**
 * Who listens to the screen, or goes by keys, goes on at the heading of a new page, and of each new step on it: the button
 * that led there is gone, and the focus with it. Whatever on the page has the focus by then keeps it.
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

  // a focus needs the layout at once: what is new shows first, and only then is it seen who has the focus by now
  const takeFocusOnceDrawn = () => requestAnimationFrame(() => setTimeout(takeFocus));

  let isNew = true;
  effect(() => {
    step();
    if (!isNew) afterNextRender(takeFocusOnceDrawn, { injector });
    isNew = false;
  });
  // what is drawn at once is there before its page is known as one
  const onEnter = ({ target }: Event) => target === host.closest('.ion-page') && takeFocusOnceDrawn();
  document.addEventListener('ionViewDidEnter', onEnter, true);
  inject(DestroyRef).onDestroy(() => document.removeEventListener('ionViewDidEnter', onEnter, true));
}
