/*
 * Shows one card with two buttons and turns the choice into a boolean for whoever opened the
 * drawer. The required biometric type decides only the picture, while the texts come from the
 * settings. Either answer is logged first and then closes the drawer.
 */
import { Component, computed, inject, input } from '@angular/core';
import { WordingService } from '../../../core/settings/wording.service';
import { LinkKey } from '../../../core/tables/link-key';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { PinBiometryEvent } from '../../../device/analytics/tables/auth-event';
import { BiometricType } from '../../../device/tables/biometry';
import { DrawerDismissEvent } from '../../../kit/drawer/drawer-options';
import { DrawerRef } from '../../../kit/drawer/drawer-ref';
import { ActionCardComponent } from '../../../shell/action-card/action-card.component';

/** Offers to open the app by finger or face. */
@Component({
  selector: 'app-biometric-acceptance',
  imports: [ActionCardComponent],
  template: `
    <app-action-card
      [imagesRoot]="[picture()]"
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
export class BiometricAcceptanceComponent {
  readonly biometricType = input.required<BiometricType>();

  private readonly analytics = inject(AnalyticsService);
  private readonly drawer: DrawerRef = inject(DrawerRef);
  private readonly wordings = inject(WordingService);

  protected readonly wording = computed(() => this.wordings.getWording(LinkKey.BIOMETRIC_MODAL));
  /**
   * Every type other than a finger gets the picture of a face.
   */
  protected readonly picture = computed(() =>
    this.biometricType() === BiometricType.FINGER ? 'touch_hi_light' : 'face_hi_light',
  );

  /**
   * Both buttons end here, so the event and the result cannot contradict each other.
   */
  protected answer(isAccepted: boolean): void {
    this.analytics.logEvent(
      isAccepted ? PinBiometryEvent.ADD_BIOMETRY_YES : PinBiometryEvent.ADD_BIOMETRY_NO,
    );
    // The dismiss event is the same for both answers. Only the data tells them apart: true for
    // adding, false for skipping.
    this.drawer.dismiss({ event: DrawerDismissEvent.CLOSE_DISMISS, data: isAccepted });
  }
}
