import { execFileSync } from 'node:child_process';
import { cpSync, existsSync, mkdtempSync, readFileSync, rmSync, symlinkSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { expect, test } from '@playwright/test';

const count = (text: string, part: string) => text.split(part).length - 1;

test('the build goes into a phone project with every plugin, its permissions and its links', () => {
  const copy = mkdtempSync(join(tmpdir(), 'phone-'));
  const capacitor = (...args: string[]) =>
    execFileSync(process.execPath, ['node_modules/@capacitor/cli/bin/capacitor', ...args], {
      cwd: copy,
      env: { ...process.env, TL_APP_TARNELLO_DOMAIN: 'my.tarnello.example' },
    });
  try {
    for (const file of ['package.json', 'capacitor.config.ts', 'tsconfig.json', 'scripts/phone.js'])
      cpSync(file, join(copy, file));
    cpSync('dist/journeys', join(copy, 'dist/app'), { recursive: true });
    symlinkSync(resolve('node_modules'), join(copy, 'node_modules'));
    capacitor('add', 'android');
    capacitor('sync');
    const main = join(copy, 'android/app/src/main');
    expect(existsSync(join(main, 'assets/public/index.html'))).toBe(true);
    const manifest = readFileSync(join(main, 'AndroidManifest.xml'), 'utf8');
    for (const entry of ['permission.CAMERA"', 'android:host="my.tarnello.example"', '"adjustNothing"']) {
      expect(count(manifest, entry), entry).toBe(1);
    }
  } finally {
    rmSync(copy, { recursive: true });
  }
});
