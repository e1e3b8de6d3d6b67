/*
 * Builds the gift animations: an envelope and a present, each in two sets of colours, and a burst
 * of hearts for a like. The envelope and the present take a Paper, so one drawing serves both
 * colour sets. In each of them an empty named layer carries the movement, and the parts that name
 * it as parent follow. Layers and shapes are listed from front to back, so a heart or ribbon comes
 * before the surface it lies on.
 */
import {
  type Layer,
  type Point,
  animation,
  ease,
  ellipse,
  fill,
  group,
  path,
  rectangle,
  stroke,
} from '../lottie.ts';
import { mix, palette } from '../palette.ts';
import { burst } from './pieces.ts';

const red = palette.light.accent;

/** The colours of an object: red on a light screen, white on a dark one. */
interface Paper {
  /**
   * The large face: the body of the envelope or of the box.
   */
  readonly front: string;
  /**
   * Lines and edges that must stand out from the front: the folds of the envelope, and the strip
   * under the lid.
   */
  readonly shade: string;
  /**
   * The lid of the present, and the lines that trail the envelope.
   */
  readonly light: string;
  /**
   * The heart on the envelope, or the band and bow of the present.
   */
  readonly ribbon: string;
}
/**
 * With satisfies, each entry is checked against Paper while the keys stay known, so papers.red
 * needs no check for undefined.
 */
const papers = {
  red: { front: red, shade: mix(red, '#000000', 0.8), light: mix(red, '#ffffff', 0.82), ribbon: '#ffb3c0' },
  white: { front: '#ffffff', shade: '#c9cad6', light: '#f1f1f6', ribbon: red },
} satisfies Record<string, Paper>;

const size: Point = [256, 256];
/**
 * The envelope's float ends on this frame, back at [128, 128], where it began at frame 34. The
 * present is at rest from frame 32, apart from its confetti.
 */
const length = 120;

/**
 * Drawn around 0, 0, so that scaling a layer keeps the heart in place. It is used from 22 percent,
 * for the small flying hearts, up to 170, for the tapped one.
 */
const heart = 'M0 34C-44 4 -40 -30 -18 -30C-6 -30 0 -20 0 -16C0 -20 6 -30 18 -30C40 -30 44 4 0 34Z';

/** A letter closes and sets off. */
const envelope = ({ front, shade, light, ribbon }: Paper) =>
  animation({
    size,
    length,
    layers: [
      {
        parent: 'letter',
        scale: [
          [20, [0, 0], ease.out],
          [36, [70, 70]],
          [44, [60, 60]],
        ],
        position: [0, 8],
        shapes: [group([path(heart), fill(ribbon)])],
      },
      {
        parent: 'letter',
        shapes: [
          group([path('M-84 -52L-8 12C-3 16 3 16 8 12L84 -52'), stroke(shade, 7)]),
          group([path('M-84 54L-26 6'), path('M84 54L26 6'), stroke(shade, 7)]),
          group([rectangle([0, 0], [176, 118], 14), fill(front)]),
        ],
      },
      {
        name: 'letter',
        position: [
          [0, [128, 190], ease.out],
          [22, [128, 120]],
          [34, [128, 128]],
          [70, [128, 122]],
          [length, [128, 128]],
        ],
        rotation: [
          [0, -14, ease.out],
          [22, 5],
          [34, 0],
        ],
        scale: [
          [0, [40, 40], ease.out],
          [22, [104, 104]],
          [34, [100, 100]],
        ],
        shapes: [],
      },
      ...[0, 1, 2].map((index): Layer => ({
        position: [
          [26 + index * 4, [40, 96 + index * 32], ease.out],
          [54 + index * 4, [14, 96 + index * 32]],
        ],
        opacity: [
          [26 + index * 4, 0],
          [34 + index * 4, 100],
          [48 + index * 4, 100],
          [58 + index * 4, 0],
        ],
        shapes: [group([path('M-12 0H12'), stroke(light, 7)])],
      })),
    ],
  });

