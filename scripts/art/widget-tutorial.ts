/*
 * Draws the steps of placing the widget on a home screen as SVG strings, for Android and for iOS.
 * Small helpers return fragments of markup, `phone` wraps them into a whole picture, and the step
 * lists at the end become a map from file path to SVG. The fragments are painted in the order in
 * which they are joined, so later ones cover earlier ones. The shadow filter `f` is defined in
 * `phone` alone, so fragments that refer to it depend on being put there.
 */
import { logos } from './logo.ts';
import { palette } from './palette.ts';

const { accent, ground, line, surface, text } = palette.light;
const wallpaper = '#d9e8ff';
const [width, height] = [600, 800];
const tiles = ['#ff9fb0', '#9cc4fb', '#96dcb4', '#ffd27a', '#c9b3f5', '#8fd3dd'];

const box = (x: number, y: number, w: number, h: number, radius: number, color: string) =>
  `<rect x="${x}" y="${y}" width="${w}" height="${h}" rx="${radius}" fill="${color}"/>`;
/**
 * Without its outer tag, and so without its own size and viewBox, a whole SVG document can stand
 * in a group that moves and scales it.
 */
const inside = (svg: string) => svg.replace(/^<svg[^>]*>|<\/svg>$/g, '');
/**
 * The scale takes the logo's grid to be 64 units wide: a size of 40 gives 0.625.
 */
const logo = (x: number, y: number, size: number) =>
  `<g transform="translate(${x} ${y}) scale(${size / 64})">${inside(logos['images/logo/tl-red-logo.svg'])}</g>`;

/** A phone. Its screen reaches from (110, 40) to (490, 760). */
const phone = (content: string, screen = wallpaper) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">` +
  `<clipPath id="s"><rect x="110" y="40" width="380" height="720" rx="48"/></clipPath>` +
  `<filter id="f" x="-30%" y="-30%" width="160%" height="170%"><feDropShadow dy="8" stdDeviation="10" flood-opacity=".22"/></filter>` +
  `<g clip-path="url(#s)">${box(110, 40, 380, 720, 0, screen)}${content}</g>` +
  `<rect x="110" y="40" width="380" height="720" rx="48" fill="none" stroke="${text}" stroke-width="10"/>` +
  box(262, 60, 76, 14, 7, text) +
  '</svg>';

/** The icons of the home screen. On an iPhone they tilt while it is being arranged. */
const icons = (rows: number, isShaking = false) =>
  Array.from({ length: rows * 4 }, (_, index) => {
    // Four columns, filled from the bottom row up: index 0 lies at (146, 610), index 5 at (228,
    // 514). The last column ends at 392 + 62 = 454, level with the right edge of a widget at x =
    // 146.
    const [x, y] = [146 + (index % 4) * 82, 610 - Math.floor(index / 4) * 96];
    const tilt = isShaking ? (index % 2 ? 6 : -6) : 0;
    const remove = isShaking ? `<circle cx="${x + 3}" cy="${y + 3}" r="11" fill="#f5f5f8"/>` : '';
    const minus = isShaking
      ? `<path stroke="${text}" stroke-width="3" stroke-linecap="round" d="M${x - 2} ${y + 3}h10"/>`
      : '';
    // Steps of 5 through six colours give 0, 5, 4, 3, 2, 1, so all are used and neighbours differ.
    // Each icon tilts about its own centre, 31 being half of 62.
    return `<g transform="rotate(${tilt} ${x + 31} ${y + 31})">${box(x, y, 62, 62, 16, tiles[(index * 5) % tiles.length])}${remove}${minus}</g>`;
  }).join('');

/** A finger's touch. */
const touch = (x: number, y: number) =>
  `<circle cx="${x}" cy="${y}" r="52" fill="${accent}" fill-opacity=".14"/><circle cx="${x}" cy="${y}" r="36" fill="${accent}" fill-opacity=".22"/>` +
  `<g transform="translate(${x - 18} ${y - 12})" filter="url(#f)"><path fill="#ffd2c2" stroke="${text}" stroke-width="5" stroke-linejoin="round" ` +
  'd="M18 4c9 0 14 6 14 14v42l34 10c14 4 20 14 18 28l-8 46H22L-10 98c-8-12 6-24 16-14l-2-66C4 10 9 4 18 4z"/></g>';

/**
 * `pathLength` makes the circle 100 units long, so `share` is a percentage. The rotation moves its
 * start from the right to the top.
 */
const ring = (x: number, y: number, color: string, share: number) =>
  `<circle cx="${x}" cy="${y}" r="21" fill="none" stroke="${line}" stroke-width="7"/>` +
  `<circle cx="${x}" cy="${y}" r="21" fill="none" stroke="${color}" stroke-width="7" stroke-linecap="round" pathLength="100" stroke-dasharray="${share} 100" transform="rotate(-90 ${x} ${y})"/>`;

