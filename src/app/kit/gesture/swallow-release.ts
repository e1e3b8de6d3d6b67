/** Whatever moves under the finger while it is down must not take its release for a tap. */
export function swallowRelease(): void {
  const isOver = new AbortController();
  const options = { capture: true, signal: isOver.signal };
  window.addEventListener('pointerdown', () => isOver.abort(), options);
  window.addEventListener(
    'click',
    (event) => {
      isOver.abort();
      // a click without a press comes from the keyboard, and is meant
      if (!event.detail) return;
      event.preventDefault();
      event.stopImmediatePropagation();
    },
    options,
  );
}
