import { swallowRelease } from './swallow-release';

/** Pixels that a hand may slip in a click. */
const SLIP = 5;

/**
 * Lets a mouse draw along what a finger can swipe sideways: few mice scroll that way, and what lies beyond the edge could
 * not be reached. Slides have their dots, and what shows a scrollbar needs no help.
 */
export function followMouse(document: Document): void {
  document.addEventListener('pointerdown', (press) => {
    if (press.pointerType !== 'mouse' || press.button !== 0 || !(press.target instanceof Element)) return;
    const row = findRow(press.target);
    if (row) drag(row, press, press.target);
  });
}

function findRow(target: Element): Element | undefined {
  for (let element: Element | null = target; element; element = element.parentElement) {
    if (element.scrollWidth <= element.clientWidth) continue;
    const { overflowX, scrollbarWidth, scrollSnapType } = getComputedStyle(element);
    if (overflowX === 'auto' && scrollbarWidth === 'none' && scrollSnapType === 'none') return element;
  }
  return undefined;
}

function drag(row: Element, { clientX: start }: PointerEvent, target: Element): void {
  const isOver = new AbortController();
  const { signal } = isOver;
  const place = row.scrollLeft;
  let isMoving = false;
  const follow = ({ clientX, buttons }: PointerEvent) => {
    if (!buttons) return isOver.abort();
    const way = clientX - start;
    if (!isMoving && Math.abs(way) <= SLIP) return;
    if (!isMoving) {
      isMoving = true;
      swallowRelease();
      // the browser tells it, too, when it takes a finger for its own scrolling
      target.dispatchEvent(new PointerEvent('pointercancel', { bubbles: true }));
    }
    row.scrollTo({ left: place - way, behavior: 'instant' });
  };
  window.addEventListener('pointermove', follow, { signal });
  window.addEventListener('pointerup', () => isOver.abort(), { signal });
  // the browser would take the picture along, or mark the words
  for (const type of ['dragstart', 'selectstart']) {
    row.addEventListener(type, (event) => event.preventDefault(), { signal });
  }
}
