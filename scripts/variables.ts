import { readFileSync } from 'node:fs';

export type Variables = Readonly<Record<string, string | undefined>>;

const environment = readFileSync(new URL('../src/app/core/common/environment.ts', import.meta.url), 'utf8');
const known = new Set([...environment.matchAll(/setting\('(\w+)'\)/g)].map(([, name]) => `TL_APP_${name}`));

/** Settings of the build from this shell: those that the app reads. Whatever else lies there stays there. */
export const ownVariables: Variables = Object.fromEntries(
  Object.entries(process.env).filter(([name]) => known.has(name)),
);
