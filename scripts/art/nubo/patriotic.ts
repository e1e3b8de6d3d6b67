/*
 * Holds the greeting scene and the flag that goes with it, both timed for the same 240 frames. The
 * flag hangs on the `body` layer, so it hops and tilts with him; it grows while he jumps and
 * shrinks from frame 214, when the scene's default rest of 26 frames begins.
 */
import { type Layer, ease, fill, group, path, stroke } from '../lottie.ts';
import type { Scene } from './pose.ts';

/** A short greeting: he raises a flag and is glad. */
export const greeting: readonly Scene[] = [
  {
    frames: [0, 240],
    moves: [
      [0, 10, { squash: [106, 92] }],
      [10, 24, { squash: [97, 105], at: [0, -60] }, ease.out],
      [24, 38, { squash: [103, 97], at: [0, 0] }, ease.in],
      [38, 50, { squash: [100, 100] }],
      [12, 24, { mouth: 'grin', leftArch: 100, rightArch: 100, blush: 95 }],
      ...[50, 82, 114, 146, 178].map(
        (from, index) => [from, from + 32, { tilt: index === 4 ? 0 : index % 2 ? -5 : 5 }] as const,
      ),
    ],
  },
];

/**
 * One stripe, 84 high. Both long edges bend alike, so its thickness holds while it waves.
 */
const cloth = (top: number, wave: number) =>
  `M0 ${top}C90 ${top - wave} 160 ${top + wave} 250 ${top}V${top + 84}C160 ${top + 84 + wave} 90 ${top + 84 - wave} 0 ${top + 84}Z`;
/**
 * The wave changes sign every 26 frames, from 0 to 208; the path commands stay the same, so the
 * outlines can blend.
 */
const waving = (top: number) =>
  path(Array.from({ length: 9 }, (_, index) => [index * 26, cloth(top, index % 2 ? 26 : -26)] as const));

export const flag: Layer = {
  parent: 'body',
  frames: [0, 240],
  position: [400, 150],
  scale: [
    [8, [0, 0], ease.out],
    [24, [105, 105]],
    [214, [105, 105], ease.in],
    [236, [0, 0]],
  ],
  rotation: [
    [24, 4],
    [60, 10],
    [96, -4],
    [132, 10],
    [168, -4],
    [204, 6],
  ],
  shapes: [
    group([waving(-340), fill('#3f86e0')]),
    group([waving(-258), fill('#ffd42e')]),
    group([path('M0 40V-350'), stroke('#a9744a', 18)]),
  ],
};
