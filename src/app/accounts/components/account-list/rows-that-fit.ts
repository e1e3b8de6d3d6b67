const TOOLBAR_HEIGHT = 56;

/** How many rows of a list are seen at once. */
export function rowsThatFit(itemHeight: number): number {
  return Math.round((window.innerHeight - TOOLBAR_HEIGHT) / itemHeight);
}
