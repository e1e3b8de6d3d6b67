/** The brand mark: a T whose crossbar is a wave. */
const mark = (ground: string, letter: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 64 64" fill="none">` +
  `<path fill="${ground}" d="M32 0C56 0 64 8 64 32S56 64 32 64 0 56 0 32 8 0 32 0Z"/>` +
  `<path stroke="${letter}" stroke-width="8" stroke-linecap="round" stroke-linejoin="round" d="M14 27.5c5-9 11-8 18-4s13 5 18-4M32 25v24.5"/></svg>`;

const red = '#d3163c';
const white = '#ffffff';

/**
 * The keys are file paths, the values finished SVG texts. `mark` takes the ground first and the
 * letter second, so swapping the two colours gives the reversed logo.
 */
export const logos = {
  'images/logo/tl-red-logo.svg': mark(red, white),
  'images/logo/tl-logo.svg': mark(white, red),
  'images/logo/tl-logo-splash.svg': mark(white, red),
};
