/** EVENT_NAME becomes eventName. */
export function toCamelCase(text: string): string {
  return text.toLowerCase().replace(/_(\w)/g, (_, character: string) => character.toUpperCase());
}

/** A missing text counts as JSON's null. */
export function isValidJSONString(text: string | null | undefined): boolean {
  try {
    JSON.parse(text ?? 'null');
    return true;
  } catch {
    return false;
  }
}

/** What a text with markup says: names that the operator wrote may hold some. */
export function toPlainText(markup: string | null | undefined): string {
  const { body } = new DOMParser().parseFromString(markup ?? '', 'text/html');
  return (body.textContent ?? '').replace(/\s+/g, ' ').trim();
}
