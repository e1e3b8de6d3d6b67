/** Waves of the brand's colour, dark enough for white text; few flat colours keep the file small. */
const accent =
  '<svg xmlns="http://www.w3.org/2000/svg" width="720" height="320" viewBox="0 0 720 320">' +
  '<path fill="#d3163c" d="M0 0h720v320H0z"/>' +
  '<path fill="#bd1443" d="M0 170c140-90 240 50 390-20S600 20 720 80v240H0z"/>' +
  '<path fill="#a2124b" d="M0 270c160-80 300 30 440-30s180-70 280-30v110H0z"/></svg>';

export const backgrounds = { 'backgrounds/accent.png': accent };
