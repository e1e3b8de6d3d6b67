import { NavController } from '@ionic/angular/common';
import { Routes } from '../tables/routes';

let leaving: Promise<void> | undefined;

/**
 * Goes back to the last page, or to `start` if the app has begun on this one. A second tap goes no further.
 */
export function goBack(navigation: NavController, start: string = Routes.main.pages.home.url): Promise<void> {
  leaving ??= leave(navigation, start).finally(() => (leaving = undefined));
  return leaving;
}

async function leave(navigation: NavController, start: string): Promise<void> {
  if (await navigation.pop()) return;
  await navigation.navigateRoot(start, { animationDirection: 'back' });
}
