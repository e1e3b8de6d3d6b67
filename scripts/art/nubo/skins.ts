/*
 * Draws Nubo's clothes as layers and sorts them into skins. `onBody` and `onFace` decide what a
 * piece moves with, while its slot in a skin decides what it covers: `front` lies over the face,
 * `clothes` between face and body, `back` behind the body. index.ts turns each key of `skins` into
 * a file name; it makes number 4 separately from the first skin.
 */
import { type Layer, ellipse, fill, gradient, group, path, rectangle, stroke } from '../lottie.ts';
import type { Skin } from './nubo.ts';

export const sky = ['#e3f3ff', '#abd8ff', '#69adf1'];
/**
 * `how` is spread last, so it can place and turn a piece that is drawn around its own zero point.
 * Without it, the shapes use the body's coordinates, from -450 at the top to 310 at the bottom.
 */
const onBody = (shapes: readonly unknown[], how: Partial<Layer> = {}): Layer => ({
  parent: 'body',
  shapes,
  ...how,
});
/**
 * Follows every glance as well as the body, which keeps glasses and moustache in line with eyes
 * and mouth.
 */
const onFace = (shapes: readonly unknown[]): Layer => ({ parent: 'face', shapes });

const white = gradient(['#ffffff', '#c9d8ec'], -60, 60);

/** A half circle above the zero line. */
const arch = (radius: number) => {
  // With handles of 0.552 times the radius, a cubic curve comes very close to a quarter circle;
  // for 660 that is about 364.
  const pull = radius * 0.552;
  return `M${-radius} 0C${-radius} ${-pull} ${-pull} ${-radius} 0 ${-radius}C${pull} ${-radius} ${radius} ${-pull} ${radius} 0`;
};
/**
 * The radii shrink by 54, from 660 to 444, while the lines are 56 wide, so neighbours overlap by 2
 * and no gap shows.
 */
const rainbow = ['#ff6b81', '#ffa94d', '#ffd84d', '#63d29a', '#5aa5ee'].map((color, index) =>
  group([path(arch(660 - index * 54)), stroke(color, 56)], { position: [10, 190] }),
);

const santaHat = onBody(
  [
    group([ellipse([0, 0], [136, 136]), gradient(['#ffffff', '#b9cbe4'], -68, 68)], { position: [222, -76] }),
    group([rectangle([0, 0], [440, 104], 52), white]),
    group([
      path(
        'M-188 0C-170 -150 -90 -260 40 -268C150 -274 214 -190 222 -84C170 -130 140 -130 150 -90C170 -50 184 -30 188 0Z',
      ),
      fill('#d3163c'),
    ]),
  ],
  { position: [-76, -396], rotation: -12 },
);

const forelock = onBody([
  group([
    path(
      'M-110 -430C-70 -560 120 -590 220 -480C300 -390 290 -260 330 -190C230 -220 210 -330 160 -390C110 -450 30 -450 -10 -400Z',
    ),
    fill('#4a3527'),
  ]),
]);
/**
 * Worn under `clothes`, so it moves with the face but leaves the mouth visible on top.
 */
const moustache = onFace([
  group([
    path(
      'M0 84C44 62 104 76 126 116C144 152 158 188 200 212C154 226 112 204 94 164C80 128 48 108 0 112C-48 108 -80 128 -94 164C-112 204 -154 226 -200 212C-158 188 -144 152 -126 116C-104 76 -44 62 0 84Z',
    ),
    fill('#4a3527'),
  ]),
]);
/**
 * At a height of 190 the body's left edge is near -503, so the ring sits right on it.
 */
const earring = onBody([group([ellipse([-500, 190], [70, 70]), stroke('#ffc83d', 20)])]);

const witchHat = onBody(
  [
    group([rectangle([0, -52], [270, 52], 8), fill('#ff9f2e')]),
    group([rectangle([0, -52], [64, 60], 10), stroke('#ffe08a', 14)]),
    group([
      path(
        'M-140 -20C-100 -150 -70 -270 20 -350C70 -380 130 -350 170 -300C120 -310 90 -290 96 -250C110 -160 130 -90 140 -20Z',
      ),
      fill('#4b3577'),
    ]),
    group([ellipse([0, 0], [560, 110]), fill('#3b2962')]),
  ],
  { position: [-66, -396], rotation: -8 },
);

