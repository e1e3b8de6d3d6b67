import { inject } from '@angular/core';
import { Observable, filter } from 'rxjs';
import { ContentTechScreenService } from '../middleware/content-tech-screen.service';
import { whileOnView } from './on-view';

/** "Try again" under something that could not be loaded, tapped while this page is shown. */
export function injectRetries(): Observable<boolean> {
  return inject(ContentTechScreenService).getHandleRefresh().pipe(whileOnView(), filter(Boolean));
}
