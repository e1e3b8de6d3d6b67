const MARK = 'data-leaves';
const leavings = new WeakMap<Element, () => Promise<unknown>>();

/** Tells how an element leaves, so that one around it can wait for it. */
export function whenLeaving(element: Element, play: () => Promise<unknown>): void {
  element.setAttribute(MARK, '');
  leavings.set(element, play);
}

/** Angular does not ask what lies inside other components to leave; this does, and settles when all have left. */
export function leaveInside(element: Element): Promise<unknown> {
  const inside = [...element.querySelectorAll(`[${MARK}]`)];
  return Promise.allSettled(inside.map((child) => leavings.get(child)?.()));
}

/** Angular takes any animation that ends inside a leaving element for the end of its leaving. */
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
