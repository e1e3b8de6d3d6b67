import { behind, extras, partyHat } from './extras.ts';
import { nubo } from './nubo.ts';
import { flag, greeting } from './patriotic.ts';
import { restsOf } from './pose.ts';
import { idle, scenes } from './scenes.ts';
import { skins } from './skins.ts';

/** The number of frames: the first three files have all scenes, later ones end with the love scene. */
const lengthOf = (file: number) => (file <= 3 ? 5310 : 4826);

const dressed = Object.entries(skins).map(([file, skin]) => [
  `jsons/nubo/nubo${file}.json`,
  nubo({
    skin,
    length: lengthOf(Number(file)),
    scenes,
    rests: restsOf(idle),
    extras: 'front' in skin ? extras : [...extras, partyHat],
    behind,
  }),
]);

export const nuboFiles: Readonly<Record<string, string>> = Object.fromEntries([
  ...dressed,
  ['jsons/nubo/nubo4.json', nubo({ skin: skins[1], length: 240, scenes: greeting, extras: [flag] })],
]);
