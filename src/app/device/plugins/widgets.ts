/*
 * Connects the app with its home-screen widgets through the native plugin "RkWidgets". In a
 * browser there are no widgets, so its implementation accepts the calls and reports that none can
 * be added.
 */
import { InjectionToken } from '@angular/core';
import type { WidgetEvent } from '../tables/widget-event';
import { nativePlugin } from './lazy-plugin';

/** The widgets on the phone's home screen. */
export interface Widgets {
  /** Tells the widgets what has changed. */
  onUpdateWidget(change: { value: WidgetEvent }): Promise<unknown>;
  addWidgetShortcut(): Promise<void>;
  /**
   * Ask this before addWidgetShortcut(), which in a browser resolves although nothing is added.
   */
  isWidgetPinningSupported(): Promise<{ isSupported: boolean }>;
}

const RkWidgetsWeb: Widgets = {
  // Hands the change back as the result, which the interface leaves unknown, so callers shouldn't
  // read it.
  onUpdateWidget: async (change) => change,
  addWidgetShortcut: async () => {},
  isWidgetPinningSupported: async () => ({ isSupported: false }),
};

export const WIDGETS = new InjectionToken('WIDGETS', {
  factory: () => nativePlugin<Widgets>('RkWidgets', () => RkWidgetsWeb),
});
