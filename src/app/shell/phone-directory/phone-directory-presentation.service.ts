import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Observable, delay, map, switchMap } from 'rxjs';
import { DrawerDismissEvent } from '../../kit/drawer/drawer-options';
import { DrawerService } from '../../kit/drawer/drawer.service';
import { ChosenNumber, PhoneDirectoryConfig } from './phone-directory';
import { PhoneDirectoryModalComponent } from './phone-directory-modal.component';
import { PhoneDirectoryService } from './phone-directory.service';

/** Milliseconds that the drawer which asked for access takes to close, before the next one opens. */
const OPENING_DELAY = 200;

/** Lets the subscriber choose a number: one of their own, one of the phone book, or a typed one. */
@Service()
export class PhoneDirectoryPresentationService {
  private readonly directory = inject(PhoneDirectoryService);
  private readonly drawers = inject(DrawerService);
  private readonly translate = inject(TranslateService);

  init(config: PhoneDirectoryConfig): Observable<ChosenNumber> {
    return this.directory.checkPermission(config.initializer).pipe(
      delay(OPENING_DELAY),
      switchMap((isAccessGranted) =>
        this.drawers.init<string>(PhoneDirectoryModalComponent, {
          title: this.translate.instant(config.title),
          isDismissible: true,
          isFill: true,
          bindings: { config, isAccessGranted },
        }),
      ),
      map((result) => ({ event: DrawerDismissEvent.CLOSE_DISMISS, data: result?.data ?? '' })),
    );
  }
}