/** The app's widget: the balance and what is left. It is 308 wide and 150 high. */
const widget = (x: number, y: number, how = '') =>
  `<g transform="translate(${x} ${y}) ${how}"><g filter="url(#f)">${box(0, 0, 308, 150, 26, surface)}</g>${logo(20, 18, 40)}` +
  `${box(74, 24, 90, 12, 6, line)}${box(74, 44, 58, 10, 5, line)}${box(206, 22, 82, 32, 16, accent)}` +
  `<path stroke="#fff" stroke-width="4" stroke-linecap="round" d="M247 30v16M239 38h16"/>` +
  `${ring(58, 104, '#e8294c', 70)}${ring(154, 104, '#4a8fe8', 45)}${ring(250, 104, '#3fae72', 85)}</g>`;

const done = `<g filter="url(#f)"><circle cx="454" cy="130" r="34" fill="#2e9e68"/></g><path fill="none" stroke="#fff" stroke-width="8" stroke-linecap="round" stroke-linejoin="round" d="m438 131 11 11 21-23"/>`;

const press = phone(icons(2) + touch(300, 270));
const installed = phone(icons(3) + widget(146, 130) + done);

/**
 * The accent colour also marks the chosen entry: only then is the sign white and the bar below it
 * in the accent.
 */
const menuEntry = (x: number, color: string, sign: string) =>
  `<circle cx="${x}" cy="640" r="36" fill="${color}"/><g fill="none" stroke="${color === accent ? '#fff' : text}" stroke-width="5" stroke-linejoin="round">${sign}</g>${box(x - 30, 690, 60, 10, 5, color === accent ? accent : line)}`;
const menu = phone(
  icons(2) +
    box(110, 560, 380, 210, 34, surface) +
    menuEntry(184, ground, '<path d="M168 628h32v24h-32zM168 648l10-10 10 8 6-5 6 6"/>') +
    menuEntry(
      300,
      accent,
      '<path d="M285 625h12v12h-12zM303 625h12v12h-12zM285 643h12v12h-12zM303 643h12v12h-12z"/>',
    ) +
    menuEntry(416, ground, '<circle cx="416" cy="640" r="13"/><circle cx="416" cy="640" r="3"/>') +
    touch(330, 668),
);
const drag = phone(
  icons(2) +
    `<rect x="146" y="130" width="308" height="150" rx="26" fill="#fff" fill-opacity=".4" stroke="${accent}" stroke-width="4" stroke-dasharray="12 10"/>` +
    widget(168, 204, 'rotate(-5)') +
    touch(330, 310),
);

const shaking = phone(
  icons(4, true) +
    `<g filter="url(#f)">${box(136, 96, 96, 52, 26, surface)}</g><path stroke="${accent}" stroke-width="6" stroke-linecap="round" d="M172 109v26M159 122h26"/>` +
    touch(214, 150),
);

const row = (index: number, isOurs: boolean) => {
  // Row 2 starts at 216 + 2 * 92 = 400 and is 76 high, so the touch in `list` at y = 452 lies on
  // it. Other rows take their tile by index, so a seventh would find no colour.
  const y = 216 + index * 92;
  const sign = isOurs ? logo(152, y + 12, 52) : box(152, y + 12, 52, 52, 14, tiles[index]);
  return `${isOurs ? box(134, y, 332, 76, 20, '#ffe3e8') : ''}${sign}${box(222, y + 22, isOurs ? 150 : 110 + ((index * 37) % 60), 12, 6, isOurs ? accent : line)}${box(222, y + 44, 80, 9, 5, line)}`;
};
/**
 * The sheet reaches down to 792, past the screen's end at 760, so the clip hides its lower
 * corners.
 */
const list = phone(
  box(110, 92, 380, 700, 34, surface) +
    box(134, 130, 332, 54, 18, ground) +
    `<g fill="none" stroke="${text}" stroke-width="4" stroke-linecap="round"><circle cx="164" cy="155" r="9"/><path d="m171 162 7 7"/></g>` +
    [0, 1, 2, 3, 4, 5].map((index) => row(index, index === 2)).join('') +
    touch(392, 452),
);
const preview = phone(
  box(110, 92, 380, 700, 34, surface) +
    box(220, 144, 160, 16, 8, text) +
    box(180, 176, 240, 11, 5, line) +
    widget(146, 280) +
    [0, 1, 2]
      .map((dot) => `<circle cx="${276 + dot * 24}" cy="488" r="6" fill="${dot ? line : text}"/>`)
      .join('') +
    box(146, 620, 308, 64, 32, accent) +
    `<path stroke="#fff" stroke-width="6" stroke-linecap="round" d="M232 641v22M221 652h22"/>${box(262, 645, 110, 14, 7, '#fff')}` +
    touch(384, 668),
);

const folder = 'images/widgets-onboarding';
/**
 * The order gives the file names: `drag` becomes step_3 of Android. A picture put in between
 * renumbers those after it.
 */
const steps = { android: [press, menu, drag, installed], ios: [press, shaking, list, preview, installed] };

/** The pictures that show how the widget gets onto the home screen. Their texts are in the app. */
export const widgetTutorial = Object.fromEntries(
  Object.entries(steps).flatMap(([platform, pictures]) =>
    pictures.map((picture, index) => [`${folder}/${platform}/step_${index + 1}.webp`, picture]),
  ),
);
