/*
 * Turns words into SVG path data, so that they look the same without the font being installed.
 * `letters` walks through the text, picks a font file for each letter, fetches the glyph's
 * outlines and moves on by its advance; `centred` then places the result. The fonts are parsed
 * here from WOFF by hand, and each parsed font is kept for later calls under its file name. A
 * letter that the chosen font lacks stops the work with an error instead of leaving a gap.
 */
import { readFileSync } from 'node:fs';
import { inflateSync } from 'node:zlib';

/** The height of a capital letter, as a part of the font size. */
const capital = 0.7;

interface Point {
  readonly x: number;
  readonly y: number;
  readonly isOnCurve: boolean;
}

export interface Words {
  readonly width: number;
  readonly path: string;
}

/** Draws words as outlines in the app's font, as phones would use another one. They stand upon (0, 0). */
export function letters(text: string, size: number, weight = 600, spacing = 0): Words {
  // Doubles as the pen's position while the loop runs.
  let width = 0;
  let path = '';
  for (const letter of text) {
    // Everything from U+0400 up is looked for in the Cyrillic file, even a long dash at U+2013.
    const font = fontOf(letter > '\u03ff' ? 'cyrillic' : 'latin', weight);
    const glyph = font.glyphOf(letter);
    const scale = size / font.unitsPerEm;
    // Font heights grow upwards and SVG's downwards, hence the minus. With 1000 units per em and
    // size 13, the point (500, 700) of the first letter becomes `6.5 -9.1`.
    const place = ({ x, y }: Pick<Point, 'x' | 'y'>) => `${short(width + x * scale)} ${short(-y * scale)}`;
    path += font
      .outlinesOf(glyph)
      .map((outline) => draw(outline, place))
      .join('');
    width += font.advanceOf(glyph) * scale + spacing;
  }
  // Spacing was added after the last letter too, and is taken off again here.
  return { width: width - spacing, path };
}

/** Puts the words into an SVG, in the middle of a field. */
export function centred({ width, path }: Words, size: number, x: number, y: number): string {
  // The baseline goes half a capital's height below the middle: size 13 at y = 14 gives 14 + 4.55
  // = 18.55.
  return `<path transform="translate(${short(x - width / 2)} ${short(y + (capital * size) / 2)})" d="${path}"/>`;
}

const short = (value: number) => Number(value.toFixed(2));

/** TrueType leaves out points on the curve: between two points beside it, the one in the middle is on it. */
function draw(outline: readonly Point[], place: (point: Pick<Point, 'x' | 'y'>) => string): string {
  const middle = (a: Point, b: Point) => ({ x: (a.x + b.x) / 2, y: (a.y + b.y) / 2 });
  const first = outline.findIndex(({ isOnCurve }) => isOnCurve);
  // Starts at a point on the curve, as `M` needs one, and repeats it at the end so that a last
  // curve gets its end point.
  const points = [...outline.slice(first), ...outline.slice(0, first), outline[first]];
  // For A on the curve, B and C beside it and D on it, this writes M A, Q B, the middle of B and
  // C, Q C, D.
  return `${points
    .map((point, index) => {
      if (!index) return `M${place(point)}`;
      const before = points[index - 1];
      if (point.isOnCurve) return before.isOnCurve ? `L${place(point)}` : place(point);
      return `${before.isOnCurve ? '' : `${place(middle(before, point))}`}Q${place(point)} `;
    })
    .join('')}Z`;
}

type Font = ReturnType<typeof readFont>;
const fonts = new Map<string, Font>();

function fontOf(subset: string, weight: number): Font {
  const name = `onest-${subset}-${weight}-normal`;
  const font = fonts.get(name) ?? readFont(name);
  fonts.set(name, font);
  return font;
}

