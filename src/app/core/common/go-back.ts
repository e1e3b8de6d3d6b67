import { NavController } from '@ionic/angular/common';
import { Routes } from '../tables/routes';

let leaving: Promise<void> | undefined;

/** To the page before; home, where the app has started with this one. A second tap meanwhile takes no further page along. */
export function goBack(navigation: NavController): Promise<void> {
  leaving ??= leave(navigation).finally(() => (leaving = undefined));
  return leaving;
}

async function leave(navigation: NavController): Promise<void> {
  if (await navigation.pop()) return;
  await navigation.navigateRoot(Routes.main.pages.home.url, { animationDirection: 'back' });
}
