import { execFileSync } from 'node:child_process';
import { cpSync, existsSync, mkdtempSync, rmSync, symlinkSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { expect, test } from '@playwright/test';

test('the build goes into an Android project with every plugin', () => {
  const copy = mkdtempSync(join(tmpdir(), 'phone-'));
  const capacitor = (...args: string[]) =>
    execFileSync(process.execPath, ['node_modules/@capacitor/cli/bin/capacitor', ...args], { cwd: copy });
  try {
    for (const file of ['package.json', 'capacitor.config.ts', 'tsconfig.json'])
      cpSync(file, join(copy, file));
    cpSync('dist/journeys', join(copy, 'dist/app'), { recursive: true });
    symlinkSync(resolve('node_modules'), join(copy, 'node_modules'));
    capacitor('add', 'android');
    capacitor('sync');
    expect(existsSync(join(copy, 'android/app/src/main/assets/public/index.html'))).toBe(true);
  } finally {
    rmSync(copy, { recursive: true });
  }
});
