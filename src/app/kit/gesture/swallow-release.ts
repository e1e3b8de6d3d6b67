/** The release of what is pressed now is no tap on what has moved under the finger meanwhile. */
export function swallowRelease(): void {
  const isOver = new AbortController();
  const options = { capture: true, signal: isOver.signal };
  window.addEventListener('pointerdown', () => isOver.abort(), options);
  window.addEventListener(
    'click',
    (event) => {
      isOver.abort();
      // a key makes one without a press
      if (!event.detail) return;
      event.preventDefault();
      event.stopImmediatePropagation();
    },
    options,
  );
}
