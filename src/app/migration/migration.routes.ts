import { Routes } from '@angular/router';
import { WHAT_U_NEED } from '../shell/what-u-need/what-u-need';
import { WhatUNeedComponent } from '../shell/what-u-need/what-u-need.component';
import { MigrationWhatUNeedService } from './services/migration-what-u-need.service';

/** The first page on the way of a prepaid number to a contract. */
export const migrationStartRoutes: Routes = [
  {
    path: '',
    component: WhatUNeedComponent,
    providers: [{ provide: WHAT_U_NEED, useExisting: MigrationWhatUNeedService }],
  },
];
