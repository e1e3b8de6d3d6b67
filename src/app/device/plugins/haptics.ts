/*
 * Gives light haptic feedback through the Capacitor plugin, which is loaded at the first tap and
 * not with the app.
 */
import { InjectionToken } from '@angular/core';

export const HAPTICS = new InjectionToken('HAPTICS', {
  factory: () => ({
    /** A light tap. */
    async impact(): Promise<void> {
      const { Haptics, ImpactStyle } = await import('@capacitor/haptics');
      await Haptics.impact({ style: ImpactStyle.Light });
    },
  }),
});
