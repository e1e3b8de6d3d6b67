/*
 * Describes the small things that fly, fall or beat around the figure as Lottie layers, set at
 * fixed frames of one long timeline. `flying` builds the common case of growing, moving and
 * fading, and `series` repeats a layer with shifted starts and places. Layers hang on a parent
 * called `place`, `face` or `body`, which `animation` looks up by name, so the animation they go
 * into must have layers of those names. Moving a scene on the timeline means moving the start
 * frames here too.
 */
import { type Layer, type Point, ease, ellipse, fill, group, path, rectangle, stroke } from '../lottie.ts';

/**
 * Drawn around (0, 0), as are the drop and the spark, because scaling works from that point: the
 * shape grows from its middle.
 */
const heart =
  'M0 60C-34 30 -62 8 -62 -22C-62 -46 -44 -58 -27 -58C-14 -58 -5 -50 0 -40C5 -50 14 -58 27 -58C44 -58 62 -46 62 -22C62 8 34 30 0 60Z';
const drop = 'M0 -46C20 -14 32 2 32 20C32 38 18 50 0 50C-18 50 -32 38 -32 20C-32 2 -20 -14 0 -46Z';
const spark = 'M0 -60C6 -16 16 -6 60 0C16 6 6 16 0 60C-6 16 -16 6 -60 0C-16 -6 -6 -16 0 -60Z';

/**
 * `start` and `length` count frames, `from` and `to` are in the parent's coordinates, `size` is in
 * per cent and `turn` in degrees to either side.
 */
interface Flight {
  readonly shapes: readonly unknown[];
  readonly start: number;
  readonly length: number;
  readonly from: Point;
  readonly to: Point;
  readonly size?: number;
  readonly turn?: number;
  readonly parent?: string;
}

/** Something small, such as a heart, that appears, flies and fades. */
function flying({ shapes, start, length, from, to, size = 100, turn = 0, parent = 'place' }: Flight): Layer {
  // Growing takes the first 12 frames and fading the last 16, so a flight needs at least 28 frames
  // to be seen at full size and strength. The shortest one here has 36.
  const end = start + length;
  return {
    parent,
    frames: [start, end],
    position: [
      [start, from, ease.out],
      [end, to],
    ],
    scale: [
      [start, [0, 0], ease.out],
      [start + 12, [size, size]],
    ],
    rotation: turn
      ? [
          [start, -turn],
          [start + length / 2, turn],
          [end, -turn],
        ]
      : 0,
    opacity: [
      [end - 16, 100, ease.linear],
      [end, 0],
    ],
    shapes: [group(shapes)],
  };
}

const series = (count: number, make: (index: number) => Layer) =>
  Array.from({ length: count }, (_, index) => make(index));

const note = [
  ellipse([-22, 44], [46, 36]),
  path('M-4 44V-50C14 -34 34 -34 38 -10C28 -20 12 -22 6 -18V44Z'),
  fill('#5b6fd8'),
];

/**
 * Starts lie 42 frames apart and a flight lasts 84, so two notes are in the air at a time between
 * the first and the last.
 */
const tunes = series(4, (index) =>
  flying({
    shapes: note,
    start: 1728 + index * 42,
    length: 84,
    from: [330, 60],
    to: [540 + (index % 2) * 90, -300 - (index % 2) * 120],
    size: 130,
    turn: 14,
  }),
);

/**
 * The first tear hangs on the face and moves with it; the others keep to `place`.
 */
const tears: Layer[] = [
  flying({
    shapes: [path(drop), fill('#3f9bf0')],
    start: 2040,
    length: 66,
    from: [-152, 104],
    to: [-176, 300],
    size: 100,
    parent: 'face',
  }),
  ...series(8, (index) => {
    // Even drops go left and odd ones right, mirrored by the sign.
    const side = index % 2 ? 1 : -1;
    return flying({
      shapes: [path(drop), fill('#3f9bf0')],
      start: 3344 + index * 12,
      length: 36,
      from: [side * 250, -10],
      to: [side * 560, 120],
      size: 110,
    });
  }),
  {
    ...flying({
      shapes: [path(drop), fill('#3f9bf0')],
      start: 3500,
      length: 120,
      from: [330, -190],
      to: [348, -40],
      size: 110,
    }),
  },
];

/**
 * The places of the six sparks come from lists read by index, so raising the count needs new
 * entries in both lists.
 */
const twinkles: Layer[] = [
  flying({
    shapes: [path(spark), fill('#ffc83d')],
    start: 2198,
    length: 46,
    from: [300, -110],
    to: [360, -190],
    size: 130,
  }),
  ...series(6, (index) =>
    flying({
      shapes: [path(spark), fill('#ffc83d')],
      start: 4850 + index * 28,
      length: 56,
      from: [
        [-460, -250],
        [430, -310],
        [-330, -470],
        [520, -90],
        [300, -500],
        [-560, -60],
      ][index] as [number, number],
      to: [
        [-480, -280],
        [450, -340],
        [-340, -500],
        [550, -110],
        [320, -530],
        [-590, -80],
      ][index] as [number, number],
      size: 110 + (index % 2) * 50,
    }),
  ),
];

