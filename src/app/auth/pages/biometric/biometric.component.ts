import { Component, inject } from '@angular/core';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { PinPresentationService } from '../../../core/account/pin-presentation.service';
import { SplashService } from '../../../core/account/splash.service';
import { PageComponent } from '../../../shell/page/page.component';

/** Frame of the pages that take the PIN. */
@Component({
  selector: 'app-biometric',
  imports: [IonRouterOutlet, PageComponent],
  template: `
    <app-page
      specialBackground="solid"
      [isBackBtn]="isFromSettings"
      [isLogo]="!isFromSettings"
      [isScrollable]="false"
    >
      <ion-router-outlet page />
    </app-page>
  `,
})
export class BiometricComponent {
  protected readonly isFromSettings = inject(PinPresentationService).isSettingInitializer;

  constructor() {
    inject(SplashService).setSplashAnimationState(false);
  }
}
