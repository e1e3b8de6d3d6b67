import { InjectionToken } from '@angular/core';

const load = () => import('@capacitor/status-bar');

export const STATUS_BAR = new InjectionToken('STATUS_BAR', {
  factory: () => ({
    /** Makes the signs of the status bar light on a dark background, and dark on a light one. */
    async setStyle(background: 'dark' | 'light'): Promise<void> {
      const { StatusBar, Style } = await load();
      await StatusBar.setStyle({ style: background === 'dark' ? Style.Dark : Style.Light });
    },
    async show(): Promise<void> {
      const { Animation, StatusBar } = await load();
      await StatusBar.show({ animation: Animation.Slide });
    },
    async hide(): Promise<void> {
      const { Animation, StatusBar } = await load();
      await StatusBar.hide({ animation: Animation.Slide });
    },
  }),
});
