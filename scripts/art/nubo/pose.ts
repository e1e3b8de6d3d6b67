import { type Easing, type Moment, type Point, ease } from '../lottie.ts';

/** Everything about Nubo that can move. */
export interface Pose {
  /** Where he floats, in pixels from his place. */
  at: Point;
  tilt: number;
  /** Width and height in per cent; he stays on his lower edge. */
  squash: Point;
  /** Where he looks: his face moves a little over the body. */
  face: Point;
  /** Width and height of each eye in per cent. */
  left: Point;
  right: Point;
  lids: EyeShape;
  /** 100 turns the eye into an arch, as in a laugh; 0 does not. */
  leftArch: number;
  rightArch: number;
  brows: number;
  /** The angle of the brows in degrees. Above zero their inner ends are down. */
  frown: number;
  browLift: number;
  mouth: MouthShape;
  tongue: number;
  blush: number;
}

const neutral: Pose = {
  at: [0, 0],
  tilt: 0,
  squash: [100, 100],
  face: [0, 0],
  left: [100, 100],
  right: [100, 100],
  lids: 'open',
  leftArch: 0,
  rightArch: 0,
  brows: 0,
  frown: 0,
  browLift: 0,
  mouth: 'smile',
  tongue: 0,
  blush: 65,
};

/** Outlines of the left eye; the right one is its mirror image. */
export const eyeShapes = {
  open: 'M0 -92C37.5 -92 68 -51 68 0C68 51 37.5 92 0 92C-37.5 92 -68 51 -68 0C-68 -51 -37.5 -92 0 -92Z',
  half: 'M0 -4C25 -4 50 -6 68 -8C70 51 37.5 92 0 92C-37.5 92 -70 51 -68 -8C-50 -6 -25 -4 0 -4Z',
  cross: 'M0 -26C25 -17 50 -6 68 6C66 55 37.5 92 0 92C-37.5 92 -68 51 -68 -48C-50 -42 -25 -35 0 -26Z',
  sorry: 'M0 -34C25 -46 50 -52 68 -54C70 51 37.5 92 0 92C-37.5 92 -68 55 -68 0C-50 -8 -25 -22 0 -34Z',
};
export type EyeShape = keyof typeof eyeShapes;

/** A mouth from its half width, the heights of its corners, and the middle of its upper and lower lip. */
function mouth(width: number, [left, right]: Point, upper: number, lower: number): string {
  const lip = (corner: number, middle: number, isOpen: boolean) => {
    const [out, near] = isOpen ? [1, 0.58] : [0.7, 0.45];
    return {
      out: width * out,
      near: width * near,
      height: corner + (middle - corner) * (isOpen ? 0.58 : 0.8),
    };
  };
  const isRound = upper < Math.min(left, right) && lower > Math.max(left, right);
  const [a, b] = [lip(left, upper, isRound), lip(right, upper, isRound)];
  const [c, d] = [lip(right, lower, lower > upper), lip(left, lower, lower > upper)];
  return (
    `M${-width} ${left}C${-a.out} ${a.height} ${-a.near} ${upper} 0 ${upper}` +
    `C${b.near} ${upper} ${b.out} ${b.height} ${width} ${right}` +
    `C${c.out} ${c.height} ${c.near} ${lower} 0 ${lower}` +
    `C${-d.near} ${lower} ${-d.out} ${d.height} ${-width} ${left}Z`
  );
}

export const mouthShapes = {
  smile: mouth(62, [118, 118], 148, 148),
  grin: mouth(80, [112, 112], 122, 188),
  laugh: mouth(108, [100, 100], 108, 226),
  gasp: mouth(42, [158, 158], 112, 204),
  whistle: mouth(20, [146, 146], 128, 164),
  flat: mouth(56, [140, 140], 140, 140),
  frown: mouth(62, [162, 162], 130, 130),
  pout: mouth(36, [152, 152], 138, 138),
  smirk: mouth(62, [146, 104], 146, 146),
};
export type MouthShape = keyof typeof mouthShapes;

/** From one frame to another Nubo moves into a pose; what it does not name stays as it is. */
export type Move = readonly [from: number, to: number, pose: Partial<Pose>, easing?: Easing];

export interface Scene {
  readonly frames: readonly [number, number];
  readonly moves: readonly Move[];
  /** The number of frames in which he returns to the neutral pose. */
  readonly rest?: number;
}

/** The values of one part over all scenes, which start and end in the neutral pose, to fit in any order. */
export function momentsOf<Part extends keyof Pose>(
  scenes: readonly Scene[],
  part: Part,
): Moment<Pose[Part]>[] {
  const moments: Moment<Pose[Part]>[] = [];
  for (const { frames, moves, rest = 26 } of scenes) {
    const [first, last] = frames;
    const own = moves.filter(([, , pose]) => part in pose);
    if (own.length === 0) continue;
    let current = neutral[part];
    const add = (from: number, to: number, value: Pose[Part], easing: Easing) => {
      const before = moments.at(-1);
      if (before?.[0] === from) moments.pop();
      moments.push([from, current, easing], [to, value]);
      current = value;
    };
    for (const [from, to, pose, easing = ease.smooth] of own) {
      add(first + from, first + to, pose[part] ?? current, easing);
    }
    if (current !== neutral[part]) add(last - rest, last, neutral[part], ease.smooth);
  }
  return moments.length > 0 ? moments : [[0, neutral[part]]];
}

const SHORTEST_REST = 20;

/** The frames of a scene between which nothing moves. */
export function restsOf({ frames: [first, last], moves }: Scene): [from: number, to: number][] {
  const rests: [number, number][] = [];
  let still = first;
  for (const [from, to] of moves.toSorted((a, b) => a[0] - b[0])) {
    if (first + from - still >= SHORTEST_REST) rests.push([still, first + from]);
    still = Math.max(still, first + to);
  }
  if (last - still >= SHORTEST_REST) rests.push([still, last]);
  return rests;
}
