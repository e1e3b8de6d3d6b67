import { Signal, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { filter, map } from 'rxjs';
import { ContentTechScreenService } from '../../core/middleware/content-tech-screen.service';
import { MwProfile } from '../../core/tables/mw-profile';

/** Whether a load has failed, so that its card shows the inline error. A new try or another number ends that. */
export function injectTechError(profile: MwProfile): Signal<boolean> {
  return toSignal(
    inject(ContentTechScreenService)
      .getKeyRequest()
      .pipe(
        filter((request) => !request || request.key === profile),
        map((request) => !!request?.isActive),
      ),
    { initialValue: false },
  );
}
