const MARK = 'data-leaves';
const leavings = new WeakMap<Element, () => Promise<unknown>>();

/** Tells how an element leaves, so that one around it can wait for it. */
export function whenLeaving(element: Element, play: () => Promise<unknown>): void {
  element.setAttribute(MARK, '');
  leavings.set(element, play);
}

/**
 * Lets the elements inside play their leaving too, which Angular does not do for those in other components.
 * Settles when all have left.
 */
export function leaveInside(element: Element): Promise<unknown> {
  const inside = [...element.querySelectorAll(`[${MARK}]`)];
  return Promise.allSettled(inside.map((child) => leavings.get(child)?.()));
}

/**
 * Keeps animations inside a leaving element to themselves: Angular would take the end of one for the end of
 * the leaving, and remove the element too early.
 */
export function keepEndsOfChildren(element: Element): void {
  element.addEventListener(
    'animationend',
    (event) => {
      const path = event.composedPath();
      const child = path[path.indexOf(element) - 1];
      child?.addEventListener('animationend', (inner) => inner.stopPropagation(), { once: true });
    },
    { capture: true },
  );
}
