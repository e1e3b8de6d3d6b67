import { Routes } from '@angular/router';
import { WHAT_U_NEED } from '../shell/what-u-need/what-u-need';
import { WhatUNeedComponent } from '../shell/what-u-need/what-u-need.component';
import { WhatUNeedPresentationService } from './services/begin/what-u-need-presentation.service';

/** The first page on the way to a new number. */
export const whatUNeedRoutes: Routes = [
  {
    path: '',
    component: WhatUNeedComponent,
    providers: [{ provide: WHAT_U_NEED, useExisting: WhatUNeedPresentationService }],
  },
];
