/*
 * Builds two ticks on a disc: a themed one with a ring that draws itself, and a blue and yellow
 * one with confetti. Both share the length, the path of the tick and the pop of the disc. The disc
 * is nearly full size when the tick starts to draw, and all motion ends before the last frame, so
 * the finished picture stands still for a while.
 */
import { type Layer, animation, ease, ellipse, fill, group, path, stroke, trim } from '../lottie.ts';
import { type Theme, palette, tint } from '../palette.ts';
import { burst } from './pieces.ts';

const length = 100;
/**
 * Drawn in canvas coordinates, so its layers need no position, unlike the discs, which are drawn
 * around 0, 0.
 */
const mark = 'M88 132L116 160L172 104';

/**
 * Overshoots to 108 before it settles at 100, which gives the bounce.
 */
const popping: Pick<Layer, 'scale'> = {
  scale: [
    [8, [0, 0], ease.out],
    [24, [108, 108]],
    [32, [100, 100]],
  ],
};

/** A tick that draws itself, and ends as the still picture "check". */
const check = (theme: Theme) =>
  animation({
    size: [256, 256],
    length,
    layers: [
      {
        frames: [26, length],
        shapes: [
          group([
            path(mark),
            trim(0, [
              [26, 0, ease.out],
              [42, 100],
            ]),
            stroke(palette[theme].text, 12),
          ]),
        ],
      },
      {
        position: [128, 128],
        rotation: -90,
        shapes: [
          group([
            ellipse([0, 0], [196, 196]),
            trim(0, [
              [0, 0],
              [30, 100],
            ]),
            stroke(palette[theme].text, 12),
          ]),
        ],
      },
      {
        position: [140, 140],
        ...popping,
        shapes: [group([ellipse([0, 0], [192, 192]), fill(tint('success', theme))])],
      },
    ],
  });

const blue = '#4a8fe8';
const yellow = '#ffd42e';

/**
 * The tick is drawn twice: white 18 wide over dark 30 wide, which leaves an outline of 6 on each
 * side. Both trims need the same keyframes, or the outline would run ahead of the white line.
 */
const patrioticCheck = animation({
  size: [256, 256],
  length,
  layers: [
    {
      frames: [24, length],
      shapes: [
        group([
          path(mark),
          trim(0, [
            [24, 0, ease.out],
            [42, 100],
          ]),
          stroke('#ffffff', 18),
        ]),
        group([
          path(mark),
          trim(0, [
            [24, 0, ease.out],
            [42, 100],
          ]),
          stroke('#17315f', 30),
        ]),
      ],
    },
    {
      position: [128, 128],
      ...popping,
      shapes: [
        group([path('M-88 0C-88 -48.6 -48.6 -88 0 -88C48.6 -88 88 -48.6 88 0Z'), fill(blue)]),
        group([path('M-88 0C-88 48.6 -48.6 88 0 88C48.6 88 88 48.6 88 0Z'), fill(yellow)]),
      ],
    },
    ...burst({
      from: [128, 128],
      start: 16,
      length: 70,
      count: 18,
      reach: 150,
      fall: 60,
      size: 12,
      colors: [blue, yellow],
      spread: 180,
    }),
  ],
});

export const checks = {
  'jsons/check_light.json': check('light'),
  'jsons/check_dark.json': check('dark'),
  'jsons/patriotic_check.json': patrioticCheck,
};
