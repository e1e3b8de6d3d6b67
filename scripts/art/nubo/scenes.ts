/*
 * Describes what Nubo does over the whole animation, as scenes made of moves. A scene's `frames`
 * count from the start of the animation, but its moves count from the start of the scene;
 * `momentsOf` adds the two. The helpers return plain lists of moves, which the scenes spread among
 * their own. Moves of different parts may overlap, while those of the same part must be listed in
 * order of time, because each one starts from the value that the one before it left.
 */
import { type Point, ease } from '../lottie.ts';
import type { Move, Pose, Scene } from './pose.ts';

/**
 * Seven per cent of an eye 184 high leaves a line of about 13 pixels, and the extra width makes
 * the lid look pressed together.
 */
const shut: Point = [112, 7];
const open: Point = [100, 100];

/**
 * Closes in 5 frames, stays shut for 2 and opens in 8, so it needs 15 frames in which nothing else
 * moves the eyes. It ends at the normal size, whatever the size was before; the surprised scene
 * with widened eyes therefore writes its own blink, which opens to 112.
 */
const blink = (at: number): Move[] => [
  [at, at + 5, { left: shut, right: shut }, ease.in],
  [at + 7, at + 15, { left: open, right: open }, ease.out],
];

/** Takes one pose after the other, each for this many frames. */
function through(start: number, frames: number, poses: readonly Partial<Pose>[]): Move[] {
  // Each pose starts on the frame where the last one ends: with a start of 10 and 34 frames, the
  // first two run from 10 to 44 and from 44 to 78. `momentsOf` merges the moments on such a shared
  // frame. No easing is given, so the smooth default applies.
  return poses.map((pose, index) => [start + index * frames, start + (index + 1) * frames, pose]);
}

/**
 * Crouches, rises, lands and settles within 42 frames. The height is positive and turned to minus
 * here, because y grows downwards. Easing out on the way up and in on the way down makes him slow
 * at the top, as a thrown thing is. A hop at 16 is highest at 35, lands at 47 and is over at 58,
 * which leaves room for the next one at 74.
 */
const hop = (start: number, height: number): Move[] => [
  [start, start + 7, { squash: [106, 92] }],
  [start + 7, start + 19, { squash: [96, 106], at: [0, -height] }, ease.out],
  [start + 19, start + 31, { squash: [105, 94], at: [0, 0] }, ease.in],
  [start + 31, start + 42, { squash: [100, 100] }],
];

/** Shakes with laughter. */
const giggle = (start: number, times: number, height = 22): Move[] =>
  Array.from({ length: times }, (_, index): Move[] => {
    // A shake takes 18 frames, so four from 78 on end at 78 + 72 = 150. In a scene of 190 frames
    // the default rest starts at 164; more shakes than fit before it would collide with the way
    // back to neutral.
    const at = start + index * 18;
    // The last shake leaves him slightly flat, at [103, 96]. The next shake starts from there, and
    // after the final one the rest of the scene brings him back to [100, 100].
    return [
      [at, at + 9, { at: [0, -height], squash: [98, 103] }],
      [at + 9, at + 18, { at: [0, 0], squash: [103, 96] }],
    ];
  }).flat();

/**
 * Setting both eyes is enough: nubo.ts hides the round eyes by the opposite of these values, and
 * the end of a scene returns them to 0.
 */
const arches: Partial<Pose> = { leftArch: 100, rightArch: 100 };
/**
 * Mouth and tongue belong together, since the tongue is a layer of its own. A scene that spreads
 * this and picks another mouth must also set `tongue` to 0 after the spread, or the tongue stays
 * out.
 */
const laughing: Partial<Pose> = { ...arches, mouth: 'laugh', tongue: 100, blush: 90 };

/** Nubo at rest, with glances now and then. He breathes by a CSS animation, which costs a phone far less. */
export const idle: Scene = {
  frames: [350, 1400],
  moves: [
    ...[80, 300, 318, 520, 760, 985].flatMap(blink),
    [150, 172, { face: [44, -6] }],
    [250, 272, { face: [-40, -2] }],
    [350, 372, { face: [0, 0] }],
    [440, 462, { face: [20, -26], tilt: 4 }],
    [560, 584, { face: [0, 0], tilt: 0 }],
    [620, 640, { mouth: 'grin', tilt: -5, blush: 90 }],
    [715, 738, { mouth: 'smile', tilt: 0, blush: 65 }],
    [820, 842, { face: [-34, 12] }],
    [920, 942, { face: [0, 0] }],
  ],
};

