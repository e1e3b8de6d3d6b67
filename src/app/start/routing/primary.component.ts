import { Component } from '@angular/core';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';

/** The frame of all pages that subscribers and guests use. */
@Component({ selector: 'app-primary', imports: [IonRouterOutlet], template: '<ion-router-outlet />' })
export class PrimaryComponent {}
