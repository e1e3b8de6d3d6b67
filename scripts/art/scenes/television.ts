/*
 * Builds one animation: a tilted wall of posters that straightens, grows and fades out. Four rows
 * hang on an empty layer named "wall", which carries the turn and the growth, while each row adds
 * its own sideways drift and fade. Signs and colours are picked by row and column, so the wall is
 * the same on each run.
 */
import { type Layer, type Point, animation, ease, ellipse, fill, group, path, rectangle } from '../lottie.ts';

const size: Point = [360, 680];
const length = 180;
/**
 * Drift, fade and growth all end here; the 45 frames that remain show no posters.
 */
const gone = 135;

const grounds = ['#d3163c', '#2f6fd0', '#f2a91d', '#6a3fc0', '#2e9e68', '#e2612f', '#1f8fa3'];

/** A sign for each programme: a film, mountains, a match, a love story, a night. */
const signs: readonly unknown[][] = [
  [path('M-14 -20L22 0L-14 20Z')],
  [path('M-44 34L-14 -14L4 12L16 -4L44 34Z'), ellipse([24, -28], [18, 18])],
  [ellipse([0, 0], [46, 46])],
  [path('M0 28C-40 2 -36 -26 -16 -26C-5 -26 0 -17 0 -14C0 -17 5 -26 16 -26C36 -26 40 2 0 28Z')],
  [path('M10 -30C-10 -26 -24 -10 -22 10C-18 26 0 34 18 26C4 22 -6 10 -4 -6C-3 -16 2 -24 10 -30Z')],
];

const poster: Point = [116, 158];
const gap = 12;
const perRow = 6;

const row = (index: number): Layer => {
  // Centres four rows on the wall, at -255, -85, 85 and 255.
  const y = (index - 1.5) * (poster[1] + gap);
  // Neighbouring rows drift in opposite directions.
  const way = index % 2 ? 1 : -1;
  return {
    parent: 'wall',
    frames: [0, gone],
    position: [
      [0, [way * -60, y], ease.smooth],
      [gone, [way * 60, y]],
    ],
    opacity: [
      [0, 100],
      [70, 100],
      [gone, 0],
    ],
    shapes: Array.from({ length: perRow }, (_, at) => {
      const x = (at - (perRow - 1) / 2) * (poster[0] + gap);
      // Steps of 2 through seven colours keep neighbours in a row different: row 1, column 2 gives
      // (3 + 4) % 7, the first colour.
      const ground = grounds[(index * 3 + at * 2) % grounds.length];
      return group(
        [
          group([...signs[(index * 2 + at) % signs.length], fill('#ffffff', 90)], { position: [0, -16] }),
          group([rectangle([-12, 50], [64, 8], 4), fill('#ffffff', 70)]),
          group([rectangle([-22, 64], [44, 6], 3), fill('#ffffff', 45)]),
          group([rectangle([0, 0], poster, 14), fill(ground)]),
        ],
        { position: [x, 0] },
      );
    }),
  };
};

/** The wall of programmes straightens, comes closer and makes room for the page. */
const wall = animation({
  size,
  length,
  layers: [
    ...[0, 1, 2, 3].map(row),
    {
      name: 'wall',
      position: [180, 340],
      rotation: [
        [0, -14],
        [90, 0],
      ],
      scale: [
        [0, [100, 100]],
        [gone, [120, 120]],
      ],
      shapes: [],
    },
  ],
});

export const television = { 'jsons/tarnelloTvAnimation.json': wall };
