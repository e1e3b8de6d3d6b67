import { Component, inject } from '@angular/core';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { SplashService } from '../../core/account/splash.service';

/** Frame of the pages that are shown instead of the app. */
@Component({ selector: 'app-secondary', imports: [IonRouterOutlet], template: '<ion-router-outlet />' })
export class SecondaryComponent {
  constructor() {
    inject(SplashService).setSplashAnimationState(false);
  }
}
