/**
 * What a value must look like: a kind, a pattern for texts, a list with one shape for all entries, or a
 * record. A field whose name ends in "?" may be missing.
 */
export type Shape = 'text' | 'number' | 'flag' | 'any' | RegExp | readonly [Shape] | Fields;

export interface Fields {
  readonly [field: string]: Shape;
}

/** Lists in words where the value does not fit the shape. */
export function differences(value: unknown, shape: Shape, at: string): string[] {
  if (shape === 'any') return [];
  if (shape instanceof RegExp) {
    return typeof value === 'string' && shape.test(value) ? [] : [`${at} does not match ${shape}`];
  }
  if (typeof shape === 'string') {
    const kinds = { text: 'string', number: 'number', flag: 'boolean' } as const;
    return typeof value === kinds[shape] ? [] : [`${at} is no ${shape}`];
  }
  if (isList(shape)) {
    if (!Array.isArray(value)) return [`${at} is no list`];
    return value.flatMap((item, index) => differences(item, shape[0], `${at}[${index}]`));
  }
  if (!isRecord(value)) return [`${at} is no record`];
  return recordDifferences(value, shape, at);
}

function recordDifferences(value: Record<string, unknown>, fields: Fields, at: string): string[] {
  const unknown = Object.keys(value)
    .filter((name) => !(name in fields) && !(`${name}?` in fields))
    .map((name) => `${at}.${name} is unknown`);
  const wrong = Object.entries(fields).flatMap(([field, shape]) => {
    const name = field.replace(/\?$/, '');
    if (value[name] !== undefined) return differences(value[name], shape, `${at}.${name}`);
    return field.endsWith('?') ? [] : [`${at}.${name} is missing`];
  });
  return [...unknown, ...wrong];
}

function isList(shape: Shape): shape is readonly [Shape] {
  return Array.isArray(shape);
}

function isRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}

/** The type of the values that fit a shape. */
export type Value<S> = S extends 'text' | RegExp
  ? string
  : S extends 'number'
    ? number
    : S extends 'flag'
      ? boolean
      : S extends 'any'
        ? unknown
        : S extends readonly [infer Item]
          ? Value<Item>[]
          : { readonly [Name in keyof S as Name extends `${string}?` ? never : Name]: Value<S[Name]> } & {
              readonly [Name in keyof S as Name extends `${infer Bare}?` ? Bare : never]?: Value<S[Name]>;
            };
