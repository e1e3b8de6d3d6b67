import { bootstrapApplication } from '@angular/platform-browser';
import { AppComponent } from './app/core/start/app.component';
import { appConfig } from './app/core/start/app.config';
import { fetchFirstArea } from './app/core/start/first-area';
import { StorageKey } from './app/core/tables/storage-key';

fetchFirstArea(localStorage.getItem(StorageKey.PARENT_SESSION) !== null);
bootstrapApplication(AppComponent, appConfig).catch((error: unknown) => console.error(error));
