/*
 * Builds the films of the first launch: four that play on a drawn phone, and a square preview of
 * the mascot. Small builders make bars, cards, rows and rings, and film puts them on one canvas
 * with one length. The lists run from front to back: the frame of the phone comes first and its
 * filled ground last, with the content between them. Parts that move go back to their first state
 * or fade out near the end, so that the loop can start again without a jump.
 */
import {
  type Layer,
  type Moment,
  type Point,
  animation,
  ease,
  ellipse,
  fill,
  group,
  path,
  rectangle,
  stroke,
  trim,
} from '../lottie.ts';
import { portrait } from '../nubo/nubo.ts';
import { sky } from '../nubo/skins.ts';
import { palette } from '../palette.ts';
import { burst } from './pieces.ts';

/**
 * Exits are counted back from this length: a visit with the default end starts to fade at 226 and
 * is gone at 238.
 */
const length = 240;
const colors = palette.light;
const red = colors.accent;
const quiet = colors['surface-muted'];

/**
 * Here x is the left edge but y the middle: bar(-112, -18, 70, 10) reaches from -112 to -42 and
 * from -23 to -13. A radius of half the height makes the ends round.
 */
const bar = (x: number, y: number, width: number, height: number, color = quiet) =>
  group([rectangle([x + width / 2, y], [width, height], height / 2), fill(color)]);
const card = (center: Point, size: Point, color = colors.surface) =>
  group([rectangle(center, size, 14), fill(color)]);

/** Lets a layer bounce in, stay, and leave before the loop starts again. */
const visit = (start: number, end = length - 14): Pick<Layer, 'scale' | 'opacity'> => ({
  scale: [
    [start, [60, 60], ease.out],
    [start + 14, [106, 106]],
    [start + 22, [100, 100]],
  ],
  opacity: [
    [start, 0],
    [start + 8, 100],
    [end, 100],
    [end + 12, 0],
  ],
});

/**
 * The frame is just a stroke, so the content shows through it. Its rectangle must match the one in
 * ground.
 */
const phone: Layer = {
  position: [180, 340],
  shapes: [
    group([rectangle([0, -300], [84, 16], 8), fill(colors.text)]),
    group([rectangle([0, 0], [300, 640], 44), stroke(colors.text, 8)]),
  ],
};
const ground = (color = colors.ground): Layer => ({
  position: [180, 340],
  shapes: [group([rectangle([0, 0], [300, 640], 44), fill(color)])],
});

/**
 * The red card comes last because it lies behind the bars and the button.
 */
const balance: Layer = {
  position: [180, 140],
  shapes: [
    bar(-112, -18, 70, 10, '#f59aac'),
    bar(-112, 14, 120, 22, '#ffffff'),
    group([rectangle([84, 8], [56, 34], 10), fill('#ffffff')]),
    group([path('M84 0V16M76 8H92'), stroke(red, 5)]),
    card([0, 0], [260, 100], red),
  ],
};

/** A ring that shows how much of an allowance is left. */
const counter = (x: number, color: string, share: number, start: number): Layer => ({
  position: [x, 258],
  shapes: [
    group(
      [
        ellipse([0, 0], [50, 50]),
        trim(0, [
          [start, 2, ease.out],
          [start + 44, share],
          [length - 30, share],
          [length - 1, 2],
        ]),
        stroke(color, 8),
      ],
      { position: [0, -12], rotation: -90 },
    ),
    group([ellipse([0, -12], [50, 50]), stroke(quiet, 8)]),
    bar(-20, 34, 40, 8),
    card([0, 0], [78, 100]),
  ],
});
/**
 * Starts are 10 frames apart, so the rings fill in turn. The first grows from 2 to 74 percent
 * between frames 8 and 52, holds until 210 and is back at 2 on frame 239.
 */
const counters = [
  counter(89, '#e8294c', 74, 8),
  counter(180, '#4a8fe8', 46, 18),
  counter(271, '#3fae72', 88, 28),
];

/**
 * Rows are 70 apart and 60 high, which leaves gaps of 10: rows(356, 3) puts them at 356, 426 and
 * 496.
 */
