import { shapes } from './illustrations.ts';
import { dice, partyColors } from './scenes/pieces.ts';

interface Ground {
  readonly sky: string;
  readonly far: string;
  readonly near: string;
}
const red: Ground = { sky: '#d3163c', far: '#bd1443', near: '#a2124b' };

const svg = (width: number, height: number, content: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">${content}</svg>`;

const waves = (width: number, height: number, { sky, far, near }: Ground) =>
  `<path fill="${sky}" d="M0 0h${width}v${height}H0z"/>` +
  `<g transform="scale(${width / 720} ${height / 400})">` +
  `<path fill="${far}" d="M0 210c140-90 240 50 390-20s210-70 330 10v200H0z"/>` +
  `<path fill="${near}" d="M0 330c160-80 300 30 440-30s180-70 280-30v130H0z"/></g>`;

type Light = readonly [from: string, to: string];
const lights = {
  teal: ['#18a3b5', '#0b4f78'],
  pink: ['#d04a9a', '#6a1f78'],
  blue: ['#4a8df0', '#213a9c'],
  orange: ['#f08a3c', '#b0301c'],
  green: ['#35b06a', '#0c5a4a'],
  violet: ['#8a63dc', '#43238a'],
  red: ['#ee3f5f', '#9a1246'],
} satisfies Record<string, Light>;

/**
 * Stands in for a missing picture, in the style of the stories: an icon between soft discs of light. The icon
 * is in the middle, as many places cut off the rest.
 */
const poster = (icon: string, [from, to]: Light, width = 720, height = 405) => {
  const size = Math.min(width, height) * 0.46;
  const disc = (x: number, y: number, radius: number, opacity: number) =>
    `<circle cx="${width * x}" cy="${height * y}" r="${size * radius}" fill="#fff" opacity="${opacity}"/>`;
  return svg(
    width,
    height,
    `<linearGradient id="g" x2=".6" y2="1"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient>` +
      `<path fill="url(#g)" d="M0 0h${width}v${height}H0z"/>` +
      disc(0.5, 0.5, 0.8, 0.12) +
      disc(0.92, 0.1, 0.55, 0.1) +
      disc(0.06, 0.92, 0.65, 0.08) +
      `<g fill="#fff" transform="translate(${(width - size) / 2} ${(height - size) / 2}) scale(${size / 256})">${shapes('duotone', icon)}</g>`,
  );
};

/** Somebody with good news on the phone; the left side stays free for the balance. */
const human = svg(
  720,
  480,
  waves(720, 480, red) +
    '<g transform="translate(430 78)">' +
    '<path fill="#7d0f3d" d="M20 402c0-120 40-176 118-176s122 56 122 176z"/>' +
    '<path fill="#ffd9e0" d="M112 176h54v52c0 18-12 28-27 28s-27-10-27-28z"/>' +
    '<path fill="#f5b8a8" d="M112 196c16 14 38 14 54 0v14c-16 12-38 12-54 0z"/>' +
    '<path fill="#ffd2c2" d="M90 112c0-40 22-62 50-62s50 22 50 62c0 46-22 82-50 82s-50-36-50-82z"/>' +
    '<path fill="#3b1330" d="M80 128C66 60 96 20 146 22c48 2 66 44 52 104-8-14-12-28-14-44-30 8-62 4-80-8-4 22-12 38-24 54z"/>' +
    '<g fill="none" stroke="#3b1330" stroke-width="5" stroke-linecap="round"><path d="M112 120c4-6 12-6 16 0M152 120c4-6 12-6 16 0M122 154c10 12 26 12 36 0"/></g>' +
    '<path fill="#fff" fill-opacity=".16" d="M104 232c8 30 62 30 72 0l14 6c-12 46-88 46-100 0z"/>' +
    '<path fill="#9a1246" d="M32 402c4-70 2-110 8-142 6-26 38-20 38 8v134z"/>' +
    '<path fill="#9a1246" d="M226 262c26 8 42 60 34 108l-76-62c-14-12 2-34 18-26l34 20z"/>' +
    '<path fill="#ffd2c2" d="M170 280c12-6 26 2 26 16s-14 22-28 14z"/>' +
    '<g transform="rotate(-10 150 262)"><rect x="126" y="216" width="48" height="88" rx="9" fill="#fff"/>' +
    '<rect x="132" y="226" width="36" height="62" rx="4" fill="#d3163c"/>' +
    '<path fill="#fff" d="m150 242 4 9 10 1-8 6 3 10-9-5-9 5 3-10-8-6 10-1z"/></g></g>',
);

/** Light colours, which can be seen on the red card of a plan. */
const shine = (name: string, colors: readonly string[]) =>
  `<linearGradient id="${name}" x2="0" y2="1">` +
  colors.map((color, at) => `<stop offset="${at / (colors.length - 1)}" stop-color="${color}"/>`).join('') +
  '</linearGradient>';

const flame = svg(
  240,
  280,
  shine('out', ['#ffc83d', '#ff7a3d', '#f0445c']) +
    shine('in', ['#fff3c4', '#ffd84d']) +
    '<path fill="url(#out)" d="M126 6c10 46 62 74 78 130 16 62-22 138-88 138S14 216 22 158c4-34 24-54 32-84 14 12 20 26 20 42C102 90 122 52 126 6z"/>' +
    '<path fill="url(#in)" d="M126 118c6 34 40 50 42 90 2 34-20 60-50 60s-52-24-50-56c2-20 14-32 20-50 8 6 12 14 12 24 16-16 26-40 26-68z"/>',
);
const bolt = svg(
  240,
  280,
  shine('bolt', ['#fff3c4', '#ffd84d', '#ffab2e']) +
    '<path fill="#fff" fill-opacity=".22" d="M168 14 44 160h64L84 278l130-156h-70z" transform="translate(-12 0)"/>' +
    '<path fill="url(#bolt)" d="M176 8 56 152h64L92 272l130-152h-68z"/>',
);

/** Confetti on the ground: the lower, the denser. */
function fallen(width: number, height: number): string {
  const roll = dice(41);
  const pieces = Array.from({ length: 90 }, (_, index) => {
    const x = roll() * width;
    const y = height - roll() ** 2 * height;
    const piece = index % 3 ? '<rect x="-9" y="-5" width="18" height="10" rx="2"/>' : '<circle r="6"/>';
    const color = partyColors[index % partyColors.length];
    const [across, down] = [x, y].map(Math.round);
    return `<g fill="${color}" transform="translate(${across} ${down}) rotate(${Math.round(roll() * 180)})">${piece}</g>`;
  });
  return svg(width, height, pieces.join(''));
}

/** The placeholder for pictures that cannot be loaded: a line drawing on a soft ground. */
const missing = svg(
  720,
  405,
  `<g fill="#8a8a97"><path fill-opacity=".16" d="M0 0h720v405H0z"/>` +
    `<g transform="translate(296 138.5) scale(.5)">${shapes('regular', 'image')}</g></g>`,
);

/** The picture for each category of add-ons. */
const addons: Readonly<Record<string, readonly [icon: string, light: Light]>> = {
  calls: ['phone-call', lights.green],
  care: ['shield-check', lights.teal],
  content: ['film-slate', lights.pink],
  internet: ['wifi-high', lights.blue],
  money: ['hand-coins', lights.orange],
  roaming: ['airplane-tilt', lights.teal],
  sim: ['sim-card', lights.violet],
  year: ['calendar-check', lights.red],
};

export const covers = {
  ...Object.fromEntries(
    Object.entries(addons).map(([kind, [icon, light]]) => [
      `images/add-ons/${kind}.webp`,
      poster(icon, light),
    ]),
  ),
  'images/others/add-on-default.webp': poster('stack-plus', lights.violet),
  'images/bonuses/bonus-default-large.webp': poster('gift', lights.red),
  'images/others/storiesDefault.webp': poster('sparkle', lights.red, 320, 400),
  'backgrounds/default-image.webp': missing,
  'images/backgrounds/human-on-red.png': human,
  'images/others/confetti.png': fallen(720, 260),
};

/** Pictures for the cards of recommended plans. */
export const planPictures = { 'backgrounds/fire.webp': flame, 'backgrounds/lightning.webp': bolt };
