/*
 * Draws small marks as SVG texts and collects them in one table under their file paths. Names are
 * set through `letters` and `centred`, so the marks contain outlines and no text that depends on a
 * font. Marks that take a theme are drawn once for light and once for dark. The whole table is
 * built on import, which therefore reads the font and icon files.
 */
import { shapes } from './illustrations.ts';
import { centred, letters } from './letters.ts';
import { type Theme, palette, tint } from './palette.ts';

/** The logo of a payment scheme: a small card with its name, to tell saved cards apart. */
function scheme(name: string, ground: string): string {
  const margin = 7;
  const weight = 700;
  // Measuring at size 1 gives the width per unit of size, so dividing the free 58 by it yields the
  // largest size that fits. A name 6 wide gets 58 / 6, about 9.7; one 2 wide would get 29 and is
  // held at 13.
  const size = Math.min(13, (72 - 2 * margin) / letters(name, 1, weight).width);
  return (
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 72 28"><rect width="72" height="28" rx="6" fill="${ground}"/>` +
    `<g fill="#fff">${centred(letters(name, size, weight), size, 36, 14)}</g></svg>`
  );
}

/** The logo of the phone's wallet, in the colours of the theme. */
function wallet(name: string, theme: Theme): string {
  const size = 13;
  const words = letters(name, size);
  // The icon's field of 256 shrinks to 25.6 at .1, so words starting at 31 leave a gap. With words
  // 60.2 wide the picture becomes 95 wide, rounded up so that nothing is cut off.
  const icon = 31;
  const margin = 3;
  return (
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${Math.ceil(icon + words.width + margin)} 28" fill="${palette[theme].text}">` +
    `<g transform="translate(0 1) scale(.1)">${shapes('regular', 'wallet')}</g>` +
    `${centred(words, size, icon + words.width / 2, 14)}</svg>`
  );
}

/** A phone with somebody's document on it. */
const document = (theme: Theme) => {
  // The tinted sheet is painted first and lies 2 to the right of and 1.5 below the outlined one,
  // like the displaced patches of the illustrations.
  const { text, surface } = palette[theme];
  return (
    '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 32 32" fill="none" stroke-linecap="round" stroke-linejoin="round">' +
    `<rect x="8.5" y="3.5" width="18" height="27" rx="4" fill="${tint('info', theme)}"/>` +
    `<rect x="6.5" y="2" width="18" height="27" rx="4" stroke="${text}" stroke-width="1.6"/>` +
    `<rect x="9.5" y="8" width="12" height="13" rx="2" fill="${surface}" stroke="${text}" stroke-width="1.4"/>` +
    `<circle cx="15.5" cy="12.2" r="1.7" stroke="${text}" stroke-width="1.4"/>` +
    `<path stroke="${text}" stroke-width="1.4" d="M12.5 18c.3-1.8 1.5-2.6 3-2.600s2.7.8 3 2.600M14 25.500h3"/></svg>`
  );
};

/** A bank that vouches for somebody. */
const bank =
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 32 32" fill="none" stroke-linecap="round" stroke-linejoin="round">' +
  '<rect width="32" height="32" rx="8" fill="#2c7a51"/>' +
  '<path stroke="#fff" stroke-width="1.8" d="M7 12.500 16 7l9 5.500zM9.500 15.500v6M13.800 15.500v6M18.200 15.500v6M22.500 15.500v6M7 25h18"/></svg>';

/** An arrow that leads from a story's text down to its quiz. */
const arrow =
  '<svg xmlns="http://www.w3.org/2000/svg" width="64" height="72" viewBox="0 0 64 72" fill="none" stroke="#fff" ' +
  'stroke-width="3.5" stroke-linecap="round" stroke-linejoin="round">' +
  '<path d="M8 6C34 2 58 12 52 28 47 41 27 38 30 27 33 17 54 24 50 44 48 54 42 61 33 66M46 66H32l1-14"/></svg>';

/**
 * The wallets add four entries, two names in two themes. `document` takes the theme it is shown
 * on, so the file called white gets the light one.
 */
export const marks = {
  'payment/visa.svg': scheme('Visa', '#2a4fa3'),
  'payment/mastercard.svg': scheme('Mastercard', '#c2571a'),
  'payment/prostor.svg': scheme('ПРОСТІР', '#2c7a51'),
  ...Object.fromEntries(
    (['light', 'dark'] as const).flatMap((theme) => [
      [`payment/apple-pay-logo-${theme}.svg`, wallet('Apple Pay', theme)],
      [`payment/gpay-logo-${theme}.svg`, wallet('Google Pay', theme)],
    ]),
  ),
  'images/others/diia-dark.svg': document('dark'),
  'images/others/diia-white.svg': document('light'),
  'images/others/bank-id.svg': bank,
  'backgrounds/story-window-arrow.svg': arrow,
};