/** A present lands, and its bow opens. */
const present = ({ front, shade, light, ribbon }: Paper) =>
  animation({
    size,
    length,
    layers: [
      ...burst({
        from: [128, 90],
        start: 26,
        length: 80,
        count: 20,
        reach: 120,
        fall: 110,
        size: 9,
        seed: 9,
        spread: 80,
      }),
      {
        parent: 'box',
        position: [0, -116],
        scale: [
          [18, [0, 0], ease.out],
          [34, [112, 112]],
          [42, [100, 100]],
        ],
        shapes: [
          group([
            path('M0 0C-10 -34 -36 -44 -46 -30C-54 -16 -34 0 0 0ZM0 0C10 -34 36 -44 46 -30C54 -16 34 0 0 0Z'),
            stroke(ribbon, 9),
          ]),
        ],
      },
      {
        parent: 'box',
        shapes: [
          group([rectangle([0, -58], [22, 116]), fill(ribbon)]),
          group([rectangle([0, -98], [156, 36], 8), fill(light)]),
          group([rectangle([0, -78], [132, 8]), fill(shade)]),
          group([rectangle([0, -42], [132, 84], 10), fill(front)]),
        ],
      },
      {
        name: 'box',
        position: [
          [0, [128, 150], ease.in],
          [12, [128, 222]],
        ],
        scale: [
          [0, [60, 60], ease.in],
          [12, [100, 100]],
          [17, [112, 86]],
          [24, [95, 107]],
          [32, [100, 100]],
        ],
        shapes: [],
      },
    ],
  });

/** Hearts that fly out of the tapped one. */
const like = animation({
  size: [240, 240],
  length: 72,
  layers: [
    ...Array.from({ length: 8 }, (_, index): Layer => {
      // Eight hearts stand 45 degrees apart, counted clockwise from straight up.
      const angle = (index / 8) * 2 * Math.PI;
      // Cosine is subtracted because y grows downwards: at(30) gives [120, 90] for index 0 and
      // [150, 120] for index 2.
      const at = (reach: number): Point => [120 + Math.sin(angle) * reach, 120 - Math.cos(angle) * reach];
      // Hides the outer size: here it is a scale in percent. Even hearts are larger and fly to 98,
      // odd ones are smaller and stop at 84, which makes two rings.
      const size = index % 2 ? 22 : 34;
      // The scale reaches 0 at frame 66, so a heart has shrunk away before its layer ends at 68.
      return {
        frames: [12, 68],
        position: [
          [12, at(30), ease.out],
          [50, at(index % 2 ? 84 : 98)],
        ],
        scale: [
          [12, [0, 0], ease.out],
          [26, [size, size]],
          [40, [size, size]],
          [66, [0, 0]],
        ],
        shapes: [group([path(heart), fill(index % 2 ? '#ff9fb0' : '#ff4b6b')])],
      };
    }),
    {
      position: [120, 120],
      frames: [4, 40],
      opacity: [
        [18, 100],
        [38, 0],
      ],
      shapes: [
        group([
          ellipse(
            [0, 0],
            [
              [4, [20, 20], ease.out],
              [36, [170, 170]],
            ],
          ),
          stroke('#ff4b6b', 8),
        ]),
      ],
    },
    {
      position: [120, 120],
      scale: [
        [0, [40, 40], ease.out],
        [14, [170, 170]],
        [24, [120, 120]],
        [54, [120, 120], ease.in],
        [70, [0, 0]],
      ],
      shapes: [group([path(heart), fill('#ff4b6b')])],
    },
  ],
});

export const gifts = {
  'jsons/envelope-red.json': envelope(papers.red),
  'jsons/envelope-white.json': envelope(papers.white),
  'jsons/present-red.json': present(papers.red),
  'jsons/present-white.json': present(papers.white),
  'jsons/like.json': like,
};
