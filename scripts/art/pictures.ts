/*
 * Writes pictures as SVG text, in records whose keys are the paths of the image files. The colours
 * of the card and the code come from the palette, while the balloons and waves have fixed ones.
 * Unlike in the Lottie layers, what is written later lies on top here, so shadows and tints come
 * before the lines.
 */
import { centred, letters } from './letters.ts';
import { type Theme, palette, tint } from './palette.ts';
import { dice } from './scenes/pieces.ts';

/** The plastic card that a SIM card comes in, with its barcode framed. The app writes its texts over it. */
function simHolder(theme: Theme): string {
  const colors = palette[theme];
  // The dark theme takes the raised surface, and the same colour fills the chip, so the tint
  // beneath does not show through it.
  const paper = theme === 'light' ? colors.surface : colors['surface-raised'];
  const roll = dice(19);
  let x = 166;
  let bars = '';
  // Bars and gaps both vary with the roll: at 0.5 the bar is 2 wide and the gap 2, so x goes from
  // 166 to 170. The limit applies to where a bar starts; one at 299 with a width of 3 ends at 302,
  // still inside the frame.
  while (x < 300) {
    const width = 1 + Math.floor(roll() * 3);
    bars += `M${x} 56h${width}v28h-${width}z`;
    x += width + 1 + Math.floor(roll() * 3);
  }
  // The tinted card is the outlined one moved by 6 to the right and down, which gives the look of
  // a loose print. Change both paths together.
  return (
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 328 184" fill="none" stroke-linecap="round" stroke-linejoin="round">` +
    `<rect x="1" y="1" width="326" height="182" rx="16" fill="${paper}" stroke="${colors.line}" stroke-width="2"/>` +
    `<path fill="${tint('accent', theme)}" d="M40 49h58l26 26v62a8 8 0 0 1-8 8H40a8 8 0 0 1-8-8V57a8 8 0 0 1 8-8z"/>` +
    `<path stroke="${colors.text}" stroke-width="3" d="M34 43h58l26 26v62a8 8 0 0 1-8 8H34a8 8 0 0 1-8-8V51a8 8 0 0 1 8-8z"/>` +
    `<rect x="44" y="78" width="56" height="44" rx="7" fill="${paper}" stroke="${colors.text}" stroke-width="3"/>` +
    `<path stroke="${colors.text}" stroke-width="3" d="M72 78v44M44 100h56"/>` +
    `<path fill="${colors.text}" d="${bars}"/>` +
    `<path stroke="${colors.accent}" stroke-width="4" d="M152 64V54a6 6 0 0 1 6-6h10M298 48h10a6 6 0 0 1 6 6v10M314 96v10a6 6 0 0 1-6 6h-10M168 112h-10a6 6 0 0 1-6-6V96"/></svg>`
  );
}

/**
 * The language appears only in the file name, so both languages get the same drawing for a theme.
 */
export const simHolders = Object.fromEntries(
  (['ua', 'en'] as const).flatMap((language) =>
    (['light', 'dark'] as const).map((theme) => [
      `images/sim-holder/sim-card-holder-${language}-${theme}.svg`,
      simHolder(theme),
    ]),
  ),
);

/**
 * The balloon is drawn around zero and turned before it is moved, so the tilt swings the string
 * around the balloon's middle and leaves x and y as they are.
 */
const balloon = (x: number, y: number, color: string, tilt: number) =>
  `<g transform="translate(${x} ${y}) rotate(${tilt})"><path stroke="#fff" stroke-opacity=".7" stroke-width="3" fill="none" d="M0 62C-14 96 14 118 0 158"/>` +
  `<path fill="${color}" d="M0 62l-9 12H9zM0-62C36-62 54-36 54-6 54 30 22 62 0 62S-54 30-54-6C-54-36-36-62 0-62z"/>` +
  `<ellipse cx="-20" cy="-30" rx="10" ry="17" fill="#fff" fill-opacity=".6" transform="rotate(28 -20 -30)"/></g>`;

/** Balloons and soft waves for the birthday card, on its red ground. */
export const birthdayPictures = {
  'images/birthday/balls.png':
    '<svg xmlns="http://www.w3.org/2000/svg" width="240" height="280" viewBox="0 0 240 280">' +
    balloon(74, 96, '#ffc83d', -10) +
    balloon(166, 84, '#ff9fb0', 9) +
    balloon(122, 128, '#7db4ff', 0) +
    '</svg>',
  'images/birthday/shadows.png':
    '<svg xmlns="http://www.w3.org/2000/svg" width="720" height="120" viewBox="0 0 720 120">' +
    '<path fill="#000" fill-opacity=".12" d="M0 60c120-60 220 20 360 0s240-60 360-10v70H0z"/>' +
    '<path fill="#000" fill-opacity=".12" d="M0 96c140-40 260 10 400-6s220-30 320-4v34H0z"/></svg>',
};

/**
 * The tips are 10 from the centre, so a size of 2.2 makes a star 44 across.
 */
const spark = (x: number, y: number, size: number) =>
  `<path fill="#ffc83d" transform="translate(${x} ${y}) scale(${size})" d="M0-10C1-3 3-1 10 0 3 1 1 3 0 10-1 3-3 1-10 0-3-1-1-3 0-10z"/>`;

/** The code with which the newest phone numbers begin, on a background that fits both themes. */
export const newCode = {
  'images/others/code_new.png':
    '<svg xmlns="http://www.w3.org/2000/svg" width="320" height="200" viewBox="0 0 320 200">' +
    `<rect x="48" y="46" width="240" height="124" rx="28" fill="${tint('accent', 'light')}"/>` +
    `<rect x="36" y="34" width="240" height="124" rx="28" fill="${palette.light.accent}"/>` +
    `<g fill="#fff">${centred(letters('075', 76, 700, 4), 76, 156, 96)}</g>` +
    `${spark(282, 34, 2.2)}${spark(304, 66, 1.1)}${spark(28, 164, 1.4)}</svg>`,
};