/**
 * The scenes follow each other without gaps, each starting on the frame where the last one ends.
 * Those that a shorter file leaves out must come last, because nubo.ts drops scenes by their final
 * frame. Where the lids change shape between frames 5 and 6, the eyes are `shut` until frame 7, so
 * the jump is hardly seen. Shaking is timed to finish before `at` moves again: in the angry scene,
 * 16 poses of 4 frames run from 34 to 98, and the next such move starts at 100.
 */
export const scenes: readonly Scene[] = [
  idle,
  {
    // surprised, then laughing
    frames: [1400, 1590],
    moves: [
      ...hop(0, 70),
      [7, 14, { mouth: 'gasp', left: [116, 116], right: [116, 116], brows: 100, browLift: -34 }, ease.out],
      [70, 78, { ...laughing, brows: 0, browLift: 0, left: open, right: open }],
      ...giggle(78, 4),
    ],
  },
  {
    // surprised
    frames: [1590, 1710],
    moves: [
      ...hop(0, 80),
      [7, 14, { mouth: 'gasp', left: [118, 118], right: [118, 118], brows: 100, browLift: -38 }, ease.out],
      [62, 67, { left: shut, right: shut }],
      [68, 75, { left: [112, 112], right: [112, 112] }],
    ],
  },
  {
    // whistling a tune
    frames: [1710, 1960],
    moves: [
      [0, 18, { mouth: 'whistle', face: [36, -22], brows: 100, browLift: -14 }],
      ...through(10, 34, [{ tilt: 6 }, { tilt: -6 }, { tilt: 6 }, { tilt: -6 }, { tilt: 5 }, { tilt: 0 }]),
      ...blink(96),
      ...blink(180),
    ],
  },
  {
    // sad: the first 70 frames bring the sadness, the others a tear
    frames: [1960, 2190],
    moves: [
      [0, 14, { left: shut, right: shut }],
      [14, 30, { left: open, right: open }],
      [12, 16, { lids: 'sorry' }],
      [8, 40, { mouth: 'frown', face: [0, 26], squash: [103, 94], brows: 100, frown: -16, blush: 35 }],
      [84, 104, { face: [-18, 34], tilt: -4 }],
      [150, 174, { face: [0, 20], tilt: 0 }],
    ],
    rest: 30,
  },
  {
    // a wink
    frames: [2190, 2260],
    moves: [
      [0, 5, { right: shut }, ease.in],
      [5, 6, { rightArch: 100 }],
      [0, 10, { mouth: 'grin', tilt: 7, blush: 90 }, ease.out],
      [44, 45, { rightArch: 0 }],
      [45, 54, { right: open }, ease.out],
    ],
    rest: 20,
  },
  {
    // yes
    frames: [2260, 2430],
    moves: [
      [0, 14, { mouth: 'grin', face: [0, -30] }],
      ...through(
        14,
        14,
        [-1, 1, -1, 1, -1, 0].map((way) => ({
          face: [0, way < 0 ? 44 : way * -26],
          at: [0, way < 0 ? 20 : -8],
        })),
      ),
      [112, 124, { ...arches }],
    ],
  },
  {
    // no
    frames: [2430, 2550],
    moves: [
      [0, 10, { mouth: 'flat', brows: 100, frown: -8, lids: 'half' }],
      ...through(
        4,
        13,
        [-1, 1, -1, 1, -1, 0].map((way) => ({ face: [way * 62, 4], tilt: way * 3 })),
      ),
    ],
  },
  {
    // roaring with laughter
    frames: [2550, 2710],
    moves: [
      [0, 10, { ...laughing, face: [0, -16] }, ease.out],
      ...giggle(6, 7, 46),
      [20, 44, { tilt: -8 }],
      [60, 90, { tilt: 8 }],
    ],
  },
  {
    // couldn't care less
    frames: [2710, 2940],
    moves: [
      [0, 5, { left: shut, right: shut }],
      [5, 6, { lids: 'half' }],
      [7, 18, { left: open, right: open, mouth: 'flat', brows: 100, browLift: 26, blush: 40 }],
      [50, 74, { face: [-52, 6] }],
      [128, 152, { face: [46, 6] }],
      ...blink(100),
    ],
  },
  {
    // angry
    frames: [2940, 3180],
    moves: [
      [
        0,
        18,
        { lids: 'cross', mouth: 'frown', brows: 100, frown: 20, browLift: 22, face: [0, 14], blush: 100 },
      ],
      [0, 20, { squash: [106, 95] }],
      ...through(
        34,
        4,
        Array.from({ length: 16 }, (_, index) => ({ at: [index % 2 ? 9 : -9, 0] })),
      ),
      [100, 116, { at: [0, 0], squash: [98, 104] }],
      ...through(
        128,
        4,
        Array.from({ length: 14 }, (_, index) => ({ at: [index % 2 ? 9 : -9, 0] })),
      ),
      [186, 196, { at: [0, 0] }],
    ],
  },
  { frames: [3180, 3330], moves: [[0, 10, laughing, ease.out], ...giggle(8, 6)] },
  {
    // laughing tears
    frames: [3330, 3475],
    moves: [[0, 10, { ...laughing, face: [0, -10] }, ease.out], ...giggle(6, 6, 34)],
  },
  {
    // laughing it off
    frames: [3475, 3640],
    moves: [
      [0, 12, { ...laughing, mouth: 'grin', tongue: 0 }, ease.out],
      ...giggle(10, 3, 14),
      [70, 92, { tilt: 5, face: [-20, 8] }],
    ],
  },
  {
    // a smirk
    frames: [3640, 3870],
    moves: [
      [0, 5, { left: shut, right: shut }],
      [5, 6, { lids: 'half' }],
      [7, 20, { left: open, right: open, mouth: 'smirk', face: [40, 0], tilt: 5 }],
      [70, 82, { brows: 100, browLift: -20 }],
      [86, 94, { browLift: 8 }],
      [98, 106, { browLift: -20 }],
      [110, 118, { browLift: 8 }],
    ],
  },
  {
    // pleased with himself
    frames: [3870, 4110],
    moves: [
      [0, 14, { ...arches, mouth: 'smirk', face: [24, -26], tilt: -6, squash: [97, 104] }],
      [80, 104, { face: [-30, -26], tilt: 6 }],
      [150, 174, { face: [0, -18], tilt: 0 }],
    ],
  },
  {
    // smiling and blushing
    frames: [4110, 4340],
    moves: [
      [0, 14, { ...arches, mouth: 'grin', blush: 100 }],
      [14, 44, { tilt: 7, face: [-16, 12] }],
      [60, 96, { tilt: -7, face: [16, 12] }],
      [112, 148, { tilt: 6, face: [-12, 10] }],
    ],
    rest: 40,
  },
  {
    // grumpy, with his own rain
    frames: [4340, 4590],
    moves: [
      [
        0,
        18,
        {
          lids: 'cross',
          mouth: 'pout',
          brows: 100,
          frown: 12,
          browLift: 26,
          face: [0, 20],
          squash: [104, 95],
          blush: 30,
        },
      ],
      [80, 100, { face: [-40, 18] }],
      [150, 170, { face: [36, 18] }],
    ],
  },
  {
    // in love
    frames: [4590, 4825],
    moves: [
      [0, 8, { left: [4, 4], right: [4, 4] }, ease.in],
      [0, 12, { mouth: 'grin', blush: 100 }],
      ...through(
        12,
        24,
        [-1, 1, -1, 1, -1, 1, -1, 0].map((way) => ({ tilt: way * 5, at: [0, way < 0 ? -22 : 0] })),
      ),
    ],
    rest: 14,
  },
  {
    // proud
    frames: [4825, 5070],
    moves: [
      [0, 22, { ...arches, face: [0, -34], squash: [95, 108], mouth: 'smile', blush: 90 }, ease.out],
      [110, 130, { mouth: 'grin', tilt: 4 }],
      [170, 194, { tilt: 0 }],
    ],
  },
  {
    // happy birthday
    frames: [5070, 5310],
    moves: [
      ...hop(16, 90),
      [16, 26, { mouth: 'laugh', tongue: 100, ...arches, blush: 95 }],
      ...hop(74, 60),
      ...through(124, 22, [{ tilt: 6 }, { tilt: -6 }, { tilt: 6 }, { tilt: 0 }]),
    ],
  },
];
