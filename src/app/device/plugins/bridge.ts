import { InjectionToken, inject } from '@angular/core';
import { WINDOW } from './window';

/** What the app runs in: a phone with its plugins, or a browser. */
export interface Bridge {
  readonly platform: 'ios' | 'android' | 'web';
  readonly isPhone: boolean;
  isPluginAvailable(name: string): boolean;
}

/** Put into the page by the phone's web view before the app starts. */
interface NativeBridge {
  getPlatform(): string;
  readonly PluginHeaders?: readonly { readonly name: string }[];
}

export const BRIDGE = new InjectionToken('BRIDGE', {
  factory: (): Bridge => {
    const view: Window & { readonly Capacitor?: NativeBridge } = inject(WINDOW);
    const name = view.Capacitor?.getPlatform();
    const platform = name === 'ios' || name === 'android' ? name : 'web';
    return {
      platform,
      isPhone: platform !== 'web',
      isPluginAvailable: (plugin) =>
        view.Capacitor?.PluginHeaders?.some((header) => header.name === plugin) ?? false,
    };
  },
});
