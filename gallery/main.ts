import { provideBrowserGlobalErrorListeners } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import { provideRouter, withComponentInputBinding } from '@angular/router';
import { provideIonicAngular } from '@ionic/angular';
import { GalleryComponent } from './gallery.component';
import { sections } from './sections';

bootstrapApplication(GalleryComponent, {
  providers: [
    provideBrowserGlobalErrorListeners(),
    provideIonicAngular({ mode: 'ios' }),
    provideRouter(
      sections.map(({ path, load }) => ({ path, loadComponent: load })),
      withComponentInputBinding(),
    ),
  ],
}).catch((error: unknown) => console.error(error));
