/** Draws the app's pictures and animations into `src/assets`: `npm run art`. */
import { copyFileSync, mkdirSync, writeFileSync } from 'node:fs';
import { backgrounds } from './art/backgrounds.ts';
import { covers, planPictures } from './art/covers.ts';
import { illustration, illustrations } from './art/illustrations.ts';
import { logos } from './art/logo.ts';
import { marks } from './art/marks.ts';
import { nuboFiles } from './art/nubo/index.ts';
import { moods } from './art/nubo/moods.ts';
import { birthdayPictures, newCode, simHolders } from './art/pictures.ts';
import { frameOf, render } from './art/render.ts';
import { bonuses } from './art/scenes/bonuses.ts';
import { checks } from './art/scenes/checks.ts';
import { gifts } from './art/scenes/gifts.ts';
import { onBoarding } from './art/scenes/on-boarding.ts';
import { party } from './art/scenes/party.ts';
import { television } from './art/scenes/television.ts';
import { spinners } from './art/spinners.ts';
import { widgetTutorial } from './art/widget-tutorial.ts';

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
  ...marks,
  ...simHolders,
  ...checks,
  ...party,
  ...bonuses,
  ...gifts,
  ...television,
  ...onBoarding,
  ...nuboFiles,
}))
  write(file, text);

write('jsons/nubo/still.svg', await frameOf(nuboFiles['jsons/nubo/nubo1.json']));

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

/** A still picture of one frame of an animation, cut to the given field. */
async function still(animation: string, frame: number, field: string, size: number): Promise<string> {
  const root = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="${field}" width="${size}" height="${size}">`;
  return (await frameOf(animation, frame)).replace(/^<svg[^>]*>/, root);
}

const pictures: Record<string, string> = {
  ...backgrounds,
  ...birthdayPictures,
  ...newCode,
  ...covers,
  ...planPictures,
  ...widgetTutorial,
  'images/others/gift-box.png': await still(
    bonuses['images/bonuses/bonuses_white.json'],
    0,
    '40 70 220 220',
    320,
  ),
  '../static/error.png': illustration({ icon: 'device-mobile', badge: 'arrows-clockwise' }, 'light'),
};
for (const [file, mood] of Object.entries(moods))
  pictures[file] = await still(mood, 10, '200 300 1200 1200', 320);

const painted = await render(
  Object.entries(pictures).map(([file, svg]) => {
    const isWebp = file.endsWith('.webp');
    return { svg, type: isWebp ? 'image/webp' : 'image/png', quality: isWebp ? 0.85 : 1 } as const;
  }),
);
Object.keys(pictures).forEach((file, index) => write(file, painted[index]));