const rows = (from: number, count: number): Layer[] =>
  Array.from({ length: count }, (_, index) => ({
    position: [180, from + index * 70],
    shapes: [
      group([ellipse([-100, 0], [32, 32]), fill(['#ffd9e0', '#d9e8ff', '#d6f3e2'][index % 3])]),
      bar(-72, -7, 110, 9),
      bar(-72, 11, 70, 7),
      card([0, 0], [260, 60]),
    ],
  }));

/**
 * The wide gap between -52 and 52 leaves room for the mascot in the middle of the panel.
 */
const places = [-104, -52, 52, 104];
/**
 * Without chosen, no index matches and all the icons stay grey.
 */
const panel = (chosen?: number): Layer => ({
  position: [180, 610],
  shapes: [
    ...places.map((x, index) =>
      group([rectangle([x, 0], [22, 22], 7), stroke(index === chosen ? red : '#a9a9b8', 4)]),
    ),
    group([rectangle([0, 0], [272, 64], 20), fill(colors.surface)]),
  ],
});
const small = (size: number): Pick<Layer, 'scale'> => ({ scale: [size, size] });
const nubo = (position: Point, size: number): Layer => ({ position, ...small(size), shapes: portrait(sky) });

/**
 * A tap: a disc that grows from 20 to 130 percent while it fades, within 30 frames. It comes as a
 * list so that films can spread it in.
 */
const finger = (at: number, point: Point): Layer[] => [
  {
    position: point,
    frames: [at, at + 30],
    scale: [
      [at, [20, 20], ease.out],
      [at + 30, [130, 130]],
    ],
    opacity: [
      [at, 60],
      [at + 30, 0],
    ],
    shapes: [group([ellipse([0, 0], [60, 60]), fill(red)])],
  },
];

const film = (layers: readonly Layer[]) => animation({ size: [360, 680], length, layers });

const cards = film([phone, ...counters, balance, ...rows(356, 3), nubo([180, 604], 6), panel(), ground()]);

/**
 * Three columns and two rows: index 4 lands in the middle of the second row, at [180, 488]. The
 * tiles pop in 5 frames apart, from 70 on, when the sheet is almost up, and fade from 210, before
 * it sinks at 218.
 */
const tiles: Layer[] = Array.from({ length: 6 }, (_, index) => ({
  position: [180 + ((index % 3) - 1) * 84, 404 + Math.floor(index / 3) * 84],
  ...visit(70 + index * 5, length - 30),
  shapes: [
    group([ellipse([0, -10], [26, 26]), fill(['#ff9fb0', '#9cc4fb', '#96dcb4'][index % 3])]),
    bar(-18, 18, 36, 7),
    card([0, 0], [74, 74], colors.ground),
  ],
}));
/**
 * The sheet waits at the foot of the phone and rises behind the panel, which is listed before it
 * in the film.
 */
const sheetMoves: Moment[] = [
  [52, [180, 760], ease.out],
  [72, [180, 450]],
  [length - 22, [180, 450], ease.in],
  [length - 4, [180, 760]],
];
/**
 * The finger taps at x 232, which is the panel's 180 plus 52, the place of the chosen icon. Change
 * both together.
 */
const navigation = film([
  phone,
  ...finger(36, [232, 610]),
  nubo([180, 604], 6),
  panel(2),
  ...tiles,
  { position: sheetMoves, shapes: [card([0, 0], [286, 220])] },
  ...counters,
  balance,
  ...rows(356, 3),
  ground(),
]);

/**
 * Text keeps 16 from each side: a width of 150 gives a first line from -59 to 59. The second line
 * is width - 70 long, so the width must stay above 70.
 */
const bubble = (y: number, isMine: boolean, start: number, width: number): Layer => ({
  position: [isMine ? 230 : 130, y],
  ...visit(start, length - 26),
  shapes: [
    bar(-width / 2 + 16, -8, width - 32, 9, isMine ? '#f59aac' : quiet),
    bar(-width / 2 + 16, 10, width - 70, 9, isMine ? '#f59aac' : quiet),
    group([rectangle([0, 0], [width, 54], 20), fill(isMine ? red : colors.surface)]),
  ],
});
/**
 * The tap at 24 lands on the mascot, which shrinks a little, grows to twice its size and is back
 * at 6 percent on frame 232, ready for the loop. The bubbles start at 66, 104 and 146, from the
 * right, the left and the right.
 */
