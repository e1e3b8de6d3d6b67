import { createHash } from 'node:crypto';
import { globSync, readFileSync, renameSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { buildApp } from './build-app.ts';
import { angular, run } from './run.ts';
import { standInVariables } from './stand-in.ts';

const sources = [
  'src/**',
  'scripts/{build-app,licences,prepare,run,start-page,stand-in,texts,variables}.ts',
  '{angular,package,package-lock}.json',
  'tsconfig*.json',
];
const gallerySources = [...sources, 'gallery/**'];
const isOther = /^src\/generated|\.test\.ts$/;

/** Makes a production build, unless the last one is newer than all sources. */
export function freshBuild(folder: string, middleware: string): Promise<void> {
  return buildOnce(folder, sources, middleware, async (target) => {
    await run(process.execPath, 'scripts/prepare.ts');
    await buildApp(target, standInVariables(middleware), '--progress=false');
  });
}

/** Builds the gallery, or another page with its sources, unless the last build is newer than they are. */
export function freshGallery(folder = 'dist/gallery', ...options: string[]): Promise<void> {
  return buildOnce(folder, gallerySources, options.join(' '), async (target) => {
    await run(process.execPath, 'scripts/prepare.ts');
    await angular('build', 'gallery', '--output-path', target, '--progress=false', ...options);
  });
}

/** Builds into a folder of its own and renames that at the end, as another process may do the same. */
async function buildOnce(
  folder: string,
  files: readonly string[],
  settings: string,
  build: (target: string) => Promise<void>,
): Promise<void> {
  const now = fingerprint(files, settings);
  if (readText(`${folder}/sources`) === now) return;
  console.log(`The sources of ${folder} have changed: building…`);
  const target = `${folder}.${process.pid}`;
  try {
    await build(target);
    writeFileSync(`${target}/sources`, now);
    rmSync(folder, { recursive: true, force: true });
    renameSync(target, folder);
  } finally {
    rmSync(target, { recursive: true, force: true });
  }
}

function fingerprint(patterns: readonly string[], settings: string): string {
  const hash = createHash('sha256').update(settings);
  const files = globSync(patterns).filter((file) => !isOther.test(file) && statSync(file).isFile());
  for (const file of files.sort()) hash.update(file).update(readFileSync(file));
  return hash.digest('hex');
}

function readText(file: string): string | undefined {
  try {
    return readFileSync(file, 'utf8');
  } catch {
    return undefined;
  }
}
