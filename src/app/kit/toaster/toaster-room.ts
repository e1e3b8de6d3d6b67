/**
 * Controls for the next step, which a toaster must not cover: keys, fields, buttons that send something, and
 * "Try again" beside an error. Rows and cards may be covered, as they can be scrolled.
 */
const NEXT = 'input, textarea, rk-button, rk-segmented-input, rk-virtual-keyboard, [role="status"] button';
/** Where a code is typed, its heading and its dots have to stay visible too. */
const NEEDED = `${NEXT}, rk-code-dots, h1:has(~ rk-code-dots)`;
/** The top drawer: all others are inert. */
const QUESTION = '[role="dialog"]:not([inert], [inert] *)';
const STEP = 12;
/** Where across the width of a toaster it is looked for something under it. */
const COLUMNS = [0.05, 0.2, 0.35, 0.5, 0.65, 0.8, 0.95];

/** What a toaster can lie on, from what may be covered to what must not. */
const enum Ground {
  FREE,
  QUESTION,
  TEXT_OF_QUESTION,
  NEEDED,
  /** A field, or an older toaster. */
  IN_USE,
}

/**
 * By how many pixels a toaster has to leave its usual place, so that it lies on nothing that is needed next, on no open
 * question, nor on an older toaster. It goes towards the middle of the screen and beyond. Where there is no room anywhere
 * it lies on what is missed least.
 */
export function findRoom(toaster: HTMLElement): number {
  const { offsetTop: usual, offsetLeft, offsetHeight: height, offsetWidth: width } = toaster;
  // `offsetLeft` is the middle of the toaster, and in a wide window counts from the edge of the app's column
  const left = document.body.getBoundingClientRect().left + offsetLeft - width / 2;
  const styles = getComputedStyle(toaster);
  const pixels = (name: string) => parseFloat(styles.getPropertyValue(name)) || 0;
  const statusBar = pixels('--sat');
  const screenEnd = window.innerHeight - pixels('--keyboard');
  const questions = [...document.querySelectorAll<HTMLElement>(QUESTION)].map(restingPlace);
  const rows = new Map<number, Ground>();
  const groundOf = (row: number) => {
    const known = rows.get(row);
    if (known !== undefined) return known;
    const y = row * STEP;
    const isQuestion = questions.some(({ top, bottom }) => top <= y && y < bottom);
    const ground = Math.max(
      isQuestion ? Ground.QUESTION : Ground.FREE,
      ...COLUMNS.map((column) => groundAt(toaster, left + column * width, y)),
    );
    rows.set(row, ground);
    return ground;
  };
  const groundUnder = (top: number) => {
    let ground: Ground = Ground.FREE;
    // one row more than the toaster is high, or a control that begins between two rows would be missed
    for (
      let row = Math.floor(top / STEP);
      row * STEP < top + height + STEP && ground < Ground.IN_USE;
      row++
    ) {
      ground = Math.max(ground, groundOf(row));
    }
    return ground;
  };
  const step = usual > window.innerHeight / 2 ? -STEP : STEP;
  let best = { top: usual, ground: Infinity };
  for (let top = usual; best.ground && top > statusBar && top + height < screenEnd; top += step) {
    const ground = groundUnder(top);
    if (ground < best.ground) best = { top, ground };
  }
  return best.top - usual;
}

/** Whether a tap here starts a new try. The notice of an old failure then has to go. */
export function isNextTry(target: EventTarget | null): boolean {
  return target instanceof Element && !!target.closest(NEXT);
}

/** The final place of a question: while it still moves in, it is drawn somewhere else. */
function restingPlace(question: HTMLElement): { readonly top: number; readonly bottom: number } {
  let top = 0;
  for (let part: Element | null = question; part instanceof HTMLElement; part = part.offsetParent) {
    top += part.offsetTop;
  }
  return { top, bottom: top + question.offsetHeight };
}

function groundAt(toaster: HTMLElement, x: number, y: number): Ground {
  for (const element of document.elementsFromPoint(x, y)) {
    const other = element.closest('rk-toaster.floating');
    if (!other) return groundOn(element);
    if (other.compareDocumentPosition(toaster) & Node.DOCUMENT_POSITION_FOLLOWING) return Ground.IN_USE;
  }
  return Ground.FREE;
}

function groundOn(element: Element): Ground {
  if (element.closest('input, textarea')) return Ground.IN_USE;
  if (element.closest(NEEDED)) return Ground.NEEDED;
  const hasText = [...element.childNodes].some((node) => node instanceof Text && node.data.trim());
  return hasText && element.closest('[role="dialog"]') ? Ground.TEXT_OF_QUESTION : Ground.FREE;
}
