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
      await (await load()).StatusBar.show();
    },
    async hide(): Promise<void> {
      await (await load()).StatusBar.hide();
    },
  }),
});
