import { NavController } from '@ionic/angular/common';
import { Routes } from '../tables/routes';

/** To the page before; home, where the app has started with this one. */
export async function goBack(navigation: NavController): Promise<void> {
  if (await navigation.pop()) return;
  await navigation.navigateRoot(Routes.main.pages.home.url, { animationDirection: 'back' });
}
