import type { CapacitorConfig } from '@capacitor/cli';
import { KeyboardResize } from '@capacitor/keyboard';

const config: CapacitorConfig = {
  appId: 'com.tarnello.selfcare',
  appName: 'Мій Tarnello',
  webDir: 'dist/app/browser',
  // an older web view does not understand the build, and shows this page instead
  server: { errorPath: 'static/webview-error.html' },
  android: { minWebViewVersion: 119 },
  plugins: {
    // pages and drawers make room for the keyboard themselves
    Keyboard: { resize: KeyboardResize.None },
    CapacitorSQLite: {
      iosDatabaseLocation: 'Library/CapacitorDatabase',
      iosIsEncryption: false,
      androidIsEncryption: false,
    },
  },
};

export default config;
