/** A small vocabulary for writing vector animations in the Lottie format. */

export type Point = readonly [number, number];
type Value = number | readonly number[];
type Json = unknown;

/** The values of one property: frame, value, and how the motion to the next value runs. */
export type Moment<T = Value> = readonly [frame: number, value: T, easing?: Easing];

/** Two control points, as in a CSS cubic-bezier. */
export type Easing = readonly [number, number, number, number];

export const ease = {
  linear: [0, 0, 1, 1],
  smooth: [0.45, 0, 0.55, 1],
  out: [0.2, 0.7, 0.3, 1],
  in: [0.6, 0, 0.8, 0.4],
  spring: [0.3, 1.6, 0.5, 1],
} satisfies Record<string, Easing>;

const isMoving = <T>(value: T | readonly Moment<T>[]): value is readonly Moment<T>[] =>
  Array.isArray(value) && Array.isArray(value[0]);

/** A property that has one value, or changes over time. */
function property(value: Value | readonly Moment[], convert = (one: Value): Json => one): Json {
  if (!isMoving<Value>(value)) return { a: 0, k: convert(value) };
  if (value.length === 1) return { a: 0, k: convert(value[0][1]) };
  return { a: 1, k: keyframes(value, convert) };
}

function keyframes<T>(moments: readonly Moment<T>[], convert: (one: T) => Json): Json[] {
  const texts = moments.map(([, value]) => JSON.stringify(value));
  return moments.flatMap(([frame, value, easing = ease.smooth], index) => {
    const isLast = index === moments.length - 1;
    const isAsNext = texts[index + 1] === texts[index];
    if (index > 0 && texts[index - 1] === texts[index] && (isLast || isAsNext)) return [];
    const start = { t: frame, s: [convert(value)].flat() };
    if (isLast) return start;
    if (isAsNext) return { ...start, h: 1 };
    const [x1, y1, x2, y2] = easing;
    return { ...start, o: { x: x1, y: y1 }, i: { x: x2, y: y2 } };
  });
}

export interface Transform {
  readonly position?: Point | readonly Moment[];
  readonly anchor?: Point;
  readonly scale?: Point | readonly Moment[];
  readonly rotation?: number | readonly Moment[];
  readonly opacity?: number | readonly Moment[];
}

function transform({
  position = [0, 0],
  anchor = [0, 0],
  scale = [100, 100],
  rotation = 0,
  opacity = 100,
}: Transform) {
  return {
    p: property(position),
    a: property(anchor),
    s: property(scale),
    r: property(rotation),
    o: property(opacity),
  };
}

/** Shapes that move together; what stands first lies on top. */
export function group(shapes: readonly Json[], how: Transform = {}): Json {
  return { ty: 'gr', it: [...shapes, { ty: 'tr', ...transform(how) }] };
}

export const ellipse = (center: Point, size: Point | readonly Moment[]): Json => ({
  ty: 'el',
  p: property(center),
  s: property(size),
});

export const rectangle = (center: Point, size: Point, radius = 0): Json => ({
  ty: 'rc',
  p: property(center),
  s: property(size),
  r: property(radius),
});

/** A drawing in the words of an SVG path (M, L, H, V, C, Q, Z; absolute), or one that changes from moment to moment. */
export function path(drawing: string | readonly Moment<string>[]): Json {
  if (typeof drawing === 'string') return { ty: 'sh', ks: { a: 0, k: outline(drawing) } };
  if (drawing.length === 1) return path(drawing[0][1]);
  return { ty: 'sh', ks: { a: 1, k: keyframes(drawing, outline) } };
}

export const fill = (color: string, opacity: number | readonly Moment[] = 100): Json => ({
  ty: 'fl',
  c: property(rgb(color)),
  o: property(opacity),
});

export const stroke = (
  color: string,
  width: number | readonly Moment[],
  opacity: number | readonly Moment[] = 100,
): Json => ({
  ty: 'st',
  c: property(rgb(color)),
  o: property(opacity),
  w: property(width),
  lc: 2,
  lj: 2,
});

/** A gradient between two heights, the first colour at the top. */
export const gradient = (colors: readonly string[], top: number, bottom: number): Json => ({
  ty: 'gf',
  t: 1,
  r: 1,
  o: property(100),
  s: property([0, top]),
  e: property([0, bottom]),
  g: {
    p: colors.length,
    k: property(colors.flatMap((color, index) => [index / (colors.length - 1), ...rgb(color)])),
  },
});

