import { inject } from '@angular/core';
import { NavController } from '@ionic/angular/common';
import { filter } from 'rxjs';
import { SharedService } from '../../core/bus/shared.service';
import { whileOnView } from '../../core/common/on-view';
import { Routes } from '../../core/tables/routes';

/** For pages that keep people out of the app: whoever returns to it is led home, if that is possible now. */
export function askAgainOnReturn(): void {
  const navigation = inject(NavController);
  inject(SharedService)
    .getAppState()
    .pipe(
      filter(({ isActive }) => isActive),
      whileOnView(),
    )
    .subscribe(() => void navigation.navigateRoot(Routes.main.pages.home.url));
}
