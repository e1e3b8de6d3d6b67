/** The address, if it is one of a web page. Null for anything else that a frame could run. */
export function toPageAddress(href: unknown): string | null {
  return typeof href === 'string' && /^https?:\/\//i.test(href) && URL.canParse(href) ? href : null;
}
