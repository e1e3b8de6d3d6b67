import { InjectionToken } from '@angular/core';

const load = () => import('@capacitor/status-bar');

export const STATUS_BAR = new InjectionToken('STATUS_BAR', {
  factory: () => ({
    /** For a dark background the signs are light, for a light one dark. */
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
