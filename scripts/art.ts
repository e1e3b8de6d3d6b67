/** Draws the app's pictures and animations into `src/assets`: `npm run art`. */
import { mkdirSync, writeFileSync } from 'node:fs';
import { spinners } from './art/spinners.ts';

const assets = new URL('../src/assets/', import.meta.url);

for (const [file, text] of Object.entries({ ...spinners })) {
  const target = new URL(file, assets);
  mkdirSync(new URL('.', target), { recursive: true });
  writeFileSync(target, text);
  console.log(file, text.length);
}
