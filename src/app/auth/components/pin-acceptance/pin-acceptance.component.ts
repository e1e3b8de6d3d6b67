import { Component, computed, inject } from '@angular/core';
import { WordingService } from '../../../core/settings/wording.service';
import { LinkKey } from '../../../core/tables/link-key';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { PinBiometryEvent } from '../../../device/analytics/tables/auth-event';
import { DrawerDismissEvent } from '../../../kit/drawer/drawer-options';
import { DrawerRef } from '../../../kit/drawer/drawer-ref';
import { ActionCardComponent } from '../../../shell/action-card/action-card.component';

/** Offers to lock the app with a PIN. */
@Component({
  selector: 'app-pin-acceptance',
  imports: [ActionCardComponent],
  template: `
    <app-action-card
      [imagesRoot]="['security_hi_light']"
      [title]="wording().name"
      [description]="wording().link"
      submitBtnText="buttons.add"
      cancelBtnText="buttons.skip"
      (submitBtnEvent)="answer(true)"
      (cancelBtnEvent)="answer(false)"
    />
  `,
  styleUrl: '../offer.scss',
})
export class PinAcceptanceComponent {
  private readonly analytics = inject(AnalyticsService);
  private readonly drawer: DrawerRef = inject(DrawerRef);
  private readonly wordings = inject(WordingService);

  protected readonly wording = computed(() => this.wordings.getWording(LinkKey.PIN_INTERMEDIATE));

  protected answer(isAccepted: boolean): void {
    this.analytics.logEvent(isAccepted ? PinBiometryEvent.ADD_PIN : PinBiometryEvent.DECLINE_PIN);
    this.drawer.dismiss({ event: DrawerDismissEvent.CLOSE_DISMISS, data: isAccepted });
  }
}
