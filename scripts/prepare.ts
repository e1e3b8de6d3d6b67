/** Writes what the build needs beside the sources: the merged texts and the settings of this build. */
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { mergedTexts } from './texts.ts';

const generated = new URL('../src/generated/', import.meta.url);
mkdirSync(new URL('i18n/', generated), { recursive: true });

for (const [language, texts] of Object.entries(mergedTexts())) {
  writeFileSync(new URL(`i18n/${language}.json`, generated), JSON.stringify(texts));
}

const { app } = JSON.parse(readFileSync(new URL('../package.json', import.meta.url), 'utf8'));
const variables = Object.fromEntries(
  Object.entries(process.env).filter(([name]) => name.startsWith('TL_APP_')),
);
writeFileSync(
  new URL('build-settings.ts', generated),
  `export const packageDescription = ${JSON.stringify(app)};\n` +
    `export const buildVariables: Readonly<Record<string, string | undefined>> = ${JSON.stringify(variables)};\n`,
);