/** Reads as much of a WOFF file with TrueType outlines as plain words need. */
function readFont(name: string) {
  const file = readFileSync(
    new URL(`../../node_modules/@fontsource/onest/files/${name}.woff`, import.meta.url),
  );
  const tables: Record<string, Buffer> = {};
  for (let index = 0; index < file.readUInt16BE(12); index++) {
    const entry = 44 + index * 20;
    const [start, packed, whole] = [4, 8, 12].map((at) => file.readUInt32BE(entry + at));
    const table = file.subarray(start, start + packed);
    // WOFF stores a table unpacked when packing would not make it smaller, and inflating such a
    // table would fail.
    tables[file.toString('latin1', entry, entry + 4)] = packed < whole ? inflateSync(table) : table;
  }
  const { head, hhea, hmtx, loca, glyf, cmap } = tables;
  const hasLongOffsets = head.readInt16BE(50) === 1;
  // Short offsets are stored halved.
  const offsetOf = (glyph: number) =>
    hasLongOffsets ? loca.readUInt32BE(glyph * 4) : loca.readUInt16BE(glyph * 2) * 2;

  function glyphOf(letter: string): number {
    const code = letter.charCodeAt(0);
    for (let index = 0; index < cmap.readUInt16BE(2); index++) {
      const table = cmap.subarray(cmap.readUInt32BE(8 + index * 8));
      // Only format 4 is understood; other tables are passed over.
      if (table.readUInt16BE(0) !== 4) continue;
      const column = table.readUInt16BE(6);
      let at = 14;
      // The segments are sorted by their last code and the final one ends at 0xffff, so the search
      // stops for any 16-bit code.
      while (table.readUInt16BE(at) < code) at += 2;
      const [first, delta, range] = [1, 2, 3].map((step) => table.readUInt16BE(at + 2 + step * column));
      // Without a range, the delta is added and wrapped at 16 bits: code 65 with delta 65500 gives
      // glyph 29.
      const glyph = range
        ? table.readUInt16BE(at + 2 + 3 * column + range + (code - first) * 2)
        : (code + delta) & 0xffff;
      // A code before `first` lies in a gap between segments, and glyph 0 stands for a missing
      // letter.
      if (code >= first && glyph) return glyph;
    }
    throw new Error(`${name} has no "${letter}"`);
  }

  function outlinesOf(glyph: number): Point[][] {
    const start = offsetOf(glyph);
    // Two equal offsets mean a glyph without outlines, such as the space; it still has an advance.
    if (start === offsetOf(glyph + 1)) return [];
    const data = glyf.subarray(start);
    const count = data.readInt16BE(0);
    return count < 0 ? partsOf(data) : contoursOf(data, count);
  }

  /** The outlines of a letter that is made of others, such as "i" of its stem and its dot. */
  function partsOf(data: Buffer): Point[][] {
    const outlines: Point[][] = [];
    for (let at = 10, hasMore = true; hasMore;) {
      const flags = data.readUInt16BE(at);
      // These bits announce a scale or a matrix, while the code below can only shift parts.
      if (flags & 0b1100_1000) throw new Error(`${name} has a letter with turned parts`);
      const isWide = flags & 1;
      const x = isWide ? data.readInt16BE(at + 4) : data.readInt8(at + 4);
      const y = isWide ? data.readInt16BE(at + 6) : data.readInt8(at + 5);
      for (const outline of outlinesOf(data.readUInt16BE(at + 2)))
        outlines.push(outline.map((point) => ({ ...point, x: point.x + x, y: point.y + y })));
      at += isWide ? 8 : 6;
      hasMore = (flags & 0x20) > 0;
    }
    return outlines;
  }

  return {
    unitsPerEm: head.readUInt16BE(18),
    glyphOf,
    outlinesOf,
    // Glyphs beyond the last full entry share its advance.
    advanceOf: (glyph: number) => hmtx.readUInt16BE(Math.min(glyph, hhea.readUInt16BE(34) - 1) * 4),
  };
}

function contoursOf(data: Buffer, count: number): Point[][] {
  // The file stores the index of each contour's last point; adding 1 turns it into an exclusive
  // end. Stored 3 and 7 become 4 and 8, and so the slices 0 to 4 and 4 to 8.
  const ends = Array.from({ length: count }, (_, index) => data.readUInt16BE(10 + index * 2) + 1);
  const total = ends[count - 1];
  // Skips the hinting instructions, whose length stands right after the contour ends.
  let at = 12 + count * 2 + data.readUInt16BE(10 + count * 2);
  const flags: number[] = [];
  while (flags.length < total) {
    const flag = data[at++];
    flags.push(flag);
    // Bit 8 says that the next byte counts further repeats of this flag.
    if (flag & 8) for (let more = data[at++]; more--;) flags.push(flag);
  }
  /** Reads coordinates: each is the distance from the last one, in one byte, in two, or in none for 0. */
  const places = (shortBit: number, sameBit: number) => {
    let place = 0;
    return flags.map((flag) => {
      // For a one-byte distance the second bit is the sign; otherwise it means that the coordinate
      // stays the same.
      if (flag & shortBit) place += flag & sameBit ? data[at++] : -data[at++];
      else if (!(flag & sameBit)) {
        place += data.readInt16BE(at);
        at += 2;
      }
      return place;
    });
  };
  // Both calls move the shared `at`, and the file holds all x before all y, so this order must
  // stay.
  const xs = places(2, 16);
  const ys = places(4, 32);
  const points = flags.map((flag, index) => ({ x: xs[index], y: ys[index], isOnCurve: (flag & 1) > 0 }));
  return ends.map((end, index) => points.slice(ends[index - 1] ?? 0, end));
}
