/*
 * Starts the gallery as an application of its own, with the app's kit but its own routes and
 * texts. The list of sections gives both the routes here and the links in the frame, so a new
 * section needs only an entry there. Query parameters reach the inputs of a page by name.
 */
import { MAX_ANIMATION_TIMEOUT, provideBrowserGlobalErrorListeners } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import { provideRouter, withComponentInputBinding } from '@angular/router';
import { provideIonicAngular } from '@ionic/angular';
import { provideTranslateLoader, provideTranslateService, TranslationObject } from '@ngx-translate/core';
import { from } from 'rxjs';
import { replaceMissingPictures } from '../src/app/kit/image/missing-pictures';
import { GalleryComponent } from './gallery.component';
import { sections } from './sections';

// Called before the start, so that it is in place when the first page draws its pictures.
replaceMissingPictures(document);

const loadTexts = async (language: string): Promise<TranslationObject> =>
  (await fetch(`/assets/i18n/${language}.json`)).json();

bootstrapApplication(GalleryComponent, {
  providers: [
    provideBrowserGlobalErrorListeners(),
    // A leaving animation that never ends has to be noticed here, but by default Angular would end it.
    { provide: MAX_ANIMATION_TIMEOUT, useValue: 60_000 },
    provideIonicAngular({ mode: 'ios' }),
    provideTranslateService({
      lang: new URLSearchParams(location.search).get('language') ?? 'ua',
      loader: provideTranslateLoader(() => ({
        // The loader has to answer an observable, hence from. With ?language=en it reads
        // /assets/i18n/en.json, without the parameter ua.json.
        getTranslation: (language: string) => from(loadTexts(language)),
      })),
    }),
    provideRouter(
      sections.map(({ path, load }) => ({ path, loadComponent: load })),
      withComponentInputBinding(),
    ),
  ],
}).catch((error: unknown) => console.error(error));
