import { execFileSync } from 'node:child_process';
import { cpSync, existsSync, mkdtempSync, readFileSync, rmSync, symlinkSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { expect, test } from '@playwright/test';

/**
 * The pieces are one more than the places where the text was cut: `aXbXc` cut at `X` gives three
 * pieces, so the count is 2.
 */
const count = (text: string, part: string) => text.split(part).length - 1;

test('the build goes into a phone project with every plugin, its permissions and its links', () => {
  const copy = mkdtempSync(join(tmpdir(), 'phone-'));
  // A command that ends with an error makes `execFileSync` throw, which fails the test. The three
  // settings stand after `process.env` and so win over values of the same name.
  const capacitor = (...args: string[]) =>
    execFileSync(process.execPath, ['node_modules/@capacitor/cli/bin/capacitor', ...args], {
      cwd: copy,
      env: {
        ...process.env,
        TL_APP_TARNELLO_DOMAIN: 'my.tarnello.example',
        TL_APP_DIIA_ANDROID_ID: 'example.diia',
        TL_APP_DIIA_IOS_ADDRESS: 'diia://',
      },
    });
  try {
    for (const file of [
      'package.json',
      'capacitor.config.ts',
      'tsconfig.json',
      'scripts/phone.js',
      'scripts/phone',
    ])
      cpSync(file, join(copy, file), { recursive: true });
    cpSync('dist/stand-in', join(copy, 'dist/app'), { recursive: true });
    // The target has to be absolute, as a relative one would be looked up from the temporary
    // directory.
    symlinkSync(resolve('node_modules'), join(copy, 'node_modules'));
    for (const platform of ['android', 'ios']) capacitor('add', platform);
    capacitor('sync');
    // Exactly once: 0 means that a change was not made, 2 that a repeated run made it again.
    const once = (file: string, ...parts: string[]) => {
      const text = readFileSync(join(copy, file), 'utf8');
      for (const part of parts) expect(count(text, part), `${part} in ${file}`).toBe(1);
    };
    const main = 'android/app/src/main';
    expect(existsSync(join(copy, main, 'assets/public/index.html'))).toBe(true);
    once(
      `${main}/AndroidManifest.xml`,
      'permission.CAMERA"',
      'android:host="my.tarnello.example"',
      '"adjustNothing"',
      'allowBackup="false"',
      '<package android:name="example.diia"',
    );
    once(`${main}/res/xml/no_backup.xml`, '<device-transfer>');
    const config = JSON.parse(readFileSync(join(copy, main, 'assets/capacitor.config.json'), 'utf8'));
    expect(existsSync(join(copy, main, 'assets/public', config.server.errorPath))).toBe(true);

    once('ios/App/App/Info.plist', 'NSCameraUsageDescription', '<string>diia</string>');
    once('ios/App/App/CapacitorView.swift', '        AppViewController()\n', '.isMainFrame');
    once('ios/App/App/AppDelegate.swift', '.capacitorDidRegisterForRemoteNotifications');
    once('ios/App/App.xcodeproj/project.pbxproj', 'path = PrivacyInfo.xcprivacy');
    expect(existsSync(join(copy, 'ios/App/App/PrivacyInfo.xcprivacy'))).toBe(true);
  } finally {
    // Also runs after a failure. It removes the link to `node_modules`, not what the link leads
    // to.
    rmSync(copy, { recursive: true });
  }
});
