import { Component, provideBrowserGlobalErrorListeners } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import { provideRouter } from '@angular/router';
import { IonApp, IonContent, IonRouterOutlet, provideIonicAngular } from '@ionic/angular';
import { provideTranslateService } from '@ngx-translate/core';

@Component({
  selector: 'gallery-blank',
  imports: [IonContent],
  template: `<ion-content><input aria-label="Nothing" /></ion-content>`,
})
class BlankPage {}

@Component({
  selector: 'gallery-root',
  imports: [IonApp, IonRouterOutlet],
  template: `<ion-app><ion-router-outlet /></ion-app>`,
})
class BlankComponent {}

/** A page with one field and nothing else: the cost of the libraries. The bench compares the app with it. */
bootstrapApplication(BlankComponent, {
  providers: [
    provideBrowserGlobalErrorListeners(),
    provideIonicAngular({ mode: 'ios' }),
    provideRouter([{ path: '', component: BlankPage }]),
    provideTranslateService(),
  ],
}).catch((error: unknown) => console.error(error));
