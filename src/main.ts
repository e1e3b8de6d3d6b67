/*
 * Sets up the handling of missing pictures before Angular starts, and logs a failed start to the
 * console.
 */
import { bootstrapApplication } from '@angular/platform-browser';
import { AppComponent } from './app/app.component';
import { appConfig } from './app/app.config';
import { replaceMissingPictures } from './app/kit/image/missing-pictures';

replaceMissingPictures(document);
bootstrapApplication(AppComponent, appConfig).catch((error: unknown) => console.error(error));
