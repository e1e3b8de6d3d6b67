/** Draws the app's pictures and animations into `src/assets`: `npm run art`. */
import { copyFileSync, mkdirSync, writeFileSync } from 'node:fs';
import { backgrounds } from './art/backgrounds.ts';
import { illustration, illustrations } from './art/illustrations.ts';
import { logos } from './art/logo.ts';
import { nuboFiles } from './art/nubo/index.ts';
import { firstFrame, render } from './art/render.ts';
import { spinners } from './art/spinners.ts';

const assets = new URL('../src/assets/', import.meta.url);

function write(file: string, content: string | Buffer): void {
  const target = new URL(file, assets);
  mkdirSync(new URL('.', target), { recursive: true });
  writeFileSync(target, content);
  console.log(file, content.length);
}

for (const [file, text] of Object.entries({ ...spinners, ...logos, ...nuboFiles })) write(file, text);

write('jsons/nubo/still.svg', await firstFrame(nuboFiles['jsons/nubo/nubo1.json']));

const themed = Object.keys(illustrations).flatMap((name) =>
  (['light', 'dark'] as const).map((theme) => ({
    file: `${name}_hi_${theme}`,
    svg: illustration(name, theme),
  })),
);
const drawn = await render(themed.map(({ svg }) => ({ svg, type: 'image/webp', quality: 0.85 })));
themed.forEach(({ file }, index) => write(`icons/webp/${file}.webp`, drawn[index]));
copyFileSync(
  new URL('../node_modules/@phosphor-icons/core/LICENSE', import.meta.url),
  new URL('icons/webp/LICENSE.txt', assets),
);

const grounds = await render(
  Object.values(backgrounds).map((svg) => ({ svg, type: 'image/png', quality: 1 })),
);
Object.keys(backgrounds).forEach((file, index) => write(file, grounds[index]));
