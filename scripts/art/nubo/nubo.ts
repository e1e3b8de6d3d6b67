/*
 * Builds a Lottie animation of Nubo from a skin and a list of scenes. Each part of the pose
 * becomes a list of moments, and `changed` turns those values into positions, opacities or
 * outlines for the layers. Three empty layers carry the movement: `place` holds `body`, and `body`
 * holds `face`, so a tilt takes the face along while a glance moves the face alone. The layers of
 * a skin hook onto these names too. `portrait` reuses the body outline for a still picture.
 */
import {
  type Layer,
  type Moment,
  type Point,
  animation,
  ellipse,
  fill,
  gradient,
  group,
  path,
  stroke,
} from '../lottie.ts';
import { type EyeShape, type Pose, type Scene, eyeShapes, momentsOf, mouthShapes } from './pose.ts';

const ink = '#26304f';

/**
 * The pieces overlap and share one fill, so they read as a single cloud. The top is at -130 - 320
 * = -450 and the lowest edge at 310, which are also the ends of the gradient; change them
 * together.
 */
const outline = [
  ellipse([-60, -130], [640, 640]),
  ellipse([215, -60], [480, 470]),
  ellipse([-310, 95], [430, 430]),
  ellipse([345, 125], [370, 370]),
  path('M-310 80H345V310H-310Z'),
];

/**
 * The mere presence of `front` matters: index.ts adds `partyHat` only for skins without that key,
 * so even an empty array would keep the hat off.
 */
export interface Skin {
  /** The colours of his body, from top to bottom. */
  readonly colors: readonly string[];
  /** Layers over the face, such as a hat. */
  readonly front?: readonly Layer[];
  /** Layers between the face and the body. */
  readonly clothes?: readonly Layer[];
  readonly back?: readonly Layer[];
}

export interface Play {
  readonly skin: Skin;
  readonly length: number;
  readonly scenes: readonly Scene[];
  readonly rests?: readonly (readonly [from: number, to: number])[];
  /** What appears around him in the scenes, over and behind him; the first lies on top. */
  readonly extras?: readonly Layer[];
  readonly behind?: readonly Layer[];
}

export function nubo({ skin, length, scenes, rests, extras = [], behind = [] }: Play): string {
  // A scene counts only if it ends within the animation. With a length of 4826, the scene up to
  // 4825 stays and those up to 5070 and 5310 drop out.
  const played = scenes.filter(({ frames }) => frames[1] <= length);
  const moments = <Part extends keyof Pose>(part: Part) => momentsOf(played, part);
  const { colors, front = [], clothes = [], back = [] } = skin;

  // The order is the stacking order, topmost first. In `body`, the anchor and the added 310 cancel
  // out for the position, but they make tilt and squash work around the lower edge: `at` [0, -60]
  // gives the position [0, 250] and lifts him by 60.
  const layers: Layer[] = [
    ...extras,
    ...front,
    ...faceOf(moments),
    ...clothes,
    {
      parent: 'body',
      shapes: [
        group([ellipse([0, 0], [170, 80]), fill('#ffffff', 80)], { position: [-190, -300], rotation: -35 }),
        group([...outline, gradient(colors, -450, 310)]),
      ],
    },
    ...back,
    ...behind,
    { name: 'face', parent: 'body', position: moments('face'), shapes: [] },
    {
      name: 'body',
      parent: 'place',
      position: changed(moments('at'), ([x, y]): Point => [x, y + 310]),
      anchor: [0, 310],
      rotation: moments('tilt'),
      scale: moments('squash'),
      shapes: [],
    },
    { name: 'place', position: [800, 860], shapes: [] },
  ];
  return animation({
    size: [1600, 1600],
    length,
    rests,
    layers: layers.filter(({ frames }) => !frames || frames[1] <= length),
  });
}

