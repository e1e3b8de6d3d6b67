const NAME_LENGTH = 40;

/** The name as the analytics service takes it. */
export function toEventName(name: string): string {
  return name.replace(/🇺🇦|[\s\-'/.]/gu, '_').slice(0, NAME_LENGTH);
}