/**
 * The cord comes first to lie over the board. At x 190 the board's edge is near -34, so the cord
 * crosses it before dropping to 90.
 */
const scholarCap = onBody(
  [
    group([path('M0 -70L190 -20V90'), stroke('#ffc83d', 16)]),
    group([ellipse([190, 110], [34, 60]), fill('#ffc83d')]),
    group([path('M0 -160L290 -66L0 28L-290 -66Z'), fill('#2d3a66')]),
    group([path('M-160 -60H160V40C80 84 -80 84 -160 40Z'), fill('#222c50')]),
  ],
  { position: [-66, -410], rotation: -8 },
);
const glasses = onFace([
  group([
    ellipse([-150, 0], [226, 226]),
    ellipse([150, 0], [226, 226]),
    path('M-38 -10C-16 -26 16 -26 38 -10'),
    stroke('#d3163c', 18),
  ]),
]);

/** A flower of the wreath: petals around a yolk. */
const flower = (x: number, y: number, size: number, petals: string) =>
  group(
    [
      group([ellipse([0, 0], [44, 44]), fill('#e8772e')]),
      group([
        ...[0, 1, 2, 3, 4].map((index) => {
          // Steps of 72 degrees; the quarter turn taken off puts the first petal straight up, at
          // [0, -42].
          const angle = (index * 2 * Math.PI) / 5 - Math.PI / 2;
          return ellipse([Math.cos(angle) * 42, Math.sin(angle) * 42], [66, 66]);
        }),
        fill(petals),
      ]),
    ],
    { position: [x, y], scale: [size, size] },
  );
/**
 * The middle flower is the largest and comes first, so it overlaps its neighbours; the stem comes
 * last and lies under them all.
 */
const wreath = onBody([
  flower(-70, -352, 160, '#e8294c'),
  flower(-222, -318, 130, '#ffd84d'),
  flower(82, -326, 130, '#4a8fe8'),
  flower(-340, -232, 120, '#ff8fa3'),
  flower(206, -262, 120, '#ffd84d'),
  group([path('M-370 -190C-290 -400 140 -440 250 -210'), stroke('#3f9d5d', 50)]),
]);
/**
 * Each ribbon shifts by 26, its own line width, so they hang side by side.
 */
const ribbons = onBody(
  ['#4a8fe8', '#ffd84d', '#e8294c'].map((color, index) =>
    group([path('M0 0C70 40 120 110 130 220'), stroke(color, 26)], {
      position: [226 + index * 26, -216 - index * 8],
    }),
  ),
);

/**
 * Ten centres from -412 to 434. The shirt puts a dot 47, half a step, before each one but the
 * first, so the nine dots fall between the diamonds.
 */
const stitches = Array.from({ length: 10 }, (_, index) => index * 94 - 412);
const shirt = onBody([
  group([...stitches.map((x) => path(`M${x} 226L${x + 30} 258L${x} 290L${x - 30} 258Z`)), fill('#d3163c')]),
  group([...stitches.slice(1).map((x) => ellipse([x - 47, 258], [20, 20])), fill('#1b1b22')]),
  group([path('M-488 206H508'), stroke('#d3163c', 14)]),
  group([
    path('M-495 206H512C486 270 420 310 345 310H-310C-390 310 -460 270 -495 206Z'),
    gradient(['#ffffff', '#ccdaed'], 206, 310),
  ]),
]);

/** Nubo's clothes, by the number of his animation file. */
export const skins = {
  1: { colors: sky },
  2: { colors: sky, back: [onBody(rainbow)] },
  3: { colors: sky, front: [santaHat] },
  5: { colors: sky, front: [forelock, earring], clothes: [moustache] },
  6: { colors: ['#f6f0ff', '#d3bdfa', '#9f80e4'], front: [witchHat] },
  7: { colors: sky, front: [scholarCap, glasses] },
  8: { colors: sky, front: [wreath], clothes: [ribbons] },
  9: { colors: sky, clothes: [shirt] },
} satisfies Record<number, Skin>;
