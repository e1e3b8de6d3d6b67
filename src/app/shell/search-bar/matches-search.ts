/** Whether one of the texts holds what is searched for; a comma separates alternatives. Blanks and case do not count. */
export function matchesSearch(query: string, ...texts: (string | undefined)[]): boolean {
  const searched = texts.map((text) => normalize(text ?? ''));
  return normalize(query)
    .split(',')
    .some((part) => searched.some((text) => text.includes(part)));
}

function normalize(text: string): string {
  return text.replace(/\s/g, '').toLowerCase();
}
