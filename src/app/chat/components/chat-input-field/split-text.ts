/** The support centre takes no longer messages. */
const LONGEST_TEXT = 4000;

/** A long text as several messages, which end between words where they can. */
export function splitText(text: string, longest = LONGEST_TEXT): string[] {
  const parts: string[] = [];
  let rest = text.trim();
  while (rest.length > longest) {
    const gap = rest.slice(0, longest + 1).search(/\s\S*$/);
    // an emoji takes two characters, which must not be parted
    const isHalved = /[\uD800-\uDBFF]/.test(rest[longest - 1]);
    const end = gap > 0 ? gap : longest - Number(isHalved);
    parts.push(rest.slice(0, end).trimEnd());
    rest = rest.slice(end).trimStart();
  }
  return [...parts, rest];
}
