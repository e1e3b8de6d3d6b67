/*
 * Shows a closable message with a button that leads back to the auth pages. Each press first
 * disables the button and counts the try. The first two tries navigate at once and free the button
 * after a rest, while the third clears the storage before it navigates.
 */
import { Component, inject, signal } from '@angular/core';
import { NavController } from '@ionic/angular/common';
import { TranslatePipe } from '@ngx-translate/core';
import { WordingService } from '../../../core/settings/wording.service';
import { StorageService } from '../../../core/storage/storage.service';
import { LinkKey } from '../../../core/tables/link-key';
import { Routes } from '../../../core/tables/routes';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { authPageTransition } from '../../../kit/transitions/auth-page.transition';
import { SystemMessageComponent } from '../../components/system-message/system-message.component';

/** Before this try the app deletes what it has stored, as that may be the cause. */
const LAST_TRY = 3;
const REST = 3000;

/** The app did not get what it needs to start; it can be loaded again. */
@Component({
  selector: 'app-tech-error-params',
  imports: [RkButtonComponent, SystemMessageComponent, TranslatePipe],
  template: `
    <app-system-message
      isClosable
      icon="tech_work_hi_light"
      [title]="wording.name"
      [description]="wording.link"
    >
      <rk-button rk-tertiary [disabled]="isResting()" (triggerClick)="reload()">{{
        'buttons.reload' | translate
      }}</rk-button>
    </app-system-message>
  `,
})
export class TechErrorParamsComponent {
  private readonly navigation = inject(NavController);
  private readonly storage = inject(StorageService);

  protected readonly wording = inject(WordingService).getWording(LinkKey.ERROR_GET_PARAMS);
  protected readonly isResting = signal(false);
  /**
   * Counted per instance of the page, so a newly created page starts at 0 again.
   */
  private tries = 0;

  protected async reload(): Promise<void> {
    this.isResting.set(true);
    // With LAST_TRY at 3, presses 1 and 2 start the timer. Press 3 takes the other branch, which
    // waits for the clearing and starts no timer, so the button stays disabled.
    if (++this.tries < LAST_TRY) setTimeout(() => this.isResting.set(false), REST);
    else await this.storage.clearStorage();
    await this.navigation.navigateRoot(Routes.auth.url, { animation: authPageTransition });
  }
}
