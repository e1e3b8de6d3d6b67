/** Draws the app's pictures and animations into `src/assets`: `npm run art`. */
import { copyFileSync, mkdirSync, writeFileSync } from 'node:fs';
import { backgrounds } from './art/backgrounds.ts';
import { illustration, illustrations } from './art/illustrations.ts';
import { logos } from './art/logo.ts';
import { nuboFiles } from './art/nubo/index.ts';
import { birthdayPictures, simHolders } from './art/pictures.ts';
import { firstFrame, render } from './art/render.ts';
import { bonuses } from './art/scenes/bonuses.ts';
import { checks } from './art/scenes/checks.ts';
import { onBoarding } from './art/scenes/on-boarding.ts';
import { party } from './art/scenes/party.ts';
import { spinners } from './art/spinners.ts';

const assets = new URL('../src/assets/', import.meta.url);

function write(file: string, content: string | Buffer): void {
  const target = new URL(file, assets);
  mkdirSync(new URL('.', target), { recursive: true });
  writeFileSync(target, content);
  console.log(file, content.length);
}

for (const [file, text] of Object.entries({
  ...spinners,
  ...logos,
  ...simHolders,
  ...checks,
  ...party,
  ...bonuses,
  ...onBoarding,
  ...nuboFiles,
}))
  write(file, text);

write('jsons/nubo/still.svg', await firstFrame(nuboFiles['jsons/nubo/nubo1.json']));

const themed = Object.entries(illustrations).flatMap(([name, drawing]) =>
  (['light', 'dark'] as const).map((theme) => ({
    file: `${name}_hi_${theme}`,
    svg: illustration(drawing, theme),
  })),
);
const drawn = await render(themed.map(({ svg }) => ({ svg, type: 'image/webp', quality: 0.85 })));
themed.forEach(({ file }, index) => write(`icons/webp/${file}.webp`, drawn[index]));
copyFileSync(
  new URL('../node_modules/@phosphor-icons/core/LICENSE', import.meta.url),
  new URL('icons/webp/LICENSE.txt', assets),
);

const pictures = {
  ...backgrounds,
  ...birthdayPictures,
  '../static/error.png': illustration({ icon: 'device-mobile', badge: 'arrows-clockwise' }, 'light'),
};
const painted = await render(Object.values(pictures).map((svg) => ({ svg, type: 'image/png', quality: 1 })));
Object.keys(pictures).forEach((file, index) => write(file, painted[index]));
