/** The parsed text, or null when it is missing or no JSON. */
export function readJson<T>(text: string | null | undefined): T | null {
  try {
    return JSON.parse(text ?? 'null');
  } catch {
    return null;
  }
}
