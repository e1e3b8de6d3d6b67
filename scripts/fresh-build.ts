import { createHash } from 'node:crypto';
import { globSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { buildApp } from './build-app.ts';
import { run } from './run.ts';
import { standInVariables } from './stand-in.ts';

const sources = [
  'src/**',
  'scripts/{build-app,start-page,stand-in,variables}.ts',
  'angular.json',
  'package-lock.json',
];
const isOther = /^src\/generated|\.test\.ts$/;

/** A production build of the sources as they are, made only when the last one is older than they are. */
export async function freshBuild(folder: string, middleware: string): Promise<void> {
  const mark = `${folder}.mark`;
  const now = fingerprint(middleware);
  if (read(mark) === now) return;
  console.log('The sources have changed: building…');
  await run(process.execPath, 'scripts/prepare.ts');
  await buildApp(folder, standInVariables(middleware), '--progress=false');
  writeFileSync(mark, now);
}

function fingerprint(middleware: string): string {
  const hash = createHash('sha256').update(middleware);
  const files = globSync(sources).filter((file) => !isOther.test(file) && statSync(file).isFile());
  for (const file of files.sort()) hash.update(file).update(readFileSync(file));
  return hash.digest('hex');
}

function read(file: string): string | undefined {
  try {
    return readFileSync(file, 'utf8');
  } catch {
    return undefined;
  }
}
