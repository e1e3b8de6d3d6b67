import { Service, inject } from '@angular/core';
import { Observable, map } from 'rxjs';
import { ModalRole } from '../../core/tables/modal-role';
import { DrawerService } from '../../kit/drawer/drawer.service';
import { ChevronDownIcon, StarIcon } from '../../kit/icons/common-icons';
import { IconRegistry } from '../../kit/icons/icon-registry';
import { CloseIcon } from '../../kit/icons/kit-icons';
import { ActionSheetComponent } from '../../shell/action-sheet/action-sheet.component';
import { ChatEventsService } from './chat-events.service';

const buttons = [
  { icon: ChevronDownIcon.name, name: 'buttons.hide-chat', type: ModalRole.HIDE },
  { icon: CloseIcon.name, name: 'buttons.close-chat', type: ModalRole.CLOSE },
];
const rateButton = { icon: StarIcon.name, name: 'buttons.rate-chat', type: ModalRole.RATE };

/** Asks whoever closes the window of a running chat whether to end the chat or to let it go on. */
@Service()
export class ChatMenuService {
  private readonly drawers = inject(DrawerService);
  private readonly events = inject(ChatEventsService);

  constructor() {
    inject(IconRegistry).registerIcon([ChevronDownIcon, CloseIcon, StarIcon]);
  }

  /** Answers a `ModalRole`, or how else the menu was closed. */
  ask(): Observable<unknown> {
    return this.drawers
      .init(ActionSheetComponent, {
        isDismissible: true,
        bindings: { buttons: this.events.isRateAllowed ? [...buttons, rateButton] : buttons },
      })
      .pipe(map((result) => result?.event));
  }
}
