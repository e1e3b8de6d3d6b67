import { NavController } from '@ionic/angular/common';
import { Routes } from '../tables/routes';

let leaving: Promise<void> | undefined;

/**
 * To the page before; to `start`, where the app has started with this one. A second tap meanwhile takes no further page
 * along.
 */
export function goBack(navigation: NavController, start: string = Routes.main.pages.home.url): Promise<void> {
  leaving ??= leave(navigation, start).finally(() => (leaving = undefined));
  return leaving;
}

async function leave(navigation: NavController, start: string): Promise<void> {
  if (await navigation.pop()) return;
  await navigation.navigateRoot(start, { animationDirection: 'back' });
}
