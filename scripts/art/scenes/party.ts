/*
 * Builds a burst of confetti and a birthday cake in two parts: the candles are blown out, then the
 * cake hops and shrinks away among confetti. An empty layer named "cake" gives the place, and the
 * parts name it as parent, so their coordinates count from it. In the first part, breath, flames
 * and smoke take their times from one shared frame, blow. The second part reuses the shapes of the
 * cake, without flames.
 */
import {
  type Layer,
  type Moment,
  animation,
  ease,
  ellipse,
  fill,
  group,
  path,
  rectangle,
  stroke,
} from '../lottie.ts';
import { burst } from './pieces.ts';

const size = [400, 400] as const;

/**
 * Two throws from the lower corners; different seeds keep them from being copies of each other.
 */
const confetti = animation({
  size,
  length: 150,
  layers: [
    ...burst({
      from: [60, 400],
      start: 0,
      length: 140,
      count: 26,
      reach: 400,
      fall: 300,
      size: 20,
      seed: 11,
      spread: 34,
    }),
    ...burst({
      from: [340, 400],
      start: 8,
      length: 140,
      count: 26,
      reach: 400,
      fall: 300,
      size: 20,
      seed: 23,
      spread: 34,
    }),
  ],
});

/** Cream that runs down over the edge of a layer. */
const cream = (width: number, y: number, waves: number): string => {
  const step = (width * 2) / waves;
  // The drops run from right to left, because the outline comes down the right side just before
  // them. With width 82 and 7 waves, a step is about 23.4, and the last drop ends at -82.
  const drops = Array.from({ length: waves }, (_, index) => {
    const x = width - index * step;
    // Depths alternate between 16 and 28, so the edge looks uneven.
    const depth = 16 + (index % 2) * 12;
    return `C${x} ${y + depth + 10} ${x - step} ${y + depth + 10} ${x - step} ${y + 8}`;
  });
  // Goes up and over the top with rounded corners, down the right side, back along the drops, and
  // closes on the left.
  return `M${-width} ${y - 8}C${-width} ${y - 20} ${-width + 8} ${y - 24} ${-width + 18} ${y - 24}H${width - 18}C${width - 8} ${y - 24} ${width} ${y - 20} ${width} ${y - 8}V${y + 8}${drops.join('')}Z`;
};

const cake = [
  group([path(cream(82, 68, 7)), fill('#fff4f6')]),
  group([rectangle([0, 96], [164, 74], 12), fill('#ff9fb0')]),
  group([path(cream(122, 142, 9)), fill('#fff4f6')]),
  group([rectangle([0, 172], [244, 80], 14), fill('#ffc83d')]),
  group([ellipse([0, 216], [320, 34]), fill('#ffe3e8')]),
];

const candles = [-48, 0, 48];
const candle = (x: number) =>
  group([path('M-6 -8L6 -18M-6 12L6 2M-6 32L6 22'), stroke('#ffffff', 4)], { position: [x, 14] });
/**
 * The middle candle has x 0, which counts as false, and so gets the red.
 */
const candleBody = (x: number) => group([rectangle([x, 20], [14, 58], 5), fill(x ? '#4a8fe8' : '#e8294c')]);

const place = { name: 'cake', position: [200, 150], shapes: [] } satisfies Layer;

/**
 * Flames lean from 4 frames before this to 8 after it; moving it shifts breath, flames and smoke
 * together.
 */
const blow = 62;
/** The flames dance, lean away from the breath, and go out one after another. */
const flames = candles.map((x, index): Layer => {
  // Gives 78, 85 and 92, so the candles go out from left to right.
  const out = blow + 16 + index * 7;
  // Nine keys, 7 frames apart, end at 56. That must stay below out - 6, at least 72, to keep the
  // keyframes in order.
  const dance = Array.from({ length: 9 }, (_, step): Moment => [step * 7, step % 2 ? [92, 110] : [104, 94]]);
  return {
    parent: 'cake',
    frames: [0, out],
    position: [x, -10],
    scale: [...dance, [out - 6, [110, 80]], [out, [10, 10]]],
    rotation: [
      [blow - 4, 0],
      [blow + 8, 48],
      [out, 66],
    ],
    shapes: [
      group(
        [
          path('M0 -24C8 -12 10 -6 10 0C10 8 6 12 0 12C-6 12 -10 8 -10 0C-10 -6 -8 -12 0 -24Z'),
          fill('#fff3c4'),
        ],
        { position: [0, -8] },
      ),
      group(
        [
          path('M0 -46C14 -24 20 -12 20 0C20 14 12 20 0 20C-12 20 -20 14 -20 0C-20 -12 -14 -24 0 -46Z'),
          fill('#ffa62b'),
        ],
        { position: [0, -14] },
      ),
    ],
  };
});

const smoke = candles.map((x, index): Layer => {
  // Smoke starts 2 frames after its own flame has gone. The last one runs from 94 to 150, just the
  // length of the film, so a later blow would cut it off.
  const start = blow + 18 + index * 7;
  return {
    parent: 'cake',
    frames: [start, start + 56],
    position: [
      [start, [x + 6, -20], ease.out],
      [start + 56, [x + 30, -110]],
    ],
    opacity: [
      [start, 70],
      [start + 56, 0],
    ],
    shapes: [group([path('M0 30C-16 14 16 0 0 -16C-12 -28 8 -38 2 -50'), stroke('#ffffff', 7)])],
  };
});

/**
 * Three gusts start at 54, 58 and 62 and come from the left, the side the flames lean away from.
 */
const breath = [0, 1, 2].map((index): Layer => {
  const start = blow - 8 + index * 4;
  return {
    parent: 'cake',
    frames: [start, start + 30],
    position: [
      [start, [-210, -30 + index * 16], ease.out],
      [start + 30, [-20, -34 + index * 16]],
    ],
    opacity: [
      [start, 0],
      [start + 8, 80],
      [start + 30, 0],
    ],
    shapes: [group([path('M-44 0H30C48 0 48 -18 34 -18'), stroke('#ffffff', 6)])],
  };
});

/**
 * Stripes lie over the candles, and the candles over the cream.
 */
const cakeLayer: Layer = {
  parent: 'cake',
  shapes: [...candles.map(candle), ...candles.map(candleBody), ...cake],
};

const blownOut = animation({ size, length: 150, layers: [...breath, ...flames, ...smoke, cakeLayer, place] });

/**
 * The anchor makes the cake squash and shrink towards its plate. At full scale it stands where the
 * first part left it, since 150 + 216 is 366.
 */
const celebrated = animation({
  size,
  length: 170,
  layers: [
    ...burst({
      from: [200, 170],
      start: 12,
      length: 140,
      count: 44,
      reach: 260,
      fall: 250,
      size: 20,
      seed: 5,
      spread: 90,
    }),
    {
      parent: 'cake',
      shapes: cakeLayer.shapes,
    },
    {
      ...place,
      position: [200, 366],
      anchor: [0, 216],
      scale: [
        [0, [100, 100]],
        [10, [108, 88]],
        [18, [95, 108]],
        [26, [102, 98]],
        [34, [100, 100]],
        [146, [100, 100], ease.in],
        [168, [0, 0]],
      ],
    },
  ],
});

export const party = {
  'jsons/confetti.json': confetti,
  'jsons/cake-part-1.json': blownOut,
  'jsons/cake-part-2.json': celebrated,
};
