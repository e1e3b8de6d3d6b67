/** How the address of a placeholder begins; no picture that the operator names, or that people have chosen, does so. */
export const PLACEHOLDER_TYPE = 'data:image/svg+xml,';

/**
 * For whoever shows something of his own in the place of a picture, and hears of its `load` and `error`: the picture has
 * to stay in the page, or it is not asked for once more.
 */
export function isPictureMissing({ type, target }: Event): boolean {
  return type === 'error' || (target instanceof HTMLImageElement && target.src.startsWith(PLACEHOLDER_TYPE));
}
