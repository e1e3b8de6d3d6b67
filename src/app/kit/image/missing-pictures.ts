import { PLACEHOLDER_TYPE } from './placeholder';

const GREY = '#8a8a97'; // can be seen on a light and on a dark ground

/** A small picture in a soft frame. It has no size of its own and fills the place of the one that is missing. */
const PLACEHOLDER = `${PLACEHOLDER_TYPE}${encodeURIComponent(
  `<svg xmlns="http://www.w3.org/2000/svg"><rect width="100%" height="100%" rx="4" fill="${GREY}" fill-opacity=".16"/>` +
    `<svg x="25%" y="25%" width="50%" height="50%" viewBox="0 0 24 24" fill="none" stroke="${GREY}" stroke-width="1.5" stroke-linecap="round" stroke-linejoin="round">` +
    `<rect x="3" y="5" width="18" height="14" rx="2"/><path d="M3 16l5-5 7 8M13 15l3-3 5 5"/><circle cx="15.5" cy="9" r="1"/></svg></svg>`,
)}`;

/** For each picture that shows the placeholder, the address that could not be loaded. */
const addresses = new WeakMap<HTMLImageElement, string>();

/**
 * Shows a placeholder wherever a picture cannot be loaded, also in texts with markup. The error of a picture does not
 * rise, but it passes here on its way down: a component that knows a better picture hears of it next, and shows that.
 */
export function replaceMissingPictures(document: Document): void {
  for (const picture of document.images) {
    if (picture.complete && picture.src && !picture.naturalWidth) replace(picture);
  }
  const hear = ({ target }: Event) => target instanceof HTMLImageElement && replace(target);
  document.addEventListener('error', hear, { capture: true });
}

/** Where a placeholder still stands, the picture is asked for once more. */
export function askForMissingPictures(document: Document): void {
  for (const picture of document.images) {
    const address = picture.src === PLACEHOLDER && addresses.get(picture);
    if (address) picture.src = address;
  }
}

function replace(picture: HTMLImageElement): void {
  if (picture.src === PLACEHOLDER) return;
  addresses.set(picture, picture.src);
  picture.src = PLACEHOLDER;
}
