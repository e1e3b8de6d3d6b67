/** How the address of a placeholder begins; no picture that the operator names, or that people have chosen, does so. */
export const PLACEHOLDER_TYPE = 'data:image/svg+xml,';

/**
 * For components that show something else for a missing picture and listen to its `load` and `error`. They
 * must keep the `img` in the page: only there is the picture asked for again.
 */
export function isPictureMissing({ type, target }: Event): boolean {
  return type === 'error' || (target instanceof HTMLImageElement && target.src.startsWith(PLACEHOLDER_TYPE));
}
