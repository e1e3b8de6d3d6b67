import { readFileSync } from 'node:fs';

export type Variables = Readonly<Record<string, string | undefined>>;

const environment = readFileSync(new URL('../src/app/core/common/environment.ts', import.meta.url), 'utf8');
const known = new Set([...environment.matchAll(/setting\('(\w+)'\)/g)].map(([, name]) => `TL_APP_${name}`));

/** The variables of this shell that the app reads. All others are left out of the build. */
export const ownVariables: Variables = Object.fromEntries(
  Object.entries(process.env).filter(([name]) => known.has(name)),
);
