import { createHash } from 'node:crypto';
import { globSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { buildApp } from './build-app.ts';
import { run } from './run.ts';
import { standInVariables } from './stand-in.ts';

const sources = [
  'src/**',
  'scripts/{build-app,licences,prepare,run,start-page,stand-in,texts,variables}.ts',
  '{angular,package,package-lock}.json',
  'tsconfig*.json',
];
export const gallerySources = [...sources, 'gallery/**'];
const isOther = /^src\/generated|\.test\.ts$/;

/** A production build of the sources as they are, made only when the last one is older than they are. */
export function freshBuild(folder: string, middleware: string): Promise<void> {
  return buildOnce(folder, sources, middleware, async () => {
    await run(process.execPath, 'scripts/prepare.ts');
    await buildApp(folder, standInVariables(middleware), '--progress=false');
  });
}

/** Builds only when the files, or what else the build depends on, have changed since the last time. */
export async function buildOnce(
  folder: string,
  files: readonly string[],
  settings: string,
  build: () => Promise<void>,
): Promise<void> {
  const mark = `${folder}.mark`;
  const now = fingerprint(files, settings);
  if (readText(mark) === now) return;
  console.log(`The sources of ${folder} have changed: building…`);
  // a build that is interrupted leaves no whole one behind
  rmSync(mark, { force: true });
  await build();
  writeFileSync(mark, now);
}

function fingerprint(patterns: readonly string[], settings: string): string {
  const hash = createHash('sha256').update(settings);
  const files = globSync(patterns).filter((file) => !isOther.test(file) && statSync(file).isFile());
  for (const file of files.sort()) hash.update(file).update(readFileSync(file));
  return hash.digest('hex');
}

export function readText(file: string): string | undefined {
  try {
    return readFileSync(file, 'utf8');
  } catch {
    return undefined;
  }
}
