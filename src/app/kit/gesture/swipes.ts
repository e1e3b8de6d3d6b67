import { Observable } from 'rxjs';

/** A finger has moved this many pixels over an element, mostly along this axis. */
export interface Swipe {
  readonly axis: 'x' | 'y';
  readonly x: number;
  readonly y: number;
}

/** Pixels that a finger may move during a tap. */
const SLIP = 10;

/**
 * Hears each swipe over the element when the finger lifts; the click that a mouse makes of it is kept from everybody.
 * The element needs `touch-action: none`, or the browser takes the finger for its own scrolling.
 */
export function swipesOver(element: HTMLElement): Observable<Swipe> {
  return new Observable((subscriber) => {
    const listening = new AbortController();
    const { signal } = listening;
    let start: PointerEvent | undefined;
    let swipe: Swipe | undefined;

    const follow = ({ clientX, clientY, isPrimary }: PointerEvent) => {
      if (!start || !isPrimary) return;
      const x = clientX - start.clientX;
      const y = clientY - start.clientY;
      if (!swipe && Math.hypot(x, y) <= SLIP) return;
      const axis = swipe?.axis ?? (Math.abs(x) >= Math.abs(y) ? 'x' : 'y');
      swipe = { axis, x, y };
    };
    element.addEventListener(
      'pointerdown',
      (event) => {
        if (!event.isPrimary) return;
        start = event;
        swipe = undefined;
      },
      { signal },
    );
    element.addEventListener('pointermove', follow, { signal });
    element.addEventListener('pointercancel', () => (start = undefined), { signal });
    element.addEventListener(
      'pointerup',
      (event) => {
        follow(event);
        if (start && swipe && event.isPrimary) subscriber.next(swipe);
        start = undefined;
      },
      { signal },
    );
    element.addEventListener(
      'click',
      (event) => {
        if (swipe && event.detail > 0) event.stopImmediatePropagation();
        swipe = undefined;
      },
      { signal, capture: true },
    );
    return () => listening.abort();
  });
}
