import { execFileSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { chromium } from '@playwright/test';

/** The browser without a window, as Debian packs it. It draws the same pages with half the work. */
const LIGHT = 'chromium-headless-shell';
const WHOLE = 'chromium';

/**
 * The browser for tests: the one that CHROMIUM names, the lightest on PATH, or Playwright's own. Measurements
 * need the whole browser, as phones have that.
 */
export function findChromium(isWhole = false): string | undefined {
  const own = process.env['CHROMIUM'];
  if (own) {
    if (!existsSync(own)) throw new Error(`CHROMIUM names ${own}, and there is no such file.`);
    return own;
  }
  const folders = (process.env['PATH'] ?? '').split(':');
  const names = isWhole ? [WHOLE] : [LIGHT, WHOLE];
  const onPath = names.flatMap((name) => folders.map((folder) => `${folder}/${name}`));
  return [...onPath, chromium.executablePath()].find((file) => existsSync(file));
}

/** Finds a browser, or installs one in a way that this computer allows. */
export function provideChromium(isWhole = false): string {
  const found = findChromium(isWhole);
  if (found) return found;
  console.log('No Chromium here: installing one…');
  const ways = [
    [
      ['apt-get', 'update'],
      ['apt-get', 'install', '-y', isWhole ? WHOLE : LIGHT],
    ],
    [['apt-get', 'install', '-y', WHOLE]],
    [[process.execPath, 'node_modules/@playwright/test/cli.js', 'install', 'chromium']],
  ];
  for (const commands of ways) {
    try {
      for (const [command, ...args] of commands) execFileSync(command, args, { stdio: 'inherit' });
    } catch {
      continue;
    }
    const installed = findChromium(isWhole);
    if (installed) return installed;
  }
  throw new Error(
    'The journeys need Chromium, and it could not be installed here. Install it, or set CHROMIUM to its path.',
  );
}
