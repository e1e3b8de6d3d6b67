import { swallowRelease } from './swallow-release';

/** Pixels that the mouse may move during a click. */
const SLIP = 5;

/** Lets a mouse reach what a finger reaches: rows that go on beyond the edge, and the page from anywhere in the window. */
export function followMouse(document: Document): void {
  document.addEventListener('pointerdown', (press) => {
    if (press.pointerType !== 'mouse' || press.button !== 0 || !(press.target instanceof Element)) return;
    const row = findRow(press.target);
    if (row) drag(row, press, press.target);
  });
  document.addEventListener(
    'wheel',
    (event) => {
      if (event.target === document.documentElement) scrollColumn(document, event);
    },
    { passive: true },
  );
}

/** A row that only a finger could move: few mice scroll sideways, and it shows no scrollbar. */
function findRow(target: Element): Element | undefined {
  for (let element: Element | null = target; element; element = element.parentElement) {
    if (element.scrollWidth <= element.clientWidth) continue;
    const { overflowX, scrollbarWidth } = getComputedStyle(element);
    if (overflowX === 'auto' && scrollbarWidth === 'none') return element;
  }
  return undefined;
}

/** The row goes with the mouse while its button is held; one of slides goes on by one when it is released. */
function drag(row: Element, { clientX: start }: PointerEvent, target: Element): void {
  const isOver = new AbortController();
  const { signal } = isOver;
  const place = row.scrollLeft;
  const hasSlides = getComputedStyle(row).scrollSnapType !== 'none';
  let isMoving = false;
  const follow = ({ clientX, buttons }: PointerEvent) => {
    if (!buttons) return isOver.abort();
    const way = clientX - start;
    if (!isMoving && Math.abs(way) <= SLIP) return;
    if (!isMoving) {
      isMoving = true;
      swallowRelease();
      // else dragging a row of cards would count as a long press, which deletes a card
      target.dispatchEvent(new PointerEvent('pointercancel', { bubbles: true }));
    }
    if (!hasSlides) row.scrollTo({ left: place - way, behavior: 'instant' });
  };
  const release = ({ clientX }: PointerEvent) => {
    isOver.abort();
    if (hasSlides && isMoving) row.scrollBy({ left: Math.sign(start - clientX) * row.clientWidth });
  };
  window.addEventListener('pointermove', follow, { signal });
  window.addEventListener('pointerup', release, { signal });
  // else the browser would start to drag the picture under the mouse, or to select text
  for (const type of ['dragstart', 'selectstart']) {
    row.addEventListener(type, (event) => event.preventDefault(), { signal });
  }
}

/** Scrolls what stands in the column at the height of the mouse: most of a wide window lies beside it. */
function scrollColumn(document: Document, { clientY, deltaY }: WheelEvent): void {
  const { left, width } = document.body.getBoundingClientRect();
  let element = document.elementFromPoint(left + width / 2, clientY);
  // Ionic scrolls a page within a shadow tree, which its content reaches by its slot
  for (; element; element = element.assignedSlot ?? element.parentElement) {
    if (element.scrollHeight <= element.clientHeight) continue;
    if (/auto|scroll/.test(getComputedStyle(element).overflowY)) return element.scrollBy({ top: deltaY });
  }
}
