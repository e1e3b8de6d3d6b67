import { Component } from '@angular/core';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';

/** Frame of everything that a subscriber or a guest uses. */
@Component({ selector: 'app-primary', imports: [IonRouterOutlet], template: '<ion-router-outlet />' })
export class PrimaryComponent {}