/** A simple Nubo for small parts of other pictures: 1055 wide, with his feet at 310. */
export const portrait = (colors: readonly string[]): unknown[] => [
  group([path('M-62 118C-40 150 40 150 62 118'), stroke(ink, 28)]),
  group([ellipse([-130, -36], [60, 60]), ellipse([170, -36], [60, 60]), fill('#ffffff')]),
  group([ellipse([-150, 0], [140, 188]), ellipse([150, 0], [140, 188]), fill(ink)]),
  group([ellipse([-285, 112], [124, 76]), ellipse([285, 112], [124, 76]), fill('#ff8fa3', 65)]),
  group([...outline, gradient(colors, -450, 310)]),
];

type MomentsOf = <Part extends keyof Pose>(part: Part) => Moment<Pose[Part]>[];

function faceOf(moments: MomentsOf): Layer[] {
  // One list drives the outline and the highlight, so they change together. Under a lowered lid
  // such as `half`, whose edge is near -8, a highlight at -36 would lie above the eye; it
  // therefore moves down to 26 and shrinks.
  const lids = moments('lids');
  return [
    ...([-1, 1] as const).map((way): Layer => ({
      parent: 'face',
      position: changed(moments('browLift'), (lift): Point => [way * 150, -150 + lift]),
      rotation: changed(moments('frown'), (frown) => -way * frown),
      opacity: moments('brows'),
      shapes: [group([path('M-52 8C-24 -8 24 -8 52 8'), stroke(ink, 22)])],
    })),
    ...(['leftArch', 'rightArch'] as const).map((side): Layer => ({
      parent: 'face',
      position: [side === 'leftArch' ? -150 : 150, 0],
      opacity: moments(side),
      shapes: [group([path('M-68 30C-46 -54 46 -54 68 30'), stroke(ink, 28)])],
    })),
    ...(['left', 'right'] as const).map((side): Layer => {
      // The outlines are drawn for the left eye, so -way * 100 gives a width of 100 on the left
      // and -100, a mirror image, on the right. The highlights stay outside that group and fall on
      // the same side in both eyes.
      const way = side === 'left' ? -1 : 1;
      return {
        parent: 'face',
        position: [way * 150, 0],
        scale: moments(side),
        opacity: changed(snapped(moments(side === 'left' ? 'leftArch' : 'rightArch')), (arch) => 100 - arch),
        shapes: [
          group([ellipse([0, 0], [54, 54]), fill('#ffffff')], {
            position: changed(lids, (lid): Point => (lid === 'open' ? [20, -36] : [20, 26])),
            scale: changed(lids, (lid): Point => (lid === 'open' ? [100, 100] : [64, 64])),
          }),
          group([ellipse([-20, 42], [24, 24]), fill('#ffffff', 80)]),
          group([path(changed(lids, (lid: EyeShape) => eyeShapes[lid])), fill(ink)], {
            scale: [-way * 100, 100],
          }),
        ],
      };
    }),
    {
      parent: 'face',
      position: [0, 196],
      scale: changed(moments('tongue'), (tongue): Point => [tongue, tongue]),
      shapes: [group([ellipse([0, 0], [88, 44]), fill('#ff8097')])],
    },
    {
      parent: 'face',
      shapes: [
        group([path(changed(moments('mouth'), (mouth) => mouthShapes[mouth])), stroke(ink, 24), fill(ink)]),
      ],
    },
    {
      parent: 'face',
      opacity: moments('blush'),
      shapes: [group([ellipse([-285, 112], [124, 76]), ellipse([285, 112], [124, 76]), fill('#ff8fa3')])],
    },
  ];
}

/**
 * Frames and easing stay untouched, so a derived value keeps time with the part it comes from.
 */
const changed = <From, To>(list: readonly Moment<From>[], change: (value: From) => To): Moment<To>[] =>
  list.map(([frame, value, easing]) => [frame, change(value), easing]);

/** Switches between values within two frames, so that two kinds of eyes never show at once. */
function snapped(list: readonly Moment<number>[]): Moment<number>[] {
  return list.flatMap(([frame, value], index) => {
    const next = list[index + 1];
    if (!next || next[1] === value) return [[frame, value]];
    // A change from 0 at frame 12 to 100 at frame 24 has its middle at 18 and becomes 0 at 17 and
    // 100 at 19.
    const middle = Math.round((frame + next[0]) / 2);
    return [
      [middle - 1, value],
      [middle + 1, next[1]],
    ];
  });
}
