/*
 * Builds the opening of a bonus box, once for each theme, keyed by the path of the resulting file.
 * An empty layer named "box" holds the jump and the squash; the lid, the walls and the dark
 * opening name it as parent and move with it, while confetti, coins and shadow keep to the canvas.
 * Layers run from front to back, so the coins, listed between walls and opening, seem to rise from
 * inside.
 */
import { type Layer, animation, ease, ellipse, fill, group, path, rectangle } from '../lottie.ts';
import { type Theme, mix, palette } from '../palette.ts';
import { burst } from './pieces.ts';

/**
 * Front to back: the star, a disc of 30 and a disc of 38, which leaves a rim 4 wide.
 */
const coin = [
  group([
    path('M0 -9L2.8 -3.2L9 -2.6L4.4 1.800L5.6 8L0 4.800L-5.6 8L-4.4 1.800L-9 -2.600L-2.8 -3.200Z'),
    fill('#ffffff'),
  ]),
  group([ellipse([0, 0], [30, 30]), fill('#ffc83d')]),
  group([ellipse([0, 0], [38, 38]), fill('#f2a91d')]),
];

/** A tap makes the box jump, throw off its lid and let the bonuses out. */
function box(theme: Theme): string {
  // The box has the light accent in both themes; just the ribbon and the shadow depend on the
  // theme.
  const brand = palette.light.accent;
  const shade = mix(brand, '#000000', 0.8);
  const light = mix(brand, '#ffffff', 0.82);
  const ribbon = theme === 'light' ? '#ffd9e0' : '#ffe9ed';

  const coins = Array.from({ length: 7 }, (_, index): Layer => {
    const start = 22 + index * 3;
    // Seven coins fan out around the middle one: index 0 gets x -102 and peaks at [48, 106], index
    // 3 gets x 0 and peaks highest, at [150, 64].
    const x = (index - 3) * 34;
    return {
      frames: [start, 110],
      position: [
        [start, [150, 190], ease.out],
        [start + 26, [150 + x, 64 + Math.abs(index - 3) * 14]],
        [start + 56, [150 + x * 1.1, 84 + Math.abs(index - 3) * 14]],
      ],
      scale: [
        [start, [30, 30], ease.out],
        [start + 16, [100, 100]],
      ],
      opacity: [
        [84, 100],
        [108, 0],
      ],
      shapes: coin,
    };
  });

  // The timings hang together: the lid leaves at 14, the opening shows from 16, when the box is
  // highest, and the first coin starts at 22. Move them as a set.
  return animation({
    size: [300, 300],
    length: 120,
    layers: [
      ...burst({
        from: [150, 180],
        start: 20,
        length: 84,
        count: 22,
        reach: 170,
        fall: 110,
        size: 10,
        seed: 3,
        spread: 60,
      }),
      {
        parent: 'box',
        position: [
          [14, [0, -104], ease.out],
          [30, [64, -190], ease.in],
          [50, [94, -62]],
        ],
        rotation: [
          [14, 0],
          [50, 72],
        ],
        shapes: [
          group([
            path(
              'M0 -22C-10 -52 -34 -62 -46 -48C-56 -34 -34 -22 0 -22ZM0 -22C10 -52 34 -62 46 -48C56 -34 34 -22 0 -22Z',
            ),
            fill(ribbon),
          ]),
          group([rectangle([0, 0], [30, 40], 2), fill(ribbon)]),
          group([rectangle([0, 0], [176, 40], 8), fill(light)]),
        ],
      },
      {
        parent: 'box',
        shapes: [
          group([rectangle([0, -46], [30, 92], 0), fill(ribbon)]),
          group([rectangle([0, -46], [152, 92], 10), fill(brand)]),
        ],
      },
      ...coins,
      { parent: 'box', frames: [16, 120], shapes: [group([ellipse([0, -88], [146, 26]), fill(shade)])] },
      {
        name: 'box',
        position: [
          [0, [150, 262]],
          [8, [150, 262], ease.out],
          [16, [150, 246], ease.in],
          [24, [150, 262]],
        ],
        scale: [
          [0, [100, 100]],
          [8, [108, 90]],
          [16, [95, 107]],
          [24, [104, 96]],
          [32, [100, 100]],
        ],
        shapes: [],
      },
      {
        position: [150, 264],
        shapes: [group([ellipse([0, 0], [190, 18]), fill(palette[theme].text, theme === 'light' ? 10 : 16)])],
      },
    ],
  });
}

export const bonuses = {
  'images/bonuses/bonuses_white.json': box('light'),
  'images/bonuses/bonuses_dark.json': box('dark'),
};
