/** Writes what the build needs beside the sources: the merged texts and the settings of this build. */
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { isLate, mergedTexts } from './texts.ts';
import { ownVariables } from './variables.ts';

const generated = new URL('../src/generated/', import.meta.url);
mkdirSync(new URL('i18n/', generated), { recursive: true });

for (const [language, texts] of Object.entries(mergedTexts((file) => !isLate(file)))) {
  write(`i18n/${language}.json`, JSON.stringify(texts));
}
for (const [language, texts] of Object.entries(mergedTexts(isLate))) {
  write(`i18n/wordings-${language}.json`, JSON.stringify(texts));
}

const { app } = JSON.parse(readFileSync(new URL('../package.json', import.meta.url), 'utf8'));
write(
  'build-settings.ts',
  `export const packageDescription = ${JSON.stringify(app)};

type Variables = Readonly<Record<string, string | undefined>>;
/** Set by whoever builds for the stand-in middleware. */
declare const TL_APP_VARIABLES: Variables | undefined;
export const buildVariables: Variables =
  typeof TL_APP_VARIABLES === 'undefined' ? ${JSON.stringify(ownVariables)} : TL_APP_VARIABLES;
`,
);

/** Writes a file only if its text has changed, or a running development server would build again. */
function write(name: string, text: string): void {
  const file = new URL(name, generated);
  if (!existsSync(file) || readFileSync(file, 'utf8') !== text) writeFileSync(file, text);
}