const assistant = film([
  phone,
  ...finger(24, [180, 604]),
  {
    position: [180, 600],
    scale: [
      [24, [6, 6]],
      [32, [5, 5], ease.out],
      [48, [13, 13]],
      [56, [12, 12]],
      [length - 24, [12, 12]],
      [length - 8, [6, 6]],
    ],
    rotation: [
      [70, 0],
      [82, 8],
      [98, -8],
      [112, 0],
      [150, 0],
      [162, -8],
      [176, 8],
      [188, 0],
    ],
    shapes: portrait(sky),
  },
  bubble(330, true, 66, 150),
  bubble(402, false, 104, 170),
  bubble(474, true, 146, 130),
  panel(),
  ...rows(146, 2),
  ground(),
]);

/**
 * Starts at 132, after the warning sign, which fades from 118, has gone at 130.
 */
const check: Layer = {
  position: [180, 236],
  ...visit(132),
  shapes: [
    group([path('M-16 2L-5 13L17 -11'), stroke('#ffffff', 7)]),
    group([ellipse([0, 0], [64, 64]), fill('#3fae72')]),
  ],
};
/**
 * The red header lies over a grey one of the same shape. It fades in from 20 to 36 and out from
 * 118 to 136, so the header turns grey again as the tick arrives.
 */
const troubles = film([
  phone,
  check,
  {
    position: [180, 236],
    ...visit(38, 118),
    shapes: [
      group([path('M0 -14V4'), stroke(red, 8)]),
      group([ellipse([0, 17], [9, 9]), fill(red)]),
      group([ellipse([0, 0], [64, 64]), fill('#ffffff')]),
    ],
  },
  { position: [180, 146], shapes: [bar(-90, 0, 180, 14, '#ffffff'), bar(-60, 26, 120, 10, '#ffffff')] },
  ...rows(356, 3),
  nubo([180, 604], 6),
  panel(),
  {
    position: [180, 180],
    opacity: [
      [20, 0],
      [36, 100],
      [118, 100],
      [136, 0],
    ],
    shapes: [
      group([
        path('M-146 -120C-146 -150 -130 -156 -106 -156H106C130 -156 146 -150 146 -120V130H-146Z'),
        fill(red),
      ]),
    ],
  },
  {
    position: [180, 180],
    shapes: [
      group([
        path('M-146 -120C-146 -150 -130 -156 -106 -156H106C130 -156 146 -150 146 -120V130H-146Z'),
        fill('#8d8d9c'),
      ]),
    ],
  },
  ground(),
]);

/**
 * Uses its own canvas and length. Width and height are scaled apart, [21, 23] and then [23, 22],
 * so that the mascot wobbles before it settles at 22.
 */
const preview = animation({
  size: [360, 360],
  length: 160,
  layers: [
    ...burst({
      from: [180, 200],
      start: 26,
      length: 120,
      count: 30,
      reach: 190,
      fall: 170,
      size: 13,
      seed: 41,
      spread: 100,
    }),
    {
      position: [180, 210],
      scale: [
        [0, [0, 0], ease.out],
        [22, [25, 25]],
        [32, [21, 23]],
        [42, [23, 22]],
        [52, [22, 22]],
      ],
      rotation: [
        [56, 0],
        [68, 8],
        [84, -8],
        [98, 0],
      ],
      shapes: portrait(sky),
    },
  ],
});

/** What the first launch shows; the pictures need no words, so both languages share them. */
export const onBoarding = {
  'jsons/on-boarding/preview.json': preview,
  'jsons/on-boarding/cards.json': cards,
  'jsons/on-boarding/navigation.json': navigation,
  'jsons/on-boarding/nubo.json': assistant,
  'jsons/on-boarding/troubles.json': troubles,
};
