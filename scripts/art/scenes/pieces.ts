import {
  type Layer,
  type Moment,
  type Point,
  ease,
  ellipse,
  fill,
  group,
  path,
  rectangle,
} from '../lottie.ts';

export const partyColors = ['#e8294c', '#ffc83d', '#4a8fe8', '#4fc27f', '#ff8fa3'];

/** Random numbers from 0 to 1, which are the same on every run, or each run would change the files. */
export function dice(seed: number): () => number {
  let state = seed;
  return () => {
    state = (state * 16807) % 2147483647;
    return state / 2147483647;
  };
}

export interface Burst {
  readonly from: Point;
  readonly start: number;
  readonly length: number;
  readonly count: number;
  /** How far the pieces fly, and how far they then fall. */
  readonly reach: number;
  readonly fall: number;
  readonly size: number;
  readonly colors?: readonly string[];
  readonly seed?: number;
  /** How far the pieces may fly to the sides, in degrees from straight up. */
  readonly spread?: number;
}

/** Paper, streamers and dots that are thrown up, turn in the air and fall. */
export function burst(options: Burst): Layer[] {
  const {
    from,
    start,
    length,
    count,
    reach,
    fall,
    size,
    colors = partyColors,
    seed = 7,
    spread = 70,
  } = options;
  const roll = dice(seed);
  return Array.from({ length: count }, (_, index): Layer => {
    const angle = ((roll() * 2 - 1) * spread * Math.PI) / 180;
    const distance = reach * (0.45 + roll() * 0.55);
    const top: Point = [from[0] + Math.sin(angle) * distance, from[1] - Math.cos(angle) * distance];
    const begin = start + Math.round(roll() * 6);
    const turn = (roll() * 2 - 1) * 540;
    const drift = (roll() * 2 - 1) * reach * 0.2;
    const end = begin + Math.round(length * (0.75 + roll() * 0.25));
    const summit = begin + (end - begin) * 0.34;
    return {
      frames: [begin, end],
      position: [
        [begin, from, ease.out],
        [summit, top, ease.in],
        [end, [top[0] + drift, top[1] + fall]],
      ],
      rotation: [
        [begin, 0, ease.linear],
        [end, turn],
      ],
      scale: fluttering(begin, end),
      opacity: [
        [end - 18, 100, ease.linear],
        [end, 0],
      ],
      shapes: [group([paper(index, size), fill(colors[index % colors.length])])],
    };
  });
}

/** Paper that turns shows its edge from time to time. */
function fluttering(begin: number, end: number): Moment[] {
  const turns = 4;
  return Array.from({ length: turns * 2 + 1 }, (_, index) => [
    begin + ((end - begin) * index) / (turns * 2),
    index % 2 ? [100, 25] : [100, 100],
  ]);
}

function paper(index: number, size: number): unknown {
  if (index % 4 === 0) return ellipse([0, 0], [size * 0.7, size * 0.7]);
  if (index % 4 === 2)
    return path(
      `M${-size} 0C${-size / 2} ${-size} 0 ${size / 2} ${size} ${-size / 4}L${size} ${size / 8}C0 ${size} ${-size / 2} ${-size / 2} ${-size} ${size * 0.4}Z`,
    );
  return rectangle([0, 0], [size * 1.2, size * 0.7], size * 0.12);
}
