/*
 * Turns the name of a picture into SVG text, made from the icon files of the Phosphor package or
 * from the small colour tables here. `picture` tries the numbered names first, then lets the part
 * after the first dot choose between a line drawing, a poster and a flag. A name that leads to
 * nothing comes back as undefined, except in `inAddress`, which then gives an address with no
 * content. Icon files are read again on each call.
 */
import { existsSync, readFileSync } from 'node:fs';

const icons = new URL('../../node_modules/@phosphor-icons/core/assets/regular/', import.meta.url);
const colours = { light: '#d3163c', dark: '#ff7088' } as const;

type Theme = keyof typeof colours;

/** A line drawing in the colour of a theme; undefined if there is none of this name. */
function drawing(name: string, theme: Theme): string | undefined {
  const file = new URL(`${name}.svg`, icons);
  // Only small letters and hyphens pass, so a name with a dot or slash never reaches the disk.
  if (!/^[a-z-]+$/.test(name) || !existsSync(file)) return undefined;
  return readFileSync(file, 'utf8').replace('currentColor', colours[theme]);
}

/** The drawing as a data address, for pictures that are sent as part of a text. */
export function inAddress(name: string, theme: Theme): string {
  // The colour put in by `drawing` starts with "#", which would cut a data address short. Encoding
  // turns it into "%23".
  return `data:image/svg+xml,${encodeURIComponent(drawing(name, theme) ?? '')}`;
}

/** Simple flags: their pattern and its colours. */
const flags: Readonly<Record<string, readonly [string, ...string[]]>> = {
  PL: ['rows', '#fff', '#dc143c'],
  DE: ['rows', '#000', '#d00', '#ffce00'],
  CZ: ['wedge', '#fff', '#d7141a', '#11457e'],
  IT: ['columns', '#009246', '#fff', '#ce2b37'],
  ES: ['rows', '#aa151b', '#f1bf00', '#f1bf00', '#aa151b'],
  FR: ['columns', '#002395', '#fff', '#ed2939'],
  AT: ['rows', '#ed2939', '#fff', '#ed2939'],
  NL: ['rows', '#ae1c28', '#fff', '#21468b'],
  BE: ['columns', '#000', '#fdda24', '#ef3340'],
  HU: ['rows', '#ce2939', '#fff', '#477050'],
  RO: ['columns', '#002b7f', '#fcd116', '#ce1126'],
  BG: ['rows', '#fff', '#00966e', '#d62612'],
  IE: ['columns', '#169b62', '#fff', '#ff883e'],
  LT: ['rows', '#fdb913', '#006a44', '#c1272d'],
  LV: ['rows', '#9e3039', '#9e3039', '#fff', '#9e3039', '#9e3039'],
  EE: ['rows', '#0072ce', '#000', '#fff'],
  SE: ['cross', '#006aa7', '#fecc00'],
  DK: ['cross', '#c8102e', '#fff'],
  FI: ['cross', '#fff', '#003580'],
  NO: ['cross', '#ba0c2f', '#00205b'],
  EG: ['rows', '#ce1126', '#fff', '#000'],
  MD: ['columns', '#0046ae', '#ffd200', '#cc092f'],
  JP: ['disc', '#fff', '#bc002d'],
};

/** Pictures whose numbers are part of the app's own code. */
const numberedPictures: Readonly<Record<string, [string, Theme]>> = {
  3485: ['squares-four', 'light'],
  3482: ['squares-four', 'dark'],
};

/** Draws a picture from the name of its file, such as "wifi-high.dark.svg", "gift.story.svg" or "PL.svg". */
export function picture(file: string): string | undefined {
  // The whole argument has to match: "3485" is found here, while "3485.svg" goes on to the flags
  // and gives undefined.
  const numbered = numberedPictures[file];
  if (numbered) return drawing(...numbered);
  const [name, theme] = file.split('.');
  if (theme === 'cover') return poster(name, 640, 360, 0.4);
  if (theme === 'story') return poster(name, 300, 400);
  if (theme === 'scene') return poster(name, 600, 440);
  // With "PL.svg" the second part is "svg", which is no theme, so "PL" is looked up as a flag.
  return theme === 'light' || theme === 'dark' ? drawing(name, theme) : flag(name);
}