/**
 * Halving the index makes pairs: puffs 0 and 1 start together at 2966, left and right, and puffs 2
 * and 3 at 3010.
 */
const steam = series(8, (index) => {
  const side = index % 2 ? 1 : -1;
  return flying({
    shapes: [ellipse([0, 0], [110, 90]), ellipse([50, -26], [80, 70]), fill('#c9d3e3')],
    start: 2966 + Math.floor(index / 2) * 44,
    length: 54,
    from: [side * 380, -180],
    to: [side * 590, -380],
    size: 120,
  });
});

/**
 * A drop starts every 9 frames and falls for 32. Multiplying by 3 modulo 7 visits the columns in
 * the order 0, 3, 6, 2, 5, 1, 4, so neighbours in time fall apart from each other. The columns are
 * 112 apart, from -330 to 342.
 */
const rain = series(
  21,
  (index) =>
    ({
      parent: 'place',
      frames: [4362 + index * 9, 4362 + index * 9 + 32] as const,
      position: [
        [4362 + index * 9, [-330 + ((index * 3) % 7) * 112, 300], ease.in],
        [4362 + index * 9 + 32, [-345 + ((index * 3) % 7) * 112, 620]],
      ],
      shapes: [group([path('M0 0V56'), stroke('#5aa5ee', 20)])],
    }) satisfies Layer,
);

/**
 * Two large hearts sit on the face at -150 and 150 and beat between 140 and 165 per cent every 24
 * frames, the last beat peaking at 4798 before they shrink away by 4821. The `series` inside
 * serves only to count to eight; its empty layers are dropped. The small hearts rise on
 * alternating sides, in three distances and sizes.
 */
const hearts: Layer[] = [
  ...([-150, 150] as const).map((x): Layer => ({
    parent: 'face',
    frames: [4594, 4822],
    position: [x, 0],
    scale: [
      [4594, [0, 0], ease.out],
      [4606, [165, 165]],
      ...series(8, () => ({ shapes: [] })).flatMap((_, index): [number, Point][] => [
        [4618 + index * 24, [140, 140]],
        [4630 + index * 24, [165, 165]],
      ]),
      [4821, [0, 0]],
    ],
    shapes: [group([path(heart), fill('#e8294c')])],
  })),
  ...series(8, (index) =>
    flying({
      shapes: [path(heart), fill(index % 2 ? '#ff7f97' : '#e8294c')],
      start: 4606 + index * 20,
      length: 72,
      from: [(index % 2 ? 1 : -1) * (180 + (index % 3) * 90), -260],
      to: [(index % 2 ? 1 : -1) * (260 + (index % 3) * 130), -640],
      size: 90 + (index % 3) * 25,
      turn: 12,
    }),
  ),
];

/** A hat for the birthday, for skins that have none. */
export const partyHat: Layer = {
  parent: 'body',
  frames: [5078, 5310],
  position: [
    [5078, [-60, -1000], ease.in],
    [5092, [-70, -430]],
  ],
  rotation: [
    [5078, -40],
    [5092, -10],
  ],
  opacity: [
    [5292, 100],
    [5309, 0],
  ],
  shapes: [
    group([ellipse([0, -262], [92, 92]), fill('#ffc83d')]),
    group([path('M-52 -146L52 -86M-86 -62L86 32'), stroke('#ffffff', 30)]),
    group([path('M0 -250L130 40C60 74 -60 74 -130 40Z'), fill('#e8294c')]),
  ],
};

/**
 * Eighteen pieces fall in six waves of three, 22 frames apart. As 5 and 18 share no divisor,
 * `(index * 5) % 18` gives every piece a column of its own, from -620 to 621, while neighbours in
 * the list land far apart: piece 1 starts at -255.
 */
const confetti = series(18, (index) => {
  const start = 5090 + (index % 6) * 22;
  const x = -620 + ((index * 5) % 18) * 73;
  return {
    parent: 'place',
    frames: [start, start + 100] as const,
    position: [
      [start, [x, -760], ease.linear],
      [start + 100, [x + (index % 2 ? 70 : -70), 420]],
    ],
    rotation: [
      [start, 0, ease.linear],
      [start + 100, index % 2 ? 400 : -400],
    ],
    opacity: [
      [start + 80, 100],
      [start + 100, 0],
    ],
    shapes: [
      group([rectangle([0, 0], [44, 24], 6), fill(['#e8294c', '#ffc83d', '#3f9bf0', '#4fc27f'][index % 4])]),
    ],
  } satisfies Layer;
});

/** Things that appear around Nubo in some scenes. The first one is on top. */
export const extras: readonly Layer[] = [...tears, ...tunes, ...twinkles, ...steam, ...hearts, ...confetti];
/**
 * Kept out of `extras` because the order of layers decides what covers what.
 */
export const behind: readonly Layer[] = rain;
