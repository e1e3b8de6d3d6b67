import type { CapacitorConfig } from '@capacitor/cli';

const config: CapacitorConfig = {
  appId: 'com.tarnello.selfcare',
  appName: 'My Tarnello',
  webDir: 'dist/app/browser',
};

export default config;