const posterColours: readonly (readonly [from: string, to: string])[] = [
  ['#18a3b5', '#0b4f78'],
  ['#d04a9a', '#6a1f78'],
  ['#4a8df0', '#213a9c'],
  ['#f08a3c', '#b0301c'],
  ['#35b06a', '#0c5a4a'],
];

/** A large drawing between soft discs of light, for stories, offers and gifts, which show its middle. */
function poster(name: string, width: number, height: number, share = 0.48): string | undefined {
  const file = new URL(`../duotone/${name}-duotone.svg`, icons);
  if (!/^[a-z-]+$/.test(name) || !existsSync(file)) return undefined;
  // The first letter picks the colours, so a drawing keeps the same pair on each call: "gift"
  // gives 103 % 5 = 3, the fourth pair. Adding a pair changes the choice for many names.
  const [from, to] = posterColours[name.charCodeAt(0) % posterColours.length];
  // The share is taken of the shorter side: a cover gives 360 × 0.4 = 144, a story 300 × 0.48 =
  // 144.
  const size = Math.round(Math.min(width, height) * share);
  // higher up in stories, whose title takes up to three lines at the bottom
  const middle = height > width ? 0.36 : 0.5;
  // Position and size go into the icon's own svg tag, which is then nested in the poster. For a
  // cover, x is (640 − 144) / 2 = 248 and y is 180 − 72 = 108.
  const drawn = readFileSync(file, 'utf8')
    .replace('currentColor', '#fff')
    .replace(
      '<svg ',
      `<svg x="${(width - size) / 2}" y="${height * middle - size / 2}" width="${size}" height="${size}" `,
    );
  // x and y are shares of the poster's sides, but the radius is a share of the drawing's size, so
  // the discs grow with the drawing.
  const disc = (x: number, y: number, radius: number, opacity: number) =>
    `<circle cx="${width * x}" cy="${height * y}" r="${size * radius}" fill="#fff" opacity="${opacity}"/>`;
  // Later shapes cover earlier ones: the background comes first, the drawing last.
  return (
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" width="${width}" height="${height}">` +
    `<linearGradient id="g" x2=".6" y2="1"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient>` +
    `<path fill="url(#g)" d="M0 0h${width}v${height}H0z"/>` +
    disc(0.5, middle, 0.78, 0.12) +
    disc(0.92, 0.08, 0.5, 0.1) +
    disc(0.06, 0.9, 0.62, 0.08) +
    `${drawn}</svg>`
  );
}

function flag(country: string): string | undefined {
  // An unknown country gives an empty list, and so no `kind`.
  const [kind, ...colours] = flags[country] ?? [];
  if (!kind) return undefined;
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 60 40">${shapes(kind, colours)}</svg>`;
}

function shapes(kind: string, colours: readonly string[]): string {
  const box = (x: number, y: number, width: number, height: number, colour: string) =>
    `<path fill="${colour}" d="M${x} ${y}h${width}v${height}h${-width}z"/>`;
  // Stripes share the height of 40 equally. A wider stripe is made by repeating its colour: Spain
  // has four of 10, and the two yellow ones in the middle look like one of 20.
  const rows = (stripes: readonly string[]) => {
    const height = 40 / stripes.length;
    return stripes.map((colour, index) => box(0, index * height, 60, height, colour)).join('');
  };
  const [ground, second, third] = colours;
  switch (kind) {
    case 'columns':
      // The width is fixed at 20, so three colours are needed to fill the 60.
      return colours.map((colour, index) => box(index * 20, 0, 20, 40, colour)).join('');
    case 'cross':
      // The upright bar spans 18 to 26, left of the middle at 30, as on Nordic flags.
      return box(0, 0, 60, 40, ground) + box(18, 0, 8, 40, second) + box(0, 16, 60, 8, second);
    case 'disc':
      return `${box(0, 0, 60, 40, ground)}<circle cx="30" cy="20" r="12" fill="${second}"/>`;
    case 'wedge':
      // The triangle has to follow the two rows, because it covers their left ends.
      return `${rows([ground, second])}<path fill="${third}" d="M0 0l30 20L0 40z"/>`;
    default:
      return rows(colours);
  }
}
