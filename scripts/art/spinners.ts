/*
 * Builds one spinner animation in two colours, keyed by file path: an arc that is turned and
 * trimmed at the same time, with a full ring of the same size as second layer.
 */
import { animation, ease, ellipse, group, stroke, trim } from './lottie.ts';

/**
 * The last keys lie here, and the arc ends where it began: 75 % of the circle is 270 degrees, and
 * 360 + 270 = 630 is two turns past -90.
 */
const turn = 96;

/** A ring that turns, and grows and shrinks a little. */
const spinner = (color: string) =>
  animation({
    size: [200, 200],
    length: turn,
    layers: [
      {
        position: [100, 100],
        rotation: [
          [0, -90, ease.linear],
          [turn, 360],
        ],
        shapes: [
          group([
            ellipse([0, 0], [76, 76]),
            trim(
              [
                [0, 0, ease.smooth],
                [turn * 0.4, 8, ease.smooth],
                [turn, 75],
              ],
              [
                [0, 6, ease.smooth],
                [turn * 0.6, 75, ease.smooth],
                [turn, 81],
              ],
            ),
            stroke(color, 9),
          ]),
        ],
      },
      { position: [100, 100], shapes: [group([ellipse([0, 0], [76, 76]), stroke(color, 9, 16)])] },
    ],
  });

export const spinners = {
  'spinners/red.json': spinner('#d3163c'),
  'spinners/white.json': spinner('#ffffff'),
};
