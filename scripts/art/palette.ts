import { readFileSync } from 'node:fs';

const source = readFileSync(new URL('../../src/styles/_tokens.scss', import.meta.url), 'utf8');

/** The colours of a theme, read from the tokens that the app itself uses. */
function colors(block: string): Record<string, string> {
  const body = source.slice(source.indexOf(block));
  const text = body.slice(0, body.indexOf('\n}'));
  return Object.fromEntries(
    [...text.matchAll(/--color-([\w-]+): (#\w{6});/g)].map(([, name, color]) => [name, color]),
  );
}

export const palette = { light: colors('\nbody {'), dark: colors('\nbody.dark {') };

export type Theme = keyof typeof palette;

/** Mixes two colours. `share` is the part of the first one. */
export function mix(first: string, second: string, share: number): string {
  const channel = (color: string, at: number) => parseInt(color.slice(at, at + 2), 16);
  return `#${[1, 3, 5]
    .map((at) => Math.round(channel(first, at) * share + channel(second, at) * (1 - share)))
    .map((value) => value.toString(16).padStart(2, '0'))
    .join('')}`;
}

export type Tone = 'accent' | 'success' | 'warning' | 'error' | 'info';

/** The lively colour that lies under the lines of a picture. */
export const tint = (tone: Tone, theme: Theme): string =>
  theme === 'light'
    ? mix(palette.dark[tone], palette.light.surface, 0.72)
    : mix(palette.dark[tone], palette.light[tone], tone === 'warning' ? 0.55 : 0.3);
