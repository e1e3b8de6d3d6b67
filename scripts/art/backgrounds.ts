/** Waves, dark enough for white text. They have few colours, which keeps the file small. */
const waves = (sky: string, far: string, near: string) =>
  '<svg xmlns="http://www.w3.org/2000/svg" width="720" height="320" viewBox="0 0 720 320">' +
  `<path fill="${sky}" d="M0 0h720v320H0z"/>` +
  `<path fill="${far}" d="M0 170c140-90 240 50 390-20S600 20 720 80v240H0z"/>` +
  `<path fill="${near}" d="M0 270c160-80 300 30 440-30s180-70 280-30v110H0z"/></svg>`;

export const backgrounds = {
  'backgrounds/accent.png': waves('#d3163c', '#bd1443', '#a2124b'),
  'backgrounds/pallo.png': waves('#6a3fc0', '#5a33ab', '#492893'),
};
