import { Component, inject } from '@angular/core';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { SplashService } from '../../core/account/splash.service';

/** The frame of the pages that show when the app cannot be used. */
@Component({ selector: 'app-secondary', imports: [IonRouterOutlet], template: '<ion-router-outlet />' })
export class SecondaryComponent {
  constructor() {
    inject(SplashService).setSplashAnimationState(false);
  }
}
