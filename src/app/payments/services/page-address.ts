/** The address of a page of the web, as it was given; nothing for whatever else a frame could run. */
export function toPageAddress(href: unknown): string | null {
  return typeof href === 'string' && /^https?:\/\//i.test(href) && URL.canParse(href) ? href : null;
}
