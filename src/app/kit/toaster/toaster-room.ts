/**
 * What is needed next: keys, fields, buttons that send something, and those beside an error that try again. Rows and
 * cards can be scrolled.
 */
const NEXT = 'input, textarea, rk-button, rk-segmented-input, rk-virtual-keyboard, [role="status"] button';
/** Who types must see what is asked for, and how much is there. */
const NEEDED = `${NEXT}, rk-code-dots, h1:has(~ rk-code-dots)`;
const STEP = 12;
/** Where across a toaster something can lie under it, as parts of its width. */
const COLUMNS = [0.05, 0.2, 0.35, 0.5, 0.65, 0.8, 0.95];

/**
 * By how many pixels a toaster has to leave its usual place, so that it lies on nothing that is needed next, nor on an
 * older toaster. It goes towards the middle of the screen, and stays where there is no room anywhere.
 */
export function findRoom(toaster: HTMLElement): number {
  const { offsetTop: usual, offsetLeft, offsetHeight: height, offsetWidth: width } = toaster;
  const { innerHeight } = window;
  // it stands at its middle
  const left = offsetLeft - width / 2;
  const rows = new Map<number, boolean>();
  const isRowFree = (row: number) => {
    const known = rows.get(row);
    if (known !== undefined) return known;
    const isFree = COLUMNS.every((column) => !isNeededAt(toaster, left + column * width, row * STEP));
    rows.set(row, isFree);
    return isFree;
  };
  const isFree = (top: number) => {
    // what begins between the last row and the next one would be covered, too
    for (let row = Math.floor(top / STEP); row * STEP < top + height + STEP; row++) {
      if (!isRowFree(row)) return false;
    }
    return true;
  };
  const step = usual > innerHeight / 2 ? -STEP : STEP;
  for (let top = usual; top > 0 && top + height < innerHeight; top += step) {
    if (isFree(top)) return top - usual;
  }
  return 0;
}

/** Whether a tap here is part of what comes next. */
export function isNextTry(target: EventTarget | null): boolean {
  return target instanceof Element && !!target.closest(NEXT);
}

function isNeededAt(toaster: HTMLElement, x: number, y: number): boolean {
  for (const element of document.elementsFromPoint(x, y)) {
    const other = element.closest('rk-toaster.floating');
    if (!other) return !!element.closest(NEEDED);
    if (other.compareDocumentPosition(toaster) & Node.DOCUMENT_POSITION_FOLLOWING) return true;
  }
  return false;
}
