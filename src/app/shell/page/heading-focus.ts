import { DOCUMENT, DestroyRef, ElementRef, Injector, afterNextRender, effect, inject } from '@angular/core';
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
    const heading = (host.querySelector('h1, h2') ?? page.querySelector('h1, h2')) as HTMLElement | null;
    heading?.setAttribute('tabindex', '-1');
    heading?.focus({ preventScroll: true });
  };

  // a focus needs the layout at once: what is new shows first, and only then is it seen who has the focus by now
  const takeFocusOnceDrawn = () => requestAnimationFrame(() => setTimeout(takeFocus));

  let isNew = true;
  effect(() => {
    step();
    if (!isNew) afterNextRender(takeFocusOnceDrawn, { injector });
    isNew = false;
  });
  const destroyRef = inject(DestroyRef);
  afterNextRender(() => {
    const page = host.closest('.ion-page');
    page?.addEventListener('ionViewDidEnter', takeFocusOnceDrawn);
    destroyRef.onDestroy(() => page?.removeEventListener('ionViewDidEnter', takeFocusOnceDrawn));
  });
}
