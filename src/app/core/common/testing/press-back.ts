interface Handler {
  readonly priority: number;
  readonly answer: (askNext: () => void) => void;
}

/** Ionic's own answer, which it never takes back, has 0: it comes last, as on a phone. */
const NO_PAGE = 1;

/**
 * Presses the phone's back key as Ionic does: the highest priority answers, the latest among equals, and may hand on to
 * the next. `leave` happens when no page keeps the key.
 */
export function pressBack(leave: () => void = () => undefined): void {
  const handlers: Handler[] = [{ priority: NO_PAGE, answer: leave }];
  const register = (priority: number, answer: Handler['answer']) => handlers.push({ priority, answer });
  document.dispatchEvent(new CustomEvent('ionBackButton', { detail: { register } }));
  const ask = () => {
    const top = handlers.reduce((best, next) => (next.priority >= best.priority ? next : best), handlers[0]);
    handlers.splice(handlers.indexOf(top), 1);
    top?.answer(ask);
  };
  ask();
}