/** Draws only a part of the lines in its group. Start and end are in per cent, the offset in degrees. */
export const trim = (
  start: number | readonly Moment[],
  end: number | readonly Moment[],
  offset: number | readonly Moment[] = 0,
): Json => ({ ty: 'tm', s: property(start), e: property(end), o: property(offset), m: 1 });

export interface Layer extends Transform {
  readonly shapes: readonly Json[];
  readonly name?: string;
  /** The name of the layer whose movements this one follows. */
  readonly parent?: string;
  /** The frames on which the layer shows; without them it always does. */
  readonly frames?: readonly [number, number];
}

export interface Animation {
  readonly size: Point;
  readonly length: number;
  /** The first layer lies on top. */
  readonly layers: readonly Layer[];
  /** Frames between which nothing moves, so that the player can pause. */
  readonly rests?: readonly (readonly [from: number, to: number])[];
}

export function animation({ size, length, layers, rests = [] }: Animation): string {
  return JSON.stringify(
    {
      v: '5.7.0',
      fr: 60,
      ip: 0,
      op: length,
      w: size[0],
      h: size[1],
      assets: [],
      markers: rests.map(([from, to]) => ({ tm: from, dr: to - from, cm: 'rest' })),
      layers: layers.map(({ shapes, frames = [0, length], name, parent, ...how }, index) => ({
        ty: shapes.length ? 4 : 3,
        ind: index + 1,
        nm: name,
        parent: parent && layers.findIndex((layer) => layer.name === parent) + 1,
        ip: frames[0],
        op: frames[1],
        st: 0,
        ks: transform(how),
        shapes,
      })),
    },
    (_, value: unknown) => (typeof value === 'number' ? rounded(value) : value),
  );
}

const rounded = (value: number) => {
  const parts = Math.abs(value) < 10 ? 1000 : 10;
  return Math.round(value * parts) / parts;
};

function rgb(color: string): readonly number[] {
  return [1, 3, 5].map((start) => parseInt(color.slice(start, start + 2), 16) / 255);
}

interface Outline {
  c: boolean;
  v: Point[];
  i: Point[];
  o: Point[];
}

function outline(drawing: string): Outline {
  const result: Outline = { c: false, v: [], i: [], o: [] };
  let current: Point = [0, 0];
  const add = (point: Point, leave: Point, arrive: Point) => {
    const last = result.v.length - 1;
    if (last >= 0) result.o[last] = minus(leave, result.v[last]);
    result.v.push(point);
    result.i.push(minus(arrive, point));
    result.o.push([0, 0]);
    current = point;
  };

  for (const [, command, rest] of drawing.matchAll(/([MLHVCQZ])([^MLHVCQZ]*)/g)) {
    const numbers = (rest.match(/-?\d*\.?\d+/g) ?? []).map(Number);
    const points = numbers.flatMap((x, at): Point[] => (at % 2 ? [] : [[x, numbers[at + 1]]]));
    if (command === 'Z') result.c = true;
    else if (command === 'H') for (const x of numbers) add([x, current[1]], current, [x, current[1]]);
    else if (command === 'V') for (const y of numbers) add([current[0], y], current, [current[0], y]);
    else if (command === 'C')
      for (let at = 0; at < points.length; at += 3) add(points[at + 2], points[at], points[at + 1]);
    else if (command === 'Q')
      for (let at = 0; at < points.length; at += 2) {
        const [control, end] = [points[at], points[at + 1]];
        add(end, between(current, control), between(end, control));
      }
    else for (const point of points) add(point, current, point);
  }
  closeSeam(result);
  return result;
}

/** Removes the last point of a closed outline if it equals the first one. */
function closeSeam({ c, v, i, o }: Outline): void {
  const last = v.length - 1;
  if (!c || last < 1 || Math.hypot(...minus(v[0], v[last])) > 0.01) return;
  i[0] = i[last];
  for (const list of [v, i, o]) list.pop();
}

const minus = (a: Point, b: Point): Point => [a[0] - b[0], a[1] - b[1]];
/** Control point of the cubic curve that equals a quadratic one. */
const between = (end: Point, control: Point): Point => [
  end[0] + ((control[0] - end[0]) * 2) / 3,
  end[1] + ((control[1] - end[1]) * 2) / 3,
];
